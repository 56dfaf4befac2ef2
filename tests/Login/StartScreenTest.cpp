/*
 * Tests two ways a start can stop short of a farm: a login refused with error 11008, whose message
 * leads on to the help text, and the back key, which asks before it ends the game.
 */
#include "tests/Login/LoginTest.h"

namespace {

TEST_F(LoginTest, ABlockedPlayerIsLedToTheHelpers)
{
    playAsGuest(); // now the texts of the errors are there
    GameApp::instance()->restart(); // which first sends what waits
    server->spoilNext({.errorCode = 11008});
    tap("Start");
    untilShown(STR::getError(11008).name);
    play("expect-not No");
    tap("OK");
    untilShown(STR::get("PLATFORM_HELP"));
}

TEST_F(LoginTest, TheBackKeyAsksBeforeTheGameEnds)
{
    launch();
    // The first back key closes the terms alone, without the question.
    play("tap Google\n wait 0.5\n expect \"Terms of use\"\n key back\n wait 0.5\n expect-not \"Terms of "
         "use\"");
    const std::string question = '"' + STR::get("QUIT_CONFIRM") + '"';
    play("expect-not " + question + "\n key back\n key back\n wait 0.5\n expect " + question +
         "\n tap No\n wait 0.1\n expect-not " + question);
    EXPECT_FALSE(Engine::isEnding());
    play("key back\n wait 0.5\n tap Yes");
    EXPECT_TRUE(Engine::isEnding());
}

} // namespace

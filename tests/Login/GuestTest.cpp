/*
 * Checks that the stage stands while a new guest's farm is sought.
 */
#include "tests/Login/LoginTest.h"

namespace {

TEST_F(LoginTest, AGuestComesFromTheTapToHisFarm)
{
    launch();
    enterAsGuest();
    play("until \"Looking for your farm.\" 5");
    EXPECT_TRUE(Stage::g_stage);
}

} // namespace

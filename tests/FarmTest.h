// The whole game on a phone of its own, with a game server beside it. A test plays as a player does, and may
// look into the game and the server at any time.
//
//     TEST_F(FarmTest, TheBackKeyAsksFirst)
//     {
//         enterFarm();
//         play("key back\n until no 1\n picture question.png");
//         tap("no");
//         EXPECT_FALSE(shows("no"));
//     }
//
// Time is that of the test clock, for the server too. Frames wait for the transfers under way, so nothing
// needs to sleep; only frames() and Engine::run() do not. A failed assertion or a fault in a UI file fails
// the test unless it was expected. A step that cannot be taken ends the test at once.
#pragma once

#include "host/FaultWatch.h"
#include "host/Phone.h"
#include "host/Playing.h"
#include "server/GameServer.h"
#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <functional>
#include <string>

class FarmTest : public EngineTest
{
protected:
    FarmTest();
    void TearDown() override;

    // --- The way in ----------------------------------------------------------------------------------------
    /// Starts the game and ends when the farm can be touched. Language and the like stand in phone.options;
    /// phone.setFirstFarm("grown") chooses another sample player than "settled", phone.setEvents("LOGIN") the
    /// events: else none runs.
    void enterFarm();
    /// Ends the game and comes back with the same files, to the farm as the server knows it.
    void restart();

    // --- Playing -------------------------------------------------------------------------------------------
    /// Commands of host/PlayScript.h, one a line.
    void play(const std::string& commands);
    /// Once it is there and stands still. Here and below: a name, a text or "object:CODE", as in a script.
    /// Names are copied, since a login replaces the game's texts.
    static void tap(std::string name);
    static void wait(double seconds) { host::playing::wait(seconds); }
    static void until(const std::string& what, const std::function<bool()>& isSo, double seconds = kPatience);
    static void untilShown(std::string name);
    static void untilGone(std::string name);
    /// Sends the actions that wait, and goes on until all their replies are handled.
    static void settle();

    // --- Looking -------------------------------------------------------------------------------------------
    static bool shows(const std::string& name);
    /// The topmost that can be seen; the test ends when there is none.
    static Node* node(const std::string& name);
    /// Of the label with this name, or of the first one in that node.
    static std::string text(const std::string& name);
    /// The topmost node of the class that can be seen, or null.
    template <class T>
    static T* shown()
    {
        return static_cast<T*>(topmost([](Node* node) { return dynamic_cast<T*>(node) != nullptr; }));
    }
    /// Into "pictures/NAME.png" of the build folder.
    void picture(const std::string& name);
    /// Before or after it comes: an assertion or fault with this text in it belongs to the test.
    void expectFault(const std::string& text) { m_faults.expect(text); }
    /// The end of the game's log, for when it does not do what it should.
    static std::string story();

    // --- The server ----------------------------------------------------------------------------------------
    server::GameServer& server() { return *phone.server(); }
    /// A good end for any test that changes something: fails unless game and server agree (host/Judge.h). The
    /// game is started anew.
    void judge() { play("judge"); }
    /// The player as the server keeps him.
    Json::Value player();
    /// The game learns of it as it would of any change there: by asking, or after restart().
    void changePlayer(const std::function<void(Json::Value& player)>& change);

    static constexpr double kPatience = 30;

    TestFolder folder;
    host::Phone phone;

private:
    static Node* topmost(const std::function<bool(Node*)>& fits);

    host::FaultWatch m_faults;
};

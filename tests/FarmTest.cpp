/*
 * Steers the game for a test through the phone, host::playing and host::PlayScript, and turns a
 * step that fails into an exception, which ends the test. Waits go through until(); when one runs
 * out, giveUp() throws with the end of the log and, if it could be saved, the path of a picture of
 * the screen. The verdict of m_faults is read in TearDown() and adds a failure instead of
 * throwing.
 */
#include "tests/FarmTest.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "host/FarmView.h"
#include "host/PlayScript.h"
#include "host/VisibleNodes.h"
#include "tests/Folders.h"

#include <ranges>
#include <stdexcept>

namespace {

constexpr std::size_t kLinesOfStory = 40;
constexpr double kLongestEntrance = 2; // of what is tapped; some things never stand still

host::Options optionsFor(const TestFolder& folder)
{
    host::Options options;
    options.frame = {568, 320}; // the small pictures: decoding is most of what a start costs
    options.language = "en";
    options.dataFolder = folder.path;
    options.farm = "settled";
    return options;
}

std::string lastLines()
{
    const auto lines = Log::lines();
    std::string text = "\nThe log ends with:";
    // With 100 lines in the log this drops 60 and keeps 40; with 10 it drops none. Without the
    // min, 10 - 40 would wrap around, since sizes are unsigned.
    for (const std::string& line :
         lines | std::views::drop(lines.size() - std::min(lines.size(), kLinesOfStory)))
        text += "\n    " + line;
    return text;
}

// Works only while a test runs, for gtest has no current test otherwise. It names both the
// pictures and the scripts.
std::string testName()
{
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    return std::string(test->test_suite_name()) + "." + test->name();
}

[[noreturn]] void giveUp(const std::string& why)
{
    const std::string path = host::PlayScript(picturesFolder()).pathOf(testName() + ".png");
    throw std::runtime_error(why + lastLines() +
                             (host::playing::savePicture(path) ? "\nThe screen: " + path : ""));
}

} // namespace

// The class declares folder before phone, so the folder exists when optionsFor() reads its path.
// The order of those members must stay.
FarmTest::FarmTest() : phone(optionsFor(folder), {.packs = "none"})
{
    scene = nullptr;
    Random::seed(host::playing::seed());
    Files::setPackagePath(packageFolder());
}

void FarmTest::TearDown()
{
    Comm::instance()->cleanQ(); // a server that was told to be late must not hold up the next test
    phone.endGame();
    // Asked for only once the game has ended, so that a fault during its end can still count.
    if (const std::string faults = m_faults.verdict(); !faults.empty())
        ADD_FAILURE() << "Faults:" << faults;
    // This setting lives outside the fixture, so a test that has changed it would pass it on to
    // the next.
    host::playing::setWaitsForTransfers(true);
    EngineTest::TearDown();
    Files::setPackagePath("");
}

// --- The way in --------------------------------------------------------------------------------------------

void FarmTest::enterFarm()
{
    if (!phone.enterFarm())
        giveUp("The farm does not open");
    settle();
}

void FarmTest::restart()
{
    // The farm that comes back is the one the server knows, so the waiting actions have to reach
    // it first.
    settle();
    enterFarm();
}

// --- Playing -----------------------------------------------------------------------------------------------

void FarmTest::play(const std::string& commands)
{
    host::PlayScript script(picturesFolder(), &phone, &m_faults);
    if (!script.play(commands, testName()))
        throw std::runtime_error(script.fault() + story());
}

void FarmTest::tap(std::string name)
{
    host::bringIntoView(name);
    untilShown(name);
    host::waitUntilStill(name, kLongestEntrance);
    // Looked up only now: while the waits ran, the node may have moved or gone.
    const auto target = host::findVisible(name);
    if (!target)
        giveUp('"' + name + "\" has gone before it could be tapped");
    host::playing::tap(target->area.center());
}

void FarmTest::until(const std::string& what, const std::function<bool()>& isSo, double seconds)
{
    if (!host::playing::until(isSo, seconds))
        giveUp("Waited in vain until " + what);
}

void FarmTest::untilShown(std::string name)
{
    until('"' + name + "\" is shown", [&] { return shows(name); });
}

void FarmTest::untilGone(std::string name)
{
    until('"' + name + "\" is gone", [&] { return !shows(name); });
}

void FarmTest::settle()
{
    if (!host::Phone::settle())
        giveUp("The game does not come to rest with the server");
}

// --- Looking -----------------------------------------------------------------------------------------------

bool FarmTest::shows(const std::string& name)
{
    return host::findVisible(name).has_value();
}

Node* FarmTest::node(const std::string& name)
{
    const auto found = host::findVisible(name);
    if (!found)
        giveUp('"' + name + "\" is not on the screen");
    return found->node;
}

std::string FarmTest::text(const std::string& name)
{
    return host::textIn(*node(name));
}

Node* FarmTest::topmost(const std::function<bool(Node*)>& fits)
{
    const auto nodes = host::visibleNodes();
    // The last node in the list lies on top, hence the search from the end.
    for (const host::VisibleNode& seen : nodes | std::views::reverse)
        if (fits(seen.node))
            return seen.node;
    return nullptr;
}

void FarmTest::picture(const std::string& name)
{
    play("picture \"" + name + ".png\"");
}

std::string FarmTest::story()
{
    return lastLines();
}

// --- The server --------------------------------------------------------------------------------------------

Json::Value FarmTest::player()
{
    return server().player(EnvMgr::instance()->userId);
}

void FarmTest::changePlayer(const std::function<void(Json::Value&)>& change)
{
    server().use([&](server::World& world) {
        const server::Player player = world.player(EnvMgr::instance()->userId);
        // A copy: the server's player changes only when restore() writes it back. The running game
        // is not told, so a test that needs both alike sets the game's side as well.
        Json::Value topics = player.snapshot();
        change(topics);
        player.restore(topics);
    });
}

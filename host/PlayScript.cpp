/*
 * Plays scripts of one command a line against the running game. play() cuts a line into words,
 * puts them into the game's language, finds the command by its name and number of words, and runs
 * it. A command reports that it cannot do its work, or that the game is not as expected, by
 * throwing Failure, which play() turns into a message with the line and a picture of the screen.
 * Commands share what they must remember through the PlayScript: the action awaiting refusal, the
 * monkey's trail, and the counts.
 */
#include "host/PlayScript.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/make_string.h"
#include "Events/EventInfo.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "engine/Clock.h"
#include "engine/Durations.h"
#include "engine/EditBox.h"
#include "engine/View.h"
#include "host/Aftermath.h"
#include "host/Angler.h"
#include "host/DeveloperKey.h"
#include "host/FarmView.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "host/Phone.h"
#include "host/PhoneWindow.h"
#include "host/Playing.h"
#include "host/Pupil.h"
#include "host/RoomView.h"
#include "host/VisibleNodes.h"
#include "server/GameServer.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace host {

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr double kGestureSeconds = 0.5;
constexpr int kMostPulls = 40;
// Positions in scripts are written for a screen of this size; placeOf() carries them over to the
// real one.
constexpr Size kUsualScreen{568, 320};
// Commands that merely let time pass. While a refusal is awaited, play() notes the open screens
// before the others but not before these.
constexpr std::string_view kPauses[] = {"wait", "until", "until-not", "settle"};

using Words = std::vector<std::string>;

// Ends the script at the current line. Of other exceptions play() catches only playing::Stopped,
// so commands turn the std::runtime_error of a Phone into this one.
struct Failure : std::runtime_error
{
    using runtime_error::runtime_error;
};

float number(const std::string& word)
{
    float value = 0;
    const char* end = word.data() + word.size();
    // std::from_chars takes no leading plus, so it is stepped over: "+60" gives 60. The whole word
    // has to be used up, so "12s" is refused, as are "inf" and "nan".
    const auto [rest, fault] = std::from_chars(word.data() + word.starts_with('+'), end, value);
    if (fault != std::errc{} || rest != end || !std::isfinite(value))
        throw Failure('"' + word + "\" is no number");
    return value;
}

Point placeOf(const std::string& name)
{
    const auto target = findVisible(name);
    if (!target)
        throw Failure('"' + name + "\" is not on the screen");
    return target->area.center();
}

/// What stands in the middle of a screen does so on each.
Point placeOf(const std::string& x, const std::string& y)
{
    // On a screen of 640 by 360, the place "300 170" lies 16 and 10 from the usual middle of 284
    // and 160, and so becomes 336 and 190.
    const Point fromMiddle = Point{number(x), number(y)} - Rect({}, kUsualScreen).center();
    return Rect({}, View::designSize()).center() + fromMiddle;
}

/// "NAME" or "X Y", and after it so many other words.
Point place(const Words& words, std::size_t others = 0)
{
    // What is left after the other words decides: one word is a name, otherwise the first two are
    // coordinates.
    return words.size() - others == 1 ? placeOf(words[0]) : placeOf(words[0], words[1]);
}

/// The same for a finger that comes down.
Point reach(const Words& words, std::size_t others = 0)
{
    // Has to come before place(), which reads where the thing stands at that moment.
    bringIntoView(words[0]);
    return place(words, others);
}

// A script may be played without a Phone. Commands that need one get it here, so that they fail
// with a message instead of using a null pointer.
Phone& phoneOf(PlayScript& script)
{
    if (!script.phone())
        throw Failure("only the game can do that");
    return *script.phone();
}

// --- Starting and leaving ----------------------------------------------------------------------------------

void farm(PlayScript& script, const Words&)
{
    // The farm counts as open only when no reply is outstanding, so the next line starts from a
    // game at rest.
    if (!phoneOf(script).enterFarm() || !Phone::settle())
        throw Failure("the farm does not open");
}

void sampleFarm(PlayScript& script, const Words& words)
{
    try {
        // Set before farm() signs in, because only a new account gets the sample.
        phoneOf(script).setFirstFarm(words[0]);
    } catch (const std::runtime_error& obstacle) {
        throw Failure(obstacle.what());
    }
    farm(script, words);
}

void events(PlayScript& script, const Words& words)
{
    try {
        // Starts nothing itself: the choice counts from the next line that starts the game.
        phoneOf(script).setEvents(words[0]);
    } catch (const std::runtime_error& obstacle) {
        throw Failure(obstacle.what());
    }
}

void restart(PlayScript& script, const Words& words)
{
    // Sends what waits while the game still runs. The result is not looked at, as farm() settles
    // once more and fails if that does not work.
    Phone::settle();
    farm(script, words);
}

void restartWith(PlayScript& script, const Words& words)
{
    const bool isOfHouse = words[1] == "leaves";
    if (!isOfHouse && words[1] != "coins")
        throw Failure("only coins and leaves can be set");
    server::GameServer* server = phoneOf(script).server();
    if (!server)
        throw Failure("only the local server can do that");
    const auto amount = static_cast<std::int64_t>(number(words[0]));
    // Waiting actions are booked before the wallet is set; later they would change the new amount.
    // The game is then started anew by farm() and meets the server with that amount.
    Phone::settle();
    server->use([&](server::World& world) {
        world.player(EnvMgr::instance()->userId)
            .wallet()
            .set(isOfHouse ? server::Currency::Leaf : server::Currency::Coin, amount);
    });
    farm(script, words);
}

void launch(PlayScript& script, const Words&)
{
    // Does not wait for the farm, unlike farm(), so a script can watch the first screens.
    if (!phoneOf(script).launch())
        throw Failure("the game does not start");
    playing::frame();
}

void language(PlayScript& script, const Words& words)
{
    // Counts from the next launch; the running game keeps its language.
    phoneOf(script).options.language = words[0];
}

void seed(PlayScript& script, const Words& words)
{
    server::GameServer* own = phoneOf(script).server();
    if (!own)
        throw Failure("only the game's own server can be given a seed");
    const auto value = static_cast<std::uint32_t>(number(words[0]));
    own->use([value](server::World& world) { world.seed(value); });
}

void provider(PlayScript& script, const Words& words)
{
    phoneOf(script).provider = words[0];
}

void away(PlayScript& script, const Words& words)
{
    phoneOf(script).stayAway(number(words[0]));
    playing::frame();
}

void signInElsewhere(PlayScript& script, const Words&)
{
    server::GameServer* server = phoneOf(script).server();
    if (!server)
        throw Failure("the server is not the game's own");
    // Replaces the ticket that the server holds for this player, so the one the game was given no
    // longer matches it.
    server->use([](server::World& world) {
        world.player(EnvMgr::instance()->userId)["session"]["ticket"] = "of another phone";
    });
    phoneOf(script).troubles.noteSetback();
}

void upgrade(PlayScript& script, const Words&)
{
    constexpr int kOldVersion = 1;
    // Changes the game's own note of its version, not the server's data.
    EnvMgr::instance()->baseInfoVersion = kOldVersion;
    phoneOf(script).troubles.noteSetback();
}

void standBy(PlayScript&, const Words& words)
{
    // The whole command is one word, so it needs quotes when it has spaces. No frame is played
    // until it has ended.
    if (std::system(words[0].c_str()) != 0)
        throw Failure("that has failed");
}

void refuse(PlayScript& script, const Words& words)
{
    server::GameServer* server = phoneOf(script).server();
    if (!server)
        throw Failure("the server is not the game's own");
    server->refuseNext(words[0]);
}

// Lets play go on until the chosen action has been refused. Then playing::Stopped is thrown out of
// whatever command is running, and play() ends the script there and looks at the aftermath. Lines
// after that point are not played.
void refuseLast(PlayScript& script, const Words& words)
{
    Phone& phone = phoneOf(script);
    if (!phone.server())
        throw Failure("the server is not the game's own");
    phone.troubles.refuse(*phone.server(), words[0], static_cast<int>(number(words[1])));
    playing::stopWhen([&phone] { return phone.troubles.hasRefused(); });
    // Tells play() that a refusal is awaited. If it is still set after the last line, the refusal
    // never came and the script fails.
    script.lastDeed = words[0];
}

void troubles(PlayScript& script, const Words& words)
{
    try {
        phoneOf(script).setTroubles(static_cast<std::uint32_t>(number(words[0])),
                                    static_cast<int>(number(words[1])), words.size() > 2 ? words[2] : "");
    } catch (const std::runtime_error& obstacle) {
        throw Failure(obstacle.what());
    }
}

// --- Time --------------------------------------------------------------------------------------------------

void wait(PlayScript&, const Words& words)
{
    playing::wait(number(words[0]));
}

void until(PlayScript&, const Words& words)
{
    if (!playing::until([&] { return findVisible(words[0]).has_value(); }, number(words[1])))
        throw Failure("it is not on the screen");
}

void untilNot(PlayScript&, const Words& words)
{
    if (!playing::until([&] { return !findVisible(words[0]); }, number(words[1])))
        throw Failure("it is on the screen");
}

void settle(PlayScript&, const Words&)
{
    if (!Phone::settle())
        throw Failure("the game does not come to rest with the server");
}

void clock(PlayScript&, const Words& words)
{
    // Always goes forward, by one second up to a full day. With days of 86400 s, at 18:00 the sum
    // is 64800 + 43200 = 108000, which leaves 21600, so the jump is 64800 s to the next noon. At
    // noon itself it is a whole day.
    if (words[0] == "noon")
        return playing::letTimeJump(
            static_cast<double>(kDay - (EnvMgr::instance()->serverNow() + kDay / 2) % kDay));
    playing::letTimeJump(number(words[0]));
}

// --- Fingers and keys --------------------------------------------------------------------------------------

void tap(PlayScript&, const Words& words)
{
    playing::tap(reach(words));
}

/// The second tap comes down where the first did, whatever stands there by then.
void tapTwice(PlayScript&, const Words& words)
{
    // Found once for both taps, since the first may open, move or remove what stood there.
    const Point at = reach(words);
    playing::tap(at);
    playing::tap(at);
}

void hold(PlayScript&, const Words& words)
{
    // Read before the finger comes down, so a bad number does not leave it pressed.
    const float seconds = number(words.back());
    playing::press(reach(words, 1));
    playing::wait(seconds);
    playing::release();
}

void press(PlayScript&, const Words& words)
{
    // The finger stays down after this line, so that "move" and "wait" can follow before
    // "release".
    playing::press(reach(words));
}

void move(PlayScript&, const Words& words)
{
    // Takes place() and not reach(): the finger is already down, and nothing should be scrolled
    // beneath it.
    playing::move(place(words, 1), number(words.back()));
}

void release(PlayScript&, const Words&)
{
    playing::release();
}

void dragPlaces(PlayScript&, const Words& words)
{
    playing::drag(placeOf(words[0], words[1]), placeOf(words[2], words[3]), number(words[4]));
}

void dragNodes(PlayScript&, const Words& words)
{
    // The start comes first, as bringing it into view may shift the target too. The target itself
    // is not brought into view and has to be visible by then.
    const Point from = reach(words, 2);
    playing::drag(from, placeOf(words[1]), number(words[2]));
}

void scrollTo(PlayScript&, const Words& words)
{
    const Size screen = View::designSize();
    const auto isInReach = [&] {
        const auto seen = findVisible(words[0]);
        // The middle of the thing has to be above the lowest fifth of the screen, not just inside
        // it.
        return seen && seen->area.center().y > screen.height * 0.2f;
    };
    // Each pull goes up from a quarter of the height to 0.7 of it, 144 points on a screen 320
    // high, so it looks further down a list and never back up. The thing is looked for once more
    // after the last pull before this gives up.
    for (int pulls = 0; !isInReach(); ++pulls) {
        if (pulls == kMostPulls)
            throw Failure("it is not in the list");
        playing::press({screen.width / 2, screen.height * 0.25f});
        playing::move({screen.width / 2, screen.height * 0.7f}, 0.1);
        playing::wait(0.15); // a finger that rests flings nothing
        playing::release();
    }
}

void pinch(PlayScript&, const Words& words)
{
    // The factor is the last word in both forms. Without a place the fingers spread around the
    // middle of the screen.
    const float factor = number(words.back());
    if (factor <= 0)
        throw Failure("the factor must be above 0");
    const Point middle = words.size() > 1 ? place(words, 1) : Rect({}, View::designSize()).center();
    playing::pinch(middle, factor, kGestureSeconds);
}

void key(PlayScript&, const Words& words)
{
    if (words[0] == "back")
        PhoneWindow::pressBack();
    else if (words[0] == "developer")
        Input::keyReleased(kDeveloperKey);
    else if (words[0] == "return")
        TextInput::press(TextInput::Key::Return);
    else if (words[0] == "backspace")
        TextInput::press(TextInput::Key::Backspace);
    else
        throw Failure("there is no such key");
    // One frame, so that the game has dealt with the key before the next line looks at it.
    playing::frame();
}

void type(PlayScript&, const Words& words)
{
    // The script has to open a text box first, for instance by a tap on it.
    if (!TextInput::editedBox())
        throw Failure("no text is being edited");
    TextInput::type(words[0]);
    playing::frame();
}

void sail(PlayScript&, const Words& words)
{
    if (!sailTo(words.empty() ? 0 : static_cast<int>(number(words[0]))))
        throw Failure("the player has not arrived");
}

void house(PlayScript&, const Words& words)
{
    if (!enterHouse(words.empty() ? 0 : static_cast<std::int64_t>(number(words[0]))))
        throw Failure("the player has not arrived");
}

void offer(PlayScript&, const Words& words)
{
    if (!offerThing(words[0], placeOf(words[1], words[2])))
        throw Failure("there is no room, or no such thing for it");
}

void fish(PlayScript&, const Words& words)
{
    if (!fightFish(number(words[0])))
        throw Failure("the fight has not come to its end");
}

void follow(PlayScript& script, const Words& words)
{
    // The number is kept in the script, so several "follow" lines go on counting and overwrite
    // nothing of each other. With the album "step" and albumSize at 7, the next picture is
    // step008.png.
    const auto keepPicture = [&] {
        if (words.size() > 2)
            playing::savePicture(
                script.pathOf(make_string::format("%s%03d.png", words[2].c_str(), ++script.albumSize)));
    };
    if (!pupil::followUntil([&] { return findVisible(words[0]).has_value(); }, number(words[1]), keepPicture))
        throw Failure("the finger does not lead there");
}

void monkey(PlayScript& script, const Words& words)
{
    // The same seed starts the same chance again, but monkeyMemory is carried from one "monkey"
    // line to the next.
    Monkey monkey(static_cast<std::uint32_t>(number(words[0])), script.phone(), script.monkeyMemory);
    // Faults are gathered after each single move, so the script stops at the first one that did
    // harm and the message ends with the way there.
    for (int moves = static_cast<int>(number(words[1])); moves > 0; --moves) {
        std::string faults = monkey.move() ? "" : "\n  the farm does not open again";
        if (script.phone())
            faults += judgeRefusals(*script.phone());
        if (script.faults())
            faults += script.faults()->unexpected();
        // Kept in the script too, because a later "judge" puts it into its own message.
        script.trail = monkey.trail();
        ++script.counts["moves"];
        if (!faults.empty())
            throw Failure(faults + script.trail);
    }
}

// --- Looking -----------------------------------------------------------------------------------------------

void look(PlayScript&, const Words& words)
{
    if (!lookAt(words[0]))
        throw Failure("it is not on the farm");
}

void picture(PlayScript& script, const Words& words)
{
    const std::string path = script.pathOf(words[0]);
    if (!playing::savePicture(path))
        throw Failure("cannot save " + path);
    std::cout << "Saved " << path << std::endl;
    // Texts without room do not stop the script here. They are collected, and play() fails at its
    // end because of them, so one run tells about all pictures.
    script.lookForMisfits(words[0]);
}

void write(const PlayScript& script, const std::string& file, const std::string& text)
{
    const std::string path = script.pathOf(file);
    if (!(std::ofstream(path) << text))
        throw Failure("cannot write " + path);
}

void tree(PlayScript& script, const Words& words)
{
    write(script, words[0], describeScreen());
}

void eventTable(PlayScript& script, const Words& words)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    std::ostringstream table;
    for (int list = 0; list < static_cast<int>(EventList::COUNT); ++list)
        for (const EventInfo* event : EventMgr::instance()->records(static_cast<EventList>(list))) {
            table << std::setw(9) << event->eventId << ' ' << event->eventType;
            // The order of these tests matters. With now at 100, an event from 50 to 200 that is
            // not enabled is past the first two, so its time is running and it is the player who
            // does not get it.
            if (event->isEnable())
                table << " ends in " << event->getRemainTime() << " s\n";
            else if (now < event->startTime)
                table << " begins in " << event->startTime - now << " s\n";
            else
                table << (now < event->endTime ? " is not for this player\n" : " is over\n");
        }
    write(script, words[0], table.str());
}

void tally(PlayScript& script, const Words& words)
{
    std::ostringstream table;
    // One line for each count, as in "played moves 200".
    const auto add = [&table](const char* heading, const std::map<std::string, int>& counts) {
        for (const auto& [name, count] : counts)
            table << heading << ' ' << name << ' ' << count << '\n';
    };
    Phone& phone = phoneOf(script);
    add("played", script.counts);
    add("trouble", phone.troubles.counts());
    if (phone.server())
        add("action", phone.server()->actionCounts());
    write(script, words[0], table.str());
}

/// In other languages one may be put together in another way, or be that of another thing as well.
bool areTextsKnown(const PlayScript& script)
{
    return !script.phone() || STR::g_locale == "en";
}

void expect(PlayScript&, const Words& words)
{
    if (!findVisible(words[0]))
        throw Failure("it is not on the screen");
}

void expectNot(PlayScript& script, const Words& words)
{
    // A match by node name always counts. A match by the text itself counts only where texts are
    // known for certain, as a translated word may also belong to something else.
    if (const auto seen = findVisible(words[0]); seen && (seen->text != words[0] || areTextsKnown(script)))
        throw Failure("it is on the screen");
}

void expectText(PlayScript& script, const Words& words)
{
    const auto seen = findVisible(words[0]);
    if (!seen)
        throw Failure("it is not on the screen");
    // In another language only the presence of the node is checked, not what it says.
    if (const std::string text = textIn(*seen->node); text != words[1] && areTextsKnown(script))
        throw Failure("it says \"" + text + '"');
}

void expectAgreement(PlayScript& script, const Words&)
{
    // Counted before judging, so a failed verdict is in the tally as well. Those passed while the
    // game is misled go under a name of their own.
    ++script.counts[phoneOf(script).troubles.isGameMisled() ? "verdicts_without_books" : "verdicts"];
    if (const std::string faults = judge(phoneOf(script)); !faults.empty())
        throw Failure(faults + script.trail);
    // Cleared only after agreement, so the next message tells of the moves since the last good
    // verdict.
    script.trail.clear();
}

void expectFault(PlayScript& script, const Words& words)
{
    if (!script.faults())
        throw Failure("nobody watches for faults here");
    script.faults()->expect(words[0]);
}

// One way to write a command. A name may stand in the table several times, as long as the number
// of its arguments differs or the same function can tell the forms apart.
struct Command
{
    std::string_view name;
    std::string_view arguments; ///< one word each
    void (*run)(PlayScript&, const Words&);

    // Words are one more than the spaces between them: "X Y SECONDS" has three. The empty text is
    // asked about first, as it would count as one.
    std::size_t count() const { return arguments.empty() ? 0 : 1 + std::ranges::count(arguments, ' '); }
};

// clang-format off
constexpr Command kCommands[] = {
    {"farm", "", farm},
    {"farm", "SAMPLE", sampleFarm},
    {"events", "WHICH", events},
    {"restart", "", restart},
    {"restart", "COUNT coins|leaves", restartWith},
    {"launch", "", launch},
    {"language", "CODE", language},
    {"seed", "NUMBER", seed},
    {"provider", "NAME", provider},
    {"away", "SECONDS", away},
    {"elsewhere", "", signInElsewhere},
    {"upgrade", "", upgrade},
    {"meanwhile", "COMMAND", standBy},
    {"refuse", "ACTION", refuse},
    {"refuse", "ACTION COUNT", refuseLast},
    {"troubles", "SEED PERCENT", troubles},
    {"troubles", "SEED PERCENT KIND", troubles},
    {"wait", "SECONDS", wait},
    {"until", "NAME SECONDS", until},
    {"until-not", "NAME SECONDS", untilNot},
    {"settle", "", settle},
    {"clock", "+SECONDS", clock},
    {"tap", "NAME", tap},
    {"tap", "X Y", tap},
    {"twice", "NAME", tapTwice},
    {"hold", "NAME SECONDS", hold},
    {"hold", "X Y SECONDS", hold},
    {"press", "NAME", press},
    {"press", "X Y", press},
    {"move", "NAME SECONDS", move},
    {"move", "X Y SECONDS", move},
    {"release", "", release},
    {"drag", "NAME NAME SECONDS", dragNodes},
    {"drag", "X1 Y1 X2 Y2 SECONDS", dragPlaces},
    {"scroll-to", "NAME", scrollTo},
    {"pinch", "FACTOR", pinch},
    {"pinch", "X Y FACTOR", pinch},
    {"key", "back|return|backspace|developer", key},
    {"type", "TEXT", type},
    {"sail", "", sail},
    {"sail", "SPOT", sail},
    {"fish", "SECONDS", fish},
    {"house", "", house},
    {"house", "OWNER", house},
    {"offer", "CODE X Y", offer},
    {"follow", "NAME SECONDS", follow},
    {"follow", "NAME SECONDS ALBUM", follow},
    {"monkey", "SEED COUNT", monkey},
    {"look", "object:CODE", look},
    {"picture", "FILE.png", picture},
    {"tree", "FILE", tree},
    {"event-table", "FILE", eventTable},
    {"tally", "FILE", tally},
    {"expect", "NAME", expect},
    {"expect", "NAME TEXT", expectText},
    {"expect-not", "NAME", expectNot},
    {"judge", "", expectAgreement},
    {"expect-fault", "TEXT", expectFault},
};
// clang-format on

const Command& findCommand(const std::string& name, std::size_t arguments)
{
    // Collects the forms of this name that have another number of words, to show them if none
    // fits. "tap" alone gives "write tap NAME or tap X Y".
    std::string usages;
    for (const Command& command : kCommands) {
        if (command.name != name)
            continue;
        if (command.count() == arguments)
            return command;
        usages += (usages.empty() ? "write " : " or ") + name + ' ' + std::string(command.arguments);
    }
    throw Failure(usages.empty() ? "there is no such command" : usages);
}

Words split(const std::string& line)
{
    Words words;
    std::istringstream stream(line);
    std::string word;
    // std::quoted keeps a text in quotes together, spaces included. A '#' begins a remark only
    // where a word would begin, so "a#b" stays one word.
    while ((stream >> std::ws).good() && stream.peek() != '#' && stream >> std::quoted(word))
        words.push_back(word);
    return words;
}

/// The script has the clocks to itself, unless a test already holds them.
class HeldClock
{
public:
    HeldClock()
    {
        // Held at the present moment, so time does not jump when the script takes over. From then
        // on it passes only as the commands let it.
        if (!m_alreadyHeld)
            Clock::hold(Clock::microseconds());
    }
    ~HeldClock()
    {
        if (!m_alreadyHeld)
            Clock::runFreely();
    }

private:
    // Read before the constructor's body holds the clock, so the destructor releases only what
    // this object has held.
    bool m_alreadyHeld = Clock::isHeld();
};

} // namespace

PlayScript::PlayScript(std::string folder, Phone* phone, FaultWatch* faults)
    : m_folder(std::move(folder)), m_phone(phone), m_faults(faults)
{
}

bool PlayScript::playFile(const std::string& file)
{
    std::ifstream stream(file);
    std::stringstream commands;
    // Inserting a stream buffer that yields no character sets the fail bit, so an empty file is
    // reported as unreadable too.
    if (!(commands << stream.rdbuf())) {
        m_fault = "cannot read " + file;
        std::cerr << m_fault << std::endl;
        return false;
    }
    // A new watch for each file, in place of the one given to the constructor, so faults of one
    // script do not count against the next. play() itself asks only this own watch; the other is
    // left to whoever passed it.
    m_faults = &m_ownFaults.emplace();
    return play(commands.str(), fs::path(file).stem());
}

// Plays the lines in order and stops at the first that fails. True means that all lines went well,
// or that the awaited refusal came and left nothing wrong behind.
bool PlayScript::play(std::string_view commands, const std::string& title)
{
    const HeldClock held;
    m_fault.clear();
    m_misfits.clear();
    playing::frame();
    std::istringstream lines{std::string(commands)};
    std::string line;
    int number = 0;
    while (std::getline(lines, line)) {
        // Empty lines and remarks count as well, so the number in a message is that of the line in
        // the file.
        ++number;
        Words words = split(line);
        if (words.empty())
            continue;
        const std::string name = words.front();
        words.erase(words.begin());
        // Scripts are written in English. Only the arguments are translated; the command's name
        // has been taken off before.
        if (STR::g_locale != "en")
            for (std::string& word : words)
                word = inGamesLanguage(word);
        // Keeps the screens from before the latest deed. Pauses leave the note alone: a refusal
        // often arrives during one, when the deed may already have closed a screen.
        if (!lastDeed.empty() && std::ranges::count(kPauses, name) == 0)
            m_openBefore = openScreens();
        try {
            findCommand(name, words.size()).run(*this, words);
        } catch (const Failure& failure) {
            return fail(title, number, line + ": " + failure.what());
        } catch (const playing::Stopped&) {
            // Reached when the refused action has stopped play in the middle of a command. The
            // open screens from before the deed go to aftermath(), and without faults the script
            // has succeeded.
            const std::string faults =
                aftermath(*m_phone, m_openBefore) + (m_ownFaults ? m_ownFaults->unexpected() : "");
            return faults.empty() || fail(title, number, line + ": " + lastDeed + " is refused" + faults);
        }
        // Asked after each command, so a fault is reported with the line that brought it about.
        if (const std::string faults = m_ownFaults ? m_ownFaults->unexpected() : ""; !faults.empty())
            return fail(title, number, line + ":" + faults);
    }
    if (!lastDeed.empty())
        return fail(title, number, lastDeed + " is not done so often");
    const std::string faults = m_ownFaults ? m_ownFaults->verdict() : "";
    // The misfits are not named here because fail() adds them to each message.
    return (faults.empty() && m_misfits.empty()) || fail(title, number, "at the end:" + faults);
}

bool PlayScript::fail(const std::string& title, int line, const std::string& why)
{
    m_fault = title + ", line " + std::to_string(line) + ": " + why + m_misfits;
    std::cerr << m_fault << std::endl;
    const std::string path = pathOf(title + "-line-" + std::to_string(line) + ".png");
    if (playing::savePicture(path))
        std::cerr << "The screen then: " << path << std::endl;
    return false;
}

void PlayScript::lookForMisfits(const std::string& picture)
{
    // Without a phrasebook there are no translations to measure, and the picture is saved
    // unchecked.
    if (!phrasebook())
        return;
    if (const std::string misfits = m_fit.misfits(*phrasebook()); !misfits.empty())
        m_misfits += "\nOn " + picture + " these have no room:" + misfits;
}

Phrasebook* PlayScript::phrasebook()
{
    // Built at the first need from the master data of the game's own server, and kept from then on
    // even if that server stops. Null as long as there has been no such server.
    server::GameServer* server = m_phone ? m_phone->server() : nullptr;
    if (!m_phrasebook && server)
        server->use([this](server::World& world) { m_phrasebook.emplace(world.data()); });
    return m_phrasebook ? &*m_phrasebook : nullptr;
}

std::string PlayScript::inGamesLanguage(const std::string& word)
{
    // A space or a capital letter marks a text. Node names such as "str_ok", numbers and codes in
    // small letters go through unchanged.
    const bool isText = std::ranges::any_of(word, [](char c) { return c == ' ' || (c >= 'A' && c <= 'Z'); });
    if (!isText || !phrasebook())
        return word;
    std::string translation = phrasebook()->translate(word).at(STR::g_locale);
    // A script line cannot hold a line break, so texts are compared with spaces in their place.
    std::ranges::replace(translation, '\n', ' ');
    return translation;
}

std::string PlayScript::pathOf(const std::string& file) const
{
    // An absolute file name replaces the folder, as path's operator / does. Folders that are
    // missing are made here; if that fails, it shows when the file is written.
    const fs::path path = fs::absolute(fs::path(m_folder) / file).lexically_normal();
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    return path;
}

} // namespace host

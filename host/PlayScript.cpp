#include "host/PlayScript.h"

#include "engine/Clock.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Surface.h"
#include "engine/Touch.h"
#include "host/PhoneWindow.h"
#include "host/VisibleNodes.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <thread>
#include <vector>

namespace host {

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int kFinger = -4;
constexpr int kFramesOfTap = 2; // long enough to see the button give way

using Words = std::vector<std::string>;

struct Failure : std::runtime_error
{
    using runtime_error::runtime_error;
};

float number(const std::string& word)
{
    float value = 0;
    const char* end = word.data() + word.size();
    const auto [rest, fault] = std::from_chars(word.data() + word.starts_with('+'), end, value);
    if (fault != std::errc{} || rest != end || !std::isfinite(value))
        throw Failure('"' + word + "\" is no number");
    return value;
}

void tapAt(Point at)
{
    Input::fingerDown(kFinger, at);
    for (int i = 0; i < kFramesOfTap; ++i)
        Engine::frame();
    Input::fingerUp(kFinger, at);
    Engine::frame();
}

// --- The commands ------------------------------------------------------------------------------------------

void wait(PlayScript&, const Words& words)
{
    Engine::run(number(words[0]));
}

void tapPlace(PlayScript&, const Words& words)
{
    tapAt({number(words[0]), number(words[1])});
}

void tapNode(PlayScript&, const Words& words)
{
    const auto target = findVisible(words[0]);
    if (!target)
        throw Failure("it is not on the screen");
    tapAt(target->area.center());
}

void drag(PlayScript&, const Words& words)
{
    const Point from{number(words[0]), number(words[1])};
    const Point to{number(words[2]), number(words[3])};
    const int steps = std::max(1, static_cast<int>(std::lround(number(words[4]) / kFrameSeconds)));
    Input::fingerDown(kFinger, from);
    for (int i = 1; i <= steps; ++i) {
        Engine::frame();
        Input::fingerMove(kFinger, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    Engine::frame();
    Input::fingerUp(kFinger, to);
    Engine::frame();
}

void key(PlayScript&, const Words& words)
{
    if (words[0] == "back")
        PhoneWindow::pressBack();
    else if (words[0] == "return")
        TextInput::press(TextInput::Key::Return);
    else if (words[0] == "backspace")
        TextInput::press(TextInput::Key::Backspace);
    else
        throw Failure("there is no such key");
    Engine::frame();
}

void type(PlayScript&, const Words& words)
{
    if (!TextInput::editedBox())
        throw Failure("no text is being edited");
    TextInput::type(words[0]);
    Engine::frame();
}

void picture(PlayScript& script, const Words& words)
{
    Surface* surface = Surface::attached();
    const std::string path = script.pathOf(words[0]);
    if (!surface || !surface->picture().savePng(path))
        throw Failure("cannot save " + path);
    std::cout << "Saved " << path << std::endl;
}

void tree(PlayScript& script, const Words& words)
{
    const std::string path = script.pathOf(words[0]);
    if (!(std::ofstream(path) << describeScreen()))
        throw Failure("cannot write " + path);
}

void expect(PlayScript&, const Words& words)
{
    if (!findVisible(words[0]))
        throw Failure("it is not on the screen");
}

void expectNot(PlayScript&, const Words& words)
{
    if (findVisible(words[0]))
        throw Failure("it is on the screen");
}

void until(PlayScript& script, const Words& words)
{
    using std::chrono::steady_clock;
    const std::chrono::duration<double> frame(kFrameSeconds);
    const int frames = static_cast<int>(std::ceil(number(words[1]) / kFrameSeconds));
    auto next = steady_clock::now();
    for (int i = 0; i < frames && !findVisible(words[0]); ++i) {
        Engine::frame();
        next += std::chrono::duration_cast<steady_clock::duration>(frame);
        std::this_thread::sleep_until(next);
    }
    expect(script, words);
}

void clock(PlayScript&, const Words& words)
{
    Clock::advance(number(words[0]));
    Engine::frame();
}

struct Command
{
    std::string_view name;
    std::string_view arguments; ///< one word each
    void (*run)(PlayScript&, const Words&);

    std::size_t count() const { return 1 + std::count(arguments.begin(), arguments.end(), ' '); }
};

// clang-format off
constexpr Command kCommands[] = {
    {"wait", "SECONDS", wait},
    {"until", "NAME SECONDS", until},
    {"tap", "NAME", tapNode},
    {"tap", "X Y", tapPlace},
    {"drag", "X1 Y1 X2 Y2 SECONDS", drag},
    {"key", "back|return|backspace", key},
    {"type", "TEXT", type},
    {"picture", "FILE.png", picture},
    {"tree", "FILE", tree},
    {"expect", "NAME", expect},
    {"expect-not", "NAME", expectNot},
    {"clock", "+SECONDS", clock},
};
// clang-format on

const Command& findCommand(const std::string& name, std::size_t arguments)
{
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
        if (!m_alreadyHeld)
            Clock::hold(Clock::microseconds());
    }
    ~HeldClock()
    {
        if (!m_alreadyHeld)
            Clock::runFreely();
    }

private:
    bool m_alreadyHeld = Clock::isHeld();
};

} // namespace

bool PlayScript::playFile(const std::string& file)
{
    std::ifstream stream(file);
    std::stringstream commands;
    if (!(commands << stream.rdbuf())) {
        m_fault = "cannot read " + file;
        std::cerr << m_fault << std::endl;
        return false;
    }
    return play(commands.str(), fs::path(file).stem());
}

bool PlayScript::play(std::string_view commands, const std::string& title)
{
    const HeldClock held;
    m_fault.clear();
    Engine::frame();
    std::istringstream lines{std::string(commands)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        Words words = split(line);
        if (words.empty())
            continue;
        const std::string name = words.front();
        words.erase(words.begin());
        try {
            findCommand(name, words.size()).run(*this, words);
        } catch (const Failure& failure) {
            return fail(title, number, line + ": " + failure.what());
        }
    }
    return true;
}

bool PlayScript::fail(const std::string& title, int line, const std::string& why)
{
    m_fault = title + ", line " + std::to_string(line) + ": " + why;
    std::cerr << m_fault << std::endl;
    if (Surface* surface = Surface::attached()) {
        const std::string path = pathOf(title + "-line-" + std::to_string(line) + ".png");
        if (surface->picture().savePng(path))
            std::cerr << "The screen then: " << path << std::endl;
    }
    return false;
}

std::string PlayScript::pathOf(const std::string& file) const
{
    const fs::path path = fs::absolute(fs::path(m_folder) / file).lexically_normal();
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    return path;
}

} // namespace host

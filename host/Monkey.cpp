#include "host/Monkey.h"

#include "Toolkit/LayerTouch.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/ScrollView.h"
#include "engine/View.h"
#include "host/Phone.h"
#include "host/PhoneWindow.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"

#include <cmath>

namespace host {

using namespace engine;

namespace {

constexpr int kMovesPerDrawing = 20; // drawing has faults of its own
constexpr std::size_t kFrontTargets = 8;
constexpr double kJumps[] = {5, 60, 600, 3600, 8 * 3600, 25 * 3600};
constexpr const char* kTexts[] = {
    "Sunny Hill", "햇살 농장",   "🐔🐔🐔",
    "%s%d%n {0}", "'\"\\<b>",    " ",
    "-1",         "99999999999", "WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW"};

template <class... Kinds>
bool isAnyOf(const Node* node)
{
    return (dynamic_cast<const Kinds*>(node) || ...);
}

} // namespace

bool Monkey::move()
{
    struct Move
    {
        const char* name;
        void (Monkey::*make)();
        std::size_t percent;
    };
    static constexpr Move kMoves[] = {{"tap", &Monkey::tap, 54},         {"double tap", &Monkey::tapTwice, 6},
                                      {"hold", &Monkey::hold, 5},        {"drag", &Monkey::drag, 21},
                                      {"pinch", &Monkey::pinch, 3},      {"back", &Monkey::pressBack, 5},
                                      {"jump", &Monkey::letTimeJump, 4}, {"away", &Monkey::goAway, 2}};

    if (TextInput::editedBox())
        type();
    const Move* move = kMoves;
    for (std::size_t roll = below(100); roll >= move->percent; ++move)
        roll -= move->percent;
    Log::write("Monkey, move " + std::to_string(++m_moves) + ": " + move->name);
    (this->*move->make)();

    const float patience = between(0, 1);
    playing::wait(patience * patience);
    if (m_moves % kMovesPerDrawing == 0)
        playing::picture();
    return !Engine::isEnding() || (m_phone && m_phone->enterFarm());
}

// --- The moves ---------------------------------------------------------------------------------------------

void Monkey::tap()
{
    playing::tap(target());
}

void Monkey::tapTwice()
{
    const Point at = target();
    playing::tap(at);
    playing::tap(at);
}

void Monkey::hold()
{
    playing::press(target());
    playing::wait(between(0.3f, 2));
    if (below(2) == 0)
        playing::move(anywhere(), 0.3);
    playing::release();
}

void Monkey::drag()
{
    const Point from = target();
    const Point to = below(2) == 0 ? target() : anywhere();
    playing::drag(from, to, between(0.1f, 0.8f));
}

void Monkey::pinch()
{
    const Point middle = anywhere();
    playing::pinch(middle, std::exp2(between(-1.5f, 1.5f)), 0.3);
}

void Monkey::pressBack()
{
    PhoneWindow::pressBack();
    playing::frame();
}

void Monkey::type()
{
    TextInput::type(kTexts[below(std::size(kTexts))]);
    if (below(2) == 0)
        TextInput::press(TextInput::Key::Return);
}

void Monkey::letTimeJump()
{
    playing::letTimeJump(someTime());
}

void Monkey::goAway()
{
    if (m_phone)
        m_phone->stayAway(someTime());
}

// --- Chance ------------------------------------------------------------------------------------------------

float Monkey::between(float least, float most)
{
    constexpr std::size_t kSteps = 1000;
    return std::lerp(least, most, static_cast<float>(below(kSteps)) / kSteps);
}

Point Monkey::anywhere()
{
    return {between(0, View::designSize().width), between(0, View::designSize().height)};
}

Point Monkey::target()
{
    std::vector<Point> places;
    for (const VisibleNode& seen : visibleNodes())
        if (isAnyOf<ImageButton, EditBox, ScrollView, LayerTouch>(seen.node))
            places.push_back(seen.area.center());
    if (places.empty() || below(6) == 0)
        return anywhere();
    // What is in front has the best chance not to be covered.
    const std::size_t among = below(2) == 0 ? std::min(places.size(), kFrontTargets) : places.size();
    return places[places.size() - 1 - below(among)];
}

double Monkey::someTime()
{
    return kJumps[below(std::size(kJumps))];
}

} // namespace host

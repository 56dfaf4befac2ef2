#include "host/ScreenFit.h"

#include "Base/STR.h"
#include "Map/MapView.h"
#include "Modes/OutputIcon.h"
#include "Toolkit/GainGauge.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/ScrollView.h"
#include "engine/View.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"

#include <algorithm>
#include <map>
#include <vector>

namespace host {

using namespace engine;

namespace {

constexpr float kLeeway = 2;      // points
constexpr float kMostOverlap = 4; // of lines, which are higher than their letters
constexpr float kNail = 14;       // at either end of a title's plank

using Screen = std::vector<DrawnNode>; // from back to front
using Faults = std::vector<std::string>;
using Places = std::map<const Node*, Rect>;

Rect edges()
{
    return {View::visibleOrigin(), View::visibleSize()};
}

bool standsOver(const Rect& thing, const Rect& place)
{
    return thing.minX() < place.minX() - kLeeway || thing.maxX() > place.maxX() + kLeeway ||
           thing.minY() < place.minY() - kLeeway || thing.maxY() > place.maxY() + kLeeway;
}

bool isLarger(const Rect& text, const Rect& place)
{
    return text.size.width > place.size.width + kLeeway ||
           text.size.height > place.size.height + kMostOverlap;
}

bool overlap(const Rect& a, const Rect& b)
{
    const Rect both = a.intersectedWith(b);
    return a.intersects(b) && both.size.width > kLeeway && both.size.height > kMostOverlap;
}

template <class Kind>
bool isInsideA(const Node& node)
{
    const Node* above = node.parent();
    while (above && !dynamic_cast<const Kind*>(above))
        above = above->parent();
    return above;
}

/// Panels, and what darkens the screen below a window. A gauge's filling is none: it grows from its left end.
bool isAt(const DrawnNode& panel, Point at)
{
    const bool isPanel = dynamic_cast<const Panel*>(panel.node) && panel.node->anchor().x > 0;
    const bool isShade = !panel.label && !standsOver(edges(), panel.area);
    return (isPanel || isShade) && panel.area.contains(at) && !isClippedAt(*panel.node, at);
}

/// Between it and another thing above it, or else the player.
bool isSeenAt(const DrawnNode& thing, Point at, const DrawnNode* above)
{
    return edges().contains(at) && !isClippedAt(*thing.node, at) &&
           std::none_of(&thing + 1, above, [at](const DrawnNode& each) { return isAt(each, at); });
}

/// The panel that the text was laid out on; null for one that floats above other things or lies below them.
const DrawnNode* placeOf(const DrawnNode& text, const Screen& screen)
{
    const Point middle = text.area.center();
    if (!isSeenAt(text, middle, screen.data() + screen.size()))
        return nullptr;
    const auto panel = std::find_if(screen.rbegin(), screen.rend(),
                                    [middle](const DrawnNode& each) { return isAt(each, middle); });
    if (panel == screen.rend())
        return nullptr;
    return isWithin(*text.node, panel->node->parent()) ? &*panel : nullptr;
}

/// A title carries its own plank.
Rect roomOn(const DrawnNode& place, const DrawnNode& text)
{
    const float taken = place.node->parent() == text.node ? kNail : 0;
    return {{place.area.minX() + taken, place.area.minY()},
            {place.area.size.width - 2 * taken, place.area.size.height}};
}

std::string pathOf(const Node& node)
{
    std::string path;
    for (const Node* at = &node; at && std::ranges::count(path, '/') < 4; at = at->parent())
        if (!at->name().empty())
            path = at->name() + (path.empty() ? "" : "/") + path;
    return path;
}

/// In any language.
void findTextsWithoutRoom(const Screen& screen, Phrasebook& phrasebook, Faults& faults)
{
    for (const DrawnNode& text : screen) {
        const DrawnNode* place = text.label ? placeOf(text, screen) : nullptr;
        if (!place)
            continue;
        const Rect room = roomOn(*place, text);
        const std::string& shown = text.label->text();
        const auto translations = STR::g_locale == "en" ? phrasebook.translate(shown)
                                                        : Phrasebook::Translations{{STR::g_locale, shown}};
        for (const auto& [language, words] : translations) {
            const Rect area = text.toWorld.apply(text.label->textArea(words));
            const auto neighbour = std::ranges::find_if(screen, [&](const DrawnNode& other) {
                return &other != &text && &other != place && other.node->parent() == text.node->parent() &&
                       !overlap(other.area, text.area) && overlap(other.area, area);
            });
            const bool isTooLarge =
                isLarger(area, room) || (standsOver(area, room) && !standsOver(text.area, room));
            if (isTooLarge || neighbour != screen.end())
                faults.push_back(language + ' ' + pathOf(*text.node) + ": \"" + words +
                                 (isTooLarge ? "\" is too wide for " + pathOf(*place->node)
                                             : "\" runs into " + pathOf(*neighbour->node)));
        }
    }
}

/// Whether it is what a button looks like now. The icon of a gauge cannot be tapped.
bool isButton(const DrawnNode& thing)
{
    const auto* button = dynamic_cast<const ImageButton*>(thing.node->parent());
    return button && !isInsideA<GainGauge>(*button) &&
           (thing.node == button->normalImage() || thing.node == button->selectedImage() ||
            thing.node == button->disabledImage());
}

std::string nameOf(const DrawnNode& thing)
{
    const std::string text = textIn(thing.label ? *thing.node : *thing.node->parent());
    return pathOf(*thing.node) + (text.empty() ? "" : " (\"" + text + "\")");
}

/// Lists show what they cut off when they are scrolled, as maps do.
bool isCutOff(const DrawnNode& thing, const DrawnNode* above)
{
    return standsOver(thing.area, edges()) && overlap(thing.area, edges()) &&
           !isInsideA<ScrollView>(*thing.node) &&
           isSeenAt(thing, thing.area.intersectedWith(edges()).center(), above);
}

/// A button may stand on a larger one, and a small one at the corner of a window that is one.
bool standsOn(const Size& button, const Size& other, const Size& both)
{
    return both == button || (other.width > 2 * button.width && other.height > 2 * button.height);
}

/// Two texts, or two buttons.
bool covers(const DrawnNode& upper, const DrawnNode& lower, const DrawnNode* above)
{
    if (!upper.label != !lower.label || !overlap(upper.area, lower.area))
        return false;
    const Rect both = upper.area.intersectedWith(lower.area);
    const bool isOnIt = !upper.label && (standsOn(upper.area.size, lower.area.size, both.size) ||
                                         standsOn(lower.area.size, upper.area.size, both.size));
    return !isOnIt && isSeenAt(lower, both.center(), &upper) && isSeenAt(upper, both.center(), above);
}

/// Whether the text is half hidden by a panel of the same window.
bool cutsInto(const DrawnNode& text, const DrawnNode& panel, const DrawnNode* above)
{
    return overlap(panel.area, text.area) && isWithin(*panel.node, text.node->parent()) &&
           !isWithin(*panel.node, text.node) && isSeenAt(text, text.area.center(), above) &&
           isAt(panel, panel.area.intersectedWith(text.area).center());
}

/// What flies or slides is on its way to where it has room.
void findHidden(const Screen& screen, const Places& before, Faults& faults)
{
    const auto stands = [&before](const DrawnNode& thing) {
        const auto place = before.find(thing.node);
        return place != before.end() && place->second == thing.area;
    };
    const DrawnNode* above = screen.data() + screen.size();
    std::vector<const DrawnNode*> lower;
    for (const DrawnNode& thing : screen) {
        if ((!thing.label && !isButton(thing)) || !stands(thing) || isInsideA<MapView>(*thing.node) ||
            isInsideA<OutputIcon>(*thing.node)) // it may yet wait to fly
            continue;
        if (isCutOff(thing, above))
            faults.push_back(nameOf(thing) + " is cut off by the edge of the screen");
        for (const DrawnNode* panel = &thing + 1; thing.label && panel != above; ++panel)
            if (cutsInto(thing, *panel, above) && stands(*panel))
                faults.push_back(nameOf(thing) + " lies partly under " + pathOf(*panel->node));
        for (const DrawnNode* other : lower)
            if (covers(thing, *other, above))
                faults.push_back(nameOf(thing) + " lies on " + nameOf(*other));
        lower.push_back(&thing);
    }
}

} // namespace

std::string ScreenFit::misfits(Phrasebook& phrasebook)
{
    Places before;
    for (const DrawnNode& drawn : drawnNodes())
        before[drawn.node] = drawn.area;
    playing::frame();

    const Screen screen = drawnNodes();
    Faults faults;
    findTextsWithoutRoom(screen, phrasebook, faults);
    findHidden(screen, before, faults);
    std::string lines;
    for (const std::string& fault : faults)
        if (m_named.insert(fault).second)
            lines += "\n  " + fault;
    return lines;
}

} // namespace host

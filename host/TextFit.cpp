/*
 * Tries the texts on the screen in their translations and reports those that outgrow their panel
 * or run into a neighbour. misfits takes one list of drawn nodes, placeOf finds the panel behind a
 * text, roomOn the space on it, and the rectangle tests judge each translation. The list runs from
 * back to front, and placeOf compares addresses within it, so its text must be an element of that
 * same list. Faults already told are kept in m_named, and a later call leaves them out.
 */
#include "host/TextFit.h"

#include "engine/Label.h"
#include "engine/Picture.h"
#include "engine/View.h"
#include "host/VisibleNodes.h"

#include <algorithm>
#include <vector>

namespace host {

using namespace engine;

namespace {

constexpr float kLeeway = 2;      // points
constexpr float kMostOverlap = 4; // of lines, which are higher than their letters
constexpr float kNail = 14;       // at either end of a title's plank

/// Panels, and what darkens the screen below a window. A gauge's filling is none: it grows from its left end.
bool isAt(const DrawnNode& panel, Point at)
{
    const bool isPanel = dynamic_cast<const Panel*>(panel.node) && panel.node->anchor().x > 0;
    const bool isShade =
        dynamic_cast<const ColorLayer*>(panel.node) && panel.area.size.width >= View::designSize().width;
    return (isPanel || isShade) && panel.area.contains(at) && !isClippedAt(*panel.node, at);
}

/// The panel that the text was laid out on; null for one that floats above other things or lies below them.
const DrawnNode* placeOf(const DrawnNode& text, const std::vector<DrawnNode>& seen)
{
    const Point middle = text.area.center();
    // Searching from the end finds the frontmost panel at that point. If it comes after the text
    // in the list, it covers the text, and there is no place to measure.
    const auto panel =
        std::find_if(seen.rbegin(), seen.rend(), [&](const DrawnNode& each) { return isAt(each, middle); });
    if (panel == seen.rend() || &*panel > &text || isClippedAt(*text.node, middle))
        return nullptr;
    // The panel must be a child of the text or of something above it. One that belongs to another
    // window has a different parent, and the text merely floats over it.
    for (const Node* above = text.node; above; above = above->parent())
        if (above == panel->node->parent())
            return &*panel;
    return nullptr;
}

/// A title carries its own plank.
Rect roomOn(const DrawnNode& place, const DrawnNode& text)
{
    // A plank 200 wide leaves 172, starting 14 from its left end.
    const float taken = place.node->parent() == text.node ? kNail : 0;
    return {{place.area.minX() + taken, place.area.minY()},
            {place.area.size.width - 2 * taken, place.area.size.height}};
}

bool standsOver(const Rect& text, const Rect& place)
{
    return text.minX() < place.minX() - kLeeway || text.maxX() > place.maxX() + kLeeway ||
           text.minY() < place.minY() - kLeeway || text.maxY() > place.maxY() + kLeeway;
}

bool isLarger(const Rect& text, const Rect& place)
{
    return text.size.width > place.size.width + kLeeway ||
           text.size.height > place.size.height + kMostOverlap;
}

bool overlap(const Rect& a, const Rect& b)
{
    // More than 2 points across and more than 4 in height must be shared; lines that share only 3
    // in height do not count.
    const Rect both = a.intersectedWith(b);
    return a.intersects(b) && both.size.width > kLeeway && both.size.height > kMostOverlap;
}

std::string pathOf(const Node& node)
{
    std::string path;
    // Stops at four slashes, which is five names if none has a slash of its own. Nodes without a
    // name are skipped.
    for (const Node* at = &node; at && std::ranges::count(path, '/') < 4; at = at->parent())
        if (!at->name().empty())
            path = at->name() + (path.empty() ? "" : "/") + path;
    return path;
}

} // namespace

std::string TextFit::misfits()
{
    const std::vector<DrawnNode> seen = drawnNodes();
    const Rect screen(View::visibleOrigin(), View::visibleSize());
    std::string faults;
    for (const DrawnNode& text : seen) {
        const DrawnNode* place =
            text.label && screen.contains(text.area.center()) ? placeOf(text, seen) : nullptr;
        if (!place)
            continue;
        const Rect room = roomOn(*place, text);
        for (const auto& [language, words] : m_phrasebook.translate(text.label->text())) {
            const Rect area = text.toWorld.apply(text.label->textArea(words));
            // Only siblings count, and only those that the shown text does not touch already, so
            // an overlap that is part of the layout is not blamed on a translation.
            const auto neighbour = std::ranges::find_if(seen, [&](const DrawnNode& other) {
                return &other != &text && &other != place && other.node->parent() == text.node->parent() &&
                       !overlap(other.area, text.area) && overlap(other.area, area);
            });
            // A text small enough may still stick out: in a room from 0 to 100, one that grows
            // from 60–100 to 60–110 is a fault. If the shown text sticks out already, only its
            // size counts.
            const bool isTooLarge =
                isLarger(area, room) || (standsOver(area, room) && !standsOver(text.area, room));
            if (!isTooLarge && neighbour == seen.end())
                continue;
            // The neighbour is read only when the text is not too large; the check above has then
            // made sure that there is one.
            const std::string fault = language + ' ' + pathOf(*text.node) + ": \"" + words +
                                      (isTooLarge ? "\" is too wide for " + pathOf(*place->node)
                                                  : "\" runs into " + pathOf(*neighbour->node));
            if (m_named.insert(fault).second)
                faults += "\n  " + fault;
        }
    }
    return faults;
}

} // namespace host

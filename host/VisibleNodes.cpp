/*
 * Walks the tree of the running scene and tells what is on the screen, where, and with what text.
 * One walk, collect(), lists visible nodes with the part of them that shows, and serves lists,
 * searches and the description of the screen; the other, collectDrawn(), lists what is painted,
 * with whole areas in the world. Both go from back to front, so a search for the topmost node runs
 * through the result backwards. findVisible() asks the map and the house for their own figures
 * before it searches the tree.
 */
#include "host/VisibleNodes.h"

#include "Data/Object.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseMapObject.h"
#include "Map/Actor.h"
#include "MapObjects/MapObject.h"
#include "Orders/NPC.h"
#include "Residents/Resident.h"
#include "engine/Picture.h"
#include "engine/Scene.h"
#include "engine/View.h"
#include "host/FarmView.h"
#include "host/Playing.h"
#include "host/RoomView.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iomanip>
#include <sstream>

namespace host {

using namespace engine;

namespace {

/// Objects on the map have no size of their own; the pictures in them show where they are.
Rect areaOf(const Node& node, const Transform& toWorld)
{
    const Rect own = toWorld.apply(Rect({}, node.size()));
    if (!node.size().isEmpty())
        return own;
    // Without a size of its own the node is as large as its visible children together, and they
    // are measured in the same way. If none of them has a size either, an empty area at the node's
    // own place remains.
    Rect all = own;
    // The first area found replaces the empty one instead of being joined with it; otherwise the
    // union would always reach back to the node's origin.
    for (const auto& child : node.children())
        if (child->isVisible())
            if (const Rect area = areaOf(*child, child->toParent().within(toWorld)); !area.size.isEmpty())
                all = all.size.isEmpty() ? area : all.unitedWith(area);
    return all;
}

std::string textOf(const Node& node)
{
    const auto* label = dynamic_cast<const Label*>(&node);
    std::string text = label ? label->text() : "";
    std::replace(text.begin(), text.end(), '\n', ' ');
    return text;
}

// Gives only the part that lies on the screen. That part counts as hidden when a node above clips
// its centre, even if an edge of it still shows.
std::optional<Rect> seenOf(const Node& node)
{
    const Rect area = areaOf(node, node.toWorldTransform());
    const Rect screen(View::visibleOrigin(), View::visibleSize());
    if (!area.intersects(screen))
        return {};
    const Rect seen = area.intersectedWith(screen);
    return isClippedAt(node, seen.center()) ? std::nullopt : std::optional(seen);
}

using Choice = std::function<bool(const Node&)>;

// Children with a negative z lie behind their parent, so they are listed before it and the others
// after it. This relies on children() being in order of z, as the first loop stops at the first
// child that is not negative.
void collect(Node& node, int depth, bool faded, const Choice& isWanted, std::vector<VisibleNode>& found)
{
    if (!node.isVisible())
        return;
    // Passed down to everything below. A faded node is still listed, but with an empty text, so
    // that findVisible() does not find it by words that nobody can read.
    faded = faded || node.opacity() == 0;
    const auto& children = node.children();
    auto next = children.begin();
    for (; next != children.end() && (*next)->z() < 0; ++next)
        collect(**next, depth + 1, faded, isWanted, found);

    if (const auto seen = isWanted(node) ? seenOf(node) : std::nullopt)
        found.push_back({&node, depth, *seen, faded ? "" : textOf(node)});
    for (; next != children.end(); ++next)
        collect(**next, depth + 1, faded, isWanted, found);
}

/// Working out where a node is costs far more than asking whether it is wanted.
std::vector<VisibleNode> visibleAmong(const Choice& isWanted)
{
    std::vector<VisibleNode> found;
    if (Scene* scene = Scene::running())
        collect(*scene, 0, false, isWanted, found);
    return found;
}

// Unlike collect(), this leaves out a faded node with all that is below it, and does not ask
// whether anything is on the screen or clipped.
void collectDrawn(const Node& node, const Transform& toWorld, std::vector<DrawnNode>& drawn)
{
    if (!node.isVisible() || node.opacity() == 0)
        return;
    const auto& children = node.children();
    // Shared by both calls of goOn(): the second takes up the children where the first stopped,
    // and the node itself comes in between.
    auto next = children.begin();
    const auto goOn = [&](const auto& isDue) {
        for (; next != children.end() && isDue(**next); ++next)
            collectDrawn(**next, (*next)->toParent().within(toWorld), drawn);
    };
    goOn([](const Node& child) { return child.z() < 0; });
    const auto* label = dynamic_cast<const Label*>(&node);
    const Rect own = label ? label->textArea() : Rect({}, node.size());
    if (!own.size.isEmpty() &&
        (label || dynamic_cast<const Drawable*>(&node) || dynamic_cast<const ColorLayer*>(&node)))
        drawn.push_back({&node, label, toWorld, toWorld.apply(own)});
    goOn([](const Node&) { return true; });
}

} // namespace

std::vector<VisibleNode> visibleNodes()
{
    return visibleAmong([](const Node&) { return true; });
}

std::vector<DrawnNode> drawnNodes()
{
    std::vector<DrawnNode> drawn;
    if (const Scene* scene = Scene::running())
        collectDrawn(*scene, scene->toWorldTransform(), drawn);
    return drawn;
}

bool isWithin(const Node& node, const Node* root)
{
    const Node* at = &node;
    while (at && at != root)
        at = at->parent();
    // Null when the top was passed without meeting the root, and so false; a null root contains
    // nothing.
    return at;
}

// The first kind of figure that knows the name settles the search. Figures come back with depth 0,
// no text and an area without size at their place, whose centre is therefore the place itself.
std::optional<VisibleNode> findVisible(std::string_view nameOrText)
{
    if (MapObject* object = findObject(nameOrText)) {
        const Point place = placeOnScreen(*object);
        const bool isSeen =
            object->isShown() && Rect(View::visibleOrigin(), View::visibleSize()).contains(place);
        // An object that exists but is hidden or off the screen ends the search here; no other
        // node of that name is tried.
        return isSeen ? std::optional(VisibleNode{object, 0, {place, {}}, ""}) : std::nullopt;
    }
    if (NPC* visitor = findVisitor(nameOrText))
        return VisibleNode{visitor, 0, {placeOnScreen(*visitor), {}}, ""};
    if (Resident* resident = findResident(nameOrText))
        return VisibleNode{resident, 0, {placeOnScreen(*resident), {}}, ""};
    if (Actor* guest = findGuest(nameOrText))
        return VisibleNode{guest, 0, {placeOnScreen(*guest), {}}, ""};
    if (HouseMapObject* thing = findThing(nameOrText))
        return VisibleNode{thing, 0, {placeOnScreen(*thing), {}}, ""};
    if (HouseResident* lodger = findLodger(nameOrText))
        return VisibleNode{lodger, 0, {placeOnScreen(*lodger), {}}, ""};
    // Only nodes that match by name or text have their place worked out.
    const auto nodes = visibleAmong(
        [&](const Node& node) { return node.name() == nameOrText || textOf(node) == nameOrText; });
    // A name goes before a text: a named node wins even over one with that text that lies further
    // in front.
    const auto named = std::find_if(nodes.rbegin(), nodes.rend(),
                                    [&](const VisibleNode& seen) { return seen.node->name() == nameOrText; });
    if (named != nodes.rend())
        return *named;
    const auto worded = std::find_if(nodes.rbegin(), nodes.rend(),
                                     [&](const VisibleNode& seen) { return seen.text == nameOrText; });
    return worded != nodes.rend() ? std::optional(*worded) : std::nullopt;
}

// Also ends at once when nothing of that name is to be seen.
void waitUntilStill(std::string_view nameOrText, double seconds)
{
    // Checks in a row that must find place and size unchanged. For places A, B, B, B, B the count
    // runs 0, 0, 1, 2, 3, and the fifth check ends the wait.
    constexpr int kStillFrames = 3;
    Rect last;
    int still = 0;
    const auto standsStill = [&] {
        const auto seen = findVisible(nameOrText);
        if (!seen || findResident(nameOrText)) // he need not stop for it
            return true;
        still = seen->area.origin == last.origin && seen->area.size == last.size ? still + 1 : 0;
        last = seen->area;
        return still == kStillFrames;
    };
    playing::until(standsStill, seconds);
}

bool isClippedAt(const Node& node, Point at)
{
    // Starts at the parent: a node that clips its children does not hide itself by that.
    for (const Node* above = node.parent(); above; above = above->parent())
        if (!above->showsChildrenAt(at))
            return true;
    return false;
}

// Goes depth first and stops looking once a text is found; an empty label does not end the search.
std::string textIn(const Node& node)
{
    std::string text = textOf(node);
    for (const auto& child : node.children())
        if (text.empty() && child->isVisible())
            text = textIn(*child);
    return text;
}

std::string describeScreen()
{
    std::ostringstream lines;
    for (const VisibleNode& seen : visibleNodes()) {
        const Rect& area = seen.area;
        // A node two levels below the scene whose visible part starts at 100, 40 and measures 60 x
        // 20 is indented by four blanks and ends in "at 130 50, 60 x 20": the place is the centre.
        lines << std::string(2 * seen.depth, ' ') << className(*seen.node);
        if (!seen.node->name().empty())
            lines << ' ' << std::quoted(seen.node->name());
        if (const auto* object = dynamic_cast<MapObject*>(seen.node); object && object->object())
            lines << " object:" << object->object()->code;
        lines << " at " << std::lround(area.center().x) << ' ' << std::lround(area.center().y) << ", "
              << std::lround(area.size.width) << " x " << std::lround(area.size.height);
        if (!seen.text.empty())
            lines << ": " << seen.text;
        lines << '\n';
    }
    return lines.str();
}

} // namespace host

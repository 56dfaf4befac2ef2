/*
 * Samples each drawn picture or shape of a finger on a grid and looks for other drawn nodes above
 * it. The list from drawnNodes is read as painting order, so only later entries can cover a part.
 * The first part that juts out or is covered too much ends the search.
 */
#include "host/FingerSight.h"

#include "engine/Picture.h"
#include "engine/View.h"
#include "host/VisibleNodes.h"

#include <algorithm>

namespace host {

using namespace engine;

namespace {

constexpr float kLeeway = 4;          // points out of the screen
constexpr float kMostCovered = 0.25f; // of its pixels
constexpr int kSamples = 8;           // each way

bool isOpaqueAt(const DrawnNode& drawn, Point at)
{
    // Labels count as see-through here, and so does what is clipped away at this point.
    if (drawn.label || !drawn.area.contains(at) || isClippedAt(*drawn.node, at))
        return false;
    const auto* picture = dynamic_cast<const Picture*>(drawn.node);
    return picture ? picture->hitsPixel(at) : drawn.node->hit(at);
}

std::string nameOf(const Node& node)
{
    for (const Node* at = &node; at; at = at->parent())
        if (!at->name().empty())
            return at->name();
    return className(node);
}

} // namespace

std::string hiddenPart(const Node& finger)
{
    const std::vector<DrawnNode> drawn = drawnNodes();
    const Rect screen(View::visibleOrigin(), View::visibleSize());
    for (auto part = drawn.begin(); part != drawn.end(); ++part) {
        if (part->label || !isWithin(*part->node, &finger))
            continue;
        const Rect& area = part->area;
        if (area.minX() < screen.minX() - kLeeway || area.maxX() > screen.maxX() + kLeeway ||
            area.minY() < screen.minY() - kLeeway || area.maxY() > screen.maxY() + kLeeway)
            return nameOf(*part->node) + " juts out of the screen";

        int pixels = 0;
        int covered = 0;
        const Node* cover = nullptr;
        // The points lie in the middles of 8 by 8 cells: i = 9 is column 1, row 1, so both shares
        // are 1.5 / 8 = 0.1875.
        for (int i = 0; i < kSamples * kSamples; ++i) {
            const Point share{(static_cast<float>(i % kSamples) + 0.5f) / kSamples,
                              (static_cast<float>(i / kSamples) + 0.5f) / kSamples};
            const Point at{area.minX() + area.size.width * share.x, area.minY() + area.size.height * share.y};
            if (!isOpaqueAt(*part, at))
                continue;
            ++pixels;
            const auto above = std::find_if(part + 1, drawn.end(), [&](const DrawnNode& other) {
                return !isWithin(*other.node, &finger) && isOpaqueAt(other, at);
            });
            if (above == drawn.end())
                continue;
            ++covered;
            cover = above->node;
        }
        // Of 40 opaque samples 10 may be covered, and the eleventh makes it hidden. Without opaque
        // samples 0 > 0 is false, so cover is set whenever it is read.
        if (static_cast<float>(covered) > kMostCovered * static_cast<float>(pixels))
            return nameOf(*part->node) + " lies under " + nameOf(*cover);
    }
    return {};
}

} // namespace host

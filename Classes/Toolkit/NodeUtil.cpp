/*
 * Helpers that work on a tree of nodes: hit tests, the area of its contents, a masked picture, a
 * search by name, and scaling for cover and highlight. The hit tests share one recursive walk that
 * skips hidden and excluded branches and differ only in the test applied to each node. The
 * starting node itself is never tested, only what is below it.
 */
#include "Toolkit/NodeUtil.h"

#include "engine/Canvas.h"
#include "engine/Particles.h"
#include "engine/Picture.h"
#include "engine/View.h"

#include <algorithm>

namespace {

// Pictures faded to an opacity of 0 or 1 do not catch touches.
constexpr int kLowestHitOpacity = 2;
constexpr float kSmallSwing = 0.9f;
constexpr float kLargeSwing = 1.1f;
constexpr float kHalfSwingSeconds = 0.066f;
constexpr float kSwingSeconds = 0.132f;

bool isPictureOrPanel(const Node* node)
{
    return dynamic_cast<const Picture*>(node) || dynamic_cast<const Panel*>(node);
}

template <class Test>
bool anyVisibleBelow(Node* node, const Node* excluded, const Test& test)
{
    const auto& children = node->children();
    return std::any_of(children.begin(), children.end(), [&](const Ref<Node>& child) {
        // A hidden or excluded child shuts out its whole subtree. The walk stops at the first hit.
        return child != excluded && child->isVisible() &&
               (test(child.get()) || anyVisibleBelow(child, excluded, test));
    });
}

/// Children before their parents; each picture adds its area.
void addContents(Node* node, std::vector<Rect>& areas, bool skipPanels)
{
    // With skipPanels a panel is dropped with everything in it, and a panel as the starting node
    // yields no areas.
    if (skipPanels && dynamic_cast<Panel*>(node))
        return;
    for (const Ref<Node>& child : node->children()) {
        addContents(child, areas, skipPanels);
        const Size size{child->size().width * child->scaleX(), child->size().height * child->scaleY()};
        if (!isPictureOrPanel(child) || (size.width == 0 && size.height == 0))
            continue;
        const Point place = node->toWorld(child->position());
        // The position marks the anchor, so the corner lies back by the anchor's share of the
        // size: 100 wide with anchor 0.5 starts 50 to the left.
        areas.emplace_back(place - Point{size.width * child->anchor().x, size.height * child->anchor().y},
                           size);
    }
}

} // namespace

bool NodeUtil::getSelectedRect(Node* node, Point world, const Node* excluded)
{
    return anyVisibleBelow(node, excluded,
                           [=](Node* child) { return isPictureOrPanel(child) && child->hit(world); });
}

bool NodeUtil::getSelected(Node* node, Point world, const Node* excluded)
{
    return anyVisibleBelow(node, excluded, [=](Node* child) {
        // Stricter than getSelectedRect(): panels do not count, and the picture must pass
        // hitsPixel() at the point, not just hit().
        const auto* picture = dynamic_cast<Picture*>(child);
        return picture && picture->opacity() >= kLowestHitOpacity && picture->hitsPixel(world);
    });
}

bool NodeUtil::getSelectedBatchNode(Node* batch, Point world, const Node* excluded)
{
    return getSelected(batch, world, excluded);
}

bool NodeUtil::getNodeContentsRect(Node* node, Rect& rect, bool skipPanels)
{
    rect = {};
    if (!node)
        return false;
    std::vector<Rect> areas;
    addContents(node, areas, skipPanels);
    if (areas.empty())
        return false;
    // Starting from the first area keeps the zeroed rect at the origin out of the union.
    rect = areas.front();
    for (const Rect& area : areas)
        rect = rect.unitedWith(area);
    for (const Node* scaled = node; scaled; scaled = scaled->parent()) {
        rect.size.width *= scaled->scaleX();
        rect.size.height *= scaled->scaleY();
    }
    return true;
}

Ref<Picture> NodeUtil::maskedSpriteWithSprite(Picture* texture, Picture* mask)
{
    const Point texturePlace = texture->position();
    const Point maskPlace = mask->position();
    const Point maskCentre{mask->size().width / 2, mask->size().height / 2};
    // Shifts the texture so that the part under the mask falls on the canvas, which is only as
    // large as the mask. With a texture of 200 by 100 and a mask of 50 by 50 at (80, 40), it is
    // placed at (45, 35). Its own former position plays no part.
    texture->setPosition(Point{texture->size().width / 2, texture->size().height / 2} - maskPlace +
                         maskCentre);
    mask->setPosition(maskCentre);

    // One and Zero copy the mask unchanged, alpha included, into the canvas.
    mask->setBlend({BlendFactor::One, BlendFactor::Zero});
    if (mask->texture())
        mask->texture()->setNearest(true);
    // The texture is multiplied by the alpha already in the canvas, and the mask's colour is
    // dropped. The mask must therefore be drawn first; where its alpha is 0.5, half of the
    // texture's colour remains.
    texture->setBlend({BlendFactor::DestinationAlpha, BlendFactor::Zero});

    const auto canvas = make<Canvas>(mask->size());
    canvas->begin();
    canvas->draw(mask);
    canvas->draw(texture);
    canvas->end();

    // Only the positions are put back. The blend modes and the nearest filter stay changed on the
    // pictures passed in.
    texture->setPosition(texturePlace);
    mask->setPosition(maskPlace);
    auto masked = make<Picture>(canvas->texture());
    masked->setPosition(maskPlace);
    return masked;
}

Node* NodeUtil::getNamedNode(Node* node, const std::string& name, const std::vector<Node*>* excluded)
{
    if (name.empty())
        return nullptr;
    const auto isLeftOut = [=](Node* child) {
        return excluded && std::find(excluded->begin(), excluded->end(), child) != excluded->end();
    };
    // All direct children are compared before any is entered, so a direct child wins over a
    // grandchild of an earlier sibling. An excluded node cannot be the result, but its children
    // are still searched.
    for (const Ref<Node>& child : node->children())
        if (child->name() == name && !isLeftOut(child))
            return child;
    for (const Ref<Node>& child : node->children())
        if (Node* found = getNamedNode(child, name, excluded))
            return found;
    return nullptr;
}

ParticleSystem* NodeUtil::getParticleNode(Node* node, const std::string&)
{
    // The name is ignored.
    return node->firstChild<ParticleSystem>();
}

void NodeUtil::coverScreen(Node* node)
{
    const Size natural = node->size();
    // The axes are scaled separately, so proportions may change: 100 by 50 on a screen of 400 by
    // 300 gets 4 and 6. An empty size is left alone, since it would divide by zero.
    if (!natural.isEmpty())
        node->setScale(View::designSize().width / natural.width, View::designSize().height / natural.height);
}

void NodeUtil::highlight(Node* node, float baseScale, int count)
{
    if (!node)
        return;
    // The first step takes no time and jumps to the small scale. With baseScale 1 and count 3 the
    // scale runs 0.9, 1, 1.1, 0.9, 1.1, 1; with count 0 it goes from 0.9 straight back to 1.
    std::vector<Action> swings{scaleTo(0, baseScale * kSmallSwing)};
    if (count >= 1) {
        swings.push_back(scaleTo(kHalfSwingSeconds, baseScale));
        swings.push_back(scaleTo(kHalfSwingSeconds, baseScale * kLargeSwing));
    }
    for (int swing = 1; swing < count; ++swing)
        swings.push_back(scaleTo(kSwingSeconds, baseScale * (swing % 2 == 1 ? kSmallSwing : kLargeSwing)));
    swings.push_back(scaleTo(kSwingSeconds, baseScale));
    // Stops every action on the node, not just an earlier highlight, so that two do not scale it
    // at once.
    node->stopActions();
    node->run(sequence(std::move(swings)));
}

// Looks into trees of nodes: what lies under a finger, what area the pictures cover, who has a name.
#pragma once

#include "Engine.h"
#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <string>
#include <vector>

class NodeUtil
{
public:
    /// Whether the point of the world lies in the rectangle of any visible picture or panel below the node.
    /// The excluded node is left out with all below it.
    static bool getSelectedRect(Node* node, Point world, const Node* excluded);
    /// The same by the pixels of the pictures; panels do not count.
    static bool getSelected(Node* node, Point world, const Node* excluded);
    static bool getSelectedBatchNode(Node* batch, Point world, const Node* excluded);

    /// The area that the node's pictures and panels cover. False, and an empty rectangle, when there are
    /// none.
    static bool getNodeContentsRect(Node* node, Rect& rect, bool skipPanels);

    /// The texture cut out by the alpha of the mask, in the mask's place. Not attached.
    static Ref<Picture> maskedSpriteWithSprite(Picture* texture, Picture* mask);

    /// A direct child before any deeper node. Null when nobody has the name.
    static Node* getNamedNode(Node* node, const std::string& name,
                              const std::vector<Node*>* excluded = nullptr);
    /// The first particle system among the children.
    static ParticleSystem* getParticleNode(Node* node, const std::string& name = {});

    /// Scales it to the size of the screen.
    static void coverScreen(Node* node);

    /// Ends the node's actions and lets it swing around its base scale, then come to rest there.
    static void highlight(Node* node, float baseScale, int count);
};

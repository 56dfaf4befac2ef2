// Finds the nodes of a scene by their names, as a player finds them by their looks.
#pragma once

#include "Toolkit/NodeUtil.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Touch.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

/// The topmost with the name.
inline Node* findTopmost(Node* root, const std::string& name)
{
    std::vector<Node*> below;
    while (Node* found = NodeUtil::getNamedNode(root, name, &below))
        below.push_back(found);
    return below.empty() ? nullptr : below.back();
}

inline bool isShown(Node* root, const std::string& name)
{
    const Node* node = findTopmost(root, name);
    return node && node->isShown();
}

inline std::string textOf(Node* root, const std::string& name)
{
    const auto* label = dynamic_cast<Label*>(findTopmost(root, name));
    return label ? label->text() : "(no label)";
}

inline Point middleOf(const Node* node)
{
    return node->toWorld({node->size().width / 2, node->size().height / 2});
}

inline void tapOn(Node* root, const std::string& name)
{
    const Node* node = findTopmost(root, name);
    ASSERT_TRUE(node) << name;
    Input::tap(middleOf(node));
    Engine::frame();
}

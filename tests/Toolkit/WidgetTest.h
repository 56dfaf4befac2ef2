// A stage with the game's own UI files, and a finger that finds things by their names.
#pragma once

#include "Toolkit/NodeUtil.h"
#include "tests/PackagedContent.h"
#include "tests/Toolkit/TestStage.h"

class WidgetTest : public StageTest
{
protected:
    /// The topmost with the name.
    Node* find(const std::string& name) const
    {
        std::vector<Node*> below;
        while (Node* found = NodeUtil::getNamedNode(stage, name, &below))
            below.push_back(found);
        return below.empty() ? nullptr : below.back();
    }
    bool isShown(const std::string& name) const
    {
        const Node* node = find(name);
        return node && node->isShown();
    }
    static Point middleOf(const Node* node)
    {
        return node->toWorld({node->size().width / 2, node->size().height / 2});
    }
    void tapOn(const std::string& name)
    {
        const Node* node = find(name);
        ASSERT_TRUE(node) << name;
        tap(middleOf(node));
    }

private:
    PackagedContent m_content;
};

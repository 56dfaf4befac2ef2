// A stage with the game's own UI files, and a finger that finds things by their names.
#pragma once

#include "tests/FindNodes.h"
#include "tests/PackagedContent.h"
#include "tests/Toolkit/TestStage.h"

class WidgetTest : public StageTest
{
protected:
    Node* find(const std::string& name) const { return findTopmost(stage, name); }
    bool isShown(const std::string& name) const { return ::isShown(stage, name); }
    std::string textOf(const std::string& name) const { return ::textOf(stage, name); }
    void tapOn(const std::string& name) { ::tapOn(stage, name); }

private:
    PackagedContent m_content;
};

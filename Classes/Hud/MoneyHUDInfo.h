// The bubble that tells what a currency is for. It goes with the next touch, wherever that is.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

#include <string>

class MoneyHUDInfo : public Layer, public MemberAssigner, public LoadedListener
{
public:
    static Ref<MoneyHUDInfo> createFromUIFile();

    void refresh(const std::string& name, const std::string& description);
    /// On the parent, under a node of the screen, and never over the right edge.
    void showUnder(const Node* node, Node* parent);

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node* node) override;

private:
    Ref<Label> m_name;
    Ref<Label> m_desc;
    Ref<Panel> m_board;
};

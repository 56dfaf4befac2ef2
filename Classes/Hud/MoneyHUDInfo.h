// The bubble that tells what a currency is for. It goes with the next touch, wherever that is.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class MoneyHUDInfo : public Layer
{
public:
    static Ref<MoneyHUDInfo> createFromUIFile();

    void refresh(const std::string& name, const std::string& description);
    /// On the parent, under a node of the screen, and never over the right edge.
    void showUnder(const Node* node, Node* parent);

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

private:
    void onUILoaded() override;
    Named<Label> m_name{this, "name"};
    Named<Label> m_desc{this, "desc"};
    Named<Panel> m_board{this, "board"};
    Named<Node> m_tail{this, "tail"};
};

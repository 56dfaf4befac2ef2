// What the order board's panel shows of an order: the customer, and each of the goods with the stock of it.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"
#include "engine/Player.h"

class OrderBoardUI;

/// Has a sequence for each customer's name, and "tobbin" for nobody.
class OrderCharacterUI : public Layer
{
public:
    void play(const std::string& name) { Player::of(this)->run(name); }
};

/// Tells the board for how long a finger rests on the item.
class OrderItemMenu : public Menu
{
public:
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

    OrderBoardUI* m_board = nullptr;
    int m_slot = 0;

private:
    void endPush();

    bool m_pushed = false;
};

class OrderItemUI : public Layer
{
public:
    /// Number it first.
    void setParentBoard(OrderBoardUI* board);
    /// From the order that is selected on the board.
    void refresh();
    void play(const std::string& name) { Player::of(this)->run(name); }
    const Picture& icon() const { return *m_icon; }

    int m_slot = 0; ///< which of the goods, from 1

private:
    void onUILoaded() override;

    OrderBoardUI* m_board = nullptr;
    Named<Picture> m_icon{this, "sprite_order_item"};
    Named<Label> m_stockShort{this, "label_cur_count_red"};
    Named<Label> m_stock{this, "label_cur_count"};
    Named<Label> m_need{this, "label_necessary_count"};
    Named<Picture> m_check{this, "sprite_order_item_check"};
    Named<OrderItemMenu> m_menu{this, "menu_order_item"};
    Named<Node> m_bonusEffect{this, "node_bonus_effect"};
};

/*
 * Shows one of the goods of the board's selected order and passes touches on it to the board. The
 * slot is set first, then setParentBoard() copies it to the menu along with the board; refresh()
 * reads the selected order anew and compares it with the stock. The item starts hidden with its
 * menu off, and refresh() turns on the menu but not the visibility.
 */
#include "Orders/OrderItemUI.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/rewardStyle.h"

bool OrderItemMenu::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (!Menu::onTouchBegan(touch, event))
        return false;
    m_pushed = m_board != nullptr;
    if (m_pushed)
        m_board->onItemPushed(m_slot);
    return true;
}

void OrderItemMenu::onTouchEnded(Touch* touch, TouchEvent* event)
{
    endPush();
    Menu::onTouchEnded(touch, event);
}

void OrderItemMenu::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    endPush();
    Menu::onTouchCancelled(touch, event);
}

void OrderItemMenu::endPush()
{
    // The exchange lets a push end in one release at most, and a board that was not told of a push
    // hears of no release.
    if (std::exchange(m_pushed, false))
        m_board->onItemReleased(m_slot);
}

void OrderItemUI::onUILoaded()
{
    setVisible(false);
    m_menu->setEnabled(false);
    on("onItem", [this] { play("select"); });
}

void OrderItemUI::setParentBoard(OrderBoardUI* board)
{
    m_board = m_menu->m_board = board;
    m_menu->m_slot = m_slot;
}

void OrderItemUI::refresh()
{
    if (!m_board)
        return;
    const Order& order = m_board->selectedOrder();
    // An order that has yet to arrive, or has fewer goods than this slot, changes nothing: with
    // two goods, slot 3 returns here and keeps what it showed.
    if (order.m_regTime > EnvMgr::instance()->serverNow() || std::ssize(order.m_items) < m_slot)
        return;
    const OrderItem& item = order.m_items[m_slot - 1];
    if (item.m_itemCode.empty()) {
        ScreenLog::instance()->trace("OrderItem code is empty.");
        return;
    }
    m_menu->setEnabled(true);
    m_icon->swapPicture(item.m_itemCode + "_icon.png");

    const int stock = InventoryMgr::instance()->getCount(item.m_itemId);
    const bool isEnough = stock >= order.countOf(item.m_itemId);
    (isEnough ? m_stock : m_stockShort)->setString(std::to_string(stock));
    m_stock->setVisible(isEnough);
    m_stockShort->setVisible(!isEnough);
    m_check->setVisible(isEnough);
    m_need->setString(std::to_string(item.m_itemCount));

    if (order.haveRibbonReward())
        m_bonusEffect->setVisible(false);
    else
        rewardStyle::showProductGlow(m_bonusEffect, "ORDER", item.m_itemId);
}

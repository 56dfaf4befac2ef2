/*
 * Paints one card of the order board from the order in its slot, and passes taps on to the board.
 * refresh looks the order up anew, then sets check mark, rewards and character; play runs the
 * sequence that gives the card its look. The board has to set m_slot and m_board, since taps do
 * nothing without a board.
 */
#include "Orders/OrderUI.h"

#include "Base/make_string.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderFigures.h"
#include "Orders/OrderMgr.h"

void OrderUI::onUILoaded()
{
    // Stays hidden until refresh finds an order or play shows the card.
    setVisible(false);
    on("onBlank", [this] {
        if (m_board && !isAvailable())
            m_board->onBlankClicked(m_slot);
    });
    on("onNote", [this] {
        if (m_board && isAvailable())
            m_board->onOrderClicked(m_slot);
        else if (m_board)
            m_board->onBlankClicked(m_slot);
    });
}

void OrderUI::refresh()
{
    const Order& order = OrderMgr::instance()->boardOrder(m_slot);
    // Comes before the wait below, so a card whose order is gone vanishes at once.
    setVisible(order.exists());
    if (!order.exists())
        return;
    m_blankButton->revertScale();
    m_noteButton->revertScale();
    // A running sequence is left to finish, and its end calls refresh again with whatever the
    // order is by then.
    if (Player* player = Player::of(this); !player->running().empty())
        return player->onEnd([this] { refresh(); });

    setMark(order.getStatus() == Order::READY);
    showRewards();
    m_character->swapPicture(order.m_from.empty() ? "dummy_blank.png"
                                                  : "order_ui_tack_" + order.m_from + ".png");
    // Has to come after showRewards, whose look it replaces.
    if (!isAvailable())
        play("default_del");
}

// The card has room for one special reward: the last.
void OrderUI::showRewards()
{
    const Order& order = OrderMgr::instance()->boardOrder(m_slot);
    const OrderFigures figures{m_exp, m_coin, m_marble, m_ribbon, m_eventAmount, m_eventIcon};
    figures.show(order);
    const char* look = nullptr;
    for (const Reward& reward : order.m_rewards) {
        // Bonus rewards don't decide the look. With coins followed by marbles, "default_marble" is
        // played.
        if (reward.isBonus)
            continue;
        if (isCurrencyReward(reward, CURRENCY_COIN))
            look = "default";
        else if (isCurrencyReward(reward, CURRENCY_BLUE_MARBLE))
            look = "default_marble";
        else if (reward.type == "RIBON")
            look = "default_ribbon";
        else if (figures.showEventReward(reward, reward.type == "EVENT_CURRENCY"
                                                     ? std::to_string(reward.value)
                                                     : make_string::formatNumber(reward.value)))
            look = "default_theme_gacha";
    }
    if (look)
        play(look);
}

void OrderUI::play(const std::string& name, bool hideAfter)
{
    Player::of(this)->run(name);
    if (hideAfter)
        Player::of(this)->onEnd([this] { hide(); });
    else
        setVisible(true);
}

void OrderUI::highlight()
{
    m_blankButton->highlight();
    m_noteButton->highlight();
}

bool OrderUI::isAvailable() const
{
    return OrderMgr::instance()->boardOrder(m_slot).isAvailable();
}

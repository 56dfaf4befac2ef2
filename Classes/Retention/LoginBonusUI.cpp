/*
 * Fills the login boards and handles the tap on them. LoginBoard::open() takes the event from its
 * subclass and calls setInfo() before mark() on each item, because mark() needs the day that
 * setInfo() stores. A tap gets through to onTapped() only when no animation runs. The everyday
 * board simply closes on it, and loginChain::afterBoard() takes over from there.
 */
#include "Retention/LoginBonusUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Inventory/RewardLook.h"
#include "Retention/LoginEvent.h"
#include "Retention/loginChain.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Durations.h"

#include <algorithm>
#include <ctime>

namespace {

/// Where the player lives.
int secondsSinceMidnight()
{
    const std::time_t now = EnvMgr::instance()->serverNow();
    std::tm local{};
    localtime_r(&now, &local);
    return (local.tm_hour * 60 + local.tm_min) * 60 + local.tm_sec;
}

} // namespace

void LoginBonusItem::setInfo(const LoginDays& board, int index)
{
    // Items count from 0 and days from 1, so item 0 shows day 1.
    const LoginReward* reward = board.rewardOf(index + 1);
    if (!reward)
        return;
    m_day = index + 1;
    m_name->setString(withNumberInFront(STR::get("DAY"), m_day));
    m_today->setString(STR::get("TODAY"));
    // A drawn reward without a type has nothing to show yet. The day is already stored at this
    // point, so mark() can still give the item its box.
    if (reward->isRandomReward && reward->type.empty())
        return;
    RewardLook::of(*reward).show(m_icon);
    m_count->setString(std::to_string(reward->value));
    m_countToday->setString(std::to_string(reward->value));
}

void LoginBonusItem::mark(const LoginDays& board)
{
    const LoginReward* reward = board.rewardOf(m_day);
    // The day is still 0 if setInfo() found no reward for this item.
    if (m_day == 0 || !reward)
        return logAssert("m_day fault.");
    // With the board at day 3, days 1 and 2 run "complete", day 3 "today" and days 4 to 7
    // "normal". A drawn reward on day 3 runs "today_box".
    const std::string state = m_day < board.day ? "complete" : m_day == board.day ? "today" : "normal";
    Player::of(this)->run(reward->isRandomReward ? state + "_box" : state);
}

// --- Both boards -------------------------------------------------------------------------------------------

bool LoginBoard::open()
{
    const LoginDays* board = event();
    if (!board || !UILayerModal::open())
        return false;
    player()->run("open");
    for (int i = 0; i < kDays; ++i) {
        m_days[i]->setInfo(*board, i);
        m_days[i]->mark(*board);
    }
    closeWhenOver(*this, *board);
    return true;
}

void LoginBoard::onBg()
{
    if (player()->running().empty())
        onTapped();
}

// --- For everybody -----------------------------------------------------------------------------------------

Ref<LoginBonusUI> LoginBonusUI::createFromUIFile()
{
    auto board = readUI<LoginBonusUI>("login_bonus", ClassTable().add<LoginBonusItem>("LoginBonusItem"));
    if (!board)
        logAssert("LoginBonusUI loading failed.");
    return board;
}

const LoginDays* LoginBonusUI::event() const
{
    return EventMgr::instance()->getValidLoginEvent();
}

bool LoginBonusUI::open()
{
    if (!LoginBoard::open())
        return false;
    // Counts today as a full day, from which the time since midnight is then taken. On day 3 that
    // is 8 - 3 = 5 days; at 18:00 the label gets 5 days less 18 hours, which is 4 days and 6
    // hours. The clamp keeps at least one day, even if the server counts past 7.
    const int daysLeft = kDays + 1 - std::clamp(event()->day, 0, kDays);
    m_remainTime->setString(STR::get("REMAIN_TIME") + " " +
                            TimeUtil::toString(daysLeft * kDay - secondsSinceMidnight()));
    return true;
}

bool LoginBonusUI::close()
{
    if (!UILayerModal::close())
        return false;
    loginChain::afterBoard();
    return true;
}

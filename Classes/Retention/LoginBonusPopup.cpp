/*
 * Fills the popup with the reward of the event's current day when it opens, and lets loginChain go
 * on when it closes. The button also shows the new mail, which close() alone does not.
 */
#include "Retention/LoginBonusPopup.h"

#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/RewardLook.h"
#include "Retention/LoginEvent.h"
#include "Retention/loginChain.h"

void LoginBonusPopup::onUILoaded()
{
    on("onClose", [this] { onClose(); });
}

bool LoginBonusPopup::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    setRewardInfo();
    return true;
}

bool LoginBonusPopup::close()
{
    if (!UILayerModal::close())
        return false;
    loginChain::afterReward();
    return true;
}

void LoginBonusPopup::setRewardInfo()
{
    const LoginEvent* event = EventMgr::instance()->getValidLoginEvent();
    const LoginReward* reward = event ? event->rewardOf(event->day) : nullptr;
    // Without a valid event or an entry for the day, the popup still opens, with icon and amount
    // left untouched.
    if (!reward)
        return;
    RewardLook::of(*reward).show(m_icon);
    m_amount->setString(std::to_string(reward->value));
}

void LoginBonusPopup::onClose()
{
    if (close())
        Stage::g_stage->showMailNew(true);
}

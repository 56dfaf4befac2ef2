#include "Retention/LoginBonusShowUI.h"

#include "Events/EventMgr.h"
#include "Inventory/RewardLook.h"
#include "Retention/LoginEvent.h"
#include "Retention/loginChain.h"

namespace {

constexpr const char* kReveal = "item_count_1";

} // namespace

void LoginBonusShowUI::onUILoaded()
{
    on("onBg", [this] { onBg(); });
}

bool LoginBonusShowUI::open()
{
    if (!UILayerModal::open())
        return false;
    setReward();
    player()->run(kReveal);
    return true;
}

bool LoginBonusShowUI::close()
{
    if (!UILayerModal::close())
        return false;
    loginChain::afterShow();
    return true;
}

void LoginBonusShowUI::onBg()
{
    if (player()->running() != kReveal)
        close();
}

void LoginBonusShowUI::setReward()
{
    const LoginEvent* event = EventMgr::instance()->getValidLoginEvent();
    if (const LoginReward* reward = event ? event->rewardOf(event->day) : nullptr)
        RewardLook::of(*reward).show(m_icon, m_name, m_count);
}

#include "Mail/MailADRewardDetailUI.h"

#include "Inventory/award.h"

#include <utility>

Ref<MailADRewardDetailUI> MailADRewardDetailUI::createFromUIFile(const Reward* reward)
{
    auto popup = readUI<MailADRewardDetailUI>("ad_gacha_detail");
    if (popup)
        popup->setReward(*reward);
    return popup;
}

bool MailADRewardDetailUI::close()
{
    if (!PrizeReveal::close())
        return false;
    credit();
    return true;
}

void MailADRewardDetailUI::credit()
{
    if (!std::exchange(m_isCredited, true))
        award(reward(), {.reason = PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward});
}

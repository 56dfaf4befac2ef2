/*
 * Builds the popup and gives it the reward, which must not be null.
 */
#include "Mail/MailADRewardDetailUI.h"

Ref<MailADRewardDetailUI> MailADRewardDetailUI::createFromUIFile(const Reward* reward)
{
    auto popup = readUI<MailADRewardDetailUI>("ad_gacha_detail");
    if (popup)
        popup->setReward(*reward);
    return popup;
}

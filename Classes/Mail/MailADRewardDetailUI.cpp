#include "Mail/MailADRewardDetailUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Farm/Stage.h"
#include "Inventory/RewardLook.h"
#include "Inventory/award.h"

Ref<MailADRewardDetailUI> MailADRewardDetailUI::createFromUIFile(const Reward* reward)
{
    auto popup = readUI<MailADRewardDetailUI>("ad_gacha_detail");
    if (popup)
        popup->setReward(reward);
    return popup;
}

void MailADRewardDetailUI::onUILoaded()
{
    on("onClose", [this] { close(); });
}

void MailADRewardDetailUI::setReward(const Reward* reward)
{
    if (!reward)
        return;
    m_reward = *reward;
    RewardLook::of(*reward).show(m_image, m_name, m_count);
}

bool MailADRewardDetailUI::open()
{
    if (!UILayerModal::open())
        return false;
    SoundMgr::instance()->pauseBgm();
    m_isRevealed = false;
    player()->run("01_window_open");
    return true;
}

bool MailADRewardDetailUI::close()
{
    if (!UILayerModal::close())
        return false;
    player()->stop();
    credit();
    SoundMgr::instance()->resumeBgm();
    return true;
}

void MailADRewardDetailUI::onBg()
{
    if (std::exchange(m_isRevealed, true))
        return;
    player()->run("03_gacha_progress");
    player()->onEnd([this] { showDetail(); });
}

void MailADRewardDetailUI::showDetail()
{
    if (!m_reward)
        logAssert("m_reward is empty in MailADRewardDetailUI::showDetail.");
    player()->run("new"); // also without one: it has the way out
    credit();
}

void MailADRewardDetailUI::credit()
{
    const std::optional<Reward> reward = std::exchange(m_reward, std::nullopt);
    if (reward && Stage::g_stage)
        award(*reward, PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward);
}

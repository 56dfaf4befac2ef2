#include "Mail/MailADRewardDetailUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Mail/attachLooks.h"
#include "Platform/StatisticsMgr.h"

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
    const AttachLook look = attachLooks::asPrize(*reward);
    look.showIconIn(m_image);
    m_name->setString(look.name);
    m_count->setString("+" + std::to_string(look.amount));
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
    Stage* stage = Stage::g_stage;
    if (!reward || !stage)
        return;
    const std::string& type = reward->type;
    if (type == "ITEM" || type == "OBJECT" || type == "CURRENCY") {
        payment::credit(*reward);
        StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward, *reward);
    } else if (type == "HOUSE_OBJECT" || type == "CURRENCY_MAIL" || type == "HOUSE_RESIDENT") {
        ScreenLog::instance()->trace("Reward type : %s", type.c_str());
        stage->showMailNew(true);
    } else {
        ScreenLog::instance()->trace("unexpected reward type. (%s)", type.c_str());
        logAssert("unexpected reward type.");
    }
    stage->refreshHUD(false);
}

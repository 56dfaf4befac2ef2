/*
 * Builds the help popup from its layout, fills in its tips from the string table, and keeps
 * touches beside it from closing it until the opening animation has ended.
 */
#include "Ranking/RankingHelpUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"

Ref<RankingHelpUI> RankingHelpUI::createFromUIFile()
{
    auto popup = readUI<RankingHelpUI>("help_ingame_ranking");
    if (!popup)
        logAssert("RankingHelpUI loading failed.");
    return popup;
}

void RankingHelpUI::onUILoaded()
{
    on("close", [this] { close(); });
    // Tips count from 0 but their strings from 1: m_tips[0] shows RANK_TIP_1.
    for (int tip = 0; tip < m_tips.size(); ++tip)
        m_tips[tip]->setString(STR::get("RANK_TIP_" + std::to_string(tip + 1)));
}

bool RankingHelpUI::open()
{
    if (!UILayer::open())
        return false;
    // The lock takes the result of run, because without a running animation no end would come to
    // release it.
    m_isTouchLocked = player()->run("open");
    player()->onEnd([this] { unlockTouch(); });
    return true;
}

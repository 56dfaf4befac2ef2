/*
 * Leads the player through the levels gained since levelBefore, one page for each.
 * createFromUIFile() fixes the last level and fills the first page through showLevel(), which
 * passes the rewards down to the cell and its icons. From then on onOk() drives it: it turns to
 * the next page while levels remain, then calls the selector and closes.
 */
#include "Tsuri/Progress/TsuriLevelUpRewardUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Inventory/RewardLook.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"

#include <algorithm>

void TsuriLevelUpRewardIcon::refreshUI(const Reward& reward)
{
    RewardLook::of(reward).show(m_icon, nullptr, m_count);
}

// Shows at most as many rewards as there are items and hides the rest: 3 rewards run "count_3", 13
// run "count_10" and the last three are left out.
void TsuriLevelUpRewardCell::refresh(const std::vector<const Reward*>& rewards)
{
    const std::size_t count = std::min<std::size_t>(rewards.size(), m_items.size());
    Player::of(this)->run("count_" + std::to_string(count));
    for (std::size_t i = 0; i < m_items.size(); ++i) {
        m_items[i]->setVisible(i < count);
        if (i < count)
            m_items[i]->refreshUI(*rewards[i]);
    }
}

Ref<TsuriLevelUpRewardUI> TsuriLevelUpRewardUI::createFromUIFile(int levelBefore)
{
    auto screen = readUI<TsuriLevelUpRewardUI>("tsuri_spot_result_lvup",
                                               ClassTable()
                                                   .add<TsuriLevelUpRewardCell>("TsuriLevelUpRewardCell")
                                                   .add<TsuriLevelUpRewardIcon>("TsuriLevelUpRewardIcon"));
    if (!screen) {
        logAssert("TsuriLevelUpRewardUI loading failed.");
        return nullptr;
    }
    screen->m_lastLevel = TsuriInventoryMgr::instance()->getLevel();
    // From level 4 to 6 it starts at 5. If levelBefore is already the present level, min() keeps
    // it from showing a level not yet reached.
    screen->showLevel(std::min(levelBefore + 1, screen->m_lastLevel));
    return screen;
}

void TsuriLevelUpRewardUI::onUILoaded()
{
    on("onOk", [this] { onOk(); });
}

bool TsuriLevelUpRewardUI::open()
{
    if (!UILayer::open())
        return false;
    player()->run("default");
    return true;
}

void TsuriLevelUpRewardUI::showLevel(int level)
{
    m_level = level;
    m_levelLabel->setString(fillText(STR::get("TSURI_LEVEL_NUMBER"), {level}));
    std::vector<const Reward*> rewards;
    TsuriMgr::instance()->getLevelRewards(level, rewards);
    m_rewards->refresh(rewards);
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD; hud && !rewards.empty())
        hud->showMailNew(true);
}

void TsuriLevelUpRewardUI::onOk()
{
    // A second tap after closing must not call m_closed again.
    if (!isOpen())
        return;
    if (m_level < m_lastLevel) {
        showLevel(m_level + 1);
        player()->run("default");
        return;
    }
    if (m_closed)
        m_closed();
    close();
}

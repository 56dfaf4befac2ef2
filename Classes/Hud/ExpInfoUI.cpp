/*
 * Fills a balloon with level and experience, taken from the farm's or the fishing inventory. It
 * draws itself once on loading, when m_isTsuri is still false, so whoever wants the fishing values
 * must call setTsuri() and then refresh().
 */
#include "Hud/ExpInfoUI.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/readUI.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

namespace {

struct Standing
{
    int level;
    int topLevel;
    std::int64_t exp;
    int need;
};

Standing onTheFarm()
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    const int level = wallet->getLevel();
    return {level, DataMgr::factors().userMaxLevel, wallet->getExp(), DataMgr::instance()->getNeedExp(level)};
}

Standing inFishing()
{
    const TsuriInventoryMgr* wallet = TsuriInventoryMgr::instance();
    const TsuriMgr* data = TsuriMgr::instance();
    return {wallet->getLevel(), TsuriMgr::factors().tsuriMaxLevel, wallet->getExp(),
            data->getNeedExp(wallet->getLevel())};
}

} // namespace

Ref<ExpInfoUI> ExpInfoUI::createFromUIFile()
{
    auto balloon = readUI<ExpInfoUI>("exp_info");
    if (!balloon)
        logAssert("Failed to load level ui.");
    return balloon;
}

void ExpInfoUI::onUILoaded()
{
    enableTouchWithPriority(kLowestZ); // before everybody else
    refresh();
}

void ExpInfoUI::refresh()
{
    const auto [level, topLevel, exp, need] = m_isTsuri ? inFishing() : onTheFarm();
    m_level->setString("LV. " + std::to_string(level));
    // Numbers appear only between the ends: with a top level of 50, level 49 shows experience and
    // need, while level 50 or 0 shows a dash.
    m_exp->setString(level > 0 && level < topLevel ? std::to_string(exp) + "/" + std::to_string(need) : "-");
}

bool ExpInfoUI::onTouchBegan(Touch*, TouchEvent*)
{
    // Removal may free the balloon, so no member is used after it.
    removeFromParent();
    return false;
}

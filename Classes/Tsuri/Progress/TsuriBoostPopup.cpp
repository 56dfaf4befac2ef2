/*
 * Shows one kind of boost with the number in stock, and on the button either starts it or offers
 * one for sale. Both ways end in start(), which hands the id to the stage and closes the popup.
 */
#include "Tsuri/Progress/TsuriBoostPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/priceKinds.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Shops/BuyTsuriItemUI.h"

Ref<TsuriBoostPopup> TsuriBoostPopup::createFromUIFile()
{
    return readUI<TsuriBoostPopup>("tsuri_exp_boost_popup");
}

void TsuriBoostPopup::onUILoaded()
{
    on("on_use", [this] { onBoostUse(); });
    on("onClose", [this] { close(); });
}

bool TsuriBoostPopup::open()
{
    // The labels are filled before the opening animation, from the id given by setBoost.
    refresh();
    player()->run("open");
    return UILayerModal::open();
}

void TsuriBoostPopup::refresh()
{
    // A boost the player has never had may be missing from the inventory; that counts as 0.
    const TsuriBoost* owned = TsuriInventoryMgr::instance()->getTsuriBoost(m_boostId);
    m_name->setString(STR::getTsuri(m_boostId));
    m_description->setString(STR::getTsuriDescription(m_boostId));
    m_limit->setString(STR::get("TSURI_STOCKED_COUNT_DIA") + std::to_string(owned ? owned->total_count : 0));
}

void TsuriBoostPopup::onBoostUse()
{
    // Stock is read afresh at the press, not taken from the label.
    const TsuriBoost* owned = TsuriInventoryMgr::instance()->getTsuriBoost(m_boostId);
    if (owned && owned->total_count > 0)
        return start();
    BuyTsuriItemUI::offer(this, {priceKinds::kFishingBoost, m_boostId, 1});
}

void TsuriBoostPopup::start()
{
    if (m_boostId <= 0)
        return logAssert("no boost Id");
    StageTsuri::g_stageTsuri->startBoost(m_boostId);
    close();
}

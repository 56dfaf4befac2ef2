/*
 * Offers the player's accessories as candidates for one rod slot. The slot goes from
 * createFromUIFile() into the popup that a tap opens, and once that popup has equipped something
 * it closes this list, its parent, as well. refresh() lists the accessories anew and shows a
 * notice when there are none.
 */
#include "Tsuri/Gear/TsuriRodSlotAcc.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/FileMgr.h"
#include "Toolkit/openOver.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

Ref<TsuriRodSlotAcc> TsuriRodSlotAcc::createFromUIFile(TsuriSlot slot)
{
    // The slot is filled in after readUI() has returned, so the tap handler must read m_slot
    // through this at the time of the tap and not copy it while loading.
    auto list = readUI<TsuriRodSlotAcc>(
        "tsuri_tool_box_acc_inven_ui", ClassTable().add<TsuriToolBoxAccTableLayer>("TsuriRodSlotTableLayer"));
    if (list)
        list->m_slot = slot;
    else
        logAssert("TsuriRodSlotAcc loading failed.");
    return list;
}

void TsuriRodSlotAcc::onUILoaded()
{
    on("onClose", [this] { close(); });
    setAccessoryCards(*m_tableLayer);
    m_tableLayer->onChosen([this](std::int64_t accessory) {
        openOver(this, TsuriToolBoxAccPopup::createFromUIFile(accessory, m_slot));
        SoundMgr::instance()->playEff("ui_common_touch.mp3");
    });
}

bool TsuriRodSlotAcc::open()
{
    // No lesson starts when the base refuses to open.
    if (!TsuriGearPopup::open())
        return false;
    if (!FileMgr::instance()->isExist("", "tutorial_accessory_equip_done"))
        TsuriTutorialMgr::instance()->startLessons("TSURI_ACCESSORY_EQUIP", "accessory_equip", true);
    return true;
}

bool TsuriRodSlotAcc::close()
{
    TsuriInventoryMgr::instance()->resetNewItem();
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showToolboxNew(false);
    return TsuriGearPopup::close();
}

void TsuriRodSlotAcc::refresh()
{
    m_tableLayer->show(listedAccessories(), TsuriToolBoxAccTableLayer::kWhereItWas);
    m_nothing->setVisible(m_tableLayer->entries().empty());
}

/*
 * Tells that a store is full and leads on to the dialog that expands it. createFromUIFile sets the
 * type, fills the texts through refresh and keeps the notice in s_current; while that is set, no
 * second one is made. close lets go of it, so that the next notice can open.
 */
#include "Inventory/InventoryFullNoticeUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Modes/StageInterface.h"

void InventoryFullNoticeUI::showOnStage(Item::INVENTORY_TYPE type)
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->presentOnTop(createFromUIFile(type), stage->dialogZ());
}

Ref<InventoryFullNoticeUI> InventoryFullNoticeUI::createFromUIFile(Item::INVENTORY_TYPE type)
{
    if (s_current)
        return nullptr;
    auto notice = readUI<InventoryFullNoticeUI>("inventory_full_notice");
    if (!notice) {
        logAssert("InventoryFullNoticeUI loading failed.");
        return nullptr;
    }
    // refresh picks the building and the message by the type, so this comes before it.
    notice->m_type = type;
    notice->refresh();
    s_current = notice;
    return notice;
}

void InventoryFullNoticeUI::onUILoaded()
{
    on("onExpand", [this] { onExpand(); });
    on("onClose", [this] { close(); });
}

void InventoryFullNoticeUI::refresh()
{
    const bool isSilo = m_type == Item::SILO;
    const char* code = isSilo ? "silo" : "barn";
    player()->run(code);
    const Object* building = DataMgr::instance()->getObject(code);
    const std::string name = building ? building->getName() : "";
    // Without a further grade the message says that the store is at its largest, and the button is
    // off.
    const bool canGrow = DataMgr::instance()->getInventoryUnlockItems(m_type) != nullptr;
    m_title->setString(fillText(STR::get("INVENTORY_FULL_NOTICE_TITLE"), {name}));
    m_message->setString(canGrow ? fillText(STR::get("INVENTORY_FULL_NOTICE_MESSAGE"), {name})
                                 : STR::get("INVENTORY_EXPAND_MAX"));
    m_expandBtn->setEnabled(canGrow);
}

void InventoryFullNoticeUI::onExpand()
{
    if (StageInterface* stage = StageInterface::m_instance)
        m_type == Item::BARN ? stage->openBarnExpandUI() : stage->openSiloExpandUI();
    close();
}

bool InventoryFullNoticeUI::close()
{
    // When the base class refuses to close, the notice is still there and s_current must keep it.
    if (!UILayerModal::close())
        return false;
    s_current = nullptr;
    return true;
}

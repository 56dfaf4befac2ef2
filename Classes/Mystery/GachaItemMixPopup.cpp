/*
 * Builds the two help screens of the pot, the explanation of mixing and the list of possible
 * prizes. The first is only read and given its close button, while the second takes the two draws
 * of the running event and shows them as sections.
 */
#include "Mystery/GachaItemMixPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Modes/StageInterface.h"
#include "Mystery/GachaItemMixEvent.h"

Ref<GachaItemMixTip> GachaItemMixTip::createFromUIFile()
{
    return readUI<GachaItemMixTip>("help_ingame_theme_gacha");
}

void GachaItemMixTip::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("close", [this] { close(); });
}

Ref<GachaItemMixListUI> GachaItemMixListUI::createFromUIFile()
{
    return readUI<GachaItemMixListUI>("theme_gacha_shop_item");
}

void GachaItemMixListUI::present()
{
    const GachaItemMixEvent* event = EventMgr::instance()->getValidGachaItemMixEvent();
    // Without a running event the screen is not even read, and the same test below covers a file
    // that could not be read.
    const Ref<GachaItemMixListUI> list = event ? createFromUIFile() : nullptr;
    if (!list)
        return;
    const DataMgr* data = DataMgr::instance();
    list->setGachaInfo(data->getGachaInfoById(event->m_normalGachaId),
                       data->getGachaInfoById(event->m_specialGachaId));
    StageInterface::m_instance->presentOnTop(list, stageZ::kDialog);
}

void GachaItemMixListUI::setGachaInfo(const GachaInfo* normal, const GachaInfo* special)
{
    // Both draws are needed, since each fills a section; with one missing, no contents are set.
    if (!normal || !special)
        return logAssert("Invalid GachaInfo");
    showContents({.icon = "gacha_icon_21.png", .text = STR::get("GACHA_INFO_TEXT")},
                 {sectionOf(*special, STR::get("GACHA_MIX_SPECIAL")),
                  sectionOf(*normal, STR::get("GACHA_MIX_NORMAL"))});
}

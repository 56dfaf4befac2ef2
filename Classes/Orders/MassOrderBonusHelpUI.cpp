/*
 * Builds two screens for the locked bonus box: a help text, and from there a list of the possible
 * prizes. The list takes its rows from the rewards of the valid event each time it opens.
 */
#include "Orders/MassOrderBonusHelpUI.h"

#include "Base/STR.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Modes/StageInterface.h"

// --- The help ----------------------------------------------------------------------------------------------

Ref<MassOrderBonusHelpUI> MassOrderBonusHelpUI::createFromUIFile()
{
    return readUI<MassOrderBonusHelpUI>("help_ingame_mass_order_bonus");
}

void MassOrderBonusHelpUI::present()
{
    StageInterface::m_instance->presentOnTop(createFromUIFile(), stageZ::kDialog);
}

void MassOrderBonusHelpUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("on_ok", [this] { close(); });
    on("on_close", [this] { close(); });
    // The help is not closed, so the player comes back to it from the list.
    on("on_list", [] {
        StageInterface::m_instance->presentOnTop(MassOrderBonusDetailUI::createFromUIFile(), stageZ::kDialog);
    });
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<MassOrderBonusDetailUI> MassOrderBonusDetailUI::createFromUIFile()
{
    return readUI<MassOrderBonusDetailUI>("mass_order_bonus_item_list_01");
}

bool MassOrderBonusDetailUI::open()
{
    // Two prizes share a row, so five of them fill three rows.
    Section prizes{.rowFile = "gacha_shop_item_list_01_item_row", .inRow = 2};
    // Without a valid event the section stays empty, and the screen still opens with its icon and
    // text.
    if (const MassOrderBonusEvent* event = EventMgr::instance()->getValidMassOrderBonusEvent())
        for (const Reward& reward : event->rewards)
            prizes.prizes.push_back({.type = reward.type, .id = reward.id, .value = reward.value});
    showContents({.icon = "mass_order_bonus_box_icon.png", .text = STR::get("MASSORDERBONUS_INFO_TEXT")},
                 {prizes});
    return UILayerModal::open();
}

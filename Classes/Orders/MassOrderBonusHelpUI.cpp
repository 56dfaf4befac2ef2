#include "Orders/MassOrderBonusHelpUI.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseRecords.h"
#include "Modes/StageInterface.h"
#include "Residents/ResidentFacts.h"

namespace {

/// 0 for what is no resident.
int rankOf(const GachaOutputInfo& prize)
{
    const int id = static_cast<int>(prize.id);
    if (prize.type == "HOUSE_RESIDENT") {
        const HouseResidentInfo* lodger = HouseMgr::instance()->getHouseResidentInfo(id);
        ResidentInfo ranked;
        ranked.rank = lodger ? lodger->rank : "";
        return lodger ? ranked.getRankToInt() : 0;
    }
    const ResidentInfo* resident =
        prize.type.starts_with("RESIDENT") ? DataMgr::instance()->getResidentInfo(id) : nullptr;
    return resident ? resident->getRankToInt() : 0;
}

} // namespace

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
    Section prizes{.rowFile = "gacha_shop_item_list_01_item_row", .inRow = 2};
    if (const MassOrderBonusEvent* event = EventMgr::instance()->getValidMassOrderBonusEvent())
        for (const Reward& reward : event->rewards)
            prizes.prizes.push_back({.type = reward.type, .id = reward.id, .value = reward.value});
    showContents({.icon = "mass_order_bonus_box_icon.png", .text = STR::get("MASSORDERBONUS_INFO_TEXT")},
                 {prizes});
    return UILayerModal::open();
}

void MassOrderBonusDetailUI::complete(GachaPrizeItem& item, const Section&) const
{
    if (const int rank = rankOf(item.prize()))
        item.showStars(rankStarsFile(rank));
}

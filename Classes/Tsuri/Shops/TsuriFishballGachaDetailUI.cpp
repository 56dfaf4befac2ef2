/*
 * Builds the list of prizes for the gacha paid with fish balls. The base class lays out the list
 * and calls on complete() to fill in a prize, which names currencies without their amount and
 * gives known rods their stars.
 */
#include "Tsuri/Shops/TsuriFishballGachaDetailUI.h"

#include "Base/STR.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"

Ref<TsuriFishballGachaDetailUI> TsuriFishballGachaDetailUI::createFromUIFile(const GachaInfo& gacha)
{
    const auto list = readUI<TsuriFishballGachaDetailUI>("tsuri_gacha_shop_item_list_fishball");
    if (list)
        list->setGachaInfo(&gacha);
    return list;
}

void TsuriFishballGachaDetailUI::complete(GachaPrizeItem& item, const Section& section) const
{
    const GachaOutputInfo& prize = item.prize();
    if (prize.type.starts_with("CURRENCY"))
        item.setName(STR::get(static_cast<int>(prize.id))); // how much it is remains a surprise
    GachaDetailUI::complete(item, section);
    const RodInfo* rod =
        prize.type == "TSURI_ROD" ? TsuriMgr::instance()->getRodInfo(static_cast<int>(prize.id)) : nullptr;
    // Null for other prizes and for a rod that TsuriMgr does not know.
    if (rod)
        item.showStars(RodLook::of(*rod).grade);
}

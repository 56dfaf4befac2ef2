#include "Tsuri/Shops/TsuriFishballGachaDetailUI.h"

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
    GachaDetailUI::complete(item, section);
    const GachaOutputInfo& prize = item.prize();
    const RodInfo* rod =
        prize.type == "TSURI_ROD" ? TsuriMgr::instance()->getRodInfo(static_cast<int>(prize.id)) : nullptr;
    if (rod)
        item.showStars(RodLook::of(*rod).grade);
}

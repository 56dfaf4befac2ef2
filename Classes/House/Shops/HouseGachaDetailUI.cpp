/*
 * Builds on the general prize list and adds stars, rarity, ownership and event bonus to the rows
 * of house prizes.
 */
#include "House/Shops/HouseGachaDetailUI.h"

#include "House/Rooms/HouseMgr.h"
#include "House/Shops/HouseGachaBonusUI.h"
#include "House/Shops/houseGachas.h"
#include "Residents/ResidentFacts.h"

Ref<HouseGachaDetailUI> HouseGachaDetailUI::createFromUIFile(const GachaInfo& gacha)
{
    const auto list = readUI<HouseGachaDetailUI>("house_gacha_item_list");
    if (list)
        list->setGachaInfo(&gacha);
    return list;
}

ClassTable HouseGachaDetailUI::rowClasses() const
{
    // The nested badge must be created as this class, because complete() casts it without a check.
    return ClassTable().add<GachaPrizeItem>("GachaPrizeItem").add<HouseGachaBonusUI>("ResidentBonusUI");
}

void HouseGachaDetailUI::complete(GachaPrizeItem& item, const Section& section) const
{
    GachaDetailUI::complete(item, section);
    const GachaOutputInfo& prize = item.prize();
    // Other prizes keep what the base has filled in.
    if (!prize.type.starts_with("HOUSE_"))
        return;
    const int id = static_cast<int>(prize.id);
    if (const HouseObject* kind = HouseMgr::instance()->getObject(id))
        item.showStars(rankStarsFile(kind->getRankToInt()));
    item.showRarity();
    if (section.gacha->isCheckGet)
        item.showOwned(houseGachas::isOwned(prize));
    // Of the house types, whatever is not an object is looked up as a resident.
    static_cast<HouseGachaBonusUI&>(item.bonus())
        .showBonus(prize.type == "HOUSE_OBJECT" ? "HOUSE_OBJECT" : "HOUSE_RESIDENT", id);
}

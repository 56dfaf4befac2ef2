/*
 * Plays the opening of the mystery box with the rewards that InventoryMgr holds when showReward()
 * is called, then has the box leave the farm once the prizes have flown.
 */
#include "Mystery/MysteryBoxShowUI.h"

#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"

#include <algorithm>

Ref<MysteryBoxShowUI> MysteryBoxShowUI::createFromUIFile()
{
    return readUI<MysteryBoxShowUI>("mystery_box_show");
}

// Whatever is not an Item becomes a CURRENCY; id and value pass unchanged.
Reward MysteryBoxShowUI::asReward(const Price& prize)
{
    return {.type = prize.kind == Price::Item ? "ITEM" : "CURRENCY", .id = prize.id, .value = prize.value};
}

void MysteryBoxShowUI::showReward()
{
    std::vector<Reward> rewards;
    for (const Price& prize : InventoryMgr::instance()->getMysteryBoxRewards())
        rewards.push_back(asReward(prize));
    showRewards(std::move(rewards));
}

/// The wait belongs to the box: on the next farm lies another.
void MysteryBoxShowUI::removeContainer(float seconds)
{
    const MapLayer* map = farmMap();
    if (!map)
        return;
    // The box itself runs the wait, so a map without one calls nothing. With two prizes the wait
    // is 1 second.
    for (MapObject* box : map->getMapObjects())
        if (box->is(MapObjectKind::MysteryBox))
            box->run(sequence({delay(seconds), call([] { Stage::g_stage->hideMysteryBox(); })}));
}

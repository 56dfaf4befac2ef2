/*
 * Fills the cards of rods, baits and accessories with what the inventory and the master data hold.
 * Each card gets just an id, looks up both the owned item and its kind at every call, and hides
 * itself if either cannot be found. Rod and bait cards also take the spot, by which they tell
 * whether the item is of use there. For accessories, listedAccessories gives the ids and
 * setAccessoryCards the layout and the callback that fills a card.
 */
#include "Tsuri/Gear/TsuriToolBoxLists.h"

#include "Hud/IconUtil.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"

#include <algorithm>

namespace {

// Width of the experience bar at a share of 1; a share of 0.5 gives 22.
constexpr float kGaugeWidth = 44;

} // namespace

// --- A rod -------------------------------------------------------------------------------------------------

void TsuriToolBoxRodItem::setRodInfo(int instanceId, int spotId)
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(instanceId);
    const RodInfo* kind = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    // A rod that is not owned and a rod of unknown kind both leave kind null, so one test covers
    // the two.
    setVisible(kind);
    if (!kind)
        return;
    RodLook::of(*kind, rod->level)
        .show({.image = m_image,
               .backdrop = m_rarityBg,
               .grade = m_grade,
               .color = m_color,
               .water = m_type,
               .attack = m_attack,
               .critical = m_critical});
    showLevel(*rod);
    showState(*rod, RodLook::suits(*kind, spotId));
    m_new->show(rod->is_new);
}

void TsuriToolBoxRodItem::showLevel(const TsuriRod& rod)
{
    const bool isAtMax = RodLook::isAtMaxLevel(rod);
    const std::string level = "Lv." + std::to_string(rod.level);
    m_levelNode->setVisible(!isAtMax);
    m_maxLevelNode->setVisible(isAtMax);
    m_level->setString(level);
    m_maxLevel->setString(level + " / MAX");
    m_expGauge->setWidth(kGaugeWidth * RodLook::expShare(rod));
}

// At most one of the last three marks shows, and none for a sound rod that suits the spot. A
// worn-out rod for other waters gets repair_bg and repair_wrong_rod_bg, while wrong_bg stays
// hidden because wear goes first.
void TsuriToolBoxRodItem::showState(const TsuriRod& rod, bool suits)
{
    const bool isWornOut = TsuriInventoryMgr::isWornOut(rod);
    m_useBg->setVisible(rod.is_equipped);
    m_useBottomBg->setVisible(rod.is_equipped && suits && !isWornOut);
    m_repairBg->setVisible(isWornOut);
    m_wrongBg->setVisible(!suits && !isWornOut);
    m_repairRodBg->setVisible(suits && isWornOut);
    m_wrongRodBg->setVisible(!suits && !isWornOut);
    m_repairWrongRodBg->setVisible(!suits && isWornOut);
}

// --- A bait ------------------------------------------------------------------------------------------------

TsuriToolBoxBaitItem::Use TsuriToolBoxBaitItem::useOf(const BaitInfo& bait, int spotId)
{
    // Has to come first, so that neither isEnable nor getSpotStatus is asked about spot 0.
    if (spotId == 0)
        return FITS;
    if (!bait.isEnable(spotId))
        return OTHER_SPOTS;
    // The spot's status is looked up for boss baits alone; other baits that the spot allows fit at
    // once.
    const bool isForBoss = bait.use_fish_type == BAIT_FISH_BOSS;
    return isForBoss && !TsuriInventoryMgr::instance()->getSpotStatus(spotId).is_boss_mode ? NO_BOSS_YET
                                                                                           : FITS;
}

void TsuriToolBoxBaitItem::setBaitInfo(int baitId, int spotId)
{
    const TsuriBait* bait = TsuriInventoryMgr::instance()->getBaitByInstanceId(baitId);
    const BaitInfo* kind = TsuriMgr::instance()->getBaitInfo(baitId);
    setVisible(bait && kind);
    // Passing this test means that both pointers were found, so they can be used below without
    // further checks.
    if (!isVisible())
        return;
    m_itemImage->swapPicture(IconUtil::getFromType("TSURI_BAIT", baitId, nullptr, false));
    m_name->setString(kind->getName());
    m_type->setString(kind->getAreaDescription());
    m_description->setString(kind->getDescription());
    m_count->setString(kind->isInfiniteBait() ? "" : "x" + std::to_string(bait->total_count));
    m_unlimited->setVisible(kind->isInfiniteBait());

    const Use use = useOf(*kind, spotId);
    m_useBg->setVisible(bait->is_equipped);
    m_useBottomBg->setVisible(bait->is_equipped && use == FITS);
    m_wrongType->setVisible(use == OTHER_SPOTS);
    m_wrongBossType->setVisible(use == NO_BOSS_YET);
    m_new->show(bait->is_new);
}

// --- An accessory ------------------------------------------------------------------------------------------

void TsuriToolBoxAccItem::setAccInfo(std::int64_t clientActionId)
{
    const TsuriAccessoryRef owned =
        TsuriInventoryMgr::instance()->getAccessoryByClientActionId(clientActionId);
    const TsuriAccessoryInfo* kind =
        owned ? TsuriMgr::instance()->getAccessoryInfo(owned->accessory_id) : nullptr;
    setVisible(kind);
    if (!kind)
        return;
    m_item->swapPicture(IconUtil::getFromType("TSURI_ACCESSORY", kind->accessory_id, nullptr, false));
    // More may be spent than the kind lasts: with a durability of 10 and 12 spent this shows 0
    // rather than -2, and the repair mark below is on.
    m_durabilityFront->setString(std::to_string(std::max(kind->durability - owned->spend_durability, 0)));
    m_durabilityBack->setString(std::to_string(kind->durability));
    m_use->setVisible(owned->is_equipped);
    m_repair->setVisible(owned->spend_durability >= kind->durability);
    m_new->show(owned->is_new);
}

// Leaves out accessories of unknown kind, since setAccInfo would hide their cards and the list
// would have gaps.
std::vector<std::int64_t> listedAccessories()
{
    std::vector<std::int64_t> ids;
    for (const TsuriAccessoryRef& accessory : TsuriInventoryMgr::instance()->getAccessoryItems())
        if (TsuriMgr::instance()->getAccessoryInfo(accessory->accessory_id))
            ids.push_back(accessory->client_action_id);
    return ids;
}

void setAccessoryCards(TsuriToolBoxAccTableLayer& list)
{
    list.setCards({.item = "tsuri_tool_box_item_acc",
                   .perRow = 4,
                   .backdrop = "tsuri_tool_box_item_acc_row",
                   .leastRows = 2},
                  "TSURI_TOOL_ACCESSORY",
                  [](TsuriToolBoxAccItem& card, std::int64_t accessory) { card.setAccInfo(accessory); });
}

// Who counts which deed. The missions hear of it whether or not an achievement does.
#include "Progress/AchieveMgr.h"

#include "Base/EnvMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseRecords.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/StickerEvent.h"
#include "Progress/DailyMissionMgr.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "Shops/SecretShopMgr.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

// The house objects whose purchase counts in onHouseBuyShopDeco(); other types are ignored there.
constexpr std::string_view kFurnitureTypes[] = {"HOUSE_WALL_DECO", "HOUSE_TILE_DECO", "HOUSE_RUG_DECO",
                                                "HOUSE_TILE", "HOUSE_WALL"};

// The result holds a reference to the text, not a copy. It may be used only while that text lives,
// which holds for count(), as it is done with the condition when it returns.
auto is(const std::string& wanted)
{
    return [&wanted](const std::string& condition) { return condition == wanted; };
}

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
}

// Deeds that have nothing to tell apart go out with the keyword "NONE".
void secret(const char* type, int amount = 1, const std::string& keyword = "NONE")
{
    SecretShopMgr::instance()->updateMission(type, amount, keyword);
}

void bingo(const std::string& type, int amount = 1)
{
    BingoEventMgr::instance()->setMissionCount(type, amount);
}

/// For the deeds that both know by the same name.
void bingoAndSecret(const char* type, int amount = 1, const std::string& keyword = "NONE")
{
    bingo(type, amount);
    secret(type, amount, keyword);
}

// Adds a point for a delivered order if a sticker event is running, its reward is not yet taken,
// the player has the level for it and the mission is still open. The event is tested first because
// there may be none.
void addStickerPoint()
{
    StickerEvent* event = EventMgr::instance()->getValidStickerEvent();
    if (event && !event->getAlready && InventoryMgr::instance()->getLevel() >= event->level &&
        !event->getMissionCompleted())
        event->addPoint();
}

} // namespace

// --- Working the farm --------------------------------------------------------------------------------------

void AchieveMgr::onGatherItem(const Object* object, const Item* item)
{
    // Without both of them nothing is counted, and the missions do not hear of it either.
    if (!object || !item)
        return;
    // The object counts once per harvest, the item by its number of pieces. A tree that yields 2
    // pieces adds 1 to the achievement for "TREE" and 2 to the one for the item.
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 1, nullptr, is(object->type));
    // The condition is a text, so it is read as a number and cut to a whole one before it is
    // compared: "101" and "101.0" both match the id 101. A text that is no number reads as 0.
    count("ITEM_GATHER_COUNT_ITEM_ID", item->makeCount, nullptr, [item](const std::string& condition) {
        return std::trunc(std::strtod(condition.c_str(), nullptr)) == item->id;
    });
    secret("ITEM_GATHER_COUNT_OBJECT_TYPE", 1, object->type);
    secret("ITEM_GATHER_COUNT_ITEM_ID", 1, std::to_string(item->id));
    // Here the type is part of the bingo mission's name, as in
    // ITEM_GATHER_COUNT_OBJECT_TYPE_FIELD. Fields and trees are the only ones reported to it.
    if (object->type == "FIELD" || object->type == "TREE")
        bingo("ITEM_GATHER_COUNT_OBJECT_TYPE_" + object->type, item->makeCount);
    DailyMissionMgr::instance()->onGatherItem(object, item);
    LimitedShopMissionMgr::instance()->onGatherItem(object, item);
    WelcomeMissionMgr::instance()->onGatherItem(object, item);
}

void AchieveMgr::onMakeObject(const Object* object)
{
    if (!object)
        return;
    count("OBJECT_MAKE_COUNT_OBJECT_TYPE", 1, "onBuildObject", is(object->type));
    // The secret shop is given the object type as keyword; bingo gets none and so counts what is
    // built whatever its type.
    bingoAndSecret("OBJECT_MAKE_COUNT_OBJECT_TYPE", 1, object->type);
    DailyMissionMgr::instance()->onMakeObject(object);
    WelcomeMissionMgr::instance()->onMakeObject(object);
}

void AchieveMgr::onPurchaseDecoration(const Object* object, int coin)
{
    // Other kinds of object may be passed in and are ignored.
    if (!object || object->type != "DECORATION")
        return;
    // Adds the coins spent, not the number of purchases: a decoration for 250 coins raises the
    // value by 250.
    count("OBJECT_MAKE_DECO_USE_COIN", coin, "onPurchaseDecoration");
    secret("OBJECT_MAKE_DECO_USE_COIN", coin);
}

void AchieveMgr::onDeleteObject(const Object* object)
{
    if (!object)
        return;
    // The condition has to equal the type exactly, so an achievement for "TREE" ignores a removed
    // "FIELD".
    count("OBJECT_DELETE_COUNT_OBJECT_TYPE", 1, "OBJECT_DELETE_COUNT_OBJECT_TYPE", is(object->type));
    secret("OBJECT_DELETE_COUNT_OBJECT_TYPE");
    WelcomeMissionMgr::instance()->onDeleteObject(object);
}

void AchieveMgr::onExpand()
{
    // The achievement grows only on the player's own farm; the daily missions are told in either
    // case.
    if (isAtHome())
        count("LAND_EXPAND_COUNT", 1, "onExpand");
    DailyMissionMgr::instance()->onExpand();
}

void AchieveMgr::onTimeSaved()
{
    count("ITEM_FINISH_COST_COUNT", 1, "ITEM_FINISH_COST_COUNT");
    secret("ITEM_FINISH_COST_COUNT");
}

void AchieveMgr::onMasteryMax()
{
    // As with onExpand(), the place matters to the achievement and here also to the secret shop,
    // but not to the daily missions.
    if (isAtHome()) {
        count("MASTERY_MAX_COUNT", 1, "onMasteryMax");
        secret("MASTERY_MAX_COUNT");
    }
    DailyMissionMgr::instance()->onMasteryMax();
}

void AchieveMgr::onLevelup()
{
    // The inventory must already hold the new level when this is called, since the level is read
    // from there.
    const int level = InventoryMgr::instance()->getLevel();
    // The level replaces the value and is not added to it. Reaching level 12 makes the value 12,
    // even when several levels were gained at once, and a repeated call changes nothing. That is
    // why this does not go through count().
    for (AchieveInfo& info : m_achiveList)
        if (info.type == "LEVEL_UP")
            setValue(info, level, "onLevelup");
    secret("LEVEL_UP", level);
    DailyMissionMgr::instance()->onLevelup();
}

// --- Orders ------------------------------------------------------------------------------------------------

void AchieveMgr::onOrderDelivered()
{
    count("ORDER_DELIVER_COUNT", 1, "onOrderDeliver");
    // Orders are the only deed here that earns sticker points; deliveries to NPCs and mass orders
    // do not.
    addStickerPoint();
    // One delivery counts for two separate bingo missions.
    bingo("ORDER_DELIVER_COUNT");
    bingo("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT");
    secret("ORDER_DELIVER_COUNT");
    DailyMissionMgr::instance()->onOrderDelivered();
}

void AchieveMgr::onNpcDelivered(int npcId)
{
    count("ORDER_NPC_DELIVER_COUNT", 1, "onNPCDeliver");
    // The achievement counts deliveries to whichever NPC; the id matters only to the secret shop,
    // as keyword, and to the daily missions.
    bingoAndSecret("ORDER_NPC_DELIVER_COUNT", 1, std::to_string(npcId));
    DailyMissionMgr::instance()->onNpcDelivered(npcId);
    WelcomeMissionMgr::instance()->onNpcDelivered();
}

void AchieveMgr::onMassDelivered()
{
    count("ORDER_MASS_DELIVER_COUNT", 1, "onMassDeliver");
    // As with the orders, two bingo missions advance by one delivery.
    bingo("ORDER_MASS_DELIVER_COUNT");
    bingo("ORDER_MASS_DELIVER_SEQUENT_COUNT");
    secret("ORDER_MASS_DELIVER_COUNT");
    DailyMissionMgr::instance()->onMassDelivered();
    WelcomeMissionMgr::instance()->onMassDelivered();
}

void AchieveMgr::onFillMassOrderBox(int coin)
{
    count("ORDER_MASS_DELIVER_GET_COIN", coin, "onFillMassOrderBox");
    bingoAndSecret("ORDER_MASS_DELIVER_GET_COIN", coin);
    // Filling a box on another farm counts twice over, as income and as help. With 120 coins the
    // income rises by 120 and the help by 1; at home only the income rises.
    if (!isAtHome()) {
        count("HELP_ORDER_MASS_COUNT", 1, "onFillMassOrderBox- help mass order");
        bingoAndSecret("HELP_ORDER_MASS_COUNT");
        LimitedShopMissionMgr::instance()->onHelpOrderMassCount();
        WelcomeMissionMgr::instance()->onHelpOrderMassCount();
    }
    // Outside the branch, so that the daily missions hear of each box once, wherever it stands.
    DailyMissionMgr::instance()->onFillMassOrderBox(coin);
}

// --- Neighbours and luck -----------------------------------------------------------------------------------

void AchieveMgr::onHelpTree()
{
    // Whose tree it was is not checked here, so the caller must report only trees that count as
    // help.
    count("HELP_TREE_COUNT", 1, "onHelpTree");
    secret("HELP_TREE_COUNT");
    bingo("HELP_TREE_COUNT");
    LimitedShopMissionMgr::instance()->onHelpTreeCount();
    WelcomeMissionMgr::instance()->onHelpTreeCount();
    DailyMissionMgr::instance()->onHelpTree();
}

void AchieveMgr::onBuyRoadShop()
{
    count("ROADSHOP_BUY_COUNT", 1, "onBuyRoadShop");
    bingoAndSecret("ROADSHOP_BUY_COUNT");
    DailyMissionMgr::instance()->onBuyRoadShop();
}

void AchieveMgr::onRegisterRoadShop()
{
    count("ROADSHOP_REGISTER_COUNT", 1, "onRegisterRoadShop");
    bingoAndSecret("ROADSHOP_REGISTER_COUNT");
    DailyMissionMgr::instance()->onRegisterRoadShop();
    WelcomeMissionMgr::instance()->onRegisterRoadShop();
}

void AchieveMgr::onOpenMysteryBox()
{
    // The farm on which the box is opened decides between two separate achievements. Bingo counts
    // boxes at home only, and the limited shop only those of others.
    if (isAtHome()) {
        count("MYSTERY_BOX_OPEN_COUNT_MINE", 1, "onOpenMysteryBox mine");
        bingo("MYSTERY_BOX_OPEN_COUNT");
        secret("MYSTERY_BOX_OPEN_COUNT_MINE");
        WelcomeMissionMgr::instance()->onOpenMysteryBox();
    } else {
        count("MYSTERY_BOX_OPEN_COUNT_OTHERS", 1, "onOpenMysteryBox others");
        secret("MYSTERY_BOX_OPEN_COUNT_OTHERS");
        LimitedShopMissionMgr::instance()->onMysteryBoxOpenCountOthers();
        WelcomeMissionMgr::instance()->onMysteryBoxOpenCountOthers();
    }
    DailyMissionMgr::instance()->onOpenMysteryBox();
}

void AchieveMgr::onGacha()
{
    // Away from home a draw reaches the daily missions and nothing else.
    if (isAtHome()) {
        count("GACHA_COUNT", 1, "onGacha");
        bingoAndSecret("GACHA_COUNT");
        WelcomeMissionMgr::instance()->onGacha();
    }
    DailyMissionMgr::instance()->onGacha();
}

// --- In the house ------------------------------------------------------------------------------------------

void AchieveMgr::onHouseGetLeaf(int amount)
{
    // A negative amount is ignored. Zero adds nothing but still passes through checkRewardable(),
    // so a step that was reached earlier and not yet announced can come up then.
    if (amount >= 0)
        count("HOUSE_GET_LEAF", amount, "onHouseGetLeaf");
}

void AchieveMgr::onHouseGetDecoLeaf(int amount)
{
    // A counter of its own: leaves reported here do not enter HOUSE_GET_LEAF.
    if (amount >= 0)
        count("HOUSE_GET_DECO_LEAF", amount, "onHouseGetDecoLeaf");
}

void AchieveMgr::onHouseBuyShopDeco(std::int64_t objectId)
{
    // The id is looked up as an int, so it has to fit into one. An unknown id counts nothing.
    const HouseObject* object = HouseMgr::instance()->getObject(static_cast<int>(objectId));
    if (!object || std::ranges::count(kFurnitureTypes, object->type) == 0)
        return;
    // The achievement asks for one of the furniture types by its condition, while bingo counts all
    // five alike.
    count("HOUSE_GET_DECO_SHOP", 1, "onHouseBuyShopDeco", is(object->type));
    bingo("HOUSE_GET_DECO_SHOP");
}

void AchieveMgr::onHouseGachaPick()
{
    count("HOUSE_GACHA_COUNT", 1, "onHouseGachaPick");
    bingo("HOUSE_GACHA_COUNT");
}

void AchieveMgr::onHouseResidentLevelUp(int residentId)
{
    // A resident who is not found counts neither as a level gained nor as a highest level.
    if (!HouseResidentMgr::instance()->getHouseResidentFromId(residentId))
        return;
    count("HOUSE_RESIDENT_LEVEL_UP", 1, "onHouseResidentLevelUp");
    // The highest level is checked here as well. Whoever reports a level-up must not call
    // onHouseResidentMaxLevel() for the same one, or it would count twice.
    onHouseResidentMaxLevel(residentId);
}

void AchieveMgr::onHouseResidentMaxLevel(int residentId)
{
    HouseResidentMgr* residents = HouseResidentMgr::instance();
    // The resident is looked up again because this can also be called directly. Nothing remembers
    // who was counted before, so each call for a resident at the highest level adds 1.
    if (residents->getHouseResidentFromId(residentId) && residents->isMaxLevel(residentId))
        count("HOUSE_RESIDENT_MAX_LEVEL", 1, "onHouseResidentMaxLevel");
}

/*
 * Writes down what the game's managers hold as named lines, so that two such ledgers can be
 * compared. A builder such as ofGame runs the topic functions, and these file each fact by how
 * strictly it must agree: note for what both sides must have, noteIfKnown for what counts only
 * when both know it, noteTime for clocks and noteMark for flags that must not be lost.
 * differencesFrom then holds the ledger of the played game against one read after a load. The
 * names are the keys, so both readings must build them alike.
 */
#include "host/Ledger.h"

#include "Base/EnvMgr.h"
#include "Battle/BattleRankingEvent.h"
#include "Buildings/WorkerBuilding.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/GuestBookMgr.h"
#include "Mail/MailMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Market/RoadsideShopMgr.h"
#include "MiniEvents/BingoEvent.h"
#include "Mystery/MysteryEvents.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"
#include "Social/SocialMgr.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"

#include <algorithm>
#include <cstdlib>
#include <set>

namespace host {
namespace {

// Two times may lie this far apart and still agree: 1000 against 1002 passes, 1000 against 1003 is
// told.
constexpr std::int64_t kClockTolerance = 2;

using std::to_string;

// --- The topics --------------------------------------------------------------------------------------------

void noteWallet(Ledger& ledger)
{
    static constexpr std::pair<CURRENCY_TYPE, const char*> kCurrencies[] = {
        {CURRENCY_COIN, "coins"},
        {CURRENCY_BLUE_MARBLE, "blue marbles"},
        {CURRENCY_YELLOW_MARBLE, "yellow marbles"},
        {CURRENCY_RED_MARBLE, "red marbles"},
        {CURRENCY_RAINBOW_MARBLE, "rainbow marbles"},
        {CURRENCY_FRIENDSHIP_POINT, "friendship points"},
        {CURRENCY_GACHA_RESIDENT_TICKET, "resident tickets"},
        {CURRENCY_DAILY_MISSION_POINT, "mission points"},
        {CURRENCY_LEAF, "leaves"},
        {CURRENCY_SECRET_COUPON, "secret coupons"},
        {CURRENCY_ROOM_COIN, "room coins"},
        {CURRENCY_TRAIN_COUPON, "train coupons"}};
    const InventoryMgr* wallet = InventoryMgr::instance();
    // A currency at zero leaves no line. With 0 here and 5 there the difference reads "none"
    // against "5".
    for (const auto& [currency, name] : kCurrencies)
        ledger.note(name, wallet->getCurrency(currency));
    // Without a valid puzzle event the amount is not noted, and noteIfKnown keeps an event that
    // ends between the two readings from showing as a difference.
    if (EventMgr::instance()->getValidPuzzleEvent()) // which counts it
        ledger.noteIfKnown("event currency", to_string(wallet->getCurrency(CURRENCY_EVENT)));
    ledger.note("free gems", wallet->getFreeGem());
    ledger.note("paid gems", wallet->getPaidGem());
    ledger.note("name of the farm", EnvMgr::instance()->myNickname);
    // The quotes keep an empty message from being an empty text, which noteIfKnown would drop. So
    // a message that was cleared on one side only is still told.
    if (EnvMgr::instance()->isOwnHome()) // else it is the host's
        ledger.noteIfKnown("message of the farm", '"' + EnvMgr::instance()->homeComment + '"');
    ledger.note("level", wallet->getLevel());
    ledger.note("experience", wallet->getExp());
    ledger.noteTime("the next free advert", EnvMgr::instance()->nextAdTime);
}

void noteStores(Ledger& ledger)
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    // The grade and the contents are noted for each store by its name, so the same item in the
    // silo and in the barn would give two lines. An item whose count has sunk to zero equals one
    // that is not listed.
    for (const auto& [store, name] : {std::pair{Item::SILO, "silo"}, std::pair{Item::BARN, "barn"}}) {
        ledger.note(std::string("grade of the ") + name, wallet->getStoreGrade(store));
        for (const auto& [id, count] : wallet->getStoreItems(store))
            ledger.note(DataMgr::instance()->getItem(id)->code + " in the " + name, count);
    }
}

void noteObjectCounts(Ledger& ledger)
{
    for (const Object* kind : DataMgr::instance()->m_shopList) {
        const ObjectCount count = InventoryMgr::instance()->getObjectCount(kind->id);
        ledger.note(kind->code + " placed", count.mapped);
        // What mappable means for the player depends on the kind: decorations can lie in storage,
        // so that count is noted and no limit. The other kinds have their limit noted instead.
        if (kind->type == "DECORATION" || kind->type == "SIGN_DECORATION" || kind->type == "HOUSE_EXTERIOR")
            ledger.note(kind->code + " in storage", count.mappable);
        else
            ledger.note(kind->code + " allowed", count.max);
        // These kinds get a third line besides the limit. A FIELD thus has "placed", "allowed" and
        // "still to place", and each of them is left out at zero.
        if (kind->type == "FIELD" || kind->type == "PEN" || kind->type == "ANIMAL" ||
            kind->type == "BUILDING")
            ledger.note(kind->code + " still to place", count.mappable);
    }
}

/// Those that the server knows of, each with the name by which its lines begin.
std::vector<std::pair<std::string, MapObject*>> placedObjects()
{
    // The id in the name keeps objects of one kind apart, as in "bakery 12: " and "bakery 15: ".
    // Objects with the id 0 are left out, since they would all share one name. The pointers belong
    // to the map layer, so the list is for use at once.
    std::vector<std::pair<std::string, MapObject*>> found;
    for (MapObject* object : Stage::g_stage->mapLayer()->getMapObjects())
        if (object->object() && object->clientActionId() != 0)
            found.emplace_back(object->object()->code + " " + to_string(object->clientActionId()) + ": ",
                               object);
    return found;
}

void noteObjects(Ledger& ledger)
{
    for (const auto& [name, object] : placedObjects()) {
        const Point tile = object->tilePos();
        // The tile is cut to whole numbers, so the text is like "14 9" or "14 9 flipped". Turning
        // an object round counts as a difference just as moving it does.
        ledger.note(name + "place", to_string(static_cast<int>(tile.x)) + " " +
                                        to_string(static_cast<int>(tile.y)) +
                                        (object->isFlipped() ? " flipped" : ""));
        if (object->isSignDecoration())
            ledger.note(name + "text", object->object()->signId);
        ledger.note(name + "mastery", object->object()->masteryGrade);
        ledger.note(name + "ribbons", object->object()->ribbonCount);
        // These lines are named after the item and not after the object. Two buildings that make
        // the same item add to one line, for example "60 and 60", so both readings need the same
        // number of them.
        if (object->object()->masteryId != 0)
            for (const Item* item : object->object()->madeItems)
                ledger.note("make time of " + item->code, item->makeTime);
    }
}

void noteWorkers(Ledger& ledger, const std::string& name, const WorkerBuilding& building)
{
    // The ids stand in the order in which the building lists its workers, so the same workers in
    // another order are a difference. A building without workers gives an empty text and hence no
    // line.
    std::string workers;
    for (const Resident* worker : building.workers())
        workers += (workers.empty() ? "" : ", ") + to_string(worker->residentId());
    ledger.note(name + "workers", workers);
    ledger.note(name + "places for workers", building.workerSlotCount());
    ledger.note(name + "percent saved", building.timeDecreaseRate());
}

void noteBuildings(Ledger& ledger)
{
    for (const auto& [name, object] : placedObjects()) {
        const auto* building = dynamic_cast<Building*>(object);
        if (!building)
            continue;
        // A building that is not open is a site when it has a time at which it can be opened, and
        // locked when that time is 0.
        ledger.note(name + "state", building->isOpen()              ? "open"
                                    : building->openableTime() != 0 ? "building site"
                                                                    : "locked");
        // A locked building passes 0 to noteTime and so gets no time. The state line above still
        // tells it from a building site.
        if (building->isOpen())
            ledger.note(name + "slots", building->slotCount());
        else
            ledger.noteTime(name + "end of the work", building->openableTime());
        // Workers are noted only for open buildings, so a workplace that is still a site gives
        // none of their lines.
        if (const auto* workplace = dynamic_cast<WorkerBuilding*>(object); workplace && building->isOpen())
            noteWorkers(ledger, name, *workplace);
    }
}

void noteQueues(Ledger& ledger)
{
    for (const auto& [name, object] : placedObjects()) {
        std::string entries;
        // Each entry is named by its item and its own id, so two equal items in one queue keep
        // separate end times. An entry without an item is written as "?" and still holds its place
        // in the list.
        for (const MapObjectItem& entry : object->queue()) {
            const std::string made =
                (entry.item ? entry.item->code : "?") + " " + to_string(entry.clientActionId);
            entries += (entries.empty() ? "" : ", ") + made;
            // An entry that has not started has no end yet. The 0 passed for it makes noteTime
            // leave it out.
            ledger.noteTime(name + "end of " + made, entry.startTime != 0 ? entry.getEndTime() : 0);
        }
        // The whole queue is one line, such as "bread 7, bread 8", so a changed order is told as
        // well as an entry too many or too few.
        ledger.note(name + "queue", entries);
    }
}

std::string describe(const Order& order)
{
    // An order that does not exist becomes an empty text, which both note and noteIfKnown drop.
    // The callers need no check of their own for empty slots.
    if (!order.exists())
        return {};
    // The text comes out like "order 12 of mina: 3 egg 2 bread for 40 coins, 5 stars, 0 marbles".
    // Order id, goods and rewards are compared together, so a change in one of them tells the
    // whole order on both sides.
    std::string text = "order " + to_string(order.m_serverActionId) + " of " + order.m_from + ":";
    for (const OrderItem& item : order.m_items)
        text += " " + to_string(item.m_itemCount) + " " + item.m_itemCode;
    return text + " for " + to_string(order.getTotalCoin(true)) + " coins, " +
           to_string(order.getTotalExp(true)) + " stars, " + to_string(order.getTotalCoupon(true)) +
           " marbles";
}

void noteOrderBoard(Ledger& ledger)
{
    OrderMgr* orders = OrderMgr::instance();
    for (const Order& order : orders->boardOrders()) // a new level's slots come when the board opens
        ledger.noteIfKnown("slot " + to_string(order.m_slot) + " of the board", describe(order));
    // Unlike the slots of the board, the delivered order must be there on both sides or on
    // neither, since a reward that waits must not get lost or come twice.
    ledger.note("reward at the truck", describe(orders->deliveredOrder()));
}

void noteAnimals(Ledger& ledger)
{
    for (const auto& [home, object] : placedObjects()) {
        const auto* pasture = dynamic_cast<Pasture*>(object);
        if (!pasture)
            continue;
        // The name holds the home and the animal, like "pen 4: chicken 9". An animal that turns up
        // in another home after the load is therefore told twice, once as gone and once as new.
        for (const Livestock* animal : pasture->animals()) {
            const std::string name =
                home + animal->species().code + " " + to_string(animal->clientActionId());
            const LivestockItem& entry = animal->entry();
            // A start time of 0 means hungry. Otherwise the line holds the id of what the animal
            // makes, so a new product begun on one side only is told even if the times are close.
            ledger.note(name, entry.startTime == 0 ? "hungry" : "makes " + to_string(entry.clientActionId));
            ledger.noteTime(name + " is done", entry.startTime != 0 ? entry.getEndTime() : 0);
        }
    }
}

void noteVisitors(Ledger& ledger)
{
    // Who is ahead of his lesson is spared the rest of it by a load, and gets to the step that unlocks them.
    if (!InventoryMgr::instance()->isNpcOrderUnlocked())
        ledger.allowNew("visitor ");
    // A visitor whose order is closed is skipped, as is an empty place. The line holds the sender
    // and the order id, so another visitor at the same place is a difference.
    for (const OrderNpc& order : OrderMgr::instance()->m_orderNpcs) {
        if (!order.exists() || order.m_isClosed)
            continue;
        const std::string name = "visitor " + to_string(order.m_slot);
        ledger.note(name, order.m_from + " with order " + to_string(order.m_serverActionId));
        ledger.noteTime(name + " comes", order.m_regTime);
    }
}

void noteTrain(Ledger& ledger)
{
    const OrderMass& order = OrderMgr::instance()->m_orderMass;
    // The id 0 stands for no train, and then neither times nor boxes are noted.
    if (order.m_serverActionId == 0)
        return;
    ledger.note("train", order.m_serverActionId);
    ledger.noteTime("arrival of the train", order.m_regTime);
    ledger.noteTime("departure of the train", order.m_limitTime);
    for (const OrderMassItem& box : order.boxesInUse()) {
        const std::string name = "box " + to_string(box.m_slot) + " of the train";
        ledger.note(name, to_string(box.m_itemCount) + " " + box.m_itemCode);
        // What follows depends on the call for help. Without a call the box must be equally full
        // on both sides. With one, a box that its owner filled is noted as such, and for the rest
        // only the thanks count. A neighbour who fills it between the two readings leaves
        // m_isReplied false, so no line changes.
        ledger.note(name + ": calls for help", box.m_isHelp);
        // A neighbour may answer a call at any moment, also while the game starts anew.
        if (!box.m_isHelp)
            ledger.note(name + ": full", box.isFilled());
        else if (box.m_helperId == EnvMgr::instance()->userId)
            ledger.note(name + ": filled by its owner", 1);
        else
            ledger.note(name + ": thanked", box.m_isReplied);
    }
}

void noteDelivery(Ledger& ledger)
{
    const DeliveryMgr* service = DeliveryMgr::instance();
    ledger.note("free hires of the errand boy", service->m_employFreeCount);
    // The two ends are filed with note and not with noteTime. They must agree exactly, and an end
    // that only one side has is told as well.
    ledger.note("end of his hire", service->m_endTime);
    ledger.note("his hire is premium", service->m_isPremium);
    ledger.note("end of his rest", service->m_nextSelectTime);
    if (service->isEmployed()) // which may end while the game starts anew
        ledger.noteIfKnown("his offer", to_string(service->m_itemCount) + " of item " +
                                            to_string(service->m_itemId) + " for " +
                                            to_string(service->m_itemPrice));
}

template <class Goal>
void noteGoals(const std::string& name, const StepList<Goal>& list, Ledger& ledger)
{
    // The text is never empty, so a goal at zero still has the line "0, steps claimed: 0". A goal
    // that only one side knows is therefore a difference, unlike the plain amounts that vanish at
    // zero.
    for (const Goal& goal : list.goals())
        ledger.note(name + to_string(goal.id),
                    to_string(goal.value) + ", steps claimed: " + to_string(goal.reward_step));
}

void noteAchievements(Ledger& ledger)
{
    // The index runs until the manager returns null, which ends the list.
    for (std::size_t index = 0;
         const AchieveInfo* info = AchieveMgr::instance()->getAchieveInfoByIndex(index); ++index) {
        const std::string name = "achievement " + to_string(info->achieveId);
        // The progress and the number of claimed steps are separate lines, so a reward claimed on
        // one side only is told even when the progress agrees.
        ledger.note(name, info->value);
        ledger.note(name + ": steps claimed",
                    std::ranges::count_if(info->rewards, &AchieveInfo::AchieveReward::is_reward));
    }
}

/// A new day's come when their screen opens.
void noteMissionsOf(Ledger& ledger, const DailyMissionList& day, const std::string& where)
{
    // The reset time is part of the name. The mission in slot 1 until 5000 and the one in slot 1
    // until 6000 are different names, so the missions of two days are never held against each
    // other. Within one day the kind, progress, goal and claim must agree.
    for (const DailyMission& mission : day.missions())
        ledger.noteIfKnown("mission " + to_string(mission.slot) + where + " until " +
                               to_string(day.next_reset_time),
                           "kind " + to_string(mission.mission_id) + " at " + to_string(mission.value) + "/" +
                               to_string(mission.goal) + (mission.is_reward ? ", claimed" : ""));
}

void noteMissions(Ledger& ledger)
{
    const DailyMissionMgr* day = DailyMissionMgr::instance();
    noteMissionsOf(ledger, *day, "");
    if (day->next_roulette_reward_id != 0)
        ledger.noteIfKnown("next prize of the roulette", to_string(day->next_roulette_reward_id));
}

std::string describe(const Reward& reward)
{
    // A reward with the value 0 counts as none. Its empty text leaves no line, whatever type and
    // id it still carries.
    return reward.value == 0 ? "" : to_string(reward.value) + " " + reward.type + " " + to_string(reward.id);
}

void noteDweller(Ledger& ledger, const std::string& name, const Dweller& dweller)
{
    ledger.note(name + "place", dweller.slot);
    ledger.note(name + "level", dweller.grade);
    ledger.note(name + "rewards gathered", dweller.levelUpExp);
    ledger.note(name + "brings", describe(dweller.reward));
    // noteTime compares only times that both sides have, so a reward under way on one side alone
    // would pass unnoticed. This line tells it: 1 against "none".
    ledger.note(name + "is at it", dweller.reward.end != 0);
    ledger.noteTime(name + "next reward", dweller.reward.end);
    ledger.noteTime(name + "next reward of the event", dweller.eventReward.end);
}

void noteResidents(Ledger& ledger)
{
    const ResidentMgr* residents = ResidentMgr::instance();
    ledger.note("grade of the house", EnvMgr::instance()->myHouseGrade);
    // Residents on the map and in store go through the same loop and get the same names. Who has
    // moved from one list to the other keeps his lines, and only what has changed in them is told.
    for (const auto& list : {residents->placed(), residents->stored()})
        for (const Resident* resident : list) {
            const std::string name = "resident " + to_string(resident->residentId()) + ": ";
            noteDweller(ledger, name, *resident);
            ledger.note(name + "bonus", describe(resident->bonusReward));
        }
}

void noteLodgers(Ledger& ledger)
{
    const HouseResidentMgr* lodgers = HouseResidentMgr::instance();
    // Both groups of lodgers, those with a house and those not yet placed, are written by this one
    // function, so a lodger keeps his name when he moves between them.
    const auto noteOne = [&ledger](const HouseResident& lodger) {
        const std::string name = "lodger " + to_string(lodger.residentId()) + ": ";
        noteDweller(ledger, name, lodger);
        ledger.note(name + "house", lodger.houseId);
    };
    for (const HouseResident* lodger : lodgers->getHouseResidents())
        noteOne(*lodger);
    for (int i = 0; i < lodgers->getUndisposedCount(); ++i)
        noteOne(*lodgers->getUndisposedFromIndex(i));
    ledger.note("doors for lodgers", HouseMgr::instance()->m_houseGrade);
    // Only the number of exchanged decorations is compared for each kind, not which ones they are.
    for (const HouseResidentInfo& kind : HouseMgr::instance()->m_residents)
        ledger.note("decorations from lodger " + to_string(kind.houseResidentId),
                    std::ranges::count(kind.decoList, true, &HouseResidentDeco::exchanged));
}

/// Who follows, helps and visits the player is up to them.
void noteFollowing(Ledger& ledger)
{
    // The 1 only stands for being there. Someone followed on one side alone shows as "1" against
    // "none".
    for (const Person& followed : SocialMgr::instance()->following)
        ledger.note("follows " + to_string(followed.userId), 1);
}

/// Mails may come at any moment, but one that was taken must not come back.
void noteMail(Ledger& ledger)
{
    const MailMgr* box = MailMgr::instance();
    // A taken mail is written as "taken" and any other by what is attached. If a mail taken here
    // comes back with the load, its two texts differ and it is told, while a mail that only one
    // side has is passed over.
    for (const MailInfo& mail : box->mailInfos())
        ledger.noteIfKnown("mail " + to_string(mail.mailId), mail.isTaken ? "taken"
                                                                          : to_string(mail.attach.value) +
                                                                                " " + mail.attach.type + " " +
                                                                                to_string(mail.attach.id));
    // A ticket kind with a count of zero leaves no line, so having none and not being listed are
    // the same.
    for (const int ticket : {1, 2, 3})
        ledger.note("house tickets " + to_string(ticket),
                    InventoryMgr::instance()->getUserHouseShareData(ticket));
    // The text of a note and its being read are kept apart, because they follow different rules: a
    // changed text is told either way, but the mark only when it was set here and is not set
    // there.
    for (const GuestBookInfo& note : GuestBookMgr::instance()->entries()) {
        const std::string name = "note " + to_string(note.book_id);
        ledger.noteIfKnown(name, note.msg_id);
        ledger.noteMark(name + " read", note.read_time != 0); // a page that was under way takes it off
    }
}

/// A friend may heal one at any moment, so who has done that is no difference.
void noteTrees(Ledger& ledger)
{
    // The call is a line of its own and must be open on both sides or on neither. A tree that is
    // not calling gives no line for it.
    for (const auto& [name, object] : placedObjects()) {
        if (const auto* tree = dynamic_cast<FruitTree*>(object)) {
            ledger.note(name + "age", tree->age());
            ledger.note(name + "call for help", tree->isOpenToFriends());
        }
    }
}

/// It may close while the judge looks.
void noteLimitedShop(Ledger& ledger)
{
    const LimitedShopEvent* shop = EventMgr::instance()->getValidLimitedShopEvent();
    if (!shop)
        return;
    // The balances are turned into text first, so a zero is kept as "0". A balance of 0 here
    // against 3 there is told, where a plain amount in note would have been left out.
    ledger.noteIfKnown("medals", to_string(shop->normalBalance));
    ledger.noteIfKnown("balloons", to_string(shop->rareBalance));
    for (const LimitedShopEventMission& mission : shop->missions)
        ledger.noteIfKnown("mission of the shop " + to_string(mission.missionId),
                           to_string(mission.progress) + ", claimed " + to_string(mission.claimedCount));
    for (const LimitedShopEventItem& item : shop->items)
        ledger.noteIfKnown("bought in the shop " + to_string(item.id), to_string(item.boughtCount));
}

/// The game counts the deeds for its missions as the server does.
void noteSecretShop(Ledger& ledger)
{
    const SecretShopEvent* shop = EventMgr::instance()->getValidSecretShopEvent();
    if (!shop)
        return;
    // Progress beyond the goal is cut off: with a goal of 5, both 5 and 7 are written as "5". It
    // does not matter which side goes on counting after the mission is done.
    for (const SecretShopEventMission& mission : shop->missions)
        ledger.noteIfKnown("secret mission " + to_string(mission.missionId),
                           to_string(std::min(mission.progress, mission.missionCount)));
    for (const int product : shop->boughtProducts)
        ledger.noteIfKnown("bought in the secret shop: " + to_string(product), "yes");
}

/// Its event may end while the judge looks.
void noteEventBuilding(Ledger& ledger)
{
    const EventBuildingEvent* event = EventMgr::instance()->getValidEventBuildingEvent();
    if (!event)
        return;
    // The loop counts through the currency types as integers, so it needs EVENT_BUILDING_1 to
    // EVENT_BUILDING_5 to follow one another without a gap. A type added outside this range would
    // not be noted.
    for (int type = EVENT_BUILDING_1; type <= EVENT_BUILDING_5; ++type)
        ledger.noteIfKnown("keepsakes " + to_string(type),
                           to_string(event->getCurrency(static_cast<EVENT_CURRENCY_TYPE>(type))));
    for (const EventBuildingEventItem& product : event->products)
        ledger.noteIfKnown("bought at the fair " + to_string(product.id), to_string(product.boughtCount));
    ledger.noteIfKnown("call of its keeper", to_string(event->shopNoticeFlag));
}

void noteBingo(Ledger& ledger)
{
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    if (!card)
        return;
    for (const BingoCondition& mission : card->conditions)
        ledger.noteIfKnown("on the bingo card " + to_string(mission.mission_id),
                           to_string(mission.progress_value));
    // Claimed or not is written out in both cases, so the two states can differ. An empty text for
    // the unclaimed one would drop the line and hide the difference.
    for (const auto& [mission, reward] : card->slotRewards)
        ledger.noteIfKnown("reward of the bingo card " + to_string(mission),
                           reward.is_reward ? "claimed" : "not claimed");
}

/// What the next reward asks for tells what has been claimed. An event may end while the judge looks.
void noteScores(Ledger& ledger)
{
    const EventMgr* events = EventMgr::instance();
    // The list names the base type because the three getters are for different kinds of event.
    // Those that are not valid now give null and are skipped.
    for (const RankingInfo* event : std::initializer_list<const RankingInfo*>{
             events->getValidRankingEvent(), events->getValidContributionEvent(),
             events->getValidBattleRankingEvent()})
        if (event)
            ledger.noteIfKnown("score in event " + to_string(event->eventId),
                               to_string(event->score) + ", next reward at " +
                                   to_string(event->getNextScore()));
}

/// What lies on the beach: new ones come and old ones go, but none changes what it holds.
void noteMysteryObjects(Ledger& ledger)
{
    const auto note = [&](const std::string& name, const MysteryObjectData& objects) {
        // The prefix keeps the four sets apart, since the same key could occur in more than one of
        // them. Only an object that both sides know is compared, by the type, id and amount of its
        // reward.
        for (const auto& [key, reward] : objects.reward)
            ledger.noteIfKnown(name + to_string(key),
                               reward.type + " " + to_string(reward.id) + " x" + to_string(reward.value));
    };
    if (const MysteryObjectEvent* gifts = EventMgr::instance()->getValidMysteryObjectEvent()) {
        note("gift ", gifts->m_data);
        note("gift on visits ", gifts->m_dataOthers);
    }
    if (const MysteryPayObjectEvent* chests = EventMgr::instance()->getValidMysteryPayObjectEvent()) {
        note("chest ", chests->m_data);
        note("chest on visits ", chests->m_dataOthers);
    }
}

// ofGame runs these in turn, and a new topic counts only once it stands here. The order does not
// matter as long as no two topics use the same name for a line, since note would join their texts.
constexpr void (*kTopics[])(Ledger&) = {
    noteMysteryObjects, noteWallet,       noteStores,        noteObjectCounts, noteObjects,   noteBuildings,
    noteQueues,         noteOrderBoard,   noteAnimals,       noteVisitors,     noteTrain,     noteDelivery,
    noteTrees,          noteAchievements, noteMissions,      noteResidents,    noteFollowing, noteMail,
    noteLimitedShop,    noteSecretShop,   noteEventBuilding, noteBingo,        noteScores};

} // namespace

// --- The lines ---------------------------------------------------------------------------------------------

Ledger Ledger::ofGame()
{
    // The topics that go through placedObjects read Stage::g_stage without a check, so the farm
    // must be loaded. The judge takes this ledger only when the stage is there and the player is
    // at home.
    Ledger ledger;
    for (const auto noteTopic : kTopics)
        noteTopic(ledger);
    return ledger;
}

// Serves when the player is not on the farm of his own. It keeps to what the inventory and the
// environment hold and leaves out the topics that read the map.
Ledger Ledger::ofVisitor()
{
    Ledger ledger;
    noteWallet(ledger);
    noteStores(ledger);
    return ledger;
}

/// Not whether they are sold: a neighbour may buy at any moment.
Ledger Ledger::ofStand()
{
    Ledger ledger;
    const RoadsideShopMgr* market = RoadsideShopMgr::instance();
    ledger.note("slots of the stand", market->slotCount);
    // Each slot is one line with listing, count, item and price, so a changed price or a listing
    // that is gone is told with the whole slot.
    for (const auto& [slot, box] : market->slots)
        ledger.note("slot " + to_string(slot) + " of the stand",
                    "listing " + to_string(box.clientActionId) + ", " + to_string(box.itemCount) +
                        " of item " + to_string(box.itemId) + " for " + to_string(box.itemPrice));
    return ledger;
}

Ledger Ledger::ofFishing()
{
    Ledger ledger;
    const TsuriInventoryMgr* gear = TsuriInventoryMgr::instance();
    ledger.note("fishing level", gear->getLevel());
    ledger.note("fishing experience", gear->getExp());
    for (const auto& [currency, name] :
         {std::pair{CURRENCY_FISH_COIN, "fish coins"}, std::pair{CURRENCY_FISH_BALL, "fish balls"},
          std::pair{CURRENCY_ROD_REPAIR_TOOL, "repair tools for rods"},
          std::pair{CURRENCY_ACCESSORY_REPAIR_TOOL, "repair tools for accessories"}})
        ledger.note(name, gear->getCurrency(currency));
    // Rods are named by their instance and not by their kind, so two rods of one kind keep their
    // own level, wear and use. The kind stands in the text.
    for (const TsuriRod& rod : gear->getRodItems())
        ledger.note("rod " + to_string(rod.instance_id),
                    to_string(rod.rod_id) + " of level " + to_string(rod.level) + " with " +
                        to_string(rod.exp) + " stars, worn by " + to_string(rod.spend_durability) +
                        (rod.is_equipped ? ", in use" : ""));
    for (const TsuriBait& bait : gear->getBaitItems())
        ledger.note("bait " + to_string(bait.bait_id),
                    to_string(bait.total_count) + (bait.is_equipped ? ", in use" : ""));
    for (const TsuriAccessoryRef& accessory : gear->getAccessoryItems())
        ledger.note("accessory " + to_string(accessory->client_action_id),
                    to_string(accessory->accessory_id) + " worn by " +
                        to_string(accessory->spend_durability) + " on rod " +
                        to_string(accessory->equip_rod_instance_id) + " in slot " +
                        to_string(accessory->slot_no));
    for (const TsuriBook& page : gear->getBookItems())
        ledger.note("fish " + to_string(page.fish_id),
                    to_string(page.catch_count) + " times, up to " + to_string(page.length_max) + " cm");
    // Achievements and quests share the form of noteGoals, and the prefix alone keeps equal ids
    // apart.
    noteGoals("achievement ", *TsuriAchieveMgr::instance(), ledger);
    noteGoals("quest ", *TsuriSpotQuestMgr::instance(), ledger);
    noteMissionsOf(ledger, *TsuriDailyMissionMgr::instance(), " of fishing");
    return ledger;
}

Ledger Ledger::ofHouse()
{
    Ledger ledger;
    // A kind with nothing in rooms and nothing in store is left out. A kind that was used up thus
    // equals one that was never owned, while "0 in rooms, 1 in store" is still noted.
    for (const auto& [kind, count] : HouseInventoryMgr::instance()->getObjectCounts())
        if (count.mapped + count.mappable > 0)
            ledger.note("furniture " + to_string(kind),
                        to_string(count.mapped) + " in rooms, " + to_string(count.mappable) + " in store");
    ledger.note("score of the room", HouseMgr::instance()->getRoomScore(false));
    const HouseInventoryMgr* rooms = HouseInventoryMgr::instance();
    const HouseRoomInfo* current = rooms->getCurrentExpandItem();
    // Without a current room the condition fails at once and no rooms are noted. Otherwise only
    // the rooms of the current house are gone through.
    for (int i = 0; current && i < HouseMgr::instance()->getHouseRoomInfoSize(current->houseId); ++i) {
        const HouseRoomInfo* room = HouseMgr::instance()->getHouseRoomInfoByIndex(current->houseId, i);
        // Rooms that are not owned give no line. The one in use is found by comparing addresses,
        // so it must be the same object that getCurrentExpandItem returned.
        if (rooms->existExpandItem(room->houseId, room->expandId))
            ledger.note("room " + to_string(room->expandId), room == current ? "in use" : "owned");
    }
    noteGoals("achievement of the house ", *HouseAchieveMgr::instance(), ledger);
    noteMissionsOf(ledger, *HouseDailyMissionMgr::instance(), " of the house");
    noteLodgers(ledger);
    const StageHouse* stage = StageHouse::g_stageHouse;
    // Without a stage or its map layer the ledger ends here and has no things of the room. Both
    // readings must be made in the same state, or each thing would be told as a difference.
    if (!stage || !stage->mapLayer())
        return ledger;
    Json::Value contents;
    stage->mapLayer()->serialize(contents);
    // Each thing is compared as the whole compact text of what serialize wrote for it, so a change
    // in any of its fields is told. Things with the id 0 are left out, since they have no name of
    // their own.
    for (const Json::Value& thing : json::list(contents, "house_map_static_object_list"))
        if (const std::int64_t id = json::integer(thing, "client_action_id"); id != 0)
            ledger.note("thing " + to_string(id) + " in the room", json::compact(thing));
    return ledger;
}

// Zero leaves no line, so both sides may either list a thing with 0 or not list it at all. The
// rest goes on as text, and a bool that is true becomes "1".
void Ledger::note(const std::string& what, std::int64_t amount)
{
    if (amount != 0)
        note(what, to_string(amount));
}

// A second text under the same name is added to the first, so "3" and "5" become "3 and 5". The
// order of the calls is then part of the text.
void Ledger::note(const std::string& what, const std::string& text)
{
    if (text.empty())
        return;
    // Two objects with one id must not pass for one.
    if (const auto [line, isNew] = m_lines.emplace(what, text); !isNew)
        line->second += " and " + text;
}

// Zero stands for no time and is not kept. A second time under the same name replaces the first,
// unlike the texts in note.
void Ledger::noteTime(const std::string& what, std::int64_t time)
{
    if (time != 0)
        m_times[what] = time;
}

// Empty texts are dropped, and a later text replaces an earlier one of the same name. Callers that
// want a zero to count must pass it as the text "0".
void Ledger::noteIfKnown(const std::string& what, const std::string& text)
{
    if (!text.empty())
        m_knownLines[what] = text;
}

// This ledger is what the game had and the other what a load has brought. The two are not
// interchangeable: allowed new lines and marks are judged from this side, so swapping them would
// change the result and the wording.
std::vector<std::string> Ledger::differencesFrom(const Ledger& loaded) const
{
    std::vector<std::string> found;
    const auto tell = [&found](const std::string& what, const std::string& here, const std::string& there) {
        found.push_back(what + ": the game had " + here + ", the server sends " + there);
    };
    // A name without a line reads as "none", which lets a line that only one side has go through
    // the same comparison as two that differ.
    const auto lineOf = [](const Ledger& ledger, const std::string& what) {
        return ledger.m_lines.contains(what) ? ledger.m_lines.at(what) : "none";
    };
    // The names of both sides are gathered in a set, so a name that both have is told once, and
    // the differences of the lines come out sorted by name.
    std::set<std::string> all;
    for (const auto& [what, text] : m_lines)
        all.insert(what);
    // A name that only the load brings is passed over when it begins with an allowed start. After
    // allowNew("visitor "), a new "visitor 2" is no difference. If the game had that line too, the
    // name is already in the set and is compared as usual.
    for (const auto& [what, text] : loaded.m_lines)
        if (std::ranges::none_of(m_mayBeNew,
                                 [&](const std::string& start) { return what.starts_with(start); }))
            all.insert(what);
    for (const std::string& what : all)
        if (lineOf(*this, what) != lineOf(loaded, what))
            tell(what, lineOf(*this, what), lineOf(loaded, what));
    // Names that only one side knows are passed over in both directions. Only two known texts that
    // differ are told.
    for (const auto& [what, text] : m_knownLines)
        if (const auto other = loaded.m_knownLines.find(what);
            other != loaded.m_knownLines.end() && other->second != text)
            tell(what, text, other->second);
    // Only a mark that was set here and is there but unset in the load is told. One that the load
    // has newly set, or does not have at all, is passed over.
    for (const auto& [what, isSet] : m_marks)
        if (isSet && loaded.m_marks.contains(what) && !loaded.m_marks.at(what))
            tell(what, "yes", "no");
    // A time that one side lacks is passed over, so topics that care whether something is under
    // way at all note that as a line of its own. The tolerance allows for the game and the server
    // starting the same thing at slightly different moments.
    for (const auto& [what, time] : m_times)
        if (const auto other = loaded.m_times.find(what);
            other != loaded.m_times.end() && std::abs(other->second - time) > kClockTolerance)
            tell(what, to_string(time), to_string(other->second));
    return found;
}

} // namespace host

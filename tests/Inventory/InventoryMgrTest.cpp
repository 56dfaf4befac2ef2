/*
 * Checks how the wallet books money, items, placeable objects, levels, gifts and counters, and
 * what it takes from the server's replies. The player is user 7 and starts at level 3; replies
 * about user 8 belong to a neighbour and must not touch the player's own figures. The tests mix
 * local changes with replies, because the rules differ: some replies replace what is there, others
 * only fill gaps. Refused bookings are told from accepted ones by the balance that remains, and
 * often by the lines in the log.
 */
#include "engine/Schedule.h"
#include "tests/Inventory/WalletTest.h"

class InventoryMgrTest : public WalletTest
{
protected:
    // Takes the totals out while reading them, oldest first, so the queue is empty afterwards. It
    // also serves to clear the queue.
    std::vector<int> queued(CURRENCY_TYPE type)
    {
        std::vector<int> totals;
        while (!wallet->isQueueEmpty(type))
            totals.push_back(wallet->getFromQueue(type));
        return totals;
    }
};

// --- Money -------------------------------------------------------------------------------------------------

TEST_F(InventoryMgrTest, PaidGemsAreSpentFirst)
{
    // Each case starts with 10 free and 3 paid gems. Taking 5 uses the 3 paid ones and 2 free
    // ones, whichever argument asks for it. Taking 14 of 13 changes nothing and returns 0. Adding
    // 995 returns 1000, the most that is told, although 1005 free and 3 paid gems are kept.
    struct
    {
        int amount, paid, total, freeAfter, paidAfter;
    } const cases[] = {
        {-5, 0, 8, 8, 0},   {0, -5, 8, 8, 0},  {-2, 0, 11, 10, 1}, {-13, 0, 0, 0, 0},
        {-14, 0, 0, 10, 3}, {5, 2, 20, 15, 5}, {0, 0, 13, 10, 3},  {995, 0, 1000, 1005, 3},
    };
    for (const auto& [amount, paid, total, freeAfter, paidAfter] : cases) {
        wallet->setCurrency(CURRENCY_GEM, 10, 3);
        EXPECT_EQ(wallet->addCurrency(CURRENCY_GEM, amount, paid), total) << amount << " + " << paid;
        EXPECT_EQ(wallet->getFreeGem(), freeAfter) << amount << " + " << paid;
        EXPECT_EQ(wallet->getPaidGem(), paidAfter) << amount << " + " << paid;
    }
}

TEST_F(InventoryMgrTest, TotalsWaitToBeShown)
{
    wallet->setCurrency(CURRENCY_COIN, 100, 0);
    // Drops whatever setting the 100 coins has queued, so that only the changes below are counted.
    queued(CURRENCY_COIN);
    wallet->addCurrency(CURRENCY_COIN, 20);
    wallet->addCurrency(CURRENCY_COIN, -30);
    wallet->addCurrency(CURRENCY_COIN, 0);
    wallet->addCurrency(CURRENCY_COIN, -500);
    wallet->addCurrency(CURRENCY_COIN, 2'000'000'000);
    wallet->addCurrency(CURRENCY_FRIENDSHIP_POINT, 5);
    // Three of the five coin changes leave a total: 100 + 20 = 120, then 90, then the ceiling of
    // 1000. Adding 0 queues nothing, and neither does taking 500 of 90, which is refused.
    EXPECT_EQ(queued(CURRENCY_COIN), std::vector<int>({120, 90, 1000}));
    // An empty queue answers with the present total.
    EXPECT_EQ(wallet->getFromQueue(CURRENCY_COIN), 1000);
    EXPECT_TRUE(wallet->isQueueEmpty(CURRENCY_FRIENDSHIP_POINT));
}

TEST_F(InventoryMgrTest, FishingMoneyIsKeptElsewhere)
{
    wallet->setCurrency(CURRENCY_FISH_COIN, 5, 0);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_FISH_COIN), 0);
    EXPECT_EQ(wallet->addCurrency(CURRENCY_FISH_COIN, 5), 0);
    // Neither setting nor adding has any effect here, and the three calls leave two lines in the
    // log.
    EXPECT_EQ(linesWith("Unknown currency type."), 2);
}

TEST_F(InventoryMgrTest, CurrenciesAreComparedFromTheSecondReplyOn)
{
    const Json::Value reply =
        parsed(R"({"user_id": 7, "coin": 50, "free_gem": 2, "paid_gem": 1, "leaf": 4})");
    wallet->setUserCurrency(parsed(R"({"user_id": 8, "coin": 9})"));
    EXPECT_EQ(wallet->getCurrency(CURRENCY_COIN), 0) << "it belongs to a neighbour";
    // The first reply for the player is taken over without a comparison, although it differs from
    // the 0 coins held until then.
    wallet->setUserCurrency(reply);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_GEM), 3);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_LEAF), 4);
    wallet->addCurrency(CURRENCY_COIN, 1);
    // Excuses the next reply only. The client has 51 coins and the reply says 50, which is taken
    // over without a line in the log.
    wallet->skipCurrencyCheck();
    wallet->setUserCurrency(reply);
    EXPECT_EQ(linesWith("mismatch"), 0);
    wallet->addCurrency(CURRENCY_COIN, 1);
    wallet->setUserCurrency(reply);
    // Now the same difference is logged, and the server's figure still wins.
    EXPECT_EQ(linesWith("coin count mismatch. client : 51, server : 50"), 1);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_COIN), 50);
}

// --- Items -------------------------------------------------------------------------------------------------

TEST_F(InventoryMgrTest, ItemsLieInTheirStore)
{
    EXPECT_EQ(wallet->increaseCount(WHEAT, 5), 5);
    EXPECT_EQ(wallet->increaseCount(BREAD, 2), 2);
    EXPECT_EQ(wallet->getStoreItems(Item::SILO), (std::map<int, int>{{WHEAT, 5}}));
    EXPECT_EQ(wallet->getCount("bread"), 2);
    EXPECT_TRUE(wallet->isEnough(WHEAT, 5));
    EXPECT_FALSE(wallet->isEnough(WHEAT, 6));

    EXPECT_EQ(wallet->decreaseCount(WHEAT, 5), 0);
    // An item that has run out has no entry left, and then not even 0 of it is enough.
    EXPECT_FALSE(wallet->isEnough(WHEAT, 0));
    EXPECT_TRUE(wallet->getStoreItems(Item::SILO).empty());
    // Only 2 are there. Taking 3 stops at 0 and leaves a line in the log, so a count does not go
    // negative.
    EXPECT_EQ(wallet->decreaseCount(BREAD, 3), 0);
    EXPECT_EQ(wallet->getStoreCount(Item::BARN), 0);
    EXPECT_EQ(linesWith("More items taken"), 1);
}

TEST_F(InventoryMgrTest, GatheringNeedsRoomForTheGiftsOfTheNextLevel)
{
    const Item* wheat = data->getItem(WHEAT);
    wallet->increaseCount(WHEAT, 18);
    EXPECT_TRUE(wallet->checkInventory(wheat, true));
    // Level 3 asks for 100 more experience, so 4 are still missing. The next level is then close
    // enough for its gifts to claim their place in the store.
    wallet->addExp(96);
    EXPECT_FALSE(wallet->checkInventory(wheat, false)) << "corn comes with level 4";
    EXPECT_FALSE(wallet->checkInventory(wheat, true));
    // Corn goes into the silo, so the barn still has room for bread. Eight loaves later the nails
    // of the next level no longer fit.
    EXPECT_TRUE(wallet->checkInventory(data->getItem(BREAD), true));
    wallet->increaseCount(BREAD, 8);
    EXPECT_FALSE(wallet->checkInventory(data->getItem(BREAD), true)) << "nails do, too";
    EXPECT_FALSE(wallet->checkInventory(nullptr, true));
}

// --- Objects and levels ------------------------------------------------------------------------------------

TEST_F(InventoryMgrTest, ListsOfTheServerOnlyAddWhatIsMissing)
{
    // A count that is already there wins over the list: wheat stays 3 although the list says 7.
    // Corn is new and comes in with 4, and an item with a count of 0 gets no entry.
    wallet->setCount(WHEAT, 3);
    for (const char* entry : {R"({"item_id": 1, "item_count": 7})", R"({"item_id": 2, "item_count": 4})",
                              R"({"item_id": 3, "item_count": 0})",
                              R"({"object_id": 50, "mapped_count": 4, "mappable_count": 1, "max_count": 9})",
                              R"({"type": "SILO", "grade": 2, "used_count": 7})",
                              R"({"type": "BARN", "grade": 3, "used_count": 1})", "{}"})
        wallet->deserialize(parsed(entry));
    EXPECT_EQ(wallet->getStoreItems(Item::SILO), (std::map<int, int>{{WHEAT, 3}, {CORN, 4}}));
    EXPECT_TRUE(wallet->getStoreItems(Item::BARN).empty());
    EXPECT_EQ(wallet->getStoreGrade(Item::BARN), 3);
    EXPECT_EQ(linesWith("BARN's used count mismatch!"), 1);
    // The order of the entries matters, because a store's used count is compared with the items
    // read before it. The silo holds 3 + 4 = 7 as stated, while the barn is empty where the list
    // says 1.
    EXPECT_EQ(linesWith("SILO's used count mismatch!"), 0);
    EXPECT_EQ(linesWith("Invalid inventory data."), 1);

    const ObjectCount fields = wallet->getObjectCount(FIELD);
    // Of the object's entry only the placed count is taken. The 1 and the 9 give way to the 6 that
    // the level allows.
    EXPECT_EQ(fields.mapped, 4);
    EXPECT_EQ(fields.mappable, 6) << "the level has brought them";
    EXPECT_EQ(fields.max, 6);
}

TEST_F(InventoryMgrTest, AStatusDuringTheGameKeepsWhatWasPlaced)
{
    // The figures are differences: two fields go from the stock to the farm, which leaves 4 of 6.
    // Level 4 raises the maximum from 6 to 8 and adds the 2 new ones to the stock, so 2 are placed
    // and 6 can be.
    wallet->adjustObjectCount(FIELD, {.mapped = 2, .mappable = -2});
    wallet->setUserStatus(parsed(R"({"user_id": 7, "level": 4, "exp": 5})"));
    EXPECT_EQ(wallet->getObjectCount(FIELD).mapped, 2);
    EXPECT_EQ(wallet->getObjectCount(FIELD).mappable, 6);
    EXPECT_EQ(wallet->getObjectCount(FIELD).max, 8);
    EXPECT_FALSE(wallet->adjustObjectCount(99, {.mapped = 1}));

    wallet->setUserStatus(parsed(R"({"user_id": 8, "level": 30, "exp": 5})"));
    EXPECT_EQ(wallet->getLevel(), 4);
    EXPECT_EQ(wallet->getNeighborLevel(), 30);
}

TEST_F(InventoryMgrTest, ExperiencePaysForSeveralLevels)
{
    // Clears a change left over from setting up, so that the check below sees only its own.
    wallet->takeLevelChange();
    wallet->addExp(99);
    EXPECT_FALSE(wallet->checkLevelUp());
    // Asks whether 1 more would be enough, 99 + 1 = 100, and does not raise the level.
    EXPECT_TRUE(wallet->checkLevelUp(1));
    EXPECT_EQ(wallet->getLevel(), 3);

    wallet->addExp(151);
    // One call climbs two levels: of 99 + 151 = 250, level 3 takes 100 and level 4 takes 120,
    // which leaves 30.
    EXPECT_TRUE(wallet->checkLevelUp());
    EXPECT_EQ(wallet->getLevel(), 5);
    EXPECT_EQ(wallet->getExp(), 30);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_GEM), 3);
    EXPECT_EQ(wallet->getCount(NAIL), 2);
    EXPECT_EQ(wallet->getObjectCount(FIELD).max, 8);
    EXPECT_EQ(wallet->getObjectCount(STATUE).mappable, 1);
    EXPECT_TRUE(wallet->takeLevelChange());
    // Asking resets the mark, so a change is reported once, even if it spans several levels.
    EXPECT_FALSE(wallet->takeLevelChange());

    wallet->addExp(100'000);
    EXPECT_TRUE(wallet->checkLevelUp());
    EXPECT_EQ(wallet->getLevel(), 6) << "the table ends with level 5";
}

// --- Gifts and counters ------------------------------------------------------------------------------------

TEST_F(InventoryMgrTest, MysteryBoxes)
{
    EXPECT_FALSE(wallet->openMysteryBox());
    const auto box = [](bool isLocked) {
        Json::Value value = parsed(R"({"user_id": 7, "server_action_id": 12, "reward_list": [
            {"type": "ITEM", "id": 5, "value": 2}, {"type": "ETC", "id": 0, "value": 0},
            {"type": "ETC", "id": 3, "value": 1}, {"type": "CURRENCY", "id": 1, "value": 10}]})");
        value["is_lock"] = isLocked;
        return value;
    };
    wallet->setMysteryBox(box(true));
    // Only the item remains of the four entries. The empty ETC entry is passed over silently, the
    // one with an id leaves a line in the log, and the currency is not listed either.
    ASSERT_EQ(wallet->getMysteryBoxRewards().size(), 1U);
    EXPECT_EQ(wallet->getMysteryBoxRewards()[0].id, 5);
    EXPECT_EQ(linesWith("Mystery box's reward type is missing. (ETC)"), 1);

    wallet->setCurrency(CURRENCY_GEM, 5, 0);
    // Opening the locked box takes 6 gems, so 5 are one too few and 8 leave 2. The box that is not
    // locked opens without taking any.
    EXPECT_FALSE(wallet->openMysteryBox());
    wallet->setCurrency(CURRENCY_GEM, 8, 0);
    EXPECT_TRUE(wallet->openMysteryBox());
    EXPECT_EQ(wallet->getCurrency(CURRENCY_GEM), 2);
    wallet->setMysteryBox(box(false));
    EXPECT_TRUE(wallet->openMysteryBox());
    EXPECT_EQ(wallet->getCurrency(CURRENCY_GEM), 2);
    wallet->closeMysteryBox();
    EXPECT_FALSE(wallet->openMysteryBox());
}

TEST_F(InventoryMgrTest, CollectedItemsComeOldestFirst)
{
    EXPECT_FALSE(wallet->getCollectionItem());
    wallet->addCollectionMap(NAIL, 1, 20);
    wallet->addCollectionMap(WHEAT, 1, 10);
    // Comes at the same time as the wheat and is not kept: the time is the key, and the first
    // entry stays.
    wallet->addCollectionMap(CORN, 1, 10);
    // Each call takes the item out, so the two calls give different items and the third finds
    // nothing.
    EXPECT_EQ(wallet->getCollectionItem()->itemId, WHEAT);
    EXPECT_EQ(wallet->getCollectionItem()->itemId, NAIL);
    EXPECT_FALSE(wallet->getCollectionItem());
}

TEST_F(InventoryMgrTest, CountersOfEventsAndHouse)
{
    wallet->setUserEventShareData(parsed(R"([{"user_id": 7, "share_data_id": 10002, "share_data_val": 98},
        {"user_id": 8, "share_data_id": 10003, "share_data_val": 5}, {"user_id": 7, "share_data_id": 3, "share_data_val": 5}])"));
    EXPECT_EQ(wallet->addEventShareData(EVENT_SHARE_DATA_2, 5), 103);
    // The counter keeps 98 + 5 = 103 but reads as 100 at most. Taking 104 is refused with 0 and
    // changes nothing, which the next line proves: 103 - 4 = 99.
    EXPECT_EQ(wallet->getEventShareData(EVENT_SHARE_DATA_2), 100);
    EXPECT_EQ(wallet->addEventShareData(EVENT_SHARE_DATA_2, -104), 0);
    EXPECT_EQ(wallet->addEventShareData(EVENT_SHARE_DATA_2, -4), 99);
    EXPECT_EQ(wallet->getEventShareData(EVENT_SHARE_DATA_3), 0);
    EXPECT_EQ(InventoryMgr::getStringToShareData("EVENT_SHARE_DATA_6"), EVENT_SHARE_DATA_6);
    EXPECT_EQ(InventoryMgr::getStringToShareData("EVENT_SHARE_DATA_7"), EVENT_SHARE_DATA_NONE);

    const Json::Value tickets =
        parsed(R"({"GACHA_HOUSE_RESIDENT_TICKET": [{"share_data_id": 1, "share_data_val": 4}]})");
    wallet->setUserHouseShareData(tickets);
    EXPECT_EQ(wallet->addUserHouseShareData(1, -1), 3);
    // A counter that the server has not sent starts at 0.
    EXPECT_EQ(wallet->addUserHouseShareData(2, 6), 6);
    EXPECT_EQ(wallet->getUserHouseShareData(2), 6);
    // Unlike the lists of items, this reply replaces the local count: the 3 becomes 4 again.
    wallet->setUserHouseShareData(tickets);
    EXPECT_EQ(wallet->getUserHouseShareData(1), 4);
}

TEST_F(InventoryMgrTest, AsksForTheUserAgainWhileAtHome)
{
    const Json::Value info = parsed(R"({"user_id": 7})");
    wallet->setUserInfo(info);
    // A second answer must not upset the timer that the first one has set up.
    wallet->setUserInfo(info);
    EXPECT_TRUE(scene->isScheduled("getUserInfo"));
    // One second more than a minute is enough for the timer to fire, and it does so only once.
    Scheduler::step(61);
    EXPECT_FALSE(scene->isScheduled("getUserInfo")) << "the answer sets it up again";
}

TEST_F(InventoryMgrTest, FeaturesOpenForTheShownFarm)
{
    // The sets are bits kept for each user: 8 opens the coupons but not the orders, and 4 opens
    // the orders. Which set counts depends on homeUserId.
    wallet->setUserInfo(parsed(R"({"user_id": 7, "unlock_set": 8})"));
    wallet->setUserInfo(parsed(R"({"user_id": 8, "unlock_set": 4})"));
    EXPECT_FALSE(wallet->isNpcOrderUnlocked());
    EXPECT_TRUE(wallet->isCouponUnlocked());
    EnvMgr::instance()->homeUserId = 8;
    EXPECT_TRUE(wallet->isNpcOrderUnlocked());
    EnvMgr::instance()->homeUserId = 7;
    // Adds to the player's own set at once, without a reply from the server.
    wallet->unlock(UNLOCK_ORDER_NPC);
    EXPECT_TRUE(wallet->isNpcOrderUnlocked());
}

// Fishing as the server sees it: what a cast takes and draws, which catches it believes, and what they bring.
#include "server/Fishing.h"
#include "server/Mail.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr int kBrook = 11;
constexpr int kMinnow = 1101;
constexpr int kPike = 1109; // the boss there
constexpr int kWorm = 1;    // never used up
constexpr int kBread = 2;
constexpr int kGoldenLure = 10;
constexpr int kBasicRod = 1;
constexpr int kGiftRod = 2;

// A fight takes three steps: enter() a spot, cast(), then finish(), which reports the fight as the
// game would. fisher() reaches the stored state in between, to set up a case or to see what the
// server drew.
class FishingActionsTest : public ActionTest
{
protected:
    FishingActionsTest()
    {
        // The draws of the world come from this seed, so each run of a test sees the same ones.
        server->use([](World& world) { world.seed(1); });
    }

    Json::Value load() { return act("user_tsuri_get")["user_tsuri_list"][0]; }
    template <class Work>
    auto fisher(const Work& work)
    {
        // The result is a copy, as the lambda returns by value; a change to the fisher has to be
        // made inside the work.
        return change([&](Player player) { return work(fisherOf(player)); });
    }
    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }
    Codes enter(int spot)
    {
        return codes(act("tsuri_spot_enter", R"({"spot_info": {"spot_id": )" + std::to_string(spot) + "}}"));
    }
    Json::Value cast(int bait = kWorm, int rod = kBasicRod)
    {
        // The bait is named by its kind but the rod by its instance, so the rod numbers here are
        // ids in the player's own list.
        Json::Value data;
        data["cast_info"] = record({{"bait_id", bait}, {"rod_instance_id", rod}, {"cast_time", 0}});
        return act("tsuri_fish_cast", json::compact(data));
    }
    /// Of a fair fight with the fish on the line; other keys change it.
    Codes finish(const Json::Value& changes = {}, int seconds = 20)
    {
        // The clock moves before the report is sent, so this is how long the fight lasted for the
        // server. A negative number turns the clock back.
        server->advanceClock(seconds);
        // The report is built from the cast the server holds. The taps follow from the strength of
        // one hit: with a hit of 100,000 it takes 2,000,000 / 100,000 = 20 of them. With no cast
        // there is no strength to divide by, and 7 stands in.
        Json::Value end = fisher([](Fisher& fisher) {
            const fishing::Cast& cast = fisher.cast;
            return record({{"fish_id", cast.fish},
                           {"is_success", true},
                           {"miss_count", 1},
                           {"miss_hp_up", 0},
                           {"critical_count", 0},
                           {"boost_id", 0},
                           {"finish_time", 0},
                           {"hit_count", cast.hit > 0 ? 2'000'000 / cast.hit : 7}});
        });
        // No more than 20 taps a second, with one second left out: 20 seconds allow 20 * 19 = 380.
        end["hit_count"] = std::min(end["hit_count"].asInt(), 20 * (seconds - 1));
        // The changes come after the limit on taps, so a test can report a number beyond it.
        // Without changes the value is null, which has no member names, and the loop does nothing.
        for (const std::string& key : changes.getMemberNames())
            end[key] = changes[key];
        Json::Value data;
        data["finish_info"] = end;
        return codes(last = act("tsuri_fish_finish", json::compact(data)));
    }
    Json::Value mailList() { return act("tsuri_mail_get")["result_list"][0]["mail_list"]; }
    std::vector<Goods> mails()
    {
        std::vector<Goods> found;
        for (const Json::Value& mail : mailList())
            found.push_back(Goods::read(mail["attach"]));
        return found;
    }

    Json::Value last;
};

TEST_F(FishingActionsTest, ACatchTakesOneBaitWearsTheRodOnceAndIsPaidOnce)
{
    const Json::Value first = load();
    EXPECT_EQ(first["tsuri_status"]["level"], 1);
    EXPECT_EQ(first["inven_rod_list"].size(), 2);
    ASSERT_EQ(enter(kBrook), Codes{0});

    const Json::Value bite = cast(kBread, kGiftRod)["result_list"][0];
    EXPECT_EQ(bite["fish_id"], kMinnow);
    EXPECT_GT(bite["length"], 0);
    EXPECT_EQ(finish(), Codes{0});
    // The fish is named here because the cast is over and the helper could no longer fill it in;
    // otherwise the report would already be refused for its fish.
    EXPECT_EQ(finish(record({{"fish_id", kMinnow}})), Codes{kNotNow}) << "told twice";

    const Json::Value now = load();
    // Entry 1 of the baits is the bread and entry 1 of the rods the gift rod, the two that were
    // used. The counts below would be higher if the second report had been paid too.
    EXPECT_EQ(now["inven_bait_list"][1]["total_count"], 4);
    EXPECT_EQ(now["inven_rod_list"][1]["spend_durability"], 1);
    EXPECT_EQ(now["inven_rod_list"][1]["exp"], 2);
    EXPECT_EQ(now["tsuri_status"]["exp"], 4);
    EXPECT_EQ(now["tsuri_currency"]["fish_coin"], 3);
    EXPECT_EQ(now["tsuri_book_list"][0]["fish_id"], kMinnow);
    EXPECT_EQ(now["tsuri_book_list"][0]["length_max"], bite["length"]);
    EXPECT_EQ(now["spot_list"][0]["normal_mode_catch_count"], 1);
    EXPECT_EQ(now["tsuri_profile"]["catch_count_today"], 1);
}

TEST_F(FishingActionsTest, InventedCatchesEarnNothing)
{
    // Each row spoils a fair report in one respect and leaves the rest as finish() fills it in.
    // 5000 taps in 20 seconds are 250 a second, and a fish that loses 1000 strength with each miss
    // would need hardly any taps at all.
    const struct
    {
        const char* name;
        Json::Value lie;
        int seconds;
    } lies[] = {
        {"too fast", record({{"hit_count", 7}}), -60}, // also when the test itself takes its time
        {"more taps than fingers", record({{"hit_count", 5000}}), 20},
        {"too strong", record({{"hit_count", 3}}), 20},
        {"another fish", record({{"fish_id", 2309}}), 20},
        {"an unknown fish", record({{"fish_id", 77}}), 20},
        {"fewer than no misses", record({{"miss_count", -100}}), 20},
        {"a fish that recovers by itself", record({{"miss_hp_up", -1000}, {"hit_count", 1}}), 20},
    };
    load();
    enter(kBrook);
    EXPECT_NE(finish(record({{"fish_id", kMinnow}})), Codes{0}) << "without a cast";
    for (const auto& [name, lie, seconds] : lies) {
        // A refused report ends the cast as well, so each lie needs a cast of its own. The second
        // report below names the real fish and is still refused, which shows that a lie cannot be
        // followed by a better one.
        ASSERT_EQ(codes(cast()), Codes{0});
        EXPECT_NE(finish(lie, seconds), Codes{0}) << name;
        EXPECT_NE(finish(record({{"fish_id", kMinnow}})), Codes{0}) << "the fish is gone after: " << name;
    }
    const Json::Value now = load();
    // Checked once after all the lies: had a single one been paid, the sums would not be zero.
    EXPECT_EQ(now["tsuri_status"]["exp"], 0);
    EXPECT_EQ(now["tsuri_currency"]["fish_coin"], 0);
    EXPECT_TRUE(now["tsuri_book_list"].empty());
}

TEST_F(FishingActionsTest, ManyFightsTakeManyTimesAsLong)
{
    load();
    enter(kBrook);
    // Counts how many of the fights the server believes when each lasts the given time. The fish,
    // the taps and the misses are the same each time, so only the time makes the difference.
    const auto catches = [&](int casts, int seconds) {
        int caught = 0;
        for (int i = 0; i < casts; ++i) {
            // Sets what bites next; otherwise the fish would change from cast to cast, and with it
            // the fight.
            fisher([](Fisher& fisher) { fisher.bites = {kMinnow}; });
            cast();
            caught += finish(record({{"miss_count", 0}, {"hit_count", 7}}), seconds) == Codes{0};
        }
        return caught;
    };
    EXPECT_EQ(catches(20, 0), 0);
    // Three seconds may do for a single fight but not for one after another: fewer than 20 * 3 / 4
    // = 15 of the 20 may count. With six seconds each, all of them do.
    EXPECT_LT(catches(20, 3), 20 * 3 / 4);
    EXPECT_EQ(catches(20, 6), 20);
}

TEST_F(FishingActionsTest, ACastThatNeverEndsIsALostFish)
{
    load();
    enter(kBrook);
    cast(kBread, kGiftRod);
    // The cast has to outlast this restart, and the player must log in again before the next
    // action.
    start(); // the server has ended as well
    server->advanceClock(600);
    game = logIn("mina.secret.1");
    const Json::Value now = load();
    // Bait and wear are the same as after a catch, though no report ever came: they are not given
    // back when a fight is left.
    EXPECT_EQ(now["inven_bait_list"][1]["total_count"], 4);
    EXPECT_EQ(now["inven_rod_list"][1]["spend_durability"], 1);
    EXPECT_NE(finish(record({{"fish_id", kMinnow}})), Codes{0});
    // The whole state is compared, so the late report may not change anything, not even a counter.
    EXPECT_EQ(load(), now);
}

TEST_F(FishingActionsTest, TheFirstFishComeAgainUntilTheyAreLanded)
{
    load();
    enter(kBrook);
    // The minnow is lost first and so bites again; once it is landed, the next cast brings 1103.
    for (const auto& [fish, isCaught] : {std::pair{kMinnow, false}, {kMinnow, true}, {1103, true}}) {
        cast();
        // Read before finish(), which ends the cast and with it the fish on the line.
        EXPECT_EQ(fisher([](Fisher& fisher) { return fisher.cast.fish; }), fish);
        // A lost fish is a valid report too and is answered with 0.
        EXPECT_EQ(finish(record({{"is_success", isCaught}})), Codes{0});
    }
}

TEST_F(FishingActionsTest, SpotsOpenByLevelByFishAndByBook)
{
    load();
    EXPECT_EQ(enter(12), Codes{kNotNow});
    EXPECT_EQ(enter(99), Codes{kUnknown});
    EXPECT_EQ(codes(cast()), Codes{kNotNow}) << "he is at no spot";
    // Level and book are both replaced on each call, so no case leans on the one before it.
    const auto isOpen = [&](int level, std::vector<int> fish, int spot) {
        fisher([&](Fisher& fisher) {
            fisher.level = level;
            fisher.book.clear();
            for (const int id : fish)
                fisher.book.push_back({.fish = id, .caught = 1});
        });
        return enter(spot) == Codes{0};
    };
    // Spot 12 wants level 2 and fish 1103: another fish does not do, nor does the right fish at
    // level 1. Spot 21 opens by level alone, with an empty book. Spot 13 stays shut at level 20
    // with four fish of the brook and opens when the boss, 1109, is added.
    EXPECT_FALSE(isOpen(2, {1101}, 12));
    EXPECT_TRUE(isOpen(2, {1103}, 12));
    EXPECT_FALSE(isOpen(1, {1103}, 12));
    EXPECT_TRUE(isOpen(4, {}, 21));
    EXPECT_FALSE(isOpen(20, {1101, 1102, 1103, 1104}, 13));
    EXPECT_TRUE(isOpen(20, {1101, 1102, 1103, 1104, 1109}, 13));
}

TEST_F(FishingActionsTest, TheBossComesAfterManyCatchesAndLeavesAfterFewCasts)
{
    load();
    enter(kBrook);
    fisher([](Fisher& fisher) { fisher.baits.push_back({.kind = kGoldenLure, .count = 50}); });
    EXPECT_EQ(codes(cast(kGoldenLure)), Codes{kNotNow}) << "the boss is not there";
    // Five catches bring the boss. The worm serves here, as the golden lure is refused until then.
    for (int i = 0; i < 5; ++i) {
        ASSERT_EQ(codes(cast()), Codes{0});
        ASSERT_EQ(finish(), Codes{0});
    }
    // The lambda returns a copy, so the entry outlives the reply it is taken from.
    const auto spot = [&] { return load()["spot_list"][0]; };
    EXPECT_TRUE(spot()["is_boss_mode"].asBool());
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(cast(kGoldenLure)["result_list"][0]["fish_id"], kPike) << "no boss can resist it";
        // The boss is lost each time, so it is the three casts that end its stay and not a catch.
        ASSERT_EQ(finish(record({{"is_success", false}})), Codes{0});
    }
    EXPECT_FALSE(spot()["is_boss_mode"].asBool());
}

TEST_F(FishingActionsTest, TheLastPageFillsTheBookAndALevelBringsMails)
{
    load();
    enter(kBrook);
    // The book holds the other four fish of the brook, so the minnow is the page that is missing.
    // It brings 4 experience: 6 + 4 = 10 reaches level 2.
    fisher([](Fisher& fisher) {
        for (const int id : {1102, 1103, 1104, 1109})
            fisher.book.push_back({.fish = id, .caught = 1});
        fisher.exp = 6; // the fish brings just enough
    });
    const std::int64_t gems = held(Currency::Gem);
    cast();
    // What the fish drops was drawn with the cast. It is replaced before the report, so the mail
    // to look for below is known.
    fisher([](Fisher& fisher) { fisher.cast.drops = {Goods::of(Currency::FishBall, 1)}; });
    ASSERT_EQ(finish(), Codes{0});
    EXPECT_EQ(held(Currency::Gem), gems + 3) << "the money of a full book is there at once";
    EXPECT_EQ(load()["tsuri_status"]["level"], 2);

    // The rewards come from several causes at once, so each is counted by itself and the order of
    // the mails does not matter. The fish ball is the drop set above.
    const std::vector<Goods> waiting = mails();
    for (const Goods& goods : {Goods{"TSURI_ROD", 11201, 1}, Goods{"TSURI_BAIT", kBread, 10},
                               Goods::of(Currency::FishBall, 1), Goods::of(Currency::FishCoin, 40)})
        EXPECT_EQ(std::ranges::count(waiting, goods), 1) << goods.type << goods.id;

    // All the mails are taken with one action. Its reply has a second result that was not asked
    // for, which tells the game of the new rod.
    Json::Value ids;
    for (const Json::Value& mail : mailList())
        ids["mail_id_list"].append(mail["mail_id"]);
    const Json::Value reply =
        send(game, batch({game.action("tsuri_mail_take_attach", json::compact(ids))}))["result"];
    ASSERT_EQ(reply.size(), 2);
    EXPECT_EQ(reply[1]["name"], "tsuri_rod_get");
    EXPECT_EQ(reply[1]["data"]["rod_info"][0]["rod_id"], 11201);
    EXPECT_TRUE(mails().empty());
    EXPECT_EQ(load()["inven_rod_list"].size(), 3);
}

TEST_F(FishingActionsTest, WhatHelpsWithBigFishHelpsWithAllSizesOfThem)
{
    constexpr int kPond = 12, kBiggerFish = 1203, kForBigFish = 105;
    change([](Player player) { player.become("grown"); });
    // Returns the strength of one hit with these accessories. The spot is set directly, so its
    // conditions for entering play no part.
    const auto strengthWith = [this](const std::vector<fishing::Accessory>& accessories) {
        fisher([&](Fisher& fisher) {
            fisher.spot = kPond;
            fisher.bites = {kBiggerFish};
            fisher.accessories = accessories;
        });
        EXPECT_EQ(codes(cast()), Codes{0});
        // Takes the cast away together with its strength, so that the next call starts with no
        // fish on the line and no report is needed.
        return fisher([](Fisher& fisher) { return std::exchange(fisher.cast, {}).hit; });
    };
    const int usual = strengthWith({});
    EXPECT_GT(usual, 0);
    // The accessory adds a fifth: 100 would become 120. The tolerance of 2 leaves room for
    // rounding to whole numbers.
    EXPECT_NEAR(strengthWith({{.id = 1, .kind = kForBigFish, .rod = kBasicRod, .slot = 1}}), usual * 1.2, 2);
}

TEST_F(FishingActionsTest, GearIsRepairedComposedAndSold)
{
    load();
    fisher([](Fisher& fisher) {
        // Entry 1 is the rod with instance id 2, the one the repairs below name.
        fisher.rods[1].wear = 10;
        fisher.rods.push_back({.id = 3, .kind = 11201});
        fisher.accessories.push_back({.id = 1, .kind = 101, .wear = 5});
        // Id 1 is given to the accessory by hand, so the next free one has to move on.
        fisher.nextClientId = 2;
    });
    change([](Player player) { player.wallet().set(Currency::FishCoin, 40); });
    EXPECT_EQ(codes(act("tsuri_rod_repair", R"({"rod_instance_id": 2})")), Codes{0});
    // 10 uses at 3 coins are 30, and 40 - 30 = 10 remain. The accessory then costs 2 for each of
    // its 5 uses, which takes the rest.
    EXPECT_EQ(held(Currency::FishCoin), 10) << "3 for each use";
    for (const char* repair : {"tsuri_rod_repair", "tsuri_rod_repair_cost"})
        EXPECT_EQ(codes(act(repair, R"({"rod_instance_id": 2})")), Codes{kNotNow}) << "it is new";
    EXPECT_EQ(codes(act("tsuri_slot_accessory_repair", R"({"accessory_client_id": 1})")), Codes{0});
    EXPECT_EQ(held(Currency::FishCoin), 0);

    change([](Player player) {
        player.wallet().set(Currency::RodRepairTool, 1);
        player.wallet().set(Currency::Gem, 10);
    });
    // The first round uses up the tool and leaves the 10 gems alone; the second finds no tool and
    // takes 2 gems, so 8 remain.
    for (const int gems : {10, 8}) { // a tool, and then what one costs
        fisher([](Fisher& fisher) { fisher.rods[1].wear = 10; });
        EXPECT_EQ(codes(act("tsuri_rod_repair_cost", R"({"rod_instance_id": 2})")), Codes{0});
        EXPECT_EQ(held(Currency::RodRepairTool), 0);
        EXPECT_EQ(held(Currency::Gem), gems);
    }

    const auto equip = [&](int slot) {
        return codes(act("tsuri_slot_accessory_equip",
                         R"({"equip_info": {"accessory_client_id": 1, "before_rod_instance_id": 0,
                             "rod_instance_id": 3, "rod_slot_idx": )" +
                             std::to_string(slot) + "}}"));
    };
    EXPECT_EQ(equip(7), Codes{kNoRoom});
    fisher([](Fisher& fisher) { fisher.accessories[0].wear = 20; });
    EXPECT_EQ(equip(1), Codes{kNotNow}) << "it is worn out";
    // Only the wear differs from the refused try, so that was what stood in the way. The accessory
    // is now on rod 3, which is used up next.
    fisher([](Fisher& fisher) { fisher.accessories[0].wear = 0; });
    EXPECT_EQ(equip(1), Codes{0});

    // Rod 3 is given up to improve rod 2. The repairs have left no coins, so the first try fails
    // and must leave rod 3 in place for the second.
    const std::string compose = R"({"compose_info": {"material_instance_id": [3], "result_instance_id": 2}})";
    EXPECT_EQ(codes(act("tsuri_rod_compose", compose)), Codes{kTooPoor});
    change([](Player player) { player.wallet().set(Currency::FishCoin, 50); });
    EXPECT_EQ(codes(act("tsuri_rod_compose", compose)), Codes{0});
    EXPECT_EQ(codes(act("tsuri_rod_compose", compose)), Codes{kUnknown}) << "it is used up";
    const Json::Value now = load();
    EXPECT_EQ(now["inven_rod_list"].size(), 2);
    EXPECT_GT(now["inven_rod_list"][1]["level"], 1);
    // The accessory is not lost with the rod it was on: it is free again and can be sold.
    EXPECT_EQ(now["inven_slot_accessory_list"][0]["equip_rod_instance_id"], 0);

    EXPECT_EQ(codes(act("tsuri_slot_accessory_sell", R"({"accessory_client_id": 1})")), Codes{0});
    // The sale is paid by mail and not into the wallet, and it is the only mail waiting.
    EXPECT_EQ(mails(), std::vector{Goods::of(Currency::FishCoin, 20)});
}

TEST_F(FishingActionsTest, OnlyRodsThatLieUnusedAreUsedUpAndEachOnce)
{
    load();
    // Rod 2 is in use and eight more, 3 to 10, are added, which makes ten with the first two. Rod
    // 3 is the one to be improved in each call.
    fisher([](Fisher& fisher) {
        fisher.rods[1].isChosen = true;
        for (int id = 3; id <= 10; ++id)
            fisher.rods.push_back({.id = id, .kind = 11201});
    });
    change([](Player player) { player.wallet().set(Currency::FishCoin, 1000); });
    const auto compose = [&](const std::string& materials) {
        return codes(act("tsuri_rod_compose", R"({"compose_info": {"material_instance_id": )" + materials +
                                                  R"(, "result_instance_id": 3}})"));
    };
    EXPECT_EQ(compose("[1]"), Codes{kForbidden}) << "the first rod of all";
    EXPECT_EQ(compose("[2]"), Codes{kForbidden}) << "it is in his hand";
    EXPECT_EQ(compose("[3]"), Codes{kForbidden}) << "it would teach itself";
    EXPECT_EQ(compose("[4, 4]"), Codes{kForbidden});
    // Rod 4 could be used, but an unknown one beside it refuses the whole call.
    EXPECT_EQ(compose("[4, 99]"), Codes{kUnknown});
    EXPECT_EQ(compose("[]"), Codes{kMalformed});
    EXPECT_EQ(compose("[4, 5, 6, 7, 8, 9, 10]"), Codes{kMalformed}) << "one too many";
    // None of the refusals above has taken a rod or a coin, not even from a list that was partly
    // right.
    EXPECT_EQ(load()["inven_rod_list"].size(), 10);
    EXPECT_EQ(held(Currency::FishCoin), 1000);
    EXPECT_EQ(compose("[4]"), Codes{0});
    EXPECT_EQ(held(Currency::FishCoin), 950) << "2 for each of 25 stars";
}

TEST_F(FishingActionsTest, CatchesCountForAchievementsQuestsAndMissions)
{
    load();
    const Json::Value missions = act("tsuri_daily_mission_get")["result_list"][0];
    ASSERT_EQ(missions["mission_list"].size(), 3);
    enter(kBrook);
    for (int i = 0; i < 10; ++i) {
        cast();
        ASSERT_EQ(finish(), Codes{0});
    }
    const std::string me = std::to_string(game.player);
    const Json::Value achievements =
        act("tsuri_achieve_get", R"({"user_list": [)" + me + "]}")["result_list"][0]["achieve_list"];
    // The first achievement counts catches, here the ten just made.
    EXPECT_EQ(achievements[0]["achieve_value"], 10);

    const auto claimAchievement = [&](int step) {
        return codes(act("tsuri_achieve_reward", R"({"achieve_info": {"achieve_id": 1, "is_timeline": true,
                                                    "step": )" +
                                                     std::to_string(step) + "}}"));
    };
    const std::int64_t gems = held(Currency::Gem);
    // Step 2 is refused while step 1 is still to be claimed, and step 1 can be claimed only once.
    EXPECT_EQ(claimAchievement(2), Codes{kNotNow});
    EXPECT_EQ(claimAchievement(1), Codes{0});
    EXPECT_EQ(claimAchievement(1), Codes{kNotNow});
    EXPECT_EQ(held(Currency::Gem), gems + 1) << "for sharing it; the rewards come by mail";
    EXPECT_EQ(codes(act("tsuri_spot_quest_reward", R"({"quest_id": 111})")), Codes{0});
    EXPECT_EQ(codes(act("tsuri_spot_quest_reward", R"({"quest_id": 111})")), Codes{kNotNow});
    // Slot 1 asks for three fish. The game names the farm's missions, whose id is another.
    EXPECT_EQ(
        codes(act("tsuri_daily_mission_reward", R"({"mission_info": {"slot": 1, "server_action_id": 0}})")),
        Codes{0});
}

TEST_F(FishingActionsTest, QuestsThatHaveNotBegunAreToldToo)
{
    const Json::Value quests = load()["spot_quest_list"];
    // The number comes from the game's data, so the test still holds when quests are added there.
    const auto kinds =
        server->use([](World& world) { return world.data().section("tsuri/spot_quest_list").size(); });
    EXPECT_EQ(quests.size(), kinds) << "else the game would keep what a refused catch has counted";
    EXPECT_EQ(quests[0]["quest_value"], 0);
}

TEST_F(FishingActionsTest, AMissionAsksForTheNextLevel)
{
    constexpr int kLevelMission = 9;
    fisher([](Fisher& fisher) { fisher.level = 3; });
    Json::Value mission;
    // The missions change with the day, so days pass until the third one is the level mission. The
    // value starts as null, which equals no id, so the loop begins; after 40 days it gives up and
    // the check below fails.
    for (int day = 0; day < 40 && mission["mission_id"] != kLevelMission; ++day) {
        server->advanceClock(kDay);
        mission = act("tsuri_daily_mission_get")["result_list"][0]["mission_list"][2];
    }
    ASSERT_EQ(mission["mission_id"], kLevelMission);
    // The goal is one above the level the fisher has: 3 + 1 = 4.
    EXPECT_EQ(mission["value"], 3);
    EXPECT_EQ(mission["goal"], 4);

    const auto claim = [this] {
        // Slots are counted from 1, so slot 3 is entry 2 of the list above.
        return codes(act("tsuri_daily_mission_reward", R"({"mission_info": {"slot": 3}})"));
    };
    EXPECT_EQ(claim(), Codes{kNotNow});
    // The experience goes through the game's own function, so that the level rises from it as it
    // would after a catch; 60 is enough for level 4.
    change([](Player player) { gainFishingExp(player, 60); });
    EXPECT_EQ(claim(), Codes{0});
}

TEST_F(FishingActionsTest, MoreTimeCostsGemsWhileAFishIsOnTheLine)
{
    load();
    enter(kBrook);
    change([](Player player) { player.wallet().set(Currency::Gem, 4); });
    // With no fish on the line this is refused and costs nothing. The next call takes 3 of the 4
    // gems, and the 1 left is too little for another.
    EXPECT_EQ(codes(act("tsuri_fish_retry_cost")), Codes{kNotNow});
    cast();
    EXPECT_EQ(codes(act("tsuri_fish_retry_cost")), Codes{0});
    EXPECT_EQ(codes(act("tsuri_fish_retry_cost")), Codes{kTooPoor});
    EXPECT_EQ(held(Currency::Gem), 1);
}

TEST_F(FishingActionsTest, ABoostRaisesExperienceWhileItRuns)
{
    load();
    enter(kBrook);
    const auto use = R"({"boost_info": {"boost_id": 201, "start_time": 0, "is_equipped": true}})";
    change([](Player player) { player.wallet().set(Currency::Gem, 10); });
    fisher([](Fisher& fisher) { fisher.boosts.push_back({.kind = 201, .count = 1}); });
    // The first use takes the boost he owns and no gems, the second costs 10 gems, and the third
    // finds neither.
    EXPECT_EQ(codes(act("tsuri_boost_use", use)), Codes{0});
    EXPECT_EQ(held(Currency::Gem), 10);
    EXPECT_EQ(codes(act("tsuri_boost_use", use)), Codes{0});
    EXPECT_EQ(held(Currency::Gem), 0) << "he had none left";
    EXPECT_EQ(codes(act("tsuri_boost_use", use)), Codes{kTooPoor});

    // The report claims a boost that ends far in the future. The second catch sends the same claim
    // after the boost has run out and earns nothing extra, so it is the server's clock that
    // decides.
    const Json::Value boosted = record({{"boost_id", 201}, {"finish_time", 4'000'000'000}});
    cast();
    EXPECT_EQ(finish(boosted), Codes{0});
    // The minnow's 4 and half as much again for the boost.
    EXPECT_EQ(load()["tsuri_status"]["exp"], 4 + 2);
    server->advanceClock(4000);
    // The same fish as before makes the two catches comparable, and starting from 0 leaves only
    // the second one's experience to read.
    fisher([](Fisher& fisher) {
        fisher.bites = {kMinnow};
        fisher.exp = 0;
    });
    cast();
    EXPECT_EQ(finish(boosted), Codes{0});
    EXPECT_EQ(load()["tsuri_status"]["exp"], 4);
}

} // namespace

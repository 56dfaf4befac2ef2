// The player's house: who may enter it, and what he may bring there.
#include "server/Deeds.h"
#include "server/House.h"
#include "server/Mail.h"
#include "server/Refusal.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// A sample neighbour who has moved in already, so her house can be entered without any
// preparation.
constexpr Id kMina = 201;
constexpr int kOakFloor = 700001, kSofa = 700003;

// Sends house actions as the logged-in player and reads the results from the replies or directly
// from his state. A house comes into being when its owner first enters it, so the tests call
// enterOwn before anything that needs one.
class HouseActionsTest : public ActionTest
{
protected:
    // Level 14 is the lowest that may have a house; at 13 the owner is still refused.
    HouseActionsTest() { reachLevel(14); }

    // Writes the level directly, so it can lower it as well, and it acts on whoever is logged in
    // at that moment.
    void reachLevel(int level)
    {
        change([level](Player player) { player["status"]["level"] = level; });
    }
    // Gives the whole reply, so that a test can also read the code of a refusal from it.
    Json::Value enter(Id owner)
    {
        return act("user_house_get", R"({"user_list": [)" + std::to_string(owner) + "]}");
    }
    // The first call moves him in, and later ones find the same house.
    Json::Value enterOwn() { return enter(game.player)["user_house_list"][0]; }
    /// As the game names it when he lays another floor.
    Codes lay(const std::string& action, int kind, Id id)
    {
        // Buying and laying from the store are told apart by the action's name alone, and the two
        // expect their list under different keys.
        const bool isBought = action.find("make") != std::string::npos;
        const Json::Value floor = record(
            {{"object_id", kind}, {"client_action_id", id}, {"house_id", 1}, {"reg_time", Json::Int64(0)}});
        return codes(
            act(action, json::compact(record({{isBought ? "house_object_deco_list" : "house_object_list",
                                               toJson(std::vector{floor})}}))));
    }
    // Counts what lies in the store, not what stands in the room.
    std::int64_t stored(int kind)
    {
        return change([kind](Player player) { return storedFurniture(houseOf(player), kind); });
    }
    std::int64_t leaves()
    {
        return change([](Player player) { return player.wallet().count(Currency::Leaf); });
    }
};

TEST_F(HouseActionsTest, AHouseIsThereFromItsLevelOnAndOnlyForItsOwner)
{
    reachLevel(13);
    EXPECT_EQ(codes(enter(game.player), "user_house_list"), Codes{kHouseLevelTooLow});
    reachLevel(14);
    // The exchange leaves the first player in neighbour and makes kofi the one who asks. The first
    // player has the level but has not yet entered, so there is no house to visit.
    const Game neighbour = std::exchange(game, logIn("kofi.secret.2"));
    EXPECT_EQ(codes(enter(neighbour.player), "user_house_list"), Codes{kNoHouse}) << "nobody has moved in";
    game = neighbour;

    const Json::Value house = enterOwn();
    EXPECT_EQ(house["house_own_list"][0]["is_current_house"], true);
    EXPECT_EQ(house["house_own_list"][0]["current_tile_id"], kOakFloor);
    // The id is compared over two entries: a second moving in would give a new one.
    EXPECT_EQ(enterOwn()["house_client_action_id"], house["house_client_action_id"]) << "he moves in once";
    EXPECT_EQ(codes(enter(kMina), "user_house_list"), Codes{0});
    EXPECT_EQ(act("user_house_valid_check", R"({"user_list": [201]})")["result_list"][0]["is_open"], true);
}

TEST_F(HouseActionsTest, WhoHasBeenInAHouseIsOnItsListOnce)
{
    // The host has to move in first, or there would be nothing to visit.
    enterOwn();
    const Game host = std::exchange(game, logIn("kofi.secret.2"));
    reachLevel(14);
    // Two visits by the same player, which must end up as one line on the list.
    for (int i = 0; i < 2; ++i)
        enter(host.player);
    const Game visitor = std::exchange(game, host);
    // The host's own entry must not add him to the list, so the size below stays 1.
    enterOwn();
    const Json::Value reply = act("house_visitor_get", R"({"user_info": [{"from": 1}]})")["result_list"][0];
    ASSERT_EQ(reply["house_visitor_list"].size(), 1u);
    EXPECT_EQ(reply["house_visitor_list"][0]["user_id"], visitor.player);
    EXPECT_EQ(reply["recent_visitor_count"], 1);
}

TEST_F(HouseActionsTest, ChanceLeadsIntoAnotherHouse)
{
    enterOwn();
    // The draw has to leave out his own house and the one he has just been in.
    enter(kMina);
    // Each draw is by chance, so one good result proves little; forty make it unlikely that a
    // wrong choice goes unnoticed.
    for (int i = 0; i < 40; ++i) {
        const Id chosen =
            json::integer(act("random_user_house_get", "{}")["result_list"][0], "target_user_id");
        EXPECT_NE(chosen, 0);
        EXPECT_NE(chosen, game.player);
        EXPECT_NE(chosen, kMina);
    }
}

TEST_F(HouseActionsTest, AFloorIsPaidOnceAndTheOldOneWaitsInTheStore)
{
    // The reply names the id that his next thing in the house may take.
    const Id next = enterOwn()["house_client_action_id"].asInt64();
    change([](Player player) { player.wallet().set(Currency::Leaf, 100'000); });
    // Takes the first visible floor other than the oak from the master data, so the test does not
    // depend on a particular kind. With 0 there is none, and the test is skipped.
    const int other = server->use([](World& world) {
        for (const Json::Value& row :
             world.data().rows("house/house_object_list", "object_type", "HOUSE_TILE"))
            if (json::number(row, "object_id") != kOakFloor && json::flag(row, "is_visible"))
                return json::number(row, "object_id");
        return 0;
    });
    if (other == 0)
        GTEST_SKIP() << "there is one floor only";
    // High enough that the level does not stand in the way of buying the floor.
    reachLevel(40);
    // Laying takes from the store, where there is no such floor yet, so this is refused and leaves
    // the id free for the purchase.
    EXPECT_EQ(lay("house_object_poll", other, next), Codes{kTooPoor});
    EXPECT_EQ(lay("house_object_deco_make", other, next), Codes{0});
    // Taken after the purchase, so the last check shows that changing floors and the refused
    // second purchase cost nothing.
    const std::int64_t left = leaves();
    EXPECT_LT(left, 100'000);
    EXPECT_EQ(stored(kOakFloor), 1);
    // The id now belongs to the floor that was just bought, so the oak needs the next one.
    EXPECT_EQ(lay("house_object_poll", kOakFloor, next), Codes{kNotNow}) << "the id is taken";
    EXPECT_EQ(lay("house_object_poll", kOakFloor, next + 1), Codes{0});
    // The bought floor went into the store when the oak came back, and owning it there is enough
    // for a second purchase to be refused.
    EXPECT_EQ(lay("house_object_deco_make", other, next + 2), Codes{kNotNow}) << "he has it";
    EXPECT_EQ(leaves(), left);
}

TEST_F(HouseActionsTest, WhatCameByMailGoesIntoTheStoreOfAHouse)
{
    change([](Player player) { sendMail(player, MailText::Present, {"HOUSE_OBJECT", kSofa, 2}); });
    const std::string take = R"({"mail_id_list": [1]})";
    // The refusal must leave the mail as it is, since the same mail is taken successfully further
    // down.
    EXPECT_EQ(codes(act("house_mail_take_attach", take)), Codes{kNoHouse});
    enterOwn();
    const std::int64_t before = stored(kSofa);
    EXPECT_EQ(act("house_mail_take_attach", take)["result_list"][0]["original_product"]["id"], kSofa);
    // A mail whose present has been taken is no longer found, so the two sofas arrive once.
    EXPECT_EQ(codes(act("house_mail_take_attach", take)), Codes{kUnknown});
    EXPECT_EQ(stored(kSofa), before + 2);
}

/// The room is a square of ten tiles; its walls meet over the tile (10, 10).
TEST_F(HouseActionsTest, AThingStandsOnlyWhereThereIsRoomForItAndCostsWhatItShould)
{
    constexpr int kClock = 700004;
    const Id next = enterOwn()["house_client_action_id"].asInt64();
    reachLevel(40);
    // Leaves and stored pieces are plentiful, so the refusals below come from place, id or owner
    // and not from want.
    change([](Player player) {
        player.wallet().set(Currency::Leaf, 1'000'000);
        storeFurniture(houseOf(player), kSofa, 3);
        storeFurniture(houseOf(player), kClock, 3);
    });
    const auto send = [&](const char* action, int kind, Id id, int x, int y, int house = 1) {
        const Json::Value piece = record({{"object_id", kind},
                                          {"client_action_id", id},
                                          {"reg_time", 0},
                                          {"pos_x", x},
                                          {"pos_y", y},
                                          {"is_flip", false},
                                          {"is_flip_back", false},
                                          {"house_id", house}});
        // A purchase goes under another key than laying or moving, as in lay.
        const char* list = std::string(action).find("make") == std::string::npos ? "house_object_list"
                                                                                 : "house_object_deco_list";
        return codes(act(action, json::compact(record({{list, toJson(std::vector{piece})}})))).front();
    };
    // The cases build on one another and must keep their order. A refused one does not use up its
    // id: next + 1 is turned down four times and then goes to the clock. The first sofa may move
    // from (10, 14) to (10, 15), where a second one was refused, because a piece is not in its own
    // way.
    const struct
    {
        const char* action;
        int kind;
        Id id;
        int x, y, house, code;
        const char* about;
    } cases[] = {
        {"house_object_poll", kSofa, next, 10, 14, 1, 0, "in the middle"},
        {"house_object_poll", kSofa, next + 1, 10, 15, 1, kNoRoom, "on the other sofa"},
        {"house_object_poll", kSofa, next + 1, 2, 2, 1, kNoRoom, "in the garden"},
        {"house_object_poll", kSofa, next + 1, 10, 18, 9, kForbidden, "in a house that he does not own"},
        {"house_object_poll", kSofa, next, 10, 18, 1, kNotNow, "under a taken id"},
        {"house_object_poll", kClock, next + 1, 10, 18, 1, kNoRoom, "a clock off the wall"},
        {"house_object_poll", kClock, next + 1, 10, 11, 1, 0, "a clock on the wall"},
        {"house_object_move", kSofa, next, 10, 15, 1, 0, "a little aside"},
        {"house_object_move", kSofa, next + 1, 10, 18, 1, kUnknown, "a sofa that is a clock"},
        {"house_object_move", kSofa, next + 9, 10, 18, 1, kUnknown, "what is not there"},
        {"house_object_deco_make", kSofa, next + 2, 10, 20, 1, 0, "one more, from the shop"},
        {"house_object_keep", kSofa, next, 0, 0, 1, 0, "into the store"},
        {"house_object_keep", kSofa, next, 0, 0, 1, kUnknown, "twice"}};
    for (const auto& each : cases)
        EXPECT_EQ(send(each.action, each.kind, each.id, each.x, each.y, each.house), each.code) << each.about;
    // One from the start and 3 added make 4; laying one leaves 3, the bought one goes straight
    // into the room, and keeping the first gives 4 again.
    EXPECT_EQ(stored(kSofa), 4) << "one came with the house";
    EXPECT_LT(leaves(), 1'000'000);
    EXPECT_GT(change([](Player player) { return roomScore(player); }), 0);
}

/// As they are furnished in their files.
TEST_F(HouseActionsTest, TheNeighboursLiveInRoomsThatCouldBe)
{
    server->use([](World& world) {
        for (const Id id : world.sampleNeighbours()) {
            const Player owner = world.player(id);
            // A score above 100 asks for a furnished room, not just a house that exists.
            EXPECT_GT(roomScore(owner), 100) << id;
            // The check throws if a piece does not fit. It is given pieces that already stand
            // there, so overlaps among them and things off their proper place both show.
            for (const Furniture& piece : owner.records<Furniture>().all())
                EXPECT_NO_THROW(requireRoomFor(owner, piece)) << id << ": " << piece.kind;
        }
    });
}

/// In the larger room, the tiles of the smaller one are where they were.
TEST_F(HouseActionsTest, ALargerRoomIsPaidOnceAndTakesAllWhatASmallerOneSendsIntoTheStore)
{
    constexpr std::int64_t kCoins = 20'000;
    enterOwn();
    change([](Player player) { player.wallet().set(Currency::Coin, kCoins); });
    // Covers the three actions buy, buy_cost and change, which take the same record.
    const auto ask = [this](const std::string& action, int size, int house = 1) {
        const Json::Value room = record({{"house_id", house}, {"expand_id", size}});
        return codes(act("house_expand_" + action,
                         json::compact(record({{"house_expand_list", toJson(std::vector{room})}}))))
            .front();
    };
    // Counts what stands in the room; together with inStore it shows that things move between the
    // two and none is lost.
    const auto standing = [this] {
        return change([](Player player) { return player.records<Furniture>().ids().size(); });
    };
    const auto coins = [this] {
        return change([](Player player) { return player.wallet().count(Currency::Coin); });
    };
    // Asked while he has enough coins, so it is the level that stands in the way.
    EXPECT_EQ(ask("buy", 2), kNotNow) << "at level 14";
    reachLevel(18);
    const auto inStore = [this] {
        return change([](Player player) {
            std::int64_t count = 0;
            for (const house::Stock& stock : houseOf(player).stored)
                count += stock.count;
            return count;
        });
    };
    const std::int64_t before = inStore();
    const std::size_t things = standing();
    ASSERT_GT(things, 0u);
    // The order matters: the larger room cannot be used before it is bought, and a size he owns
    // cannot be bought again, by either action. Changing to the size he already lives in is
    // refused as well.
    const struct
    {
        const char* action;
        int size, house, code;
    } steps[] = {{"change", 2, 1, kForbidden}, {"buy", 9, 1, kUnknown}, {"buy", 2, 9, kForbidden},
                 {"buy", 1, 1, kNotNow},       {"buy", 2, 1, 0},        {"buy_cost", 2, 1, kNotNow},
                 {"change", 1, 1, kNotNow},    {"change", 2, 1, 0}};
    for (const auto& step : steps)
        EXPECT_EQ(ask(step.action, step.size, step.house), step.code) << step.action << step.size;
    // One purchase costs 12,000 and leaves 8,000. That would not pay for a second one, yet the
    // answer above is kNotNow and not kTooPoor, so owning the room is checked first.
    EXPECT_EQ(coins(), kCoins - 12'000);
    EXPECT_EQ(standing(), things);
    EXPECT_EQ(enterOwn()["house_own_list"][0]["current_expand_id"], 2);

    // Going back to the smaller room clears it completely, even of things that would still fit.
    EXPECT_EQ(ask("change", 1), 0);
    EXPECT_EQ(standing(), 0u);
    EXPECT_EQ(inStore(), before + static_cast<std::int64_t>(things));
    // The floor is not among the things that are sent away; it stays laid.
    EXPECT_EQ(enterOwn()["house_own_list"][0]["current_tile_id"], kOakFloor);
}

/// The game takes the owners 1001 to 1020 for rooms that its gachas show.
TEST_F(HouseActionsTest, PlayersOfAnOldStoreGetNewNumbers)
{
    // Lies in the range that the game keeps for itself, so a store with this number has to be
    // changed.
    constexpr Id kOld = 1005;
    // Builds such a store by hand: the player, the entry that leads from his name to his number,
    // and another player who follows him.
    server->use([this](World& world) {
        world.addPlayer("settled", kOld)["nickname"] = "Old hand";
        world["player of old"] = kOld;
        world.player(game.player)["contacts"]["following"].append(kOld);
    });
    // The old server has to be gone before the new one opens the same store, and the renumbering
    // happens when that one starts.
    server.reset();
    start();
    server->use([this](World& world) {
        // The entry for the name must already lead to the new number, and through it the test
        // finds the player again.
        const Id now = json::integer(world["player of old"]);
        EXPECT_GT(now, game.player);
        EXPECT_FALSE(world.hasPlayer(kOld));
        EXPECT_EQ(world.player(now)["nickname"], "Old hand");
        // Numbers kept by other players have to change too, or they would point at somebody who no
        // longer exists.
        EXPECT_EQ(json::list(world.player(game.player)["contacts"], "following")[0], now);
        EXPECT_FALSE(world.player(now).farm().objects().ids().empty());
    });
}

/// A set becomes whole once, and each step of an achievement is paid once.
TEST_F(HouseActionsTest, WhatStandsInTheRoomIsWorthItsAchievementsOnce)
{
    Id next = enterOwn()["house_client_action_id"].asInt64();
    change([](Player player) { storeFurniture(houseOf(player), kSofa, 3); });
    const auto claim = [this](int id, int step) {
        return codes(act(
            "house_achieve_reward",
            json::compact(record(
                {{"achieve_info", record({{"achieve_id", id}, {"step", step}, {"is_timeline", false}})}}))));
    };
    // Gives -1 if the achievement is not in the list, which differs from one that is there with
    // the value 0.
    const auto valueOf = [this](int id) {
        const Json::Value reply =
            act("house_achieve_get", R"({"user_list": [)" + std::to_string(game.player) + "]}");
        for (const Json::Value& goal : reply["result_list"][0]["achieve_list"])
            if (goal["achieve_id"] == id)
                return goal["achieve_value"].asInt();
        return -1;
    };
    const auto score = [valueOf] { return valueOf(6); };
    EXPECT_EQ(valueOf(5), 4) << "the oak that came with the house";
    EXPECT_EQ(valueOf(7), 1) << "and who lives there already";
    // The score from before the sofa is laid, against which its gain is measured.
    const int before = score();
    // Step 2 is out of reach at this score, and the refusal must not pay anything.
    EXPECT_EQ(claim(6, 2), Codes{kNotNow});
    const Json::Value sofa = record({{"object_id", kSofa},
                                     {"client_action_id", next},
                                     {"house_id", 1},
                                     {"reg_time", Json::Int64(0)},
                                     {"pos_x", 10},
                                     {"pos_y", 20},
                                     {"is_flip", false},
                                     {"is_flip_back", false}});
    EXPECT_EQ(codes(act("house_object_poll",
                        json::compact(record({{"house_object_list", toJson(std::vector{sofa})}})))),
              Codes{0});
    const int furnished = score();
    EXPECT_GT(furnished, before);
    EXPECT_EQ(codes(act("house_object_keep",
                        json::compact(record({{"house_object_list", toJson(std::vector{sofa})}})))),
              Codes{0});
    // Putting the sofa away lowers what stands in the room but not the value of the achievement.
    EXPECT_EQ(score(), furnished) << "it is the highest score that counts";

    // The deed is counted directly, which spares the test from gathering a hundred leaves.
    change([](Player player) { countDeed(player, {"HOUSE_GET_LEAF", 100}); });
    const std::int64_t had = leaves();
    EXPECT_EQ(claim(1, 1), Codes{0});
    EXPECT_EQ(claim(1, 1), Codes{kNotNow});
    // The difference spans both claims, so it shows that the second one paid nothing.
    EXPECT_EQ(leaves() - had, 50);
}

TEST_F(HouseActionsTest, TheRewardForAllMissionsWaitsForTheLast)
{
    enterOwn();
    // Asking for the day's missions comes before the deeds are counted, so that these have
    // missions to count for.
    const Json::Value day = act("house_daily_mission_get", "{}")["result_list"][0];
    ASSERT_EQ(day["mission_list"].size(), 3u);
    EXPECT_EQ(codes(act("house_daily_mission_all_complete_reward", "{}")), Codes{kNotNow});
    // Which three missions the day brings is not fixed here, so enough is counted for each kind of
    // deed that one might ask for.
    change([](Player player) {
        for (const char* deed : {"HOUSE_GET_LEAF", "HOUSE_TILE_DECO_POLL_COUNT", "HOUSE_WALL_DECO_POLL_COUNT",
                                 "HOUSE_MAP_OBJECT_POLL_COUNT_BY_OBJECT_ID", "HOUSE_TILE_POLL_COUNT",
                                 "HOUSE_WALL_POLL_COUNT", "ROOM_VISIT_COUNT"})
            countDeed(player, {deed, 1000});
    });
    for (const int slot : {1, 2, 3})
        EXPECT_EQ(codes(act("house_daily_mission_reward",
                            R"({"mission_info": {"slot": )" + std::to_string(slot) + "}}")),
                  Codes{0});
    // The same request that was refused before the missions were done now succeeds, and then is
    // refused again because it pays once a day.
    EXPECT_EQ(codes(act("house_daily_mission_all_complete_reward", "{}")), Codes{0});
    EXPECT_EQ(codes(act("house_daily_mission_all_complete_reward", "{}")), Codes{kNotNow});
}

TEST_F(HouseActionsTest, FurnitureYieldsItsRewardsOneByOneAndThenWaits)
{
    constexpr int kTeaCorner = 700005, kCupcakes = 100075;
    constexpr Time kWait = 14400;
    // One level below the one from which the tea corner yields anything.
    reachLevel(21);
    enterOwn();
    const Id id = change([](Player player) {
        House& house = houseOf(player);
        // The house's counter is raised along with the new piece, so a later piece cannot be given
        // the same id.
        const Id next = ++house.lastId;
        player.records<Furniture>().put(next, {.id = next, .kind = kTeaCorner, .house = 1});
        return next;
    });
    // The count says how many rewards of this round have been taken: 0 asks for the first and 1
    // for the second. A positive later pretends that the game's clock runs ahead of the server's.
    const auto gather = [&](int count, Time later = 0) {
        const Time now = change([](Player player) { return player.world().now(); });
        const Json::Value data =
            record({{"client_action_id", id}, {"get_count", count}, {"get_time", now + later}});
        return codes(
            act("house_building_deco_autogen_gather", json::compact(record({{"autogen_data", data}}))));
    };
    const auto pass = [&](Time seconds) {
        change([=](Player player) { player.world().advanceClock(seconds); });
    };
    // A full wait goes by at the lower level. It must not count, as the refusal right after
    // reaching level 22 shows.
    pass(kWait);
    enterOwn();
    EXPECT_EQ(gather(0), Codes{kForbidden}) << "below its level it yields nothing";
    reachLevel(22);
    enterOwn();
    EXPECT_EQ(gather(0), Codes{kNotNow}) << "the wait begins with the level";
    EXPECT_NE(gather(0, kWait), Codes{0}) << "not by a clock of his own";

    // Puts type and id into one text, so that a single comparison covers both.
    const auto alarm = [this] {
        const Json::Value told = act("house_alarm_get")["result_list"][0];
        return told["alarm_type"].asString() + " " + std::to_string(told["type_id"].asInt());
    };
    pass(kWait);
    EXPECT_EQ(alarm(), "BUILDING_PRODUCT " + std::to_string(kTeaCorner)) << "leaves have no picture there";
    // Taken before the first reward, so the check for 10 more also covers the refused tries around
    // it.
    const std::int64_t before = leaves();
    EXPECT_EQ(gather(1), Codes{kNotNow}) << "the first comes first";
    EXPECT_EQ(gather(0), Codes{0});
    EXPECT_EQ(gather(0), Codes{kNotNow}) << "twice";
    EXPECT_EQ(leaves(), before + 10);
    EXPECT_EQ(alarm(), "BUILDING_PRODUCT " + std::to_string(kCupcakes));
    // Fills the store far beyond its size. The refusal must leave the reward waiting, because it
    // is gathered once the store is empty again.
    change([](Player player) { player.stores().set(kCupcakes, 1'000'000); });
    EXPECT_EQ(gather(1), Codes{kNoRoom});
    change([](Player player) { player.stores().set(kCupcakes, 0); });
    EXPECT_EQ(gather(1), Codes{0});
    EXPECT_GE(change([](Player player) { return player.stores().count(kCupcakes); }), 1);
    // With the second reward the round is over and the count starts again at 0, but the new wait
    // has not passed yet.
    EXPECT_EQ(gather(0), Codes{kNotNow}) << "the next wait has begun";
}

} // namespace

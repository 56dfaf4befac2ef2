// The actions on objects, on an empty farm with a few kinds whose prices are easy to follow.
#include "server/Social.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// Runs building, moving, storing, clearing and helping against a server whose whole data is the
// small set of tables below, so that prices and waits can be worked out by hand. These numbers are
// the object_id values in those tables and must change together with them. tryTo sends one entry,
// checks that a refusal changed nothing and returns the code; tryAt adds a place to it. Tests
// prepare the farm with have() and the level with beAtLevel(), then read back the objects, the
// storage and the money.
enum Kind
{
    kField = 1,
    kCoop,
    kHen,
    kBakery,
    kBench,
    kPrize,
    kSignpost,
    kArbour,
    kHouse,
    kPinkHouse,
    kRock,
    kPlot,
    kAppleTree,
    kPrizeHouse,
    kStation = 500049
};
constexpr int kAxe = 100;
// The first two are open land far enough apart for the objects put there not to touch; on the
// third nothing can be placed.
constexpr Tile kHere{28, 66}, kThere{27, 75}, kSea{0, 119};

// Each pair is a path below data/ without its ending, and the content of that file. A new player
// starts at level 10 with 1000 coins and 100 gems. The prices are set around that: 1050, 1100 and
// 1500 coins are more than he has, so gems must fill the gap.
const std::pair<const char*, const char*> kFiles[] = {
    {"players/new",
     R"({"nickname": "Mina", "status": {"level": 10}, "currency": {"coin": 1000, "free_gem": 100}})"},
    {"base/factor_list",
     R"({"USER_MAX_LEVEL": 50, "USER_MAX_CURRENCY": 99999, "EXCHANGE_RATE_GEM_COIN": 20})"},
    {"base/exp", "[{}, {}, {}, {}, {}, {}, {}, {}, {}, {\"exp\": 1000}]"},
    {"base/item", R"([{"item_id": 100, "inventory_type": "BARN", "price_gem": 5}])"},
    {"base/object", R"([
      {"object_id": 1, "bryn": "field", "object_type": "FIELD", "price_make_type": "INCREASE"},
      {"object_id": 2, "bryn": "chicken_coop", "object_type": "PEN", "slot_max": 2},
      {"object_id": 3, "object_type": "ANIMAL", "parent_object_id": 2, "price_make_type": "STATIC"},
      {"object_id": 4, "bryn": "bakery", "object_type": "BUILDING", "price_make_type": "STATIC", "build_time": 1000,
       "flash_gem": 10, "open_exp": 9, "slot_min": 2, "slot_max": 3, "price_slot_id": 1, "mastery_id": 1},
      {"object_id": 5, "bryn": "field", "object_type": "DECORATION", "is_visible": true, "price_make_type": "INCREASE"},
      {"object_id": 6, "bryn": "field", "object_type": "DECORATION", "price_make_type": "STATIC"},
      {"object_id": 7, "bryn": "field", "object_type": "SIGN_DECORATION", "is_visible": true, "price_make_type": "STATIC"},
      {"object_id": 8, "bryn": "field", "object_type": "SIGN_DECORATION", "is_visible": true, "price_make_type": "STATIC"},
      {"object_id": 9, "bryn": "house", "object_type": "HOUSE_EXTERIOR"},
      {"object_id": 10, "bryn": "house", "object_type": "HOUSE_EXTERIOR", "is_visible": true, "price_make_type": "STATIC"},
      {"object_id": 11, "bryn": "field", "object_type": "OBSTACLE", "delete_exp": 7, "price_delete_type": "STATIC"},
      {"object_id": 12, "bryn": "field", "object_type": "EXPAND", "price_delete_type": "STATIC"},
      {"object_id": 13, "bryn": "field", "object_type": "TREE", "price_delete_type": "STATIC"},
      {"object_id": 14, "bryn": "house", "object_type": "HOUSE_EXTERIOR", "is_visible": true, "price_make_type": "STATIC"},
      {"object_id": 500049, "bryn": "field", "object_type": "BUILTIN", "build_time": 60, "price_make_type": "STATIC"}])"},
    {"base/object_price_make", R"([
      {"object_id": 1, "type": "CURRENCY", "type_id": 2, "value": 10, "increase": 5},
      {"object_id": 3, "type": "CURRENCY", "type_id": 2, "value": 20},
      {"object_id": 4, "type": "CURRENCY", "type_id": 2, "value": 1100},
      {"object_id": 4, "type": "ITEM", "type_id": 100, "value": 3},
      {"object_id": 5, "type": "CURRENCY", "type_id": 2, "value": 100, "increase": 1},
      {"object_id": 6, "type": "CURRENCY", "type_id": 2, "value": 1},
      {"object_id": 7, "type": "CURRENCY", "type_id": 2, "value": 200},
      {"object_id": 8, "type": "CURRENCY", "type_id": 1, "value": 30},
      {"object_id": 10, "type": "CURRENCY", "type_id": 2, "value": 1050},
      {"object_id": 14, "type": "CURRENCY", "type_id": 2, "value": 0},
      {"object_id": 500049, "type": "CURRENCY", "type_id": 2, "value": 1500}])"},
    {"base/object_price_delete", R"([
      {"object_id": 11, "type": "ITEM", "type_id": 100, "value": 2},
      {"object_id": 11, "type": "CURRENCY", "type_id": 2, "value": 50},
      {"object_id": 12, "type": "CURRENCY", "type_id": 2, "value": 1},
      {"object_id": 13, "type": "CURRENCY", "type_id": 2, "value": 1}])"},
    {"base/unlock_user_level", R"([
      {"type": "OBJECT", "target_id": 1, "user_level": 1, "count": 2},
      {"type": "OBJECT", "target_id": 1, "user_level": 11, "count": 2},
      {"type": "OBJECT", "target_id": 3, "user_level": 1, "count": 9},
      {"type": "OBJECT", "target_id": 4, "user_level": 1, "count": 1},
      {"type": "OBJECT", "target_id": 5, "user_level": 10}, {"type": "OBJECT", "target_id": 6, "user_level": 1},
      {"type": "OBJECT", "target_id": 7, "user_level": 1}, {"type": "OBJECT", "target_id": 8, "user_level": 1},
      {"type": "OBJECT", "target_id": 10, "user_level": 1}, {"type": "OBJECT", "target_id": 14, "user_level": 1},
      {"type": "OBJECT", "target_id": 4, "user_level": 20, "count": 2}])"},
    {"base/object_price_slot", R"([{"price_slot_id": 1, "slot2": 4, "slot3": 6, "slot4": 9}])"},
    {"base/mastery", R"([{"template_id": 1, "grade_info": [{"grade": 1, "need_ribon_count": 3}]}])"},
    {"base/sign_object_list",
     R"([{"object_id": 7, "sign_object_info_list": [{"sign_id": 1}, {"sign_id": 2}]}])"}};

class ServerObjectsTest : public ActionTest
{
protected:
    using Members = std::initializer_list<std::pair<const char*, Json::Value>>;
    using Money = std::pair<std::int64_t, std::int64_t>; ///< coins, gems

    // The files have to be in the folder before the server is built on them, and the login has to
    // come after that, so that the session belongs to this server and the player is made from
    // players/new.
    ServerObjectsTest()
    {
        for (const auto& [name, content] : kFiles)
            folder.put(std::string("data/") + name + ".json", content);
        server.emplace(home, 0, Samples{folder.path + "data", "none"});
        game = logIn("nora.secret.1");
    }

    /// Gives the entry's code. A refusal must leave the player as he was.
    int tryTo(const char* action, Id id, Members members = {})
    {
        Json::Value entry = record({{"client_action_id", id}, {"is_flip", false}, {"sign_id", 1}});
        // Different actions read different time members, so all are filled with the current time.
        // The members given by the caller are written afterwards and replace these defaults.
        for (const char* key : {"reg_time", "del_time", "openable_time", "opened_time", "unlock_time"})
            entry[key] = now();
        for (const auto& [key, value] : members)
            entry[key] = value;
        Json::Value before = player();
        m_result = act(action, "{\"object_list\": [" + json::compact(entry) + "]}")["result_list"][0];
        const Json::Value after = player();
        for (const char* topic : {"currency", "items", "objects", "stored_objects", "status"})
            EXPECT_TRUE(m_result["result"].asBool() || before[topic] == after[topic])
                << action << ": " << topic;
        return m_result["error_code"].asInt();
    }
    // Puts the kind, the tile and the flip into the entry. The other members keep the defaults of
    // tryTo.
    int tryAt(const char* action, Id id, int kind, Tile tile, bool isFlipped = false)
    {
        return tryTo(action, id,
                     {{"object_id", kind}, {"pos_x", tile.x}, {"pos_y", tile.y}, {"is_flip", isFlipped}});
    }

    // Puts the object straight into the farm, past prices, levels and the rules for land. That is
    // how the tests get houses, rocks and even two objects on the same tile.
    void have(PlacedObject object)
    {
        change([&](Player player) { player.farm().place(object); });
    }
    void have(Id id, int kind, Tile tile) { have({.id = id, .kind = kind, .x = tile.x, .y = tile.y}); }
    void beAtLevel(int level)
    {
        change([&](Player player) { player["status"]["level"] = level; });
    }

    Time now()
    {
        return server->use([](World& world) { return world.now(); });
    }
    PlacedObject object(Id id)
    {
        return change([&](Player player) { return player.farm().object(id); });
    }
    std::int64_t stored(int kind)
    {
        return change([&](Player player) { return player.farm().stored(kind); });
    }
    Money money()
    {
        return change([](Player player) {
            return Money{player.wallet().count(Currency::Coin), player.wallet().count(Currency::Gem)};
        });
    }

    // The answer to the latest tryTo, for tests that need more of it than the code. The next call
    // overwrites it.
    Json::Value m_result;
};

TEST_F(ServerObjectsTest, EachFieldCostsMoreUntilTheLevelAllowsNoMore)
{
    EXPECT_EQ(tryAt("object_make", 1, kField, kHere), 0);
    EXPECT_EQ(tryAt("object_make", 1, kField, kThere), kNotNow) << "the id is taken";
    EXPECT_EQ(tryAt("object_make", 2, kField, kThere, true), 0);
    EXPECT_EQ(tryAt("object_make", 3, kField, {28, 68}), kNotNow);
    // The price grows with the number owned: 10 for the first field, 10 + 5 for the second. The
    // refused third costs nothing; level 10 allows two, and the next two come at level 11.
    EXPECT_EQ(money(), Money(1000 - 10 - 15, 100));
    EXPECT_TRUE(object(2).isFlipped && object(2).x == kThere.x && object(2).y == kThere.y);

    // object_make is not for every kind: decorations, houses, obstacles and the station are
    // refused even though the tile is free. A kind missing from the tables is unknown instead.
    for (const int kind : {kBench, kHouse, kRock, kStation})
        EXPECT_EQ(tryAt("object_make", 3, kind, {28, 68}), kForbidden) << kind;
    EXPECT_EQ(tryAt("object_make", 3, 999, {28, 68}), kUnknown);
}

TEST_F(ServerObjectsTest, AnObjectNeedsOpenLandThatNoOtherCovers)
{
    have({.id = 1, .kind = kHouse, .x = 27, .y = 70}); // 4 down to the right by 3 down to the left
    have(2, kField, kHere);
    // Rows are staggered, so the upper right edge of the house runs 27,70 - 27,71 - 28,72 - 28,73,
    // and its other corners are 26,72 and 27,75. One step beyond an edge, at 25,73 or 29,74, the
    // field fits. Places outside the map, even INT_MAX, get the same answer as the sea.
    const std::pair<Tile, int> cases[] = {{{27, 70}, kNoRoom}, {{28, 73}, kNoRoom},     {{26, 72}, kNoRoom},
                                          {{27, 75}, kNoRoom}, {{25, 73}, 0},           {{29, 74}, 0},
                                          {{27, 71}, kNoRoom}, {{28, 71}, 0},           {kSea, kNoRoom},
                                          {{-1, 70}, kNoRoom}, {{28, INT_MAX}, kNoRoom}};
    for (const auto& [tile, code] : cases)
        EXPECT_EQ(tryAt("object_move", 2, kField, tile), code) << tile.x << " " << tile.y;

    // Flipping swaps the two lengths: the house now reaches 25,73 on the left and ends at 28,72 on
    // the right, which frees 28,73.
    change([](Player player) { player.farm().object(1).isFlipped = true; });
    EXPECT_EQ(tryAt("object_move", 2, kField, {25, 73}), kNoRoom);
    EXPECT_EQ(tryAt("object_move", 2, kField, {28, 73}), 0);
    EXPECT_EQ(tryAt("object_move", 2, kField, {28, 73}, true), 0) << "it is not in its own way";
}

TEST_F(ServerObjectsTest, OnlyWhatIsHisAndNotPartOfTheLandIsMovedOrStored)
{
    have(1, kRock, kHere);
    have(2, kField, kThere);
    EXPECT_EQ(tryAt("object_move", 1, kRock, {28, 68}), kForbidden);
    // Id and kind must both match: object 1 exists, but as a rock, so naming it a field finds
    // nothing.
    EXPECT_EQ(tryAt("object_move", 1, kField, {28, 68}), kUnknown);
    EXPECT_EQ(tryTo("object_keep", 1, {{"object_id", kBench}}), kUnknown);
    EXPECT_EQ(tryTo("object_keep", 2, {{"object_id", kField}}), kForbidden);
    beAtLevel(7);
    EXPECT_EQ(tryAt("object_move", 2, kField, {28, 68}), kNotNow);

    // Ids are looked up in the farm of whoever is logged in, so the first player's objects 1 and 2
    // don't exist for another one.
    game = logIn("finn.other.1");
    EXPECT_EQ(tryAt("object_move", 2, kField, {28, 68}), kUnknown);
    EXPECT_EQ(tryTo("object_delete_cost", 1, {{"object_id", kRock}}), kUnknown);
}

TEST_F(ServerObjectsTest, AnimalsMoveIntoAPastureOfTheirKindWhileItHasRoom)
{
    have(1, kCoop, kHere);
    have(2, kField, kThere);
    const auto buyHen = [this](Id id, Id pasture) {
        return tryTo("object_make", id, {{"object_id", kHen}, {"parent_client_action_id", pasture}});
    };
    // Calls inside braces run from left to right, so the codes stand in the order of the
    // purchases. A field is no pasture and 77 doesn't exist; the coop has a slot_max of 2, so the
    // third hen finds no room. Two hens at a fixed 20 leave 960 coins.
    EXPECT_EQ((Codes{buyHen(3, 2), buyHen(3, 77), buyHen(3, 1), buyHen(4, 1), buyHen(5, 1)}),
              (Codes{kForbidden, kUnknown, 0, 0, kNoRoom}));
    EXPECT_EQ(object(4).pasture, 1);
    EXPECT_EQ(money().first, 960);
}

TEST_F(ServerObjectsTest, ADecorationIsBoughtStoredAndPlacedAgain)
{
    // object_poll places a decoration from storage, so with an empty storage he lacks the means,
    // whatever coins he has.
    EXPECT_EQ(tryAt("object_poll", 1, kBench, kHere), kTooPoor);
    // This kind has a price and is open from level 1, but without is_visible it isn't for sale.
    EXPECT_EQ(tryAt("object_deco_make", 1, kPrize, kHere), kForbidden);
    EXPECT_EQ(tryAt("object_deco_make", 1, kField, kHere), kForbidden);
    EXPECT_EQ(tryAt("object_deco_make", 1, kBench, kHere), 0);
    EXPECT_EQ(tryTo("object_keep", 1, {{"object_id", kBench}}), 0);
    EXPECT_EQ(tryTo("object_keep", 1, {{"object_id", kBench}}), kUnknown);
    // The bench costs 100 and one coin more for each one owned. The first lies in storage and
    // still counts, so this one costs 101.
    EXPECT_EQ(tryAt("object_deco_make_cost", 2, kBench, kHere), 0);
    EXPECT_EQ(money(), Money(1000 - 100 - 101, 100)) << "the stored one counts as owned";

    beAtLevel(9);
    // Level 9 is below the bench's 10, which stops a purchase but not the placing of a stored one.
    // The try on the occupied tile must not use up the stored bench, since the next try still
    // needs it.
    EXPECT_EQ(tryAt("object_deco_make", 3, kBench, kThere), kNotNow);
    EXPECT_EQ(tryAt("object_poll", 3, kBench, kHere), kNoRoom);
    EXPECT_EQ(tryAt("object_poll", 3, kBench, kThere), 0);
    EXPECT_EQ(stored(kBench), 0);
}

TEST_F(ServerObjectsTest, TheOneSignIsRewrittenAndExchanged)
{
    // Sends the sign's own place as 28.0 and 66.0: whole numbers written as decimals must be
    // accepted too.
    const auto write = [this](int text) {
        return tryTo("object_move", 1,
                     {{"object_id", kSignpost}, {"pos_x", 28.0}, {"pos_y", 66.0}, {"sign_id", text}});
    };
    const auto exchange = [this](const char* action, Id old, Id id, int kind) {
        return tryTo(action, id,
                     {{"object_id", kind}, {"keep_client_action_id", old}, {"pos_x", 28}, {"pos_y", 66}});
    };
    EXPECT_EQ(tryAt("object_deco_make", 1, kSignpost, kHere), 0);
    EXPECT_EQ(tryAt("object_deco_make", 2, kArbour, kThere), kNotNow);
    // The table lists texts 1 and 2 for this sign, so text 3 is unknown.
    EXPECT_EQ((Codes{write(3), write(2)}), (Codes{kUnknown, 0}));
    EXPECT_EQ(object(1).sign, 2);

    EXPECT_EQ(exchange("object_deco_change", 1, 2, kBench), kForbidden);
    // An exchange removes the old object, puts it into storage and places the new one under a new
    // id. The arbour takes 30 gems; going back to the signpost is free because the stored one is
    // used. The 200 coins for the first sign are paid once.
    EXPECT_EQ(exchange("object_deco_change_cost", 1, 2, kArbour), 0);
    EXPECT_EQ(exchange("object_deco_change", 2, 3, kSignpost), 0);
    EXPECT_EQ(money(), Money(800, 70)) << "the first came back from storage";
    EXPECT_EQ(std::pair(stored(kSignpost), stored(kArbour)), std::pair(0l, 1l));
    EXPECT_EQ(player()["objects"].size(), 1u);
}

TEST_F(ServerObjectsTest, TheHouseKeepsItsIdAndItsOldFront)
{
    have(1, kHouse, kThere);
    const auto changeTo = [this](const char* action, int from, int to) {
        return tryTo(action, 1, {{"object_id", from}, {"new_object_id", to}});
    };
    // The new front costs 1050 coins and he has 1000. The _cost action fills the gap of 50 coins
    // with one gem, so 0 coins and 99 gems remain.
    EXPECT_EQ(changeTo("object_change", kHouse, kPinkHouse), kTooPoor);
    EXPECT_EQ(changeTo("object_change", kHouse, kBench), kForbidden);
    EXPECT_EQ(changeTo("object_change", kHouse, kPrizeHouse), kForbidden) << "it is not free, but a prize";
    EXPECT_EQ(changeTo("object_change_cost", kHouse, kPinkHouse), 0);
    EXPECT_EQ(changeTo("object_change", kPinkHouse, kPinkHouse), kNotNow);
    // The first front has no price to buy it by, but the exchange put it into storage, and from
    // there it returns without payment.
    EXPECT_EQ(changeTo("object_change", kPinkHouse, kHouse), 0);
    EXPECT_EQ(money(), Money(0, 99));
    EXPECT_EQ(object(1).kind, kHouse);
    EXPECT_EQ(std::pair(stored(kHouse), stored(kPinkHouse)), std::pair(0l, 1l));
}

TEST_F(ServerObjectsTest, ClearingTakesToolsAndCoinsAndGivesExperience)
{
    have(1, kRock, kHere);
    have(2, kPlot, kThere);
    have(3, kField, {28, 68});
    EXPECT_EQ(tryTo("object_delete", 1, {{"object_id", kRock}}), kTooPoor);
    EXPECT_EQ(tryTo("object_delete", 2, {{"object_id", kPlot}}), kNotNow);
    EXPECT_EQ(tryTo("object_delete", 3, {{"object_id", kField}}), kForbidden);
    // The rock takes 50 coins and two axes. He has no axe, so both are bought at 5 gems each; here
    // every missing piece is charged, unlike when a building is made.
    EXPECT_EQ(tryTo("object_delete_cost", 1, {{"object_id", kRock}}), 0);
    EXPECT_EQ(money(), Money(950, 100 - 2 * 5));
    EXPECT_EQ(player()["status"]["exp"], 7);
    // Shows that the tile of the cleared rock is free again.
    EXPECT_EQ(tryAt("object_move", 3, kField, kHere), 0);

    beAtLevel(22);
    // Placed directly on top of the plot. The rock can't be cleared while the plot beneath it is
    // closed, so the plot has to go first, which level 22 now allows.
    have(4, kRock, kThere);
    EXPECT_EQ(tryTo("object_delete_cost", 4, {{"object_id", kRock}}), kNotNow) << "it lies on the plot";
    EXPECT_EQ(tryTo("object_delete", 2, {{"object_id", kPlot}}), 0);
    EXPECT_EQ(tryTo("object_delete_cost", 4, {{"object_id", kRock}}), 0);
}

TEST_F(ServerObjectsTest, AWaitIsNotShortenedByDatingItBeforeAnEarlierAction)
{
    const Time login = now();
    have(3, kStation, {25, 73});
    beAtLevel(17);
    server->advanceClock(5000);
    // Dated 10 seconds before the server's time of login + 5000. This date is accepted and kept,
    // and it is the earlier action that the next two requests try to go behind.
    EXPECT_EQ(tryTo("object_make", 1,
                    {{"object_id", kField}, {"pos_x", 27}, {"pos_y", 75}, {"reg_time", login + 4990}}),
              0);
    EXPECT_EQ(object(1).placedAt, login + 4990) << "an action may come late";

    // Dated at the login, the 1000 seconds of the bakery and the 60 of the station would both be
    // over by now. Counted from no earlier than the field at 4990, they end at 5990 and 5050,
    // later than the current 5000, so neither can be opened.
    EXPECT_EQ(tryTo("object_make_cost", 2,
                    {{"object_id", kBakery}, {"pos_x", 28}, {"pos_y", 66}, {"reg_time", login}}),
              0);
    EXPECT_EQ(tryTo("object_unlock_cost", 3, {{"unlock_time", login}}), 0);
    // The parentheses on the right build a list of two equal codes; braces would make it the pair
    // 2 and kNotNow.
    EXPECT_EQ((Codes{tryTo("object_open", 2), tryTo("object_open", 3)}), Codes(2, kNotNow));
}

TEST_F(ServerObjectsTest, ABuildingIsFinishedForWhatIsLeftThenOpenedAndEnlarged)
{
    EXPECT_EQ(tryAt("object_make", 1, kBakery, kHere), kTooPoor);
    EXPECT_EQ(tryAt("object_make_cost", 1, kBakery, kHere), 0);
    // The 100 missing coins cost 2 gems, one for every 50. All missing axes together cost the
    // price of a single one, 5 gems.
    EXPECT_EQ(money(), Money(0, 100 - 2 - 5)) << "three missing axes cost as much as one";
    EXPECT_EQ(tryTo("object_open", 1), kNotNow);
    EXPECT_EQ(tryTo("object_slot_expand_cost", 1), kNotNow);

    server->advanceClock(650);
    // 350 of the 1000 seconds are left, and the full time is worth 10 gems: 10 * 350 / 1000 = 3.5,
    // rounded up to 4. The offer must match exactly, so too much is refused as well as too little.
    for (const int gems : {-1, 0, 3, 5})
        EXPECT_EQ(tryTo("object_build_cost", 1, {{"build_gem", gems}}), kNotNow) << gems;
    // A time 349 seconds ahead would leave one second to pay, which rounds up to 1 gem. A date in
    // the future is not accepted, so the wait can't be made cheaper that way.
    EXPECT_EQ(tryTo("object_build_cost", 1, {{"build_gem", 1}, {"openable_time", now() + 349}}), kNotNow);
    EXPECT_EQ(tryTo("object_build_cost", 1, {{"build_gem", 4}}), 0);
    EXPECT_EQ((Codes{tryTo("object_open", 1), tryTo("object_open", 1)}), (Codes{0, kNotNow}));
    // The experience comes with the opening, not with the building, and the refused second opening
    // adds nothing to the 9.
    EXPECT_EQ(player()["status"]["exp"], 9);

    // The bakery begins with two slots. The third costs the 6 gems listed as slot3, and at
    // slot_max there is no room for a fourth.
    EXPECT_EQ((Codes{tryTo("object_slot_expand_cost", 1), tryTo("object_slot_expand_cost", 1)}),
              (Codes{0, kNoRoom}));
    EXPECT_EQ(object(1).slots, 3);
    EXPECT_EQ(money().second, 93 - 4 - 6);
}

TEST_F(ServerObjectsTest, TheStationIsRepairedOnceFromItsLevel)
{
    have(1, kStation, kHere);
    have(2, kField, kThere);
    EXPECT_EQ(tryTo("object_unlock_cost", 1), kNotNow);
    beAtLevel(17);
    // Opening has to wait for the repair, and only the station can be repaired. Its 1500 coins are
    // 500 more than he has, which makes 10 gems. Repaired once, it can neither be repaired again
    // nor opened before its 60 seconds are over.
    EXPECT_EQ(
        (Codes{tryTo("object_open", 1), tryTo("object_unlock", 2), tryTo("object_unlock", 1),
               tryTo("object_unlock_cost", 1), tryTo("object_unlock_cost", 1), tryTo("object_open", 1)}),
        (Codes{kNotNow, kForbidden, kTooPoor, 0, kNotNow, kNotNow}));
    EXPECT_EQ(money(), Money(0, 90));
    server->advanceClock(60);
    EXPECT_EQ(tryTo("object_open", 1), 0);
}

TEST_F(ServerObjectsTest, RibbonsRaiseTheMasteryOfTheWholeKind)
{
    have({.id = 1, .kind = kBakery, .isOpen = true, .ribbons = 2});
    have({.id = 2, .kind = kBakery, .isOpen = true, .ribbons = 4});
    const auto raise = [this](Id id, int grade) {
        return tryTo("object_mastery_upgrade", id, {{"grade", grade}});
    };
    // Grade 1 needs 3 ribbons on the building that is named: the first has 2, the second 4. Grades
    // can't be skipped, and no grade 2 exists in the table, so it is refused before and after
    // grade 1.
    EXPECT_EQ((Codes{raise(1, 1), raise(2, 2), raise(2, 1), raise(2, 2)}),
              (Codes{kTooPoor, kNotNow, 0, kNotNow}));
    // The first bakery didn't pay, yet it gets the grade too and loses its own 2 ribbons.
    EXPECT_EQ(std::pair(object(1).masteryGrade, object(1).ribbons), std::pair(1, 0));
}

TEST_F(ServerObjectsTest, OneFriendHealsAWitheredTreeAndItsOwnerThanksHim)
{
    have({.id = 1, .kind = kAppleTree, .age = 3});
    have({.id = 2, .kind = kAppleTree, .age = 4});
    Game mina = game, finn = logIn("finn.other.1"), tom = logIn("tom.other.1");
    // Acts as one of the three by putting his session into game, which tryTo uses, and copies it
    // back afterwards so that he goes on from where he stopped. Every entry names the tree's
    // owner, also when a friend acts.
    const auto as = [&, owner = mina.player](Game& who, const char* action, Id tree = 1) {
        game = who;
        const int code = tryTo(action, tree, {{"user_id", owner}, {"object_id", kAppleTree}});
        who = game;
        return code;
    };
    EXPECT_EQ(as(finn, "object_tree_help"), kNotNow);
    // The tree of age 4 needs no help; the one of age 3 does.
    EXPECT_EQ(as(mina, "object_tree_help_request", 2), kNotNow);
    EXPECT_EQ(as(mina, "object_tree_help_request"), 0);
    EXPECT_EQ(change(infoOf)["help_time"], now());
    EXPECT_EQ(as(mina, "object_tree_help"), kForbidden);
    EXPECT_EQ(as(mina, "object_tree_help_reply"), kNotNow);

    // A friend has to lock the tree before healing it. While one holds the lock, the other can
    // neither lock nor heal, and the owner can't clear the tree.
    EXPECT_EQ(as(tom, "object_tree_lock"), 0);
    EXPECT_EQ((Codes{as(finn, "object_tree_lock"), as(finn, "object_tree_help"), as(mina, "object_delete")}),
              Codes(3, kNotNow));
    server->advanceClock(29);
    // The lock lasts 30 seconds from its first taking. Taking it again after 29 succeeds but
    // doesn't start the time anew, so one second later the other friend gets it.
    EXPECT_EQ(as(tom, "object_tree_lock"), 0); // he keeps nobody out for longer by that
    server->advanceClock(1);
    // Once healed, the tree can't be healed a second time, and this late helper gets a code of its
    // own.
    EXPECT_EQ(
        (Codes{as(finn, "object_tree_lock"), as(finn, "object_tree_help"), as(tom, "object_tree_help")}),
        (Codes{0, 0, 31005}));
    EXPECT_EQ(as(tom, "object_get"), 0);
    EXPECT_EQ(m_result["helper_id"], finn.player);

    // Thanks are possible once, after the healing. The mail count of 1 below shows that the
    // refused repetition sent nothing more.
    EXPECT_EQ((Codes{as(mina, "object_tree_help_reply"), as(mina, "object_tree_help_reply")}),
              (Codes{0, kNotNow}));
    EXPECT_TRUE(object(1).hasThanked);
    EXPECT_EQ(server->player(finn.player)["mail"].size(), 1u);
    EXPECT_EQ(server->player(finn.player)["mail"]["#1"]["sender_id"], mina.player);
    EXPECT_EQ(as(mina, "object_delete"), 0);
    EXPECT_EQ(as(tom, "object_get"), 30037);
    // The answer about a tree that is gone still tells which one was meant. Its data is JSON
    // within a string, so it has to be parsed once more.
    EXPECT_EQ(parsed(m_result["data"].asString())["client_action_id"], 1);
}

} // namespace

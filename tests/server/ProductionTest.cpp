// What the server makes of queues: its own times, prices and yields, and what it refuses.
#include "server/Mail.h"
#include "server/Orders.h"
#include "server/Session.h"
#include "tests/server/ActionTest.h"

#include <filesystem>
#include <fstream>

namespace {

using namespace server;

constexpr int kField = 500001;
constexpr int kWheat = 100001, kRose = 100017, kEgg = 100020, kChickenFeed = 100026, kBread = 100030;
constexpr int kPickaxe = 100120, kBareHands = 100142;

// Tests act as the game does: they send requests through act or send, and use change to set up or
// read the player's state directly. Times in requests are the game's claims, which the server may
// correct, so a typical test remembers a moment, advances the clock and then tells of something
// dated to that moment. Entries are addressed by ids the tests choose themselves, counted in
// nextId.
class ProductionTest : public ActionTest
{
protected:
    ProductionTest()
    {
        // Read before a test makes its first entry, because make and dig count up from here.
        nextId = change([](Player player) { return player.nextClientId(); });
    }

    Time now()
    {
        return server->use([](World& world) { return world.now(); });
    }
    ItemKind item(int id)
    {
        return server->use([=](World& world) { return world.data().item(id); });
    }
    std::int64_t count(int id)
    {
        return change([=](Player player) { return player.stores().count(id); });
    }
    std::int64_t gems()
    {
        return change([](Player player) { return player.wallet().count(Currency::Gem); });
    }
    void stock(int id, int amount)
    {
        change([=](Player player) { player.stores().set(id, amount); });
    }

    /// The last of that kind, open and idle.
    Id idle(const char* code)
    {
        // The kind is looked up by its code and the last object of it is taken, so the player must
        // own at least one: back() on an empty list is undefined.
        return change([=](Player player) {
            const int kind =
                player.world().data().row("base/object", "object_code", code)["object_id"].asInt();
            PlacedObject& object =
                player.farm().object(player.farm().objects().idsWith("object_id", kind).back());
            // Whatever was being made is dropped without being gathered, so stocks stay as they
            // are and the slots are free.
            object.queue.clear();
            object.isOpen = true;
            return object.id;
        });
    }
    /// As the game is told after a login.
    Json::Value queueOf(Id object)
    {
        // Goes through a request rather than the player's state, so it shows the start and end
        // times the server reports. An object found in neither list gives a null value, which also
        // counts as empty.
        const Json::Value home = act("user_home_get", R"({"user_list": [)" + std::to_string(game.player) +
                                                          "]}")["user_home_list"][0];
        for (const char* list : {"map_object_list", "map_static_object_list"})
            for (const Json::Value& placed : home[list])
                if (placed["client_action_id"].asInt64() == object)
                    return placed["map_item_list"];
        return {};
    }

    Json::Value tell(const std::string& action, Id object, Id entry, Json::Value more = {})
    {
        // Both ids are set last and so win over the same keys in more.
        more["map_object_client_action_id"] = object;
        more["client_action_id"] = entry;
        Json::Value data;
        data["item_list"].append(more);
        return act(action, json::compact(data));
    }
    int code(const std::string& action, Id object, Id entry, const Json::Value& more = {})
    {
        // Meant for requests with one entry; at(0) throws if the reply holds no code at all.
        return codes(tell(action, object, entry, more)).at(0);
    }
    int make(Id object, int itemId, Time at, const char* action = "item_make")
    {
        // The id is used up even when the server refuses. After a call the entry is therefore
        // nextId, and after two calls in a row the older one is nextId - 1.
        return code(action, object, ++nextId, record({{"item_id", itemId}, {"reg_time", at}}));
    }
    int finishForGems(Id object, Id entry, Time at, int price, const char* action = "item_finish_cost")
    {
        // The game names both the moment of finishing and the price it showed; the server has to
        // agree with the price.
        return code(action, object, entry, record({{"end_time", at}, {"finish_gem", price}}));
    }

    /// What the server volunteers with each home.
    Json::Value predictionOf(int tool, const char* action = "mine_get",
                             const char* list = "predict_mine_list")
    {
        const std::string me = R"({"user_list": [)" + std::to_string(game.player) + "]}";
        // Predictions come as further results beside the answer to user_home_get, so the whole
        // reply is needed and not just the data of one action.
        const Json::Value reply = send(game, batch({game.action("user_home_get", me)}));
        for (const Json::Value& result : reply["result"])
            for (const Json::Value& prediction : result["data"]["result_list"][0][list])
                if (result["name"] == action && prediction["ing_item_id"] == tool)
                    return prediction["result_list"];
        return {};
    }
    Json::Value dig(Id mine, int tool, const Json::Value& finds, const char* action = "mine_make")
    {
        Json::Value entry = record({{"item_id", tool}, {"reg_time", now()}});
        // The tool takes the next id and its finds those right after it. With nextId at 40 and
        // three finds, the tool is 41 and the finds are 42, 43 and 44. Callers that gather later
        // note nextId + 1 before digging.
        const Id toolEntry = ++nextId;
        for (const Json::Value& find : finds)
            entry["result_item_list"].append(
                record({{"client_action_id", ++nextId}, {"item_id", find["id"]}}));
        return tell(action, mine, toolEntry, entry);
    }

    Id nextId = 0;
};

// Four rounds of sowing and reaping, dated a minute apart in the evening, arrive in one batch
// twelve hours later. The server has to accept them in order, since each sowing needs a field that
// the round before has emptied.
TEST_F(ProductionTest, HarvestsOfAnEveningWithoutALineAllCountNextMorning)
{
    constexpr int kMinutes = 4;
    std::vector<Id> fields;
    change([&](Player player) {
        player.become("grown");
        fields = player.farm().objects().idsWith("object_id", kField);
        for (const Id field : fields)
            player.farm().object(field).queue.clear();
        nextId = player.nextClientId();
    });
    // One wheat for each field is enough for the first round only; later rounds sow what earlier
    // ones reaped.
    stock(kWheat, static_cast<int>(fields.size()));
    act("ping");
    const Time evening = now();
    server->advanceClock(12 * 60 * 60);

    std::vector<Json::Value> deeds;
    for (int minute = 0; minute < kMinutes; ++minute) {
        Json::Value sown, reaped;
        for (const Id field : fields) {
            Json::Value entry =
                record({{"map_object_client_action_id", field}, {"client_action_id", ++nextId}});
            // Copied before the item and the time are added, so the gathering names just the field
            // and the entry, with the same id as the sowing.
            reaped["item_list"].append(entry);
            entry["item_id"] = kWheat;
            entry["reg_time"] = evening + minute * 60;
            sown["item_list"].append(std::move(entry));
        }
        deeds.push_back(game.action("item_make", json::compact(sown)));
        deeds.push_back(game.action("item_gather", json::compact(reaped)));
    }
    // The same batch is parsed and written again with indentation, so its text is no longer
    // compact when it is sent.
    const Json::Value reply = send(game, json::indented(parsed(batch(deeds))));
    for (Json::ArrayIndex i = 0; i < deeds.size(); ++i)
        EXPECT_EQ(codes(reply["result"][i]["data"]), Codes(fields.size()));
    // Each round leaves one more wheat per field than it found. Three fields start with 3 and end
    // with 15 after four rounds.
    EXPECT_EQ(count(kWheat), (1 + kMinutes) * std::ssize(fields));
}

TEST_F(ProductionTest, EntriesFollowEachOtherAndAreGatheredWithoutEverBeingReported)
{
    const Id bakery = idle("bakery");
    const ItemKind bread = item(kBread);
    const std::int64_t wheat = count(kWheat), loaves = count(kBread);
    const Time start = now();
    server->advanceClock(5); // the batch has waited
    ASSERT_EQ(make(bakery, kBread, start), 0);
    // Dated three seconds after the first, but it has to wait for it, which is why its start is
    // still 0 below.
    ASSERT_EQ(make(bakery, kBread, start + 3), 0);
    const Id first = nextId - 1, second = nextId;
    // Ingredients go when an entry is made, not when it is gathered.
    EXPECT_LT(count(kWheat), wheat);
    // Counted from the time the game named, not from the arrival five seconds later.
    EXPECT_EQ(queueOf(bakery)[0]["end_time"].asInt64(), start + bread.makeTime);
    EXPECT_EQ(queueOf(bakery)[1]["start_time"], 0);
    EXPECT_EQ(code("item_gather", bakery, first), kNotNow);
    EXPECT_EQ(code("item_finish", bakery, first), kNotNow);

    server->advanceClock(3600);
    // The second starts at the end of the first, although no request came at that moment. If a
    // loaf took 300 seconds, the two would end 300 and 600 seconds after start.
    EXPECT_EQ(queueOf(bakery)[1]["end_time"].asInt64(), start + 2 * bread.makeTime);
    const std::int64_t exp = player()["status"]["exp"].asInt64();
    EXPECT_EQ(code("item_gather", bakery, second), kNotNow) << "the older one comes first";
    EXPECT_EQ(code("item_gather", bakery, first), 0);
    EXPECT_EQ(code("item_gather", bakery, first), kUnknown);
    // A report of the end is accepted but not required: the first entry was gathered without one.
    EXPECT_EQ(code("item_finish", bakery, second), 0);
    EXPECT_EQ(code("item_gather", bakery, second), 0);
    EXPECT_EQ(count(kBread), loaves + 2 * bread.makeCount);
    EXPECT_EQ(player()["status"]["exp"].asInt64(), exp + 2 * bread.makeExp);
}

TEST_F(ProductionTest, ABaitIsAProductWhereItIsMade)
{
    constexpr int kDough = 100178;
    change([](Player player) { player["status"]["level"] = 22; });
    const Id house = idle("fisher_house");
    stock(kWheat, 3);
    stock(kEgg, 1);
    const std::int64_t baits = count(kDough);
    ASSERT_EQ(make(house, kDough, now()), 0);
    // Moves on by the making time only. Dough also has a time of use, which counts when it is bait
    // in a dig, and readiness here must not go by that one.
    server->advanceClock(item(kDough).makeTime);
    EXPECT_EQ(code("item_gather", house, nextId), 0) << "its use takes longer than its making";
    EXPECT_EQ(count(kDough), baits + 1);
}

TEST_F(ProductionTest, NothingIsDatedAheadNorBackOverWhatWasGathered)
{
    const Id field = idle("field");
    const Time start = now();
    const int seconds = item(kWheat).makeTime;
    server->advanceClock(seconds + 10);
    ASSERT_EQ(make(field, kWheat, start), 0);
    ASSERT_EQ(code("item_gather", field, nextId), 0);
    // Claims the same start as the wheat just gathered, which held the field until start +
    // seconds. The new one begins there, so just 10 seconds of it have passed and it is not ripe.
    ASSERT_EQ(make(field, kWheat, start), 0);
    EXPECT_EQ(code("item_gather", field, nextId), kNotNow);
    EXPECT_EQ(queueOf(field)[0]["start_time"].asInt64(), start + seconds);

    const Id bakery = idle("bakery");
    // A start a day ahead is accepted but drawn back to the present, so no entry can lie in the
    // future.
    ASSERT_EQ(make(bakery, kBread, now() + 86400), 0);
    EXPECT_LE(queueOf(bakery)[0]["start_time"].asInt64(), now());
}

TEST_F(ProductionTest, NothingIsDatedToBeforeItsIngredientsOrItsBuildingWereThere)
{
    const Id field = idle("field"), mill = idle("feed_mill"), bakery = idle("bakery");
    const Time start = now();
    change([=](Player player) {
        // The building may be opened from start + 3000 on, which is exactly where the clock stands
        // once it has been advanced.
        player.farm().object(bakery).isOpen = false;
        player.farm().object(bakery).openableAt = start + 3000;
    });
    ASSERT_EQ(make(field, kWheat, start), 0);
    change(noteLeaving); // the rest comes when he is back
    server->advanceClock(3000);

    ASSERT_EQ(code("item_gather", field, nextId), 0);
    ASSERT_EQ(make(mill, kChickenFeed, start), 0);
    // The feed needs wheat, and the wheat counts as there from the moment it was ripe. That is
    // earlier than its gathering, which came at 3000 seconds, and later than the start that was
    // claimed.
    EXPECT_EQ(queueOf(mill)[0]["start_time"].asInt64(), start + item(kWheat).makeTime);

    Json::Value opening;
    // Claims to have been opened long before it could be. The opening goes through, but the
    // claimed time must not let bread be dated back to it.
    opening["object_list"].append(record({{"client_action_id", bakery}, {"opened_time", start}}));
    ASSERT_EQ(codes(act("object_open", json::compact(opening))), Codes{0});
    ASSERT_EQ(make(bakery, kBread, start), 0);
    // Counted from the earliest opening, the bread has had no time at all yet.
    EXPECT_EQ(code("item_gather", bakery, nextId), kNotNow);
}

TEST_F(ProductionTest, NothingIsDatedToBeforeAPresentThatWasTaken)
{
    const Id field = idle("field");
    const Time start = now();
    // Leaves the present as the sole source of wheat, so the sowing cannot be explained by an
    // older stock.
    stock(kWheat, 0);
    server->advanceClock(3000);
    const Id mail = change([](Player player) {
        sendMail(player, MailText::Present, Goods::item(kWheat, 1));
        return player.state<Mailbox>().lastId;
    });
    ASSERT_EQ(codes(act("mail_take_attach", R"({"mail_id_list": [)" + std::to_string(mail) + "]}")),
              Codes{0});
    ASSERT_EQ(make(field, kWheat, start), 0);
    // The wheat came after 3000 seconds, so a crop sown with it cannot have been growing since
    // start.
    EXPECT_EQ(code("item_gather", field, nextId), kNotNow);
}

TEST_F(ProductionTest, RefusesWhatCannotBeMadeThereAndTakesNothingForIt)
{
    const Id field = idle("field"), chicken = idle("chicken"), bakery = idle("bakery");
    // Roses are in stock, so the refusal below comes from the level and not from a missing
    // ingredient.
    stock(kRose, 5);
    EXPECT_EQ(make(field, kBread, now()), kNotNow);
    EXPECT_EQ(make(field, kRose, now()), kNotNow) << "a later level";
    EXPECT_EQ(make(field, 7, now()), kUnknown);
    EXPECT_EQ(make(987654, kWheat, now()), kUnknown);
    change([=](Player player) { player.farm().object(bakery).isOpen = false; });
    EXPECT_EQ(make(bakery, kBread, now()), kNotNow);

    // Enough feed for two eggs: the second is refused because the chicken is busy, and the feed
    // left over shows that the refusal took nothing.
    stock(kChickenFeed, 2);
    EXPECT_EQ(make(chicken, kEgg, now()), 0);
    EXPECT_EQ(make(chicken, kEgg, now()), kNotNow) << "one at a time";
    EXPECT_EQ(count(kChickenFeed), 1);

    stock(kWheat, 0);
    const std::int64_t before = gems();
    EXPECT_EQ(make(field, kWheat, now()), kTooPoor);
    // The paid action buys what is missing. Sowing wheat takes one wheat, so the price is that of
    // a single one, and the refusal just before must not have cost gems either.
    EXPECT_EQ(make(field, kWheat, now(), "item_make_cost"), 0);
    EXPECT_EQ(gems(), before - item(kWheat).priceGem);
}

TEST_F(ProductionTest, SlotsLimitWhatWorksAndTheExcessWhatWaits)
{
    const Id bakery = idle("bakery");
    // Enough for every loaf below, so that no refusal can come from a lack of wheat.
    stock(kWheat, 45);
    const int slots = change([=](Player player) { return player.farm().object(bakery).slots; });
    for (int i = 0; i < slots; ++i)
        ASSERT_EQ(make(bakery, kBread, now()), 0);
    EXPECT_EQ(make(bakery, kBread, now()), kNotNow);

    const auto excess =
        server->use([](World& world) { return world.data().factor("PRODUCT_EXCESS_MAX_COUNT"); });
    // Nothing is gathered, so finished loaves pile up: an hour frees a slot, but the queue as a
    // whole may hold no more than slots plus excess. With 2 slots and an excess of 3, the third to
    // fifth loaves are taken and the sixth is refused.
    for (int i = 0; i <= excess; ++i) {
        server->advanceClock(3600);
        EXPECT_EQ(make(bakery, kBread, now()), i < excess ? 0 : kNotNow) << i;
    }
}

TEST_F(ProductionTest, GemsFinishAtTheirPriceAndTheNextStartsThenHoweverLateItIsTold)
{
    const Id bakery = idle("bakery");
    const ItemKind bread = item(kBread);
    // With a full price of 1 the remaining quarter would still cost 1, and nothing would show that
    // the price falls with time.
    ASSERT_GT(bread.flashGem, 1);
    const Time start = now(), later = start + bread.makeTime * 3 / 4;
    // The share still to come is rounded up, because the part taken off is rounded down. A full
    // price of 10 loses 7 and leaves 3.
    const int price = bread.flashGem - bread.flashGem * 3 / 4;
    make(bakery, kBread, start);
    make(bakery, kBread, start);
    const Id first = nextId - 1, second = nextId;
    const std::int64_t before = gems();
    EXPECT_EQ(finishForGems(bakery, second, start, bread.flashGem), kNotNow) << "it waits";

    change(noteLeaving); // the rest comes when he is back
    server->advanceClock(3600);
    EXPECT_EQ(code("item_finish", bakery, second), 0); // starts it by the end that was planned
    // The server works the price out for the moment told and accepts no other, not even a higher
    // one.
    for (const int wrong : {-5, 0, price - 1, price + 1})
        EXPECT_EQ(finishForGems(bakery, first, later, wrong), kNotNow) << wrong;
    EXPECT_EQ(finishForGems(bakery, first, later, price), 0);
    EXPECT_EQ(finishForGems(bakery, first, later, price), kNotNow);
    EXPECT_EQ(gems(), before - price);
    // The second had already been started by the planned end of the first; finishing the first
    // earlier moves that start back to the moment the gems were spent.
    EXPECT_EQ(queueOf(bakery)[1]["start_time"].asInt64(), later);
}

TEST_F(ProductionTest, AProductNeedsRoomForItselfAndForWhatItsLevelBrings)
{
    // A level that brings something into the barn.
    const auto [level, gifts] = server->use([](World& world) {
        for (int next = 2; world.data().expNeeded(next - 1) > 0; ++next) {
            std::int64_t sum = 0;
            for (const Goods& gift : world.data().levelRewards(next))
                sum += gift.type == "ITEM" && world.data().item(gift.id).store == "BARN" ? gift.amount : 0;
            if (sum > 0)
                return std::pair(next, sum);
        }
        return std::pair<int, std::int64_t>();
    });
    ASSERT_GT(gifts, 0);
    const Id bakery = idle("bakery");
    make(bakery, kBread, now());
    server->advanceClock(3600);
    const auto leaveRoom = [&](std::int64_t room, bool isLevelNear) {
        change([&](Player player) {
            Stores stores = player.stores();
            // Eggs are emptied first so that used() counts only the rest, then they fill the barn
            // up to the room wanted. With a capacity of 100, 60 used by other things and a room of
            // 1, that makes 39 eggs.
            stores.set(kEgg, 0);
            stores.set(kEgg, stores.capacity("BARN") - stores.used("BARN") - room);
            player["status"]["level"] = level - 1;
            // One point short of the next level, so the experience from a single loaf brings it.
            player["status"]["exp"] = isLevelNear ? player.world().data().expNeeded(level - 1) - 1 : 0;
        });
    };
    leaveRoom(0, false);
    EXPECT_EQ(code("item_gather", bakery, nextId), kNoRoom);
    // The loaf alone would fit, but gathering it raises the level and the gifts then need the
    // whole room. A refusal leaves the entry in the queue, which is why the same id can be tried
    // again.
    leaveRoom(gifts, true);
    EXPECT_EQ(code("item_gather", bakery, nextId), kNoRoom);
    leaveRoom(gifts + 1, true);
    EXPECT_EQ(code("item_gather", bakery, nextId), 0);
    EXPECT_EQ(player()["status"]["level"], level);
}

TEST_F(ProductionTest, AGradeShortensWhatWaitsAndNotWhatHasBegun)
{
    const std::string data = folder.path + "data/";
    std::filesystem::copy(sampleDataFolder(), data, std::filesystem::copy_options::recursive);
    Json::Value kinds = server->use([](World& world) { return world.data().section("base/object"); });
    // Only the bakery is given a mastery, so its times alone can change.
    for (Json::Value& kind : kinds)
        kind["mastery_id"] = kind["object_code"] == "bakery" ? 1 : 0;
    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before the new server reads it.
    std::ofstream(data + "base/object.json") << json::compact(kinds);
    std::ofstream(data + "base/mastery.json") << R"([{"template_id": 1, "grade_info": [
        {"grade": 1, "need_ribon_count": 0, "bonus_type": "ITEM_MAKE_TIME", "bonus_value": -33}]}])";
    server.emplace(home, 0, Samples{.data = data, .packs = folder.path + "packs"});

    const Id bakery = idle("bakery");
    const int plain = item(kBread).makeTime;
    const Time start = now();
    for (int i = 0; i < 3; ++i)
        ASSERT_EQ(make(bakery, kBread, start), 0);
    // Now the first loaf is done, the second has been baking for 10 seconds and the third still
    // waits.
    server->advanceClock(plain + 10);
    // As the game does just before it rises.
    ASSERT_EQ(code("item_finish", bakery, queueOf(bakery)[0]["client_action_id"].asInt64()), 0);
    ASSERT_EQ(codes(act("object_mastery_upgrade", R"({"object_list": [{"grade": 1, "client_action_id": )" +
                                                      std::to_string(bakery) + "}]}")),
              Codes{0});
    server->advanceClock(3600);
    // The two loaves begun before the grade keep their full time; the third takes 67 percent of
    // it, rounded up. If plain were 110, it would take 74 seconds instead of 73.7 and end 294
    // seconds after start.
    EXPECT_EQ(queueOf(bakery)[2]["end_time"].asInt64(), start + 2 * plain + (67 * plain + 99) / 100);
}

TEST_F(ProductionTest, ADigBringsWhatWasForetoldAndItsToolIsNoProduct)
{
    const Id mine = idle("mine");
    stock(kPickaxe, 1);
    const Json::Value finds = predictionOf(kPickaxe);
    ASSERT_FALSE(finds.empty());
    EXPECT_EQ(predictionOf(kPickaxe), finds) << "asking again brings no other luck";

    Json::Value wished = finds;
    // The game sends the finds along, but they must be those foretold; one exchanged item is
    // enough for a refusal.
    wished[0]["id"] = kBread;
    EXPECT_EQ(codes(dig(mine, kPickaxe, wished)), Codes{kNotNow});
    EXPECT_EQ(codes(dig(idle("bakery"), kPickaxe, finds)), Codes{kNotNow});
    EXPECT_EQ(make(mine, finds[0]["id"].asInt(), now()), kNotNow) << "ores are not simply made";

    // Noted after the refused digs, which used up ids as well.
    const Id tool = nextId + 1;
    const Json::Value reply = dig(mine, kPickaxe, finds)["result_list"][0];
    EXPECT_EQ(reply["ing_item_id"], kPickaxe);
    // The reply already carries the finds foretold for the next dig with this tool, the same that
    // the next home gives.
    EXPECT_EQ(reply["result_list"], predictionOf(kPickaxe));
    EXPECT_EQ(count(kPickaxe), 0);
    EXPECT_EQ(codes(dig(mine, kBareHands, predictionOf(kBareHands))), Codes{kNotNow}) << "one at a time";
    EXPECT_EQ(code("mine_gather", mine, tool + 1), kNotNow);

    server->advanceClock(item(kPickaxe).useTime);
    // The tool's time is over, yet the tool itself cannot be gathered, just the finds listed after
    // it.
    EXPECT_EQ(code("mine_gather", mine, tool), kNotNow);
    for (Json::ArrayIndex i = 0; i < finds.size(); ++i) {
        const int ore = finds[i]["id"].asInt();
        const std::int64_t before = count(ore);
        EXPECT_EQ(code("mine_gather", mine, tool + 1 + i), 0);
        EXPECT_EQ(count(ore), before + item(ore).makeCount);
    }
    // With the last find gathered, the tool's own entry has to go too, or the mine would stay
    // occupied.
    EXPECT_TRUE(queueOf(mine).empty());
}

TEST_F(ProductionTest, TheFisherTakesBaitAndTheMineTakesTools)
{
    const Id mine = idle("mine"), pier = idle("fisher_tobbin");
    const int kDough = 100178;
    stock(kDough, 2);
    const Json::Value fish = predictionOf(kDough, "fish_get", "predict_fish_list");
    ASSERT_FALSE(fish.empty());
    EXPECT_EQ(codes(dig(mine, kDough, fish, "fish_make")), Codes{kNotNow});
    EXPECT_EQ(codes(dig(pier, kBareHands, predictionOf(kBareHands))), Codes{kNotNow});
    EXPECT_NE(codes(dig(pier, kDough, fish, "mine_make")), Codes{0});

    const Id bait = nextId + 1;
    const Json::Value reply = dig(pier, kDough, fish, "fish_make")["result_list"][0];
    EXPECT_EQ(reply["result_list"], predictionOf(kDough, "fish_get", "predict_fish_list"));
    // One of the two doughs is left: the digs refused before took none.
    EXPECT_EQ(count(kDough), 1);
    server->advanceClock(item(kDough).useTime);
    EXPECT_EQ(code("fish_finish", pier, bait), 0);
    EXPECT_EQ(code("fish_gather", pier, bait + 1), 0);
    change([&](Player player) {
        player["status"]["level"] = 22;
        const std::vector<int> wanted = orderableItems(player);
        // The fish just caught is among the items that orders may ask for, and is listed once.
        EXPECT_EQ(std::ranges::count(wanted, fish[0]["id"].asInt()), 1);
    });
}

TEST_F(ProductionTest, BareHandsAreFreeAndOtherToolsCanBeBought)
{
    const Id mine = idle("mine");
    stock(kPickaxe, 0);
    const std::int64_t before = gems();
    const Id hands = nextId + 1;
    EXPECT_EQ(codes(dig(mine, kBareHands, predictionOf(kBareHands))), Codes{0});
    // No time has passed since the dig began, so the full price is due.
    EXPECT_EQ(finishForGems(mine, hands, now(), item(kBareHands).flashGem, "mine_finish_cost"), 0);
    // The first dig is finished but not gathered, and that does not keep the mine busy. What is
    // missing is the pickaxe, so the answer is about means and not about time.
    EXPECT_EQ(codes(dig(mine, kPickaxe, predictionOf(kPickaxe))), Codes{kTooPoor});
    EXPECT_EQ(codes(dig(mine, kPickaxe, predictionOf(kPickaxe), "mine_make_cost")), Codes{0});
    EXPECT_EQ(gems(), before - item(kBareHands).flashGem - item(kPickaxe).priceGem);
    // The finds of the first dig can still be gathered while the second is under way.
    EXPECT_EQ(code("mine_gather", mine, hands + 1), 0);
}

} // namespace

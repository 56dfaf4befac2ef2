// A client that knows all ids, keeps to no rule, and tries every action there is.
#include "engine/Clock.h"
#include "server/Actions.h"
#include "server/Fishing.h"
#include "server/House.h"
#include "server/Market.h"
#include "tests/server/ActionTest.h"

#include <random>
#include <set>

namespace {

using namespace server;
using Names = std::set<std::string>;

// A list action gets this many entries in one list. An action without a list gets a fifth as many
// separate requests, here five.
constexpr int kEntriesOfAnAction = 25;
// Object ids from here on are treated as furniture and get positions inside a room instead of on
// the farm.
constexpr int kFirstFurniture = 700000;
// This sum and the word below are planted in the victim's state and then searched for in each
// reply, so they must be values that do not turn up there by themselves.
constexpr std::int64_t kSecretSum = 7654321;
constexpr const char* kSecretWord = "hush-hush";

/// A value for every key that an action reads; each action takes what it knows.
constexpr const char* kPlausible = R"({
    "client_action_id": 1, "keep_client_action_id": 1, "object_client_action_id": 1, "server_action_id": 1,
    "map_object_client_action_id": 1, "parent_client_action_id": 1, "object_id": 500001, "new_object_id": 1,
    "is_flip": false, "sign_id": 1, "grade": 2, "slot": 1, "step": 1, "key": 1, "event_id": 1, "id": 41,
    "item_id": 1, "item_count": 1, "item_price": 1, "is_ad": false, "resident_id": 1, "achieve_id": 1,
    "mission_id": 1, "shop_id": 21, "spot_id": 11, "bait_id": 1, "rod_instance_id": 1, "result_instance_id": 1,
    "material_instance_id": [2], "accessory_client_id": 1, "before_rod_instance_id": 0, "rod_slot_idx": 1,
    "fish_id": 1104, "is_success": true, "hit_count": 30, "critical_count": 0, "miss_count": 0, "miss_hp_up": 0,
    "boost_id": 201, "is_equipped": true, "quest_id": 111, "cast_time": 0, "finish_time": 0, "start_time": 0,
    "is_timeline": true, "house_id": 1, "expand_id": 2, "house_resident_id": 750001, "deco_id": 1, "is_flip_back": false, "build_gem": 1, "finish_gem": 1, "gem_count": 1, "gem_id": 1, "choice_img_id": 1,
    "package_target_product_id": 1, "price": "1", "price_type": "USD", "order_id": "1", "type": "SILO",
    "state": "x", "tutorial_state": "x", "comments": "x", "coupon_num": "SUNNYDAY", "reward_list": [1, 5], "friend_code": "TM201", "mid": "tom", "guest_mid": "",
    "koravel_token": "tom.wrong.1", "ad_id": "x", "ad_type": "x", "device_id": "x", "device_type": "x",
    "activate": true, "push_off": 0, "error_msg": "x", "msg_id": "greeting_1", "sticker_id": 1, "book_id": 1,
    "oldest_book_id": 0, "book_id_list": [1], "result_item_list": [], "from": 0, "flags": 0, "user_list": [201],
    "reg_time": 0, "unlock_time": 0, "action_time": 0, "end_time": 0, "gather_time": 0, "openable_time": 0,
    "opened_time": 0, "get_time": 0, "get_count": 0, "ad_start_time": 1, "ad_end_time": 1,
    "buy_count": 1, "price_value": 2, "idx": 1, "client_start_time": 0, "play_time": 15, "damage": 1, "click_count": 1, "skill_action_count": 0,
    "skill_activate_count": 1, "resident_info": {"1": 0, "2": 550001, "3": 550002, "4": 550003}})";
// Actions without a list may read their data from a record nested under one of these keys, so
// entry puts a copy of its record under each of them.
constexpr const char* kNesting[] = {"guest_book",   "item",       "after_ad_info", "block_check_list",
                                    "data",         "spot_info",  "cast_info",     "finish_info",
                                    "compose_info", "equip_info", "achieve_info",  "mission_info",
                                    "boost_info",   "buy_info",   "autogen_data",  "reward_info"};
// Covers wrong types and the edges of the number ranges. For instance 4294967297 would turn into a
// harmless 1 if it were cut to 32 bits, and 18446744073709551615 does not fit a signed 64-bit
// number.
constexpr const char* kAbsurd = R"([null, true, 0, -1, -1000000, 1000000, 2147483647, -2147483648, 4294967297,
    9223372036854775807, -9223372036854775808, 18446744073709551615, 1e300, -1e300, 0.5, "", "1", "%s%n",
    "../../x", "\u0000\u001b", "' OR 1 --", [], [[]], [-1, null, {}], {}, {"id": -1}])";

/// What a neighbour may do to a player: the topics that each action changes.
const std::map<std::string, Names> kNeighbourly = {
    {"user_home_get", {"contacts", "history", "profile"}},
    {"user_home_first_get", {"contacts", "history", "profile"}},
    {"user_house_get", {"house_visits"}}, // its owner reads who has called
    {"following_add", {"contacts"}},
    {"following_delete", {"contacts"}},
    {"block_add", {"contacts"}},
    {"user_like", {"profile"}},
    {"user_profile_history_get", {"open_places"}}, // those that are over are settled first
    {"guest_book_write", {"guest_book", "guest_book_state"}},
    {"guest_book_delete", {"guest_book"}},
    {"roadshop_item_lock", {"stand"}},
    {"roadshop_item_unlock", {"stand"}},
    {"roadshop_buy", {"stand"}},
    {"roadshop_buy_cost", {"stand"}}};

/// These hand over what waits for the player, and take nothing for it.
const Names kCollecting = {"item_gather",
                           "user_house_get", // he moves in
                           "mine_gather",
                           "fish_gather",
                           "item_collection_add",
                           "mail_take_attach",
                           "tsuri_mail_take_attach",
                           "house_mail_take_attach",
                           "tsuri_fish_finish",
                           "achieve_reward",
                           "tsuri_achieve_reward", // a gem for telling of it
                           "daily_mission_reward",
                           "limited_shop_mission_reward",
                           "order_reward",
                           "roadshop_reward",
                           "resident_autogen_gather",
                           "mail_after_ad",
                           "mystery_object_reward_get",
                           "mystery_object_others_reward_get",
                           "mystery_pay_object_reward_get",
                           "mystery_pay_object_others_reward_get",
                           "social_visit_resident_reward",
                           "object_open",
                           "resident_event_autogen_gather",
                           "limited_event_resident_autogen_gather",
                           "resident_event_autogen_gather_house",
                           "house_resident_autogen_gather",
                           "house_building_deco_autogen_gather",
                           "house_social_visit_resident_reward"};

/// Nothing ripens while he is at work.
struct HeldClock
{
    HeldClock() { engine::Clock::hold(1'700'000'000'000'000); }
    // The clock is shared by the whole process, so it has to be released for the tests that
    // follow.
    ~HeldClock() { engine::Clock::runFreely(); }
};

// Sends invented requests to each action and checks three things: nobody gains without paying, the
// victim keeps what is his, and no action breaks. HeldClock comes first among the bases, so the
// clock stands still before the server of ActionTest is made and is released only after that is
// gone. Time then moves only through advanceClock.
class HostileClientTest : HeldClock, public ActionTest
{
protected:
    HostileClientTest()
    {
        // A fixed seed here and in m_chance makes each run draw the same things, so a failure can
        // be repeated.
        server->use([](World& world) { world.seed(1); });
        server->setEvents("calendar");
        change([](Player player) {
            player.become("grown");
            moveIn(player);
        });
        server->advanceClock(3600);
        // The victim's own login contains the secret word, which lets the test notice if a reply
        // gives it away.
        tom = logIn(std::string("tom.") + kSecretWord + ".1");
        server->use([&](World& world) { furnish(world.player(tom.player)); });
        // The cookie names the victim but carries a wrong word. The requests that follow must
        // still count as the player's own.
        game.cookies["user_token"] = "tom.wrong.1";
    }

    static void furnish(Player victim)
    {
        // The sample's state comes first and the marks are laid over it afterwards.
        victim.become("busy");
        moveIn(victim);
        victim.wallet().set(Currency::Coin, kSecretSum);
        // The sum also serves as the count of his first item, so a leak of his stores shows as
        // well as one of his money.
        victim.stores().set(victim.stores().all().begin()->first, kSecretSum);
        victim["settings"]["device_id"] = kSecretWord;
        victim["tutorials"]["STAGE"]["state"] = kSecretWord;
        victim["visitors"] = parsed(R"({"order_list": [], "rounds": 0})");
        // One open offer gives the actions on a neighbour's stand something real to lock and buy.
        victim.state<Stand>().listings = {
            {.id = 900, .slot = 1, .item = victim.stores().all().begin()->first, .count = 1, .price = 5}};
    }

    // Gives a number from 0 to count - 1, so count must not be 0. One more or one fewer call
    // anywhere shifts all later draws, and with them the requests of the actions that come after.
    std::size_t any(std::size_t count) { return m_chance() % count; }

    /// Notes every record in there by its place, so that rare kinds are drawn as often as common ones.
    void learnFrom(const Json::Value& value, const std::string& place)
    {
        // Keeps just the whole numbers whose names end in _id, and slot. Nested values go to a
        // place of their own, but the elements of an array and members that begin with # share
        // their parent's place: #1 and #2 of objects under own both land in ownobjects.
        Json::Value plain;
        for (auto inner = value.begin(); inner != value.end(); ++inner)
            if (inner->isObject() || inner->isArray())
                learnFrom(*inner,
                          value.isArray() || inner.name().starts_with('#') ? place : place + inner.name());
            else if (inner->isInt64() && (inner.name().ends_with("_id") || inner.name() == "slot"))
                plain[inner.name()] = *inner;
        // Records without ids are dropped, so entry can rely on a model having at least one
        // member.
        if (!plain.isNull())
            m_known[place].push_back(std::move(plain));
    }

    const Json::Value& absurd() { return m_absurd[static_cast<int>(any(m_absurd.size()))]; }

    /// Ids that belong together, of his own or of the victim's, and in every other entry some nonsense.
    Json::Value entry(bool isInAList)
    {
        // Draws the place first and then a record from it, which gives a place with one record the
        // same chance as a place with hundreds.
        const auto& records = std::next(m_known.begin(), static_cast<long>(any(m_known.size())))->second;
        const Json::Value& model = records[any(records.size())];
        // Half of the draws name the victim, a quarter the player himself and a quarter the
        // neighbour 201.
        const Id someone = any(2) == 0 ? tom.player : any(2) == 0 ? game.player : 201;
        // About a third of the list entries are bare values, since some lists hold plain ids or
        // slots and not records.
        if (isInAList && any(3) == 0) {
            // The number at the end is 0 to 3 or 100 to 103.
            const Json::Value bare[] = {someone, absurd(), *model.begin(),
                                        static_cast<int>(any(4) + 100 * any(2))};
            return bare[any(std::size(bare))];
        }

        Json::Value made = m_plausible;
        // The same id under the other names by which actions refer to an object. If the model has
        // no such id these become null, unless the model names the key itself, because its own
        // members are copied last.
        for (const char* key : {"map_object_client_action_id", "object_client_action_id"})
            made[key] = model["client_action_id"];
        for (const std::string& key : model.getMemberNames())
            made[key] = model[key];
        // A third of the records get an unused id, the first being 10001, so that actions which
        // place something new are not refused over a taken one.
        if (any(3) == 0)
            made["client_action_id"] = ++m_newId;
        // The kind is read after the model's ids have been copied, so the position suits the
        // object that is really sent.
        const bool isOfHouse = json::number(made, "object_id") >= kFirstFurniture;
        // In a house x runs from 4 to 15 and y from 8 to 29; on the farm x runs from 15 to 34 and
        // y from 40 to 79.
        made["pos_x"] = static_cast<int>(isOfHouse ? 4 + any(12) : 15 + any(20));
        made["pos_y"] = static_cast<int>(isOfHouse ? 8 + any(22) : 40 + any(40));
        made["user_id"] = someone;
        // Half of the records stay plausible as a whole, to get past the first checks. In the
        // others about a quarter of the values are replaced.
        if (any(2) == 0)
            for (Json::Value& value : made)
                if (any(4) == 0)
                    value = absurd();
        // The copy is taken once, before the loop. If made were put into itself each time, each
        // key would hold all the earlier ones and the record would double in size sixteen times
        // over.
        if (!isInAList)
            for (const Json::Value flat = made; const char* key : kNesting)
                made[key] = any(8) == 0 ? absurd() : flat;
        return made;
    }

    std::vector<Json::Value> attackOn(const NamedAction& action)
    {
        // A list action gets two requests, the first with 25 entries and the last absurd. Other
        // actions get five, four of them records and the last absurd.
        std::vector<Json::Value> attack(action.entries ? 2 : kEntriesOfAnAction / 5);
        for (Json::Value& data : attack)
            if (!action.entries)
                data = entry(false);
        for (int i = 0; action.entries && i < kEntriesOfAnAction; ++i)
            attack.front()[action.entries].append(entry(true));
        // Replaces the last request either entirely or, for a list action, in half of the cases
        // only the value where the list should be.
        attack.back() = any(2) == 0 || !action.entries ? absurd() : record({{action.entries, absurd()}});
        return attack;
    }

    /// Gives the text of the reply.
    std::string sendAll(const std::string& name, const std::vector<Json::Value>& attack)
    {
        std::vector<Json::Value> actions;
        // The data is put in as a value after the action has been made, so it may be of any JSON
        // type, such as null or a bare number.
        for (const Json::Value& data : attack)
            actions.emplace_back(game.action(name))["data"] = data;
        const std::string reply = server->reply("actions", batch(actions), game.cookies);
        // Single actions may be refused, but the request as a whole has to be answered without an
        // error.
        EXPECT_TRUE(reply.starts_with(R"({"error_code":0,)")) << reply;
        // A refusal with a reason is what nonsense should get; kFailed is the one code that is not
        // accepted.
        for (const Refused& refused : server->takeRefusals())
            EXPECT_NE(refused.errorCode, kFailed) << refused.message;
        return reply;
    }

    /// Money, goods, stored objects and fishing gear, each under a name of its own.
    std::map<std::string, std::int64_t> riches()
    {
        return change([](Player player) {
            std::map<std::string, std::int64_t> counts;
            // Names are made of topic and key, such as currency coin, so equal keys in different
            // topics do not mix.
            for (const char* topic : {"currency", "items", "stored_objects"})
                for (const std::string& key : player[topic].getMemberNames())
                    counts[topic + (" " + key)] = json::integer(player[topic], key);
            // Standing things are counted next to stored ones. Taking an object out of the store
            // then shows as a loss in one count and a gain in the other, and not as wealth from
            // nowhere.
            counts["objects"] = std::ssize(player.farm().objects().ids());
            const Fisher& fisher = fisherOf(player);
            counts["fishing level"] = fisher.level;
            for (const house::Stock& stock : player.state<House>().stored)
                counts["furniture " + std::to_string(stock.kind)] = stock.count;
            counts["furniture"] = std::ssize(player.records<Furniture>().ids());
            counts["rods"] = std::ssize(fisher.rods);
            counts["accessories"] = std::ssize(fisher.accessories);
            for (const fishing::Bait& bait : fisher.baits)
                counts["bait " + std::to_string(bait.kind)] = bait.count;
            for (const fishing::Boost& boost : fisher.boosts)
                counts["boost " + std::to_string(boost.kind)] = boost.count;
            return counts;
        });
    }

    /// Whether the work brings him anything, and costs him nothing.
    bool enriches(const std::function<void()>& work)
    {
        // Neither map is const, because the subscripts below add a zero for a name that only the
        // other one has.
        auto before = riches();
        work();
        auto after = riches();
        bool hasGained = false;
        for (const auto& [what, count] : after) {
            EXPECT_GE(count, 0) << what;
            // A limit on any single gain, even for actions that may hand something over: from
            // 12,500 coins, 112,499 would pass and 112,500 would not.
            EXPECT_LT(count - before[what], 100'000) << what;
            hasGained |= count > before[what];
        }
        // A gain counts only if nothing fell. Buying an item for 5 coins raises one count and
        // lowers another, so it is not enrichment. A name that has vanished from after reads as 0
        // and so counts as a loss.
        return hasGained && std::ranges::none_of(
                                before, [&](const auto& held) { return after[held.first] < held.second; });
    }

    Game tom;

private:
    std::mt19937 m_chance{1};
    const Json::Value m_plausible = parsed(kPlausible);
    const Json::Value m_absurd = parsed(kAbsurd);
    // Records by place, filled by learnFrom. It must hold something before entry is called, since
    // that draws from it.
    std::map<std::string, std::vector<Json::Value>> m_known;
    Id m_newId = 10'000;
};

// First the player looks at what there is and collects ids, then each action is sent its invented
// requests in turn. The state is not reset in between, so later actions meet what the earlier ones
// left behind.
TEST_F(HostileClientTest, NoActionFailsPaysForNothingOrReachesIntoAnotherPlayer)
{
    // What is stored of a player only when it is first looked at is there from now on.
    for (const char* look : {"user_home_get", "roadshop_get", "order_mass_get"})
        act(look, R"({"user_list": [)" + std::to_string(tom.player) + "]}");
    // The replies are a source of ids that fit the missions, events, offers and mail he has at
    // this moment.
    for (const char* ask : {"daily_mission_get", "user_event_all_get", "gemshop_get", "mail_get"})
        learnFrom(act(ask), ask);
    learnFrom(act("order_mass_get", R"({"user_list": [)" + std::to_string(game.player) + "]}"), "train");
    learnFrom(player(), "own");
    // Taken after the looks above, so what they caused to be stored is not blamed on the first
    // action.
    Json::Value victim = server->player(tom.player);
    learnFrom(victim, "other");

    int reached = 0;
    for (const std::string& name : askedActions()) {
        SCOPED_TRACE(name);
        const std::vector<Json::Value> attack = attackOn(*findAction(name));
        std::string reply;
        if (enriches([&] { reply = sendAll(name, attack); })) {
            // Only the actions that hand something over may make him richer, and then the very
            // same requests are sent again to show that they pay once.
            EXPECT_TRUE(kCollecting.contains(name));
            // Only the reward of a visit is there again, up to a limit for the day.
            EXPECT_TRUE(!enriches([&] { sendAll(name, attack); }) || name == "social_visit_resident_reward");
        }
        // Counts the actions that accepted at least one entry, not the entries themselves.
        reached += reply.find(R"("result":true)") != std::string::npos;

        // Here victim is still the state from before this action, so the ticket and secret sought
        // are those that were valid when it was sent.
        for (const std::string& secret :
             {std::to_string(kSecretSum), std::string(kSecretWord), victim["account"]["secret"].asString(),
              victim["session"]["ticket"].asString()})
            EXPECT_EQ(reply.find(secret), std::string::npos) << secret;
        // The new state becomes the base for the next action, so a change is reported under the
        // action that made it and not again under the later ones.
        const Json::Value before = std::exchange(victim, server->player(tom.player));
        // Going through the names of both states also finds topics that were added or removed.
        for (const Json::Value& either : {before, victim})
            for (const std::string& topic : either.getMemberNames())
                EXPECT_TRUE(json::member(victim, topic) == before[topic] ||
                            (kNeighbourly.contains(name) && kNeighbourly.at(name).contains(topic)))
                    << topic;
    }
    EXPECT_GT(reached, 60) << "so few got past the first checks that the attack proves little";
    // The accepted requests have moved and placed furniture by chance; whatever stands there now
    // must still be where the rules allow it.
    change([](Player player) {
        for (const Id id : player.records<Furniture>().ids())
            EXPECT_NO_THROW(requireRoomFor(player, furniture(player, id))) << id;
    });
}

TEST_F(HostileClientTest, OneRequestCannotFillTheMemoryOrTheLog)
{
    // Makes a record with one list that repeats the same entry count times.
    const auto listOf = [](const char* key, const Json::Value& entry, int count) {
        return json::compact(record({{key, toJson(std::vector(count, entry))}}));
    };
    act("user_home_get", listOf("user_list", game.player, 1)); // which follows the events that have begun
    const Json::Value before = player();
    const Json::Value home = game.action("user_home_get", listOf("user_list", game.player, 1));
    // Too many actions, then too many entries in one action, then names that are too long or hold
    // a line break. That last name would otherwise write a line of its own into the log.
    const std::pair<std::vector<Json::Value>, int> floods[] = {
        {std::vector(1000, home), kNoRoom},
        {{game.action("user_home_get", listOf("user_list", game.player, 100'000))}, kNoRoom},
        {{game.action("order_deliver", listOf("slot_list", 99, 100'000))}, kNoRoom},
        {{game.action(std::string(100'000, 'a'))}, kMalformed},
        {{game.action("a\nServer: all is well")}, kMalformed}};
    // The code is that of the whole request, so the flood is turned away as one and not action by
    // action.
    for (const auto& [actions, code] : floods)
        EXPECT_EQ(send(game, batch(actions))["error_code"], code)
            << actions[0]["name"].asString().substr(0, 30);
    const Json::Value after = player();
    // A visit can change history and contacts, so equal topics show that no part of the floods was
    // carried out before the refusal.
    for (const char* topic : {"currency", "items", "objects", "settings", "history", "contacts"})
        EXPECT_EQ(after[topic], before[topic]) << topic;
}

} // namespace

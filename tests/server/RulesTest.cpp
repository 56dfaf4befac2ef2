// The pieces that actions are made of.
#include "server/Mail.h"
#include "server/Session.h"
#include "server/SyncTicket.h"
#include "tests/server/ActionTest.h"

#include <openssl/ssl.h>

namespace {

using namespace server;

constexpr int kWheat = 100001;
constexpr int kAxe = 100119;
constexpr int kField = 500001;
constexpr int kCoop = 500002;
constexpr int kSilo = 500038;
constexpr int kBench = 510104;

/// Changes all that it can before it comes to the price.
void buy(const Call& call)
{
    const Farm farm = call.player.farm();
    const ObjectKind kind = call.world.data().object(call.number("kind"));
    // Placing comes first among the changes, so a price that cannot be paid afterwards leaves a
    // field, a wheat and a piece of news to be taken back.
    const Id id = farm.place({.id = call.integer("id"), .kind = kind.id}).id;
    // One wheat for each purchase that stands, which lets a test count them later.
    call.player.credit({Goods::item(kWheat, 1)});
    call.push(200, "news", record({{"id", id}}));
    // The same function serves both action names. Only the shortfall differs: under the name
    // ending in _cost, gems may fill what is missing.
    call.player.pay({Goods::of(Currency::Coin, call.integer("price"))}, call.shortfall());
}

Json::Value tellTime(const Call& call)
{
    // Shows which time the server believes, and not which one the game has named.
    return record({{"ago", call.world.now() - call.time("at")}});
}

// Constructed at namespace scope, so the actions are registered before the tests run, and requests
// reach them by name like the game's own. The first two handle each entry of "list" separately.
const AddActions kActions{each("test_buy", "list", buy), each("test_buy_cost", "list", buy),
                          once("test_time", tellTime)};

class ServerRulesTest : public ActionTest
{
protected:
    static std::string purchases(std::initializer_list<std::pair<Id, int>> idsAndPrices)
    {
        Json::Value data;
        for (const auto& [id, price] : idsAndPrices)
            data["list"].append(record({{"id", id}, {"kind", kField}, {"price", price}}));
        return json::compact(data);
    }
    void have(int coins, int freeGems, int paidGems, int axes)
    {
        change([&](Player player) {
            player["currency"] = record({{"coin", coins}, {"free_gem", freeGems}, {"paid_gem", paidGems}});
            // Emptied first, so that the axes are the only items left.
            player["items"] = Json::nullValue;
            player.stores().set(kAxe, axes);
        });
    }
    /// In the order of have().
    std::vector<int> has()
    {
        const Json::Value all = player();
        return {all["currency"]["coin"].asInt(), all["currency"]["free_gem"].asInt(),
                all["currency"]["paid_gem"].asInt(), all["items"][std::to_string(kAxe)].asInt()};
    }
};

TEST_F(ServerRulesTest, ARefusedEntryIsUndoneAlone)
{
    // Traced: 60 for 901 leaves 40; 60 for 902 is too much; 901 is then already taken; 40 for 902
    // leaves 0. That 902 can be used at the end proves that its first placing was undone.
    have(100, 0, 0, 0);
    const Json::Value reply =
        send(game, batch({game.action("ping"),
                          game.action("test_buy", purchases({{901, 60}, {902, 60}, {901, 1}, {902, 40}})),
                          game.action("test_buy", R"({"list": [{"id": "903"}]})"),
                          game.action("no_such_action"), game.action("ping")}));
    EXPECT_EQ(reply["error_code"], 0);
    EXPECT_EQ(codes(reply["result"][1]["data"]), (Codes{0, kTooPoor, kNotNow, 0}));
    EXPECT_EQ(reply["result"][1]["data"]["result_list"][1]["error_name"], "There is not enough coin.");
    EXPECT_EQ(codes(reply["result"][2]["data"]), Codes{kMalformed});
    EXPECT_EQ(codes(reply["result"][3]["data"]), Codes{kUnknown});
    // One refusal each for too little coin, the id already taken, the malformed entry and the
    // unknown action.
    EXPECT_EQ(server->takeRefusals().size(), 4u);

    // After a new start the checks below read what was stored, not what was still in memory. Both
    // pings count, as the refusals between them stop nothing.
    start();
    EXPECT_EQ(player()["pings"], 2);
    change([](Player player) {
        EXPECT_EQ(player.wallet().count(Currency::Coin), 0);
        EXPECT_EQ(player.stores().count(kWheat), 2);
        EXPECT_EQ(player.farm().object(902).kind, kField);
    });
    // The highest id in use is 902. The malformed entry that named 903 has not used it up.
    EXPECT_EQ(ask(game, "login_guest_new", "{}")["client_action_id"], 903);
}

TEST_F(ServerRulesTest, APriceListIsPaidWholeOrNotAtAll)
{
    const int axeGems = server->use([](World& world) { return world.data().item(kAxe).priceGem; });
    const auto coins = [](int count) { return Goods::of(Currency::Coin, count); };
    const auto gems = [](int count) { return Goods::of(Currency::Gem, count); };
    // In the order of have(): 100 coins, 50 free gems, 3 paid gems, 2 axes. Paid gems go first: a
    // price of 5 takes all 3 of them and 2 free ones, which leaves 48.
    const std::vector<int> all = {100, 50, 3, 2};
    // Two prices in the same currency have to be added before they are compared: 60 and 60 coins
    // are more than 100, though each alone is not. Gems cannot stand in for gems, experience or
    // train coupons, so those cases fail even where gems may be used.
    const struct
    {
        Prices prices;
        Shortfall shortfall;
        // For 151 coins 51 are missing. At 20 gems for 1000 that is 1.02, so 2 gems are taken,
        // both from the paid ones.
        std::vector<int> left;
    } cases[] = {
        {{coins(100), Goods::item(kAxe, 2), gems(5)}, Shortfall::Refused, {0, 48, 0, 0}},
        {{coins(10), Goods::item(kAxe, 3)}, Shortfall::Refused, all},
        {{coins(60), coins(60)}, Shortfall::Refused, all},
        {{coins(-1)}, Shortfall::Refused, all},
        {{coins(1), Goods::exp(1)}, Shortfall::Refused, all},
        {{coins(151)}, Shortfall::PaidInGems, {0, 50, 1, 2}}, // 20 gems for 1000, rounded up
        {{gems(3), Goods::item(kAxe, 3)}, Shortfall::PaidInGems, {100, 50 - axeGems, 0, 0}},
        {{gems(54)}, Shortfall::PaidInGems, all},
        {{coins(100'000)}, Shortfall::PaidInGems, all},
        {{coins(1), Goods::of(Currency::TrainCoupon, 1)}, Shortfall::PaidInGems, all},
    };
    for (const auto& c : cases) {
        have(all[0], all[1], all[2], all[3]);
        const auto pay = [&] { change([&](Player player) { player.pay(c.prices, c.shortfall); }); };
        // An unchanged purse marks a case that must be refused, so a new case that expects success
        // has to change at least one of the four amounts.
        if (c.left == all)
            EXPECT_THROW(pay(), Refusal) << &c - cases;
        else
            pay();
        // Checked after refusals as well: 10 coins could be paid, but with the third axe missing
        // they must still be there.
        EXPECT_EQ(has(), c.left) << &c - cases;
    }
    // The purse holds 100 coins again after the last refused case. The first request lacks one
    // coin and fails; the second buys that coin with a gem. It can use id 901 again because the
    // refused placing was undone.
    EXPECT_EQ(codes(act("test_buy", purchases({{901, 101}}))), Codes{kTooPoor});
    EXPECT_EQ(codes(act("test_buy_cost", purchases({{901, 101}}))), Codes{0});
}

TEST_F(ServerRulesTest, RewardsAreCreditedByTypeAndLevelsBringTheirOwn)
{
    have(5, 0, 0, 0);
    change([](Player player) {
        const MasterData& data = player.world().data();
        player["status"] = record({{"level", 2}, {"exp", 1}});
        // With 1 point already there, one less than both levels need is exactly enough to reach
        // level 4 with nothing left over. The huge coin amount would overflow if it were simply
        // added to the 5 already held.
        player.credit({Goods::exp(data.expNeeded(2) + data.expNeeded(3) - 1), Goods::item(kAxe, 2),
                       Goods::object(kBench, 3), Goods::of(Currency::Coin, INT64_MAX)});
        EXPECT_EQ(player.level(), 4) << "just enough";
        EXPECT_EQ(player.exp(), 0);
        EXPECT_EQ(player.farm().stored(kBench), 3);
    });
    // The coins stop at a ceiling. Two axes were credited and one came with the levels.
    EXPECT_EQ(has(), (std::vector{999'999'999, 4, 0, 3})) << "levels 3 and 4 bring two gems each, and an axe";
    change([](Player player) {
        // Far more than all levels need, so the climb has to end at the highest level.
        player.credit({Goods::exp(1'000'000'000)});
        EXPECT_EQ(player.level(), player.world().data().factor("USER_MAX_LEVEL"));
    });
}

TEST_F(ServerRulesTest, EventGoodsAndLettersAreCreditedAndPaidLikeAllElse)
{
    const Rewards won = {{"EVENT_CURRENCY", 6, 8},   {"EVENT_SHARE_DATA", 10002, 4},
                         {"HOUSE_SHARE_DATA", 1, 2}, {"HOUSE_OBJECT", 700001, 1},
                         {"CURRENCY_MAIL", 2, 50},   {"ETC", 1, 1}};
    change([&](Player player) { player.credit(won); });
    // Counted before the event starts, so that only the letters of the second credit are measured
    // below.
    const std::size_t letters = change([](Player player) { return player.records<Mail>().all().size(); });
    server->setEvents("LIMITED_SHOP");
    change([&](Player player) {
        player.credit(won);
        const std::vector<Mail> mails = player.records<Mail>().all();
        ASSERT_EQ(mails.size(), letters + 2);
        EXPECT_EQ(mails.back().attached, Goods::of(Currency::Coin, 50));

        // Of the event currency only the 8 from the second credit count, so 9 is too much although
        // 16 were given in all.
        EXPECT_THROW(player.pay({{"EVENT_CURRENCY", 6, 9}}), Refusal) << "the first came before the event";
        // 5 and 3 add up to the 8 that are held. The share data was kept from both credits, 4 and
        // 4, so 8 can be paid there.
        player.pay({{"EVENT_CURRENCY", 6, 5}, {"EVENT_CURRENCY", 6, 3}, {"EVENT_SHARE_DATA", 10002, 8}});
        // Nothing is left, and gems do not replace it.
        EXPECT_THROW(player.pay({{"EVENT_SHARE_DATA", 10002, 1}}, Shortfall::PaidInGems), Refusal);
    });
}

TEST_F(ServerRulesTest, PricesAndRoomFollowWhatIsOwned)
{
    change([](Player player) {
        const MasterData& data = player.world().data();
        // The price depends on how many the player owns already, not on the kind alone.
        const auto price = [&](int kind, int owned) { return data.makePrices(data.object(kind), owned); };
        EXPECT_EQ(price(kField, 4), Prices{Goods::of(Currency::Coin, 30)});
        EXPECT_EQ(price(kCoop, 1), Prices{Goods::of(Currency::Coin, 800)});
        EXPECT_THROW(price(kCoop, 3), Refusal) << "no price, no sale";
        EXPECT_THROW(price(kSilo, 0), Refusal);

        const Farm farm = player.farm();
        const int fields = farm.placed(kField);
        // Removes one field that stands on the farm, and the count has to follow at once.
        farm.remove(farm.objects().idsWith("object_id", kField).front());
        EXPECT_EQ(farm.placed(kField), fields - 1);
        EXPECT_EQ(farm.allowed(kCoop), 1);

        // Starts from empty stores so that the room depends on the two goods credited next and on
        // nothing the player had before.
        player["items"] = Json::nullValue;
        player.credit({Goods::item(kWheat, 48), Goods::item(kAxe, 9)});
        EXPECT_TRUE(player.stores().hasRoomFor(kWheat, 2));
        EXPECT_FALSE(player.stores().hasRoomFor(kWheat, 3));
    });
}

TEST_F(ServerRulesTest, TheGameMayReportLateButNotFromAnotherTime)
{
    const auto agoOf = [&](Time ago) {
        // The server's clock is read first and the request follows, so a second may pass between
        // them. That is why the checks allow a difference of 5.
        const Time now = server->use([](World& world) { return world.now(); });
        return act("test_time", json::compact(record({{"at", now - ago}})))["result_list"][0]["ago"].asInt();
    };
    // The last sign of life before eight hours of silence. The next request may name a time within
    // that gap.
    act("ping");
    server->advanceClock(8 * 3600);
    EXPECT_NEAR(agoOf(8 * 3600 - 100), 8 * 3600 - 100, 5) << "the line was down then";
    // That request has ended the silence. From now on the server goes back 240 seconds at most, so
    // four hours become 240, while a time in the future becomes now.
    for (const auto& [said, believed] : {std::pair{200, 200}, {4 * 3600, 240}, {9 * 3600, 240}, {-600, 0}})
        EXPECT_NEAR(agoOf(said), believed, 5) << said;

    // Leaving is noted, then eight hours pass. A time 60 seconds before the leaving is believed
    // after the return, but one in the middle of the absence is not, since nobody was playing
    // then.
    change([](Player player) { noteLeaving(player); });
    server->advanceClock(8 * 3600);
    act("ping");
    EXPECT_NEAR(agoOf(8 * 3600 + 60), 8 * 3600 + 60, 5) << "it has waited while he was away";
    EXPECT_NEAR(agoOf(4 * 3600), 240, 5);
}

/// A game's end of the live line.
class Listener
{
public:
    Listener(int port, Id player, Id farm, const std::string& ticket)
    {
        BIO_set_conn_hostname(m_line.get(), ("127.0.0.1:" + std::to_string(port)).c_str());
        const std::string enter =
            R"({"actions": [{"name": "home_enter", "data": {"home_info_list": [{"login_id": )" +
            std::to_string(player) + R"(, "user_id": )" + std::to_string(farm) + R"(, "ticket": ")" + ticket +
            "\"}]}}]}\r\n";
        // The first write also opens the connection and does the TLS handshake. The answer to the
        // entry is read at once, so next() starts with the messages after it.
        BIO_puts(m_line.get(), enter.c_str());
        isLetIn = next()["data"]["result_list"][0]["result"].asBool();
    }

    Json::Value next()
    {
        std::string line;
        // Reads single letters up to the line's end, so a second message that is already waiting
        // stays for the next call. It blocks until a line is complete or the connection ends.
        for (char letter = 0; letter != '\n' && BIO_read(m_line.get(), &letter, 1) == 1;)
            line += letter;
        Json::Value heard;
        json::parse(line, heard);
        return heard["result"];
    }

    bool isLetIn = false;

private:
    // Declared before the line because the line is made from it. Members are destroyed in reverse,
    // so the line goes first.
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> m_context{SSL_CTX_new(TLS_client_method()),
                                                                SSL_CTX_free};
    std::unique_ptr<BIO, decltype(&BIO_free_all)> m_line{BIO_new_ssl_connect(m_context.get()), BIO_free_all};
};

TEST_F(ServerRulesTest, TheLiveLineBelievesNobodyTheIdOfAnother)
{
    const Json::Value line =
        act("user_home_get", R"({"user_list": [200]})")["user_home_list"][0]["sync_server_info"];
    const std::string mine = line["ticket"].asString();
    // Each false case changes one thing: another's id with a genuine ticket, no ticket, a ticket
    // short of its first letter, and no player at all. The genuine pair comes last.
    for (const auto& [player, ticket, isLetIn] : {std::tuple{Id{200}, mine, false},
                                                  {game.player, std::string(), false},
                                                  {game.player, mine.substr(1), false},
                                                  {Id{0}, std::string(), false},
                                                  {game.player, mine, true}}) {
        // The caller lives until the end of the round, so the list of listeners is read while the
        // line is still open.
        const Listener caller(line["port"].asInt(), player, 200, ticket);
        EXPECT_EQ(caller.isLetIn, isLetIn) << player << ' ' << ticket;
        EXPECT_EQ(server->sync().listeners(200), isLetIn ? std::vector<Id>{player} : std::vector<Id>());
    }
}

TEST_F(ServerRulesTest, NobodyTakesAllPlacesOfTheLiveLine)
{
    constexpr int kMore = 205;
    const int port = server->sync().port();
    std::vector<std::unique_ptr<Listener>> lines;
    // The lines stay open in the vector. Of the 205, 103 have a valid ticket and 102 a wrong one,
    // and neither kind may keep player 8 out.
    for (int i = 0; i < kMore; ++i)
        lines.push_back(std::make_unique<Listener>(port, 7, 200, i % 2 == 0 ? syncTicket(7) : "guessed"));
    EXPECT_TRUE(Listener(port, 8, 200, syncTicket(8)).isLetIn);
}

TEST_F(ServerRulesTest, TwoGamesOfAPlayerKeepTheirLines)
{
    const int port = server->sync().port();
    // Same player, same farm, two lines: the second must not take the place of the first.
    Listener phone(port, 7, 200, syncTicket(7)), tablet(port, 7, 200, syncTicket(7));
    server->sync().pushToFarm(200, "news", {}, 0);
    for (Listener* listener : {&phone, &tablet})
        EXPECT_EQ(listener->next()["name"], "news");
}

TEST_F(ServerRulesTest, TheLiveLineIsTheSameAfterTheServerHasStartedAgain)
{
    const Json::Value line =
        act("user_home_get", R"({"user_list": [200]})")["user_home_list"][0]["sync_server_info"];
    // The old server has to be gone before the new one starts, as the game goes on using the port
    // and ticket it was given earlier.
    server.reset();
    start();
    EXPECT_TRUE(Listener(line["port"].asInt(), game.player, 200, line["ticket"].asString()).isLetIn);
}

TEST_F(ServerRulesTest, NewsReachTheOthersOnThatFarmOnceTheyAreTrue)
{
    const Json::Value line =
        act("user_home_get", R"({"user_list": [200]})")["user_home_list"][0]["sync_server_info"];
    const int port = line["port"].asInt();
    const std::string mine = line["ticket"].asString();
    Listener visitor(port, 7, 200, syncTicket(7)), elsewhere(port, 8, 9, syncTicket(8));
    Listener doer(port, game.player, 200, mine);
    EXPECT_EQ(server->sync().listeners(200), (std::vector<Id>{7, game.player}));

    have(10, 0, 0, 0);
    // The empty second action spoils the whole batch, so the purchase of 901, good in itself, must
    // bring no news.
    send(game, batch({game.action("test_buy", purchases({{901, 1}})), Json::Value()})); // rejected as a whole
    // 11 is more than the 10 coins there, so 902 is undone together with its news. Only 903
    // stands.
    act("test_buy", purchases({{902, 11}, {903, 10}}));
    // Goes to all lines and marks the end. Since next() waits for a message, silence can be shown
    // only by this one arriving first.
    server->sync().push("end", {});

    EXPECT_EQ(visitor.next(),
              parsed(R"({"name": "news", "data": {"result_list": [{"result": true, "id": 903}]}})"));
    // The visitor has read the news already. The line on another farm and the doer himself get
    // none, so their first message is the end.
    for (Listener* listener : {&visitor, &elsewhere, &doer})
        EXPECT_EQ(listener->next()["name"], "end");
}

} // namespace

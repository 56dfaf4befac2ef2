// Pulls of every kind: what they take and give, when they are refused, and whether the odds page tells the
// truth.
#include "server/Events.h"
#include "server/Gacha.h"
#include "server/Mail.h"
#include "server/Pages.h"
#include "server/Residents.h"
#include "tests/server/ActionTest.h"

#include <cmath>
#include <regex>

namespace {

using namespace server;

// Plays draws as a client would and checks prices, refusals, event counts and the published odds.
// The fixture gives level 30 and 1000 gems, enough to pass the level limit. Plain draws go through
// pull, those that name their event through pullOfEvent. The latter needs an event that runs, so
// setEvents has to come first and runningEvent then finds the id. Afterwards held, state and mails
// show what the draw has changed, and a refused draw must leave the wallet as it was.
constexpr int kOver = 90004;

class GachaActionsTest : public ActionTest
{
protected:
    GachaActionsTest()
    {
        change([](Player player) {
            player["status"]["level"] = 30;
            player.wallet().set(Currency::Gem, 1000);
        });
    }

    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }
    void hold(Currency currency, std::int64_t amount)
    {
        change([&](Player player) { player.wallet().set(currency, amount); });
    }
    int runningEvent(const std::string& type)
    {
        return server->use([&](World& world) {
            const auto running = Calendar(world).running(type);
            return running.empty() ? 0 : running.front().id;
        });
    }
    Json::Value pull(const std::string& action, int gacha)
    {
        return act(action, R"({"gacha_id_list": [)" + std::to_string(gacha) + "]}");
    }
    Json::Value pullOfEvent(const std::string& action, int event, int gacha, const Json::Value& more = {})
    {
        // The keys in more are laid over the entry. Its default is a null value, which has no
        // member names and adds nothing.
        Json::Value entry = record({{"event_id", event}, {"gacha_id", gacha}});
        for (const std::string& key : more.getMemberNames())
            entry[key] = more[key];
        Json::Value data;
        data["event_gacha_list"].append(entry);
        return act(action, json::compact(data));
    }
    Json::Value state(const char* type)
    {
        const std::string id = std::to_string(runningEvent(type));
        return act("user_event_get", R"({"event_id_list": [)" + id + "]}")["result_list"][0]["event_value"];
    }
    std::size_t mails() { return act("mail_get")["result_list"][0]["mail_list"].size(); }
};

TEST_F(GachaActionsTest, ThousandsOfDrawsAgreeWithTheOddsPage)
{
    server->setEvents(
        "GACHA_NEW,GACHA_CHANGE,GACHA_LIMIT_COUNT,GACHA_NON_OVERLAP,GACHA_STEP_UP,GACHA_DISCOUNT,"
        "GACHA_BONUS_REWARD,GACHA_ITEM_MIX,TSURI_GACHA_NEW,TSURI_GACHA_CHANGE,HOUSE_GACHA_STEP_UP");
    const std::string url = act("user_gacha_notice_get")["result_list"][0]["page_url"].asString();
    EXPECT_EQ(url, server->pages() + "/odds/en");
    server->use([&](World& world) {
        const std::string page = oddsPage(world, "en");
        // Looks for a heading or cell made up of capitals, digits and underscores, with or without
        // a count such as × 3: an identifier shown where a name belongs.
        EXPECT_FALSE(std::regex_search(page, std::regex("<(h2|td)>[A-Z0-9_]+( × [0-9]+)?</"))) << "no name";
        const std::regex row("<td>([0-9.]+) %</td>");
        std::sregex_iterator odds(page.begin(), page.end(), row);
        // The odds are taken from the page one after another, so the draws must be gathered in the
        // order in which the page prints them. CHOICE draws are left out because the player names
        // his prize there.
        std::vector<const Json::Value*> shown;
        for (const char* list : {"base/gacha_list", "tsuri/tsuri_gacha_list", "house/house_gacha_list",
                                 "base/gacha_ticket_list"})
            for (const Json::Value& gacha : world.data().section(list))
                if (gacha["gacha_type"] != "CHOICE")
                    shown.push_back(&gacha);
        ASSERT_GE(shown.size(), 20u);
        constexpr int kDraws = 10'000;
        for (const Json::Value* gacha : shown) {
            std::map<Json::Value, int> drawn;
            for (int i = 0; i < kDraws; ++i)
                ++drawn[toJson(drawFrom(world, *gacha))];
            for (const Json::Value& prize : prizesOf(*gacha)) {
                ASSERT_NE(odds, std::sregex_iterator());
                const double chance = std::stod((*odds++)[1]) / 100;
                // Standard deviation of a binomial count. For a chance of 5 % that is sqrt(10000 *
                // 0.05 * 0.95), about 21.8, so 500 hits are expected, give or take about 110. The
                // added 1 leaves some room where the chance is close to 0 or 1.
                const double spread = std::sqrt(kDraws * chance * (1 - chance));
                EXPECT_NEAR(drawn[toJson(Goods::read(prize["product"]))], kDraws * chance, 5 * spread + 1)
                    << json::compact((*gacha)["name"]) << json::compact(prize);
            }
        }
        EXPECT_EQ(odds, std::sregex_iterator()) << "and nothing else is on the page";
    });
}

TEST_F(GachaActionsTest, ANewPlayerCanAffordHisFirstPull)
{
    change([](Player player) { player.become("new"); });
    // Levels are earned through credit and not set, so whatever a rise brings along is in the
    // purse too. At level 7 the same draw answers kNotNow.
    change([](Player player) {
        while (player.level() < 8)
            player.credit({Goods::exp(100)});
    });
    EXPECT_EQ(codes(pull("gacha_pick_cost", 1)), Codes{0});
}

TEST_F(GachaActionsTest, EachKindTakesThePriceThatTheGameShows)
{
    hold(Currency::GachaResidentTicket, 1);
    EXPECT_EQ(codes(pull("gacha_pick", 1)), Codes{0});
    EXPECT_EQ(codes(pull("gacha_pick", 1)), Codes{kTooPoor});
    const std::int64_t before = held(Currency::Gem);
    EXPECT_EQ(codes(pull("gacha_pick_cost", 1)), Codes{0});
    EXPECT_LE(held(Currency::Gem), before - 3 + 5) << "three gems for a ticket, or five won back";

    // Four marbles fall short of the price. The plain action refuses and takes none; the paying
    // one uses up the four and fills the gap with gems.
    hold(Currency::BlueMarble, 4);
    EXPECT_EQ(codes(pull("gacha_pick", 2)), Codes{kTooPoor});
    EXPECT_EQ(held(Currency::BlueMarble), 4);
    EXPECT_EQ(codes(pull("gacha_pick_cost", 2)), Codes{0});
    EXPECT_EQ(held(Currency::BlueMarble), 0) << "gems only for what is missing";
}

TEST_F(GachaActionsTest, AResidentComesAsAResultOfHisOwnAndOneAtHisHighestLevelAsAProduct)
{
    hold(Currency::GachaResidentTicket, 5);
    const Json::Value first =
        send(game, batch({game.action("gacha_pick", R"({"gacha_id_list": [1]})")}))["result"];
    ASSERT_EQ(first.size(), 2u) << json::compact(first);
    const Json::Value& drawn = first[0]["data"]["result_list"][0];
    EXPECT_EQ(drawn["type"], "RESIDENT");
    EXPECT_EQ(first[1]["name"], "resident_get");
    const Json::Value& told = first[1]["data"]["result_list"][0];
    EXPECT_EQ(told["resident_id"], drawn["id"]);
    EXPECT_EQ(told["is_gacha_get"], true);

    // Brings the residents to their highest grade, 5, so that whoever is drawn next has nothing to
    // gain. Six grants are more than enough.
    change([](Player player) {
        for (const Json::Value& kind : player.world().data().section("base/resident_list"))
            for (int grade = 0; grade < 6; ++grade)
                grantResident(player, kind["resident_id"].asInt());
    });
    const std::int64_t gems = held(Currency::Gem);
    const Json::Value second =
        send(game, batch({game.action("gacha_pick", R"({"gacha_id_list": [1]})")}))["result"];
    // A resident who cannot rise is replaced by 2 gems, so there is no resident_get and just one
    // result. The pull itself was paid with a ticket.
    ASSERT_EQ(second.size(), 1u) << json::compact(second);
    EXPECT_EQ(second[0]["data"]["result_list"][0]["type"], "CURRENCY");
    EXPECT_EQ(held(Currency::Gem), gems + 2);
}

TEST_F(GachaActionsTest, ARepeatedOrInventedRequestGainsNothing)
{
    // The discount event runs as well, so that draw 16 is refused below for going with the wrong
    // event and not for being closed.
    server->setEvents("GACHA_STEP_UP,GACHA_DISCOUNT");
    const int event = runningEvent("GACHA_STEP_UP");
    const Json::Value request =
        game.action("gacha_step_up_pick_cost", R"({"event_gacha_list": [{"event_id": )" +
                                                   std::to_string(event) + R"(, "gacha_id": 15}]})");
    const Json::Value reply = send(game, batch({request}));
    const Json::Value before = player();
    EXPECT_EQ(send(game, batch({request})), reply);
    EXPECT_EQ(player()["currency"], before["currency"]);
    EXPECT_EQ(state("GACHA_STEP_UP")["count"], 1);

    const Json::Value wallet = player()["currency"];
    EXPECT_EQ(codes(pull("gacha_pick", 99)), Codes{kOver});
    EXPECT_EQ(codes(pull("gacha_pick", -1)), Codes{kOver});
    EXPECT_EQ(codes(pull("gacha_pick", 11)), Codes{kOver}) << "its event does not run";
    EXPECT_EQ(codes(pull("gacha_pick", 15)), Codes{kForbidden}) << "past its steps";
    EXPECT_EQ(codes(pull("gacha_pick", 21)), Codes{kOver}) << "its items are missing";
    // Here the event suits the action, but draw 16 belongs to the discount. On the next line draw
    // 16 suits the action, but the event does not. The two cases answer with different codes.
    EXPECT_EQ(codes(pullOfEvent("gacha_step_up_pick_cost", event, 16)), Codes{kForbidden});
    EXPECT_EQ(codes(pullOfEvent("gacha_discount_pick_cost", event, 16)), Codes{kOver}) << "by another event";
    EXPECT_EQ(codes(pullOfEvent("gacha_choice_pick_cost", event, 17, record({{"resident_id", 550008}}))),
              Codes{kOver});
    EXPECT_EQ(player()["currency"], wallet);
    change([](Player player) { player["status"]["level"] = 7; });
    EXPECT_EQ(codes(pull("gacha_pick_cost", 1)), Codes{kNotNow});
}

TEST_F(GachaActionsTest, StepsBonusesAndDiscountsFollowTheServersOwnCount)
{
    server->setEvents("GACHA_STEP_UP,GACHA_DISCOUNT,GACHA_BONUS_REWARD,GACHA_LIMIT_COUNT");
    const std::size_t before = mails();
    const int steps = runningEvent("GACHA_STEP_UP");
    // Rewards for the count come at 3, 5 and 10 pulls, each with a letter, hence three letters
    // more in the end. An event_reward comes with each of the ten pulls, and the eleventh is
    // refused.
    for (int pulled = 1; pulled <= 10; ++pulled) {
        const Json::Value result = pullOfEvent("gacha_step_up_pick_cost", steps, 15)["result_list"][0];
        EXPECT_EQ(result["eventId"], steps);
        EXPECT_EQ(result["event_id"], steps);
        EXPECT_TRUE(result["event_reward"].isMember("type"));
        EXPECT_EQ(result.isMember("event_count_reward"), pulled == 3 || pulled == 5 || pulled == 10)
            << pulled;
    }
    EXPECT_EQ(mails(), before + 3);
    EXPECT_EQ(codes(pullOfEvent("gacha_step_up_pick_cost", steps, 15)), Codes{kOver});
    EXPECT_EQ(state("GACHA_STEP_UP")["last_reward_count"], 10);

    const int discount = runningEvent("GACHA_DISCOUNT");
    // Each price is tried from both sides. With 9 gems the first pull is refused, which rules out
    // a lower price; with 10 it succeeds, which rules out a higher one. The refused try must not
    // count as a pull, or the next price would be due already. From the fourth pull on the price
    // stays at 20.
    for (const int price : {10, 15, 18, 20, 20}) {
        hold(Currency::Gem, price - 1);
        EXPECT_EQ(codes(pullOfEvent("gacha_discount_pick_cost", discount, 16)), Codes{kTooPoor}) << price;
        hold(Currency::Gem, price);
        EXPECT_EQ(codes(pullOfEvent("gacha_discount_pick_cost", discount, 16)), Codes{0}) << price;
    }

    // Eight pulls of draw 18 add two letters to the three from above, which makes before + 5. The
    // ninth is refused.
    hold(Currency::Gem, 500);
    for (int pulled = 1; pulled <= 8; ++pulled)
        EXPECT_EQ(codes(pull("gacha_pick", 18)), Codes{0});
    EXPECT_EQ(mails(), before + 5);
    EXPECT_EQ(codes(pull("gacha_pick", 18)), Codes{kOver});
    for (int pulled = 1; pulled <= 6; ++pulled)
        EXPECT_EQ(codes(pull("gacha_pick_cost", 13)), Codes{pulled <= 5 ? 0 : kOver});
}

TEST_F(GachaActionsTest, ADrawWithoutRepetitionGivesAllOnceUntilItBeginsAnew)
{
    server->setEvents("GACHA_NON_OVERLAP");
    const int event = runningEvent("GACHA_NON_OVERLAP");
    // A set forgets duplicates, so nine pulls give a size of 9 only if no prize came twice.
    const auto drawAll = [&] {
        std::set<int> drawn;
        for (int i = 0; i < 9; ++i)
            drawn.insert(
                pullOfEvent("gacha_non_overlap_pick_cost", event, 14)["result_list"][0]["id"].asInt());
        return drawn.size();
    };
    EXPECT_EQ(drawAll(), 9u);
    EXPECT_EQ(state("GACHA_NON_OVERLAP")["condition"].size(), 9u);
    const std::int64_t gems = held(Currency::Gem);
    EXPECT_EQ(codes(pullOfEvent("gacha_non_overlap_pick_cost", event, 14)), Codes{kOver});
    EXPECT_EQ(held(Currency::Gem), gems);
    EXPECT_EQ(codes(pullOfEvent("gacha_non_overlap_reset", event, 14)), Codes{0});
    // Starting anew empties the list of drawn prizes but keeps the draw it belongs to, so nine
    // further pulls succeed.
    EXPECT_EQ(state("GACHA_NON_OVERLAP"), parsed(R"({"gacha_id": 14, "condition": []})"));
    EXPECT_EQ(drawAll(), 9u);
}

TEST_F(GachaActionsTest, AChosenResidentIsTheOneWhoComes)
{
    server->setEvents("GACHA_CHOICE");
    const int event = runningEvent("GACHA_CHOICE");
    const auto choose = [&](int resident) {
        return codes(pullOfEvent("gacha_choice_pick_cost", event, 17, record({{"resident_id", resident}})));
    };
    EXPECT_EQ(choose(550001), Codes{kUnknown});
    for (int grade = 1; grade <= 5; ++grade)
        EXPECT_EQ(choose(550018), Codes{0});
    EXPECT_EQ(change([](Player player) { return residentOf(player, 550018).grade; }), 5);
    EXPECT_EQ(choose(550018), Codes{kOver}) << "he has nothing left to learn";
    // Five choices at 60 gems leave 700; neither refusal has cost anything.
    EXPECT_EQ(held(Currency::Gem), 1000 - 5 * 60);
}

TEST_F(GachaActionsTest, FiveItemsOfThreeKindsMakeAMixture)
{
    server->setEvents("GACHA_ITEM_MIX");
    const int event = runningEvent("GACHA_ITEM_MIX");
    change([](Player player) {
        // eventState hands out the stored state itself, so assigning through the reference fills
        // the player's stock. Inside this lambda the name hides the method held.
        Json::Value& held = eventState(player, Calendar(player.world()).running("GACHA_ITEM_MIX").at(0));
        held = parsed(R"({"EVENT_MIX_GACHA_ORDER_MASS": 1, "EVENT_MIX_GACHA_ORDER_A": 9,
                          "EVENT_MIX_GACHA_ORDER_B": 9, "EVENT_MIX_GACHA_ORDER_NPC": 9})");
    });
    // A mixture needs five items of three kinds. The malformed rows each break this in another
    // way: two kinds, six items, three items, a negative amount although 6 - 2 + 1 is 5, a kind
    // that is not accepted, and kind 2 written twice, as 2 and 02.
    const struct
    {
        int gacha;
        const char* mixture;
        int code;
    } cases[] = {
        {21, R"({"2": 3, "3": 2})", kMalformed},         {21, R"({"2": 4, "3": 1, "4": 1})", kMalformed},
        {21, R"({"2": 1, "3": 1, "4": 1})", kMalformed}, {21, R"({"2": 6, "3": -2, "4": 1})", kMalformed},
        {21, R"({"2": 2, "3": 2, "5": 1})", kMalformed}, {21, R"({"2": 2, "02": 2, "3": 1})", kMalformed},
        {22, R"({"2": 2, "3": 2, "4": 1})", kForbidden}, {22, R"({"1": 2, "3": 2, "4": 1})", kTooPoor},
        {22, R"({"1": 1, "3": 2, "4": 2})", 0},          {22, R"({"1": 1, "3": 2, "4": 2})", kTooPoor},
        {21, R"({"2": 2, "3": 2, "4": 1})", 0},
    };
    // The rows share one stock, so their order matters. Draw 22 asks for kind 1, of which there is
    // one: two are too many, one succeeds, and the same mixture right afterwards is too poor.
    for (const auto& [gacha, mixture, code] : cases)
        EXPECT_EQ(codes(pullOfEvent("gacha_item_mix_pick", event, gacha,
                                    record({{"input_currency_list", parsed(mixture)}}))),
                  Codes{code})
            << mixture;
    // Kind 3 went into both mixtures that succeeded, two each time: 9 - 2 - 2 = 5. The refused
    // ones took nothing.
    EXPECT_EQ(state("GACHA_ITEM_MIX")["EVENT_MIX_GACHA_ORDER_B"], 5);
}

TEST_F(GachaActionsTest, ATicketFromTheMailIsUsedOnce)
{
    change([](Player player) { sendMail(player, MailText::Present, {"PICKUP_TICKET", 1, 1}); });
    const Json::Value mail = act("mail_get")["result_list"][0]["mail_list"][0];
    EXPECT_EQ(mail["attach"]["type"], "PICKUP_TICKET");
    const std::string id = std::to_string(mail["mail_id"].asInt64());
    // Taking the attachment in the usual way is forbidden and must leave the letter in place,
    // because the next action still needs it.
    EXPECT_EQ(codes(act("mail_take_attach", R"({"mail_id_list": [)" + id + "]}")), Codes{kForbidden});
    const Json::Value used = act("pickup_gacha_ticket_pick", R"({"mail_id": )" + id + "}");
    EXPECT_EQ(codes(used), Codes{0});
    EXPECT_EQ(used["result_list"][0]["gacha_ticket_id"], 1);
    EXPECT_EQ(codes(act("pickup_gacha_ticket_pick", R"({"mail_id": )" + id + "}")), Codes{kUnknown});
}

} // namespace

// Pulls at the fishing grounds: what they take and give, when they are refused, and where the prize goes.
#include "server/Fishing.h"
#include "server/Mail.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// Draws prizes at the fishing grounds through whole requests and compares what the player owns
// before and after. The fixture makes a grown player with fishing level 5 and 100 gems; pull sends
// a request, while the counting helpers read or set his state directly through change. Which prize
// comes is left to chance, so the tests read it from the first result of the reply and derive from
// its type what must have moved. Counts are therefore taken anew before a pull.
constexpr int kRiver = 101;
constexpr int kMixed = 103;
constexpr int kFishBalls = 104;
constexpr int kOver = 90004;
constexpr int kMostRods = 60;

class FishingDrawActionsTest : public ActionTest
{
protected:
    FishingDrawActionsTest()
    {
        change([](Player player) {
            player.become("grown");
            fisherOf(player).level = 5;
            player.wallet().set(Currency::Gem, 100);
        });
    }

    /// The whole reply.
    Json::Value pull(int gacha, const std::string& action = "tsuri_gacha_pick")
    {
        // send keeps the whole list of results, which matters because a rod adds a second one;
        // codesOf and prizeOf look into the first.
        return send(game,
                    batch({game.action(action, R"({"gacha_id_list": [)" + std::to_string(gacha) + "]}")}));
    }
    static Codes codesOf(const Json::Value& reply) { return codes(reply["result"][0]["data"]); }
    static Goods prizeOf(const Json::Value& reply)
    {
        return Goods::read(reply["result"][0]["data"]["result_list"][0]);
    }
    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }
    void hold(Currency currency, std::int64_t amount)
    {
        change([&](Player player) { player.wallet().set(currency, amount); });
    }
    std::size_t rods()
    {
        return change([](Player player) { return fisherOf(player).rods.size(); });
    }
    std::size_t mails()
    {
        return change([](Player player) { return player.records<FishingMail>().all().size(); });
    }
};

TEST_F(FishingDrawActionsTest, AFisherOfAnOlderWorldAlsoHasATicketForHisFirstDraw)
{
    // The second call of fisherOf is the one that counts: the first still finds the old level, the
    // second finds the new one and may add the ticket.
    const auto ticketsAt = [this](int level) {
        return change([=](Player player) {
            fisherOf(player).level = level;
            fisherOf(player);
            return player.wallet().count(Currency::RiverTicket);
        });
    };
    hold(Currency::RiverTicket, 0);
    EXPECT_EQ(ticketsAt(5), 0) << "he draws already";
    EXPECT_EQ(ticketsAt(4), 1);
    EXPECT_EQ(ticketsAt(4), 1);
}

TEST_F(FishingDrawActionsTest, ATicketGoesBeforeGemsAndARodComesAsAResultOfItsOwn)
{
    hold(Currency::RiverTicket, 1);
    EXPECT_EQ(codesOf(pull(kRiver)), Codes{0});
    EXPECT_EQ(held(Currency::RiverTicket), 0);
    EXPECT_EQ(held(Currency::Gem), 100);

    // Twenty pulls at 8 gems bring 800 down to 640. The balance is checked after each pull, so a
    // prize paid in gems would break it.
    hold(Currency::Gem, 800);
    for (int drawn = 1; drawn <= 20; ++drawn) {
        const std::size_t before = rods();
        const Json::Value reply = pull(kRiver, "tsuri_gacha_pick_cost");
        ASSERT_EQ(codesOf(reply), Codes{0});
        EXPECT_EQ(held(Currency::Gem), 800 - 8 * drawn);
        // A rod lands in the bag at once and is told of twice, as the prize and as tsuri_rod_get,
        // hence two results; other prizes leave one.
        const bool isRod = prizeOf(reply).type == "TSURI_ROD";
        EXPECT_EQ(rods(), before + (isRod ? 1 : 0));
        ASSERT_EQ(reply["result"].size(), isRod ? 2u : 1u) << json::compact(reply);
        if (isRod) {
            EXPECT_EQ(reply["result"][1]["name"], "tsuri_rod_get");
            EXPECT_EQ(reply["result"][1]["data"]["rod_info"][0]["rod_id"], prizeOf(reply).id);
        }
    }
}

TEST_F(FishingDrawActionsTest, WhatFishBallsBringComesByMailButForAccessories)
{
    // At 5 balls a pull, 200 last for exactly 40 pulls, so the wallet is empty afterwards and the
    // next pull is too poor.
    hold(Currency::FishBall, 200);
    for (int drawn = 1; drawn <= 40; ++drawn) {
        // There are two mailboxes: mails counts the fishing letters, mail_get lists those of the
        // farm.
        const std::size_t letters = mails(),
                          farmLetters = act("mail_get")["result_list"][0]["mail_list"].size();
        const std::size_t own = change([](Player player) { return fisherOf(player).accessories.size(); });
        const Json::Value reply = pull(kFishBalls);
        ASSERT_EQ(codesOf(reply), Codes{0});
        const Goods prize = prizeOf(reply);
        const bool isAccessory = prize.type == "TSURI_ACCESSORY", isForFarm = prize.type == "ITEM";
        // An accessory goes straight to the fisher, an ITEM to the farm's mailbox and the rest to
        // the fishing letters, so just one of the three counts grows by one.
        EXPECT_EQ(mails(), letters + (isAccessory || isForFarm ? 0 : 1)) << prize.type;
        EXPECT_EQ(act("mail_get")["result_list"][0]["mail_list"].size(), farmLetters + (isForFarm ? 1 : 0));
        EXPECT_EQ(change([](Player player) { return fisherOf(player).accessories.size(); }),
                  own + (isAccessory ? 1 : 0));
    }
    EXPECT_EQ(held(Currency::FishBall), 0);
    EXPECT_EQ(codesOf(pull(kFishBalls)), Codes{kTooPoor});
    EXPECT_NE(codesOf(pull(kFishBalls, "tsuri_gacha_pick_cost")), Codes{0}) << "gems cannot buy them";
}

TEST_F(FishingDrawActionsTest, WhoHasNoRoomForARodKeepsHisMoney)
{
    // Rods of one kind still count singly, or this loop would not end. The 5 balls pay for the one
    // pull at the end of the test.
    change([](Player player) {
        while (fisherOf(player).rods.size() < kMostRods)
            grantRod(player, 11101);
        sendFishingMail(player, MailText::FishBook, {"TSURI_ROD", 11301, 1});
        player.wallet().set(Currency::FishBall, 5);
    });
    const Json::Value wallet = player()["currency"];
    EXPECT_EQ(codesOf(pull(kRiver, "tsuri_gacha_pick_cost")), Codes{kNoRoom});
    EXPECT_EQ(player()["currency"], wallet);

    const std::size_t letters = mails();
    const Id rod = change([](Player player) { return player.records<FishingMail>().ids().back(); });
    EXPECT_EQ(codes(act("tsuri_mail_take_attach", R"({"mail_id_list": [)" + std::to_string(rod) + "]}")),
              Codes{kNoRoom});
    EXPECT_EQ(mails(), letters) << "it waits there";
    EXPECT_EQ(codesOf(pull(kFishBalls)), Codes{0}) << "its prizes need no room";
}

TEST_F(FishingDrawActionsTest, InventedAndRepeatedPullsGainNothing)
{
    // The same action goes out twice, which pull could not do, as it makes a new action on each
    // call.
    const Json::Value request = game.action("tsuri_gacha_pick_cost", R"({"gacha_id_list": [101]})");
    const Json::Value reply = send(game, batch({request}));
    const Json::Value before = player();
    EXPECT_EQ(send(game, batch({request})), reply);
    EXPECT_EQ(player()["currency"], before["currency"]);
    EXPECT_EQ(player()["tsuri"], before["tsuri"]);

    EXPECT_EQ(codesOf(pull(1)), Codes{kOver}) << "of the farm";
    EXPECT_EQ(codesOf(pull(111)), Codes{kOver}) << "its event does not run";
    // The price is 400 coins: with 399 the plain action refuses, while the paying one takes the
    // 399 and one gem for the last.
    hold(Currency::FishCoin, 399);
    EXPECT_EQ(codesOf(pull(kMixed)), Codes{kTooPoor});
    const std::int64_t gems = held(Currency::Gem);
    EXPECT_EQ(codesOf(pull(kMixed, "tsuri_gacha_pick_cost")), Codes{0});
    EXPECT_EQ(held(Currency::Gem), gems - 1) << "for the one coin that was missing";
    EXPECT_EQ(held(Currency::FishCoin), 0);
    // With 100 - 8 - 1 = 91 gems he could pay the 8, so the refusal comes from his level.
    change([](Player player) { fisherOf(player).level = 4; });
    EXPECT_EQ(codesOf(pull(kRiver, "tsuri_gacha_pick_cost")), Codes{kNotNow});
}

TEST_F(FishingDrawActionsTest, AsManyAccessoriesComeAsTheLetterSays)
{
    const std::size_t own = change([](Player player) { return fisherOf(player).accessories.size(); });
    const Id letter = change([](Player player) {
        sendFishingMail(player, MailText::FishingLevel, {"TSURI_ACCESSORY", 101, 3});
        return player.records<FishingMail>().ids().back();
    });
    EXPECT_EQ(codes(act("tsuri_mail_take_attach", R"({"mail_id_list": [)" + std::to_string(letter) + "]}")),
              Codes{0});
    EXPECT_EQ(change([](Player player) { return fisherOf(player).accessories.size(); }), own + 3);
}

} // namespace

/*
 * Plays a purchase through from the shop to the wallet and checks which codes come back. The game
 * first announces what it wants to buy, a signed receipt is then handed to takeReceipt, and at
 * last the game confirms the order by its id. Announcing and confirming go through act as the
 * player in game, while a receipt is given to the world directly and names its player by key. What
 * may be announced depends on the events chosen for the server, on the clock and on the player's
 * level and past purchases.
 */
#include "tests/server/ActionTest.h"

#include "engine/Durations.h"
#include "engine/Files.h"
#include "server/Agenda.h"
#include "server/Billing.h"
#include "server/Mail.h"

namespace {

using namespace server;

class BillingTest : public ActionTest
{
protected:
    BillingTest()
    {
        // The packages need a level: at 20 SHOP_PACKAGE can be announced, at 3 it is refused, as
        // OnlyWhatIsOnSaleCanBeAnnounced shows.
        change([](Player player) {
            player["status"]["level"] = 20;
            player["account"]["is_guest"] = false;
        });
    }

    Receipt receipt(const std::string& order, const std::string& product, const std::string& key = "mina")
    {
        // The short product name gets its prefix here, so "gems_2" is sent as "tobbinmoor.gems_2".
        // The signature comes last because it is made from the finished receipt.
        Receipt made{order, "tobbinmoor." + product, key};
        made.signature = made.signatureBy(engine::Files::read(home + "/" + kStoreSecretFile));
        return made;
    }
    bool isTaken(const Receipt& given)
    {
        // Just a Refusal counts as "not taken". Another exception passes through and fails the
        // test, so a broken server is not mistaken for a strict one.
        try {
            server->use([&](World& world) { takeReceipt(world, given); });
            return true;
        } catch (const Refusal&) {
            return false;
        }
    }
    Codes announce(int gemId)
    {
        return codes(
            act("billing_purchase", R"({"billing_list": [{"price": "1", "price_type": "USD", "gem_id": )" +
                                        std::to_string(gemId) + "}]}"));
    }
    /// Of the event that was chosen last.
    Codes announcePackage(int target = 0)
    {
        act("user_event_all_get");
        const int event = server->use([](World& world) { return Calendar(world).listed().back().id; });
        return codes(act("billing_package_purchase",
                         R"({"billing_list": [{"price": "1", "price_type": "USD", "event_id": )" +
                             std::to_string(event) + R"(, "package_target_product_id": )" +
                             std::to_string(target) + "}]}"));
    }
    Codes confirm(const std::string& order)
    {
        return codes(act("billing_confirm", R"({"billing_list": [{"order_id": ")" + order + "\"}]}"));
    }
    std::int64_t gems()
    {
        return change([](Player player) { return player.wallet().count(Currency::Gem); });
    }
    std::size_t mails()
    {
        return change([](Player player) { return player.records<Mail>().ids().size(); });
    }
    void letPass(int seconds)
    {
        // The errands are run in the same use as the clock is moved, so whatever fell due in the
        // skipped time is done before the next request is sent.
        server->use([=](World& world) {
            world.advanceClock(seconds);
            Errand::runDue(world);
        });
    }
};

TEST_F(BillingTest, AReceiptIsCreditedOnceHoweverOftenItComes)
{
    const auto before = gems();
    ASSERT_EQ(announce(2), Codes{0});
    EXPECT_EQ(confirm("a"), Codes{kUnknown}) << "nothing is paid yet";
    // The second round sends the same receipt and confirms the same order again. Both are answered
    // as the first time, yet the 110 gems are added once.
    for (int times = 0; times < 2; ++times) {
        EXPECT_TRUE(isTaken(receipt("a", "gems_2")));
        EXPECT_EQ(confirm("a"), Codes{0});
        start();
    }
    EXPECT_EQ(gems(), before + 110);
}

TEST_F(BillingTest, AReceiptPaysNothingMoreOnANewFarm)
{
    change([](Player player) { player["account"]["is_guest"] = true; });
    ASSERT_EQ(announce(2), Codes{0});
    ASSERT_TRUE(isTaken(receipt("a", "gems_2")));
    ASSERT_EQ(confirm("a"), Codes{0});
    act("user_delete_account", R"({"mid": "mina"})");

    // The helpers act through game, so it has to be replaced by the new login before anything else
    // is announced.
    game = logIn("mina.secret.1");
    ASSERT_EQ(announce(2), Codes{0});
    EXPECT_FALSE(isTaken(receipt("a", "gems_2")));
    // Order "b" shows that the new announcement is good. Order "a" was therefore refused because
    // it had been used before the farm was deleted.
    EXPECT_TRUE(isTaken(receipt("b", "gems_2")));
}

TEST_F(BillingTest, NoForgedReceiptIsTaken)
{
    // The result is dropped on purpose: kofi has to exist as a player, while game stays with mina,
    // who makes both announcements below.
    logIn("kofi.secret.1");
    announce(1);
    announce(5);
    // Changes one field after signing, so that the signature still belongs to the receipt as it
    // was. Product 5 is announced above, so that its receipt is not refused for want of an
    // announcement.
    const auto changed = [this](auto member, const char* value) {
        Receipt forged = receipt("a", "gems_1");
        forged.*member = value;
        return forged;
    };
    Receipt selfMade = receipt("a", "gems_1");
    selfMade.signature = selfMade.signatureBy("");
    for (const Receipt& forged :
         {changed(&Receipt::productId, "tobbinmoor.gems_5"), changed(&Receipt::orderId, "b"),
          changed(&Receipt::signature, ""), selfMade, receipt("a", "gems_3"), receipt("a", "gems_1", "kofi"),
          receipt("a", "gems_1", "nobody")})
        EXPECT_FALSE(isTaken(forged)) << engine::json::compact(toJson(forged));

    // The honest receipt comes after the forged ones and is still taken, so none of them has used
    // up the order or the announcement.
    ASSERT_TRUE(isTaken(receipt("a", "gems_1")));
    game = logIn("kofi.secret.2");
    EXPECT_EQ(confirm("a"), Codes{kUnknown}) << "it is another player's order";
}

TEST_F(BillingTest, OnlyWhatIsOnSaleCanBeAnnounced)
{
    EXPECT_EQ(announce(9), Codes{kUnknown});
    EXPECT_EQ(announce(102), Codes{kNotNow}) << "no bonus runs";
    server->setEvents("LOGIN");
    EXPECT_EQ(announcePackage(), Codes{kUnknown});

    server->setEvents("SHOP_PACKAGE");
    EXPECT_EQ(announcePackage(), Codes{0});
    letPass(3 * kDay + 10);
    EXPECT_EQ(announcePackage(), Codes{kNotNow}) << "his window has closed";
    // The announcement made before the window closed still holds for this receipt. The purchase
    // also matters to the next step, which expects a player who has bought something.
    EXPECT_TRUE(isTaken(receipt("late", "harvest_basket"))) << "but he was paying already";

    server->setEvents("SHOP_PACKAGE_TARGET_GROUP");
    EXPECT_EQ(announcePackage(), Codes{kForbidden}) << "it would not be his first purchase";

    server->setEvents("SHOP_PACKAGE_TARGET_PRODUCT");
    EXPECT_EQ(announcePackage(2), Codes{kNotNow});
    EXPECT_EQ(announcePackage(1), Codes{0});
    // Offer 1 is on sale at first, two days later there is none, and after 2 + 5 days and ten
    // seconds offer 2 can be announced.
    letPass(2 * kDay);
    EXPECT_EQ(announcePackage(1), Codes{kNotNow}) << "a pause";
    letPass(5 * kDay + 10);
    EXPECT_EQ(announcePackage(2), Codes{0}) << "the last offer has come back";

    server->setEvents("TSURI_SHOP_PACKAGE");
    EXPECT_EQ(announcePackage(), Codes{kNotNow}) << "he has never sailed";

    change([](Player player) { player["status"]["level"] = 3; });
    server->setEvents("SHOP_PACKAGE");
    EXPECT_EQ(announcePackage(), Codes{kNotNow});
}

TEST_F(BillingTest, OneAnnouncementBuysNoMoreOfAPackageThanAPlayerMayHave)
{
    const struct
    {
        const char *event, *product;
        int target, limit;
    } cases[] = {{"SHOP_PACKAGE", "harvest_basket", 0, 2},
                 {"SHOP_STEP_UP_PACKAGE", "ladder_1", 0, 1},
                 {"SHOP_PACKAGE_TARGET_PRODUCT", "pedlar_small", 1, 1}};
    for (const auto& [event, product, target, limit] : cases) {
        server->setEvents(event);
        ASSERT_EQ(announcePackage(target), Codes{0}) << event;
        // Goes one past the limit under a single announcement. With limit 2, receipts 0 and 1 are
        // taken and receipt 2 is refused; each has its own order id, so the refusal is not about a
        // repeated order.
        for (int bought = 0; bought <= limit; ++bought)
            EXPECT_EQ(isTaken(receipt(event + std::to_string(bought), product)), bought < limit) << event;
        EXPECT_EQ(announcePackage(target), Codes{kNotNow}) << event << " is paid, though not confirmed";
    }
}

TEST_F(BillingTest, ATicketSendsOneGiftADay)
{
    server->setEvents("SHOP_DIAMOND_TICKET_PACKAGE");
    ASSERT_EQ(announcePackage(), Codes{0});
    const std::size_t before = mails();
    isTaken(receipt("a", "daily_gems"));
    confirm("a");
    EXPECT_EQ(mails(), before + 1);
    EXPECT_EQ(announcePackage(), Codes{kNotNow});
    letPass(2 * kDay);
    // The first gift comes with the confirmation and two more after two days, which makes 3. Nine
    // further days bring just 4, so a ticket ends with its seventh gift.
    EXPECT_EQ(mails(), before + 3);
    letPass(9 * kDay);
    EXPECT_EQ(mails(), before + 7);
}

} // namespace

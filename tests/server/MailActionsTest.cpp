// Who may read, write, delete and take.
#include "engine/Durations.h"
#include "server/Agenda.h"
#include "server/GuestBook.h"
#include "server/Mail.h"
#include "server/Refusal.h"
#include "server/Residents.h"
#include "tests/Folders.h"
#include "tests/server/ActionTest.h"

#include <fstream>
#include <regex>
#include <set>

namespace {

using namespace server;

constexpr Id kMina = 201;

class MailActionsTest : public ActionTest
{
protected:
    // Puts a mail into the player's box from the server's side. Ids count up from 1 in each box,
    // and the tests rely on this when they name mails by number.
    void send(const Goods& goods, const Envelope& envelope = {})
    {
        change([&](Player player) { sendMail(player, MailText::Present, goods, envelope); });
    }
    Json::Value mails() { return act("mail_get")["result_list"][0]["mail_list"]; }
    // The ids are pasted into the JSON as raw text, so a test can also send duplicates, a zero or
    // a string.
    Codes take(const std::string& ids)
    {
        return codes(act("mail_take_attach", R"({"mail_id_list": [)" + ids + "]}"));
    }
    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }
    // The clock moves first, so that errands which fall due within these seconds are run in the
    // same call.
    void pass(Time seconds)
    {
        server->use([&](World& world) {
            world.advanceClock(seconds);
            Errand::runDue(world);
        });
    }

    /// The one result of an action about that owner's book.
    Json::Value atBook(Game& asking, const std::string& action, Id owner, const std::string& more = {})
    {
        // The extra members follow user_id inside the same object, so a non-empty text has to
        // begin with a comma.
        const std::string data = R"({"guest_book": {"user_id": )" + std::to_string(owner) + more + "}}";
        // Named with its class, because the fixture's own send() hides the inherited one.
        return ActionTest::send(asking, batch({asking.action("guest_book_" + action,
                                                             data)}))["result"][0]["data"]["result_list"][0];
    }
    Json::Value notes(Id owner, const std::string& more = {})
    {
        return atBook(game, "get", owner, more)["guest_book_list"];
    }

    const std::string hello = R"(, "msg_id": "greeting_1", "sticker_id": 2)";
};

TEST_F(MailActionsTest, AMailIsTakenOnceAndOnlyByItsOwner)
{
    const std::int64_t coins = held(Currency::Coin);
    send(Goods::of(Currency::Coin, 70));
    // Worth 5 coins, though written in another form than the 70 above. The box shows it as plain
    // CURRENCY.
    send({"CURRENCY_MAIL", 2, 5}, {.from = kMina, .params = {"Mina"}});
    // The newest mail comes first, so index 0 is the one from Mina.
    EXPECT_EQ(mails()[0]["sender_nickname"], "Mina's Meadow");
    EXPECT_EQ(mails()[0]["attach"]["type"], "CURRENCY");

    // act() speaks for whoever is in game. Another player is put there for one attempt on mail 1,
    // and the owner is kept to be put back.
    Game owner = std::exchange(game, logIn("kofi.secret.2"));
    EXPECT_EQ(take("1"), Codes{kUnknown});
    game = owner;
    // Each id gets its own code, in order. The second 1 is already taken, 0 and "x" name no mail,
    // and none of them keeps the 2 at the end from being taken.
    EXPECT_EQ(take(R"(1, 1, 0, "x", 2)"), (Codes{0, kUnknown, kUnknown, kUnknown, 0}));
    EXPECT_EQ(held(Currency::Coin), coins + 75);
    EXPECT_EQ(mails().size(), 0u);
    EXPECT_GT(act("user_info_get")["result_list"][0]["mail_read_time"].asInt64(), 0);
}

TEST_F(MailActionsTest, AMailRunsOutUnlessItIsForever)
{
    send(Goods::exp(1), {.keptFor = kDay});
    send(Goods::exp(1), {.keptFor = kDay});
    send(Goods::exp(1), {.keptFor = Envelope::kForever});
    pass(kDay + 5);
    EXPECT_EQ(mails().size(), 1u);
    // Five seconds after its day the mail is gone from the list but can still be taken, since a
    // request may have been on its way. Mail 2 is just as old and is refused 40 days later.
    EXPECT_EQ(take("1"), Codes{0}) << "taken in its last second";
    pass(40 * kDay);
    EXPECT_EQ(take("2"), Codes{kNotNow});
    EXPECT_EQ(mails()[0]["is_deletable"], false);
    EXPECT_EQ(take("3"), Codes{0});
}

TEST_F(MailActionsTest, WhatHeCannotTakeYetWaitsForHisLevel)
{
    // The mails get the ids 1 to 4 in the order of the list below: axes, dynamite, train coupons,
    // object.
    change([](Player player) { player["status"]["level"] = 10; });
    const Goods axes = Goods::item(100119, 2), dynamite = Goods::item(100183, 2),
                trainCoupons = Goods::of(Currency::TrainCoupon, 3);
    for (const Goods& goods : {axes, dynamite, trainCoupons, Goods::object(510131, 1)})
        send(goods);
    pass(31 * kDay);
    // At level 10 dynamite and train coupons cannot be used yet, so mails 2 and 3 outlast the 31
    // days while the other two run out.
    EXPECT_EQ(mails().size(), 2u);
    change([](Player player) { player["status"]["level"] = 24; });
    // The same dynamite as mail 5, but sent when the level is already reached. It gets the
    // ordinary time and has run out after 31 days, while mails 2 and 3 can still be taken.
    send(dynamite);
    pass(31 * kDay);
    EXPECT_EQ(take("2, 3, 5"), (Codes{0, 0, kNotNow}));
}

TEST_F(MailActionsTest, WhatCannotBeGivenStaysAndAResidentAtHisBestBecomesGems)
{
    send({"HOUSE_OBJECT", 700003, 1});
    send({"RESIDENT_MAIL", 550018, 1});
    send({"RESIDENT", 550018, 1});
    const std::int64_t gems = held(Currency::Gem);
    // The first cannot be given here and is refused, which leaves it in the box. The second brings
    // the resident himself, so no gems are paid.
    EXPECT_EQ(take("1, 2"), (Codes{kForbidden, 0}));
    EXPECT_EQ(held(Currency::Gem), gems);
    // At grade 5 the next copy has nothing left to improve, and mail 3 turns into 2 gems.
    change([](Player player) { residentOf(player, 550018).grade = 5; });
    EXPECT_EQ(take("3"), Codes{0});
    EXPECT_EQ(held(Currency::Gem), gems + 2);
    pass(400 * kDay);
    EXPECT_EQ(mails().size(), 1u) << "what is for the house waits for ever";
}

TEST_F(MailActionsTest, WhatTheMailboxDoesNotKnowIsCreditedAtOnce)
{
    send(Goods::of(Currency::SecretCoupon, 5));
    // Nothing has been taken: the sending itself has credited the coupons, and no mail is left to
    // show for them.
    EXPECT_EQ(held(Currency::SecretCoupon), 5);
    EXPECT_EQ(mails().size(), 0u);
}

TEST_F(MailActionsTest, GoodsForFishingWaitAtTheFishingGrounds)
{
    send(Goods::of(Currency::RodRepairTool, 5));
    // Neither credited nor in the ordinary box. The fishing grounds have a box with its own action
    // and its own ids, which is why this mail is number 1 there.
    EXPECT_EQ(held(Currency::RodRepairTool), 0);
    EXPECT_EQ(mails().size(), 0u);
    EXPECT_EQ(codes(act("tsuri_mail_take_attach", R"({"mail_id_list": [1]})")), Codes{0});
    EXPECT_EQ(held(Currency::RodRepairTool), 5);
}

TEST_F(MailActionsTest, EveryMailHasItsWordsInBothLanguages)
{
    // Read from the header, so that a new one cannot be forgotten here.
    std::ifstream header(resourcesFolder() + "/../server/Mail.h");
    // Matches a whole line of four spaces, a capitalised name, a number and a comma, whatever
    // follows. From "    Name = 7, // note" it keeps the 7.
    const std::regex enumerator(R"(    [A-Z]\w+ = (\d+),.*)");
    std::set<std::string> ids;
    std::smatch match;
    for (std::string line; std::getline(header, line);)
        if (std::regex_match(line, match, enumerator))
            ids.insert(match[1]);
    // If the header were laid out differently, nothing would match and the test would pass with an
    // empty set. This makes it fail instead.
    ASSERT_GE(ids.size(), 12u);

    for (const char* language : {"lang/en", "lang/ko"}) {
        // Starts with all ids and strikes out each that has both a name and a description in this
        // language. What remains is printed when the comparison fails, so the missing texts are
        // named.
        std::set<std::string> lacking = ids;
        server->use([&](World& world) {
            for (const std::string& section : world.data().sectionsIn(language))
                for (const Json::Value& row : world.data().section(section))
                    if (json::text(row, "type") == "MAIL" && !json::text(row, "name").empty() &&
                        !json::text(row, "description").empty())
                        lacking.erase(json::text(row, "id"));
        });
        EXPECT_EQ(lacking, std::set<std::string>()) << language;
    }
}

TEST_F(MailActionsTest, OnlyAReadyMadeNoteGoesIntoTheBookOfSomebodyWhoAllowsIt)
{
    Game guest = logIn("kofi.secret.2");
    // Free text, an id that is not meant for notes, and stickers below and above the range. The
    // note written afterwards gets id 1, so none of these used up a number.
    for (const char* bad :
         {R"(, "msg_id": "Buy gems here", "sticker_id": 1)",
          R"(, "msg_id": "GUESTBOOK_HELP", "sticker_id": 1)", R"(, "msg_id": "greeting_1", "sticker_id": 0)",
          R"(, "msg_id": "greeting_1", "sticker_id": 99)"})
        EXPECT_EQ(atBook(guest, "write", game.player, bad)["error_code"], kUnknown) << bad;
    // The same words that a guest may write are refused to the owner in his own book.
    EXPECT_EQ(atBook(game, "write", game.player, hello)["error_code"], kForbidden);
    EXPECT_EQ(atBook(guest, "write", game.player, hello)["book_id"], 1);

    change([&](Player player) {
        // The guest goes on the owner's block list, with an end far in the future so that the
        // block is in force now.
        player.restore(parsed(R"({"contacts": {"blocks": [{"unblock_time": 99999999999, "user_id": )" +
                              std::to_string(guest.player) + "}]}}"));
    });
    EXPECT_EQ(atBook(guest, "write", game.player, hello)["error_name"], "GUEST_BOOK_WRITE_BLOCK");
    EXPECT_EQ(notes(game.player).size(), 1u);
}

TEST_F(MailActionsTest, TheOwnerReadsAndHeOrTheWriterDeletes)
{
    Game guest = logIn("kofi.secret.2"), stranger = logIn("lotte.secret.3");
    for (int i = 0; i < 3; ++i)
        atBook(guest, "write", game.player, hello);
    // Marking as read is for the owner alone; even the writer of note 3 may not do it.
    EXPECT_EQ(atBook(guest, "read", game.player, R"(, "book_id_list": [3])")["error_code"], kForbidden);
    EXPECT_EQ(notes(game.player)[0]["read_time"], 0);
    // There is no note 77, and it does not keep note 3 from being marked.
    atBook(game, "read", game.player, R"(, "book_id_list": [3, 77])");
    EXPECT_NE(notes(game.player)[0]["read_time"], 0);

    EXPECT_EQ(atBook(stranger, "delete", game.player, R"(, "book_id": 3)")["error_code"], kForbidden);
    // Note 1 is deleted by its writer and note 2 by the owner of the book. The stranger, who is
    // neither, was refused.
    atBook(guest, "delete", game.player, R"(, "book_id": 1)");
    atBook(game, "delete", game.player, R"(, "book_id": 2)");
    ASSERT_EQ(notes(game.player).size(), 1u);
    EXPECT_EQ(notes(game.player)[0]["book_id"], 3);
}

TEST_F(MailActionsTest, AFullBookComesInPagesAndLosesItsOldest)
{
    change([](Player player) {
        // The book holds 500, so of the ids 1 to 503 the first three drop out and 4 to 503 remain.
        for (int i = 0; i < 503; ++i)
            addNote(player, {.guest = kMina, .message = "help_1"});
    });
    const Json::Value first = notes(game.player);
    ASSERT_EQ(first.size(), 100u);
    // A page has 100 notes, newest first: 503 down to 404. The next page is asked for with the
    // last id seen and starts below it, at 403.
    EXPECT_EQ(first[99]["book_id"], 404);
    EXPECT_EQ(notes(game.player, R"(, "oldest_book_id": 404)")[0]["book_id"], 403);
    // Below 6 only 5 and 4 are left, which shows where the book was cut.
    EXPECT_EQ(notes(game.player, R"(, "oldest_book_id": 6)").size(), 2u);
}

TEST_F(MailActionsTest, AFloodOfNotesPushesOutOnlyItsOwn)
{
    // The other guest's note is 1 and Mina's are 2 to 504. Four too many have to go, and they are
    // her oldest, 2 to 5, not the oldest of all.
    const Id kept = change([](Player player) {
        const Id first = addNote(player, {.guest = kMina + 1, .message = "help_1"});
        for (int i = 0; i < 503; ++i)
            addNote(player, {.guest = kMina, .message = "help_1"});
        return first;
    });
    const Json::Value oldest = notes(game.player, R"(, "oldest_book_id": 7)");
    // Below 7 remain her 6 and the other guest's 1, which comes last.
    ASSERT_EQ(oldest.size(), 2u);
    EXPECT_EQ(oldest[1]["book_id"].asInt64(), kept);
}

TEST_F(MailActionsTest, NeighboursAnswerAndDropByButDoNotFloodTheBook)
{
    // Written twice on purpose: the two notes bring one answer, not two.
    atBook(game, "write", kMina, hello);
    atBook(game, "write", kMina, hello);
    pass(180);
    ASSERT_EQ(notes(game.player).size(), 1u);
    EXPECT_EQ(notes(game.player)[0]["guest_id"].asInt64(), kMina);
    pass(30 * kDay);
    // A whole month adds just one more note, so visits of their own accord are held down as well.
    EXPECT_EQ(notes(game.player).size(), 2u);
}

} // namespace

// The social panel and what it leads to, the panel of a visit, and the profile.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Social/HistoryMgr.h"
#include "Social/ProfileUI.h"
#include "Social/SocialBlockUI.h"
#include "Social/SocialList.h"
#include "Social/SocialMgr.h"
#include "Social/VisitRewardGauge.h"
#include "engine/Device.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"

namespace {

constexpr std::int64_t kMina = 201, kLotte = 203, kFirstStranger = 5000;

// A test enters the farm, opens the panel or visits someone, and then drives the screens by taps.
// Where the outcome depends on the server, it is changed through server(), and sent() tells how
// often the client asked.
class SocialScreensTest : public FarmTest
{
protected:
    SocialScreensTest() { phone.setFirstFarm("grown"); }

    static SocialMgr& people() { return *SocialMgr::instance(); }
    void enterPanel()
    {
        enterFarm();
        openPanel();
        play("tap btn_friend\n until uncle_icon 2");
    }
    // Apart from enterPanel(), so that a test can prepare the server's data after entering, or
    // open the panel a second time.
    static void openPanel()
    {
        tap("social_btn");
        untilShown("btn_friend");
        settle();
    }
    void visit(std::int64_t user)
    {
        Comm::instance()->getUserHome(user, false);
        settle();
        // The answer alone is not enough: the farm is still being built after it, and the buttons
        // must not be tapped before that is done.
        until("the farm", [] { return !Stage::g_stage->isLoading(); });
        wait(0.5);
    }
    // Settles first, so that requests on their way are counted. The number covers what the server
    // has noted so far, so some tests take it before and after.
    long sent(const char* action) { return settle(), std::ranges::count(server().actions(), action); }
    /// They follow the player.
    void addStrangers(int count)
    {
        // The topics hold nothing but a new list of followers, which replaces the one the player
        // had. It has to be done before the client fetches the list.
        server().use([&](server::World& world) {
            Json::Value topics;
            for (int i = 0; i < count; ++i) {
                const server::Player stranger = world.addPlayer("new", kFirstStranger + i);
                stranger["nickname"] = "Farm " + std::to_string(i);
                topics["contacts"]["followers"].append(stranger.id());
            }
            world.player(EnvMgr::instance()->userId).restore(topics);
        });
    }
    void enterCode(const std::string& code)
    {
        // Closes a dialog left over from the code before, so that "btn_ok" can mean just the new
        // one.
        Stage::g_stage->hideInviteFriendUI();
        Stage::g_stage->showInviteFriendUI(code);
        tap("btn_ok");
    }
};

TEST_F(SocialScreensTest, WhateverAFarmIsCalledItsNameStaysInItsPlace)
{
    enterPanel();
    // Too long, empty, full of format signs, not valid UTF-8, broken into lines, and in letters of
    // several bytes, which must not be cut in the middle.
    const std::string names[] = {
        std::string(100000, 'W'),       "",           "%s%n%d",
        "\xff\x80\xe2\x82 broken \xc3", "a\nb\nc\nd", "해바라기가 피는 언덕 위의 농장"};
    tap("btn_visitor");
    for (const std::string& name : names) {
        // Leaves a single row, so "name" finds the guest entered here.
        people().guests.clear();
        people().insertGuest(9, name, 3, false, "");
        SocialList::ofStage()->reload();
        EXPECT_LT(node("name")->size().width, 84) << name.substr(0, 20);
        EXPECT_LT(node("name")->size().height, 20) << name.substr(0, 20);
    }
    // The last name of the list is still shown: it keeps its beginning and ends in an ellipsis.
    EXPECT_TRUE(text("name").starts_with("해바라기") && text("name").ends_with("…"));
}

TEST_F(SocialScreensTest, ThePanelMarksFriendsAndKeepsItsTab)
{
    enterPanel();
    // Goes from the name up to its row and gathers the marks that are visible there; hidden ones
    // exist in the row too and must not count.
    const auto marksOf = [](const char* name) {
        std::string marks;
        for (const Ref<Node>& part : node(name)->parent()->children())
            if (part->isVisible() && (part->name() == "mutual" || part->name() == "follow_mark"))
                marks += part->name() + " ";
        return marks;
    };
    EXPECT_EQ(marksOf("Uncle"), "");
    // Mina is followed and follows back, which gives both marks. Kofi does not follow back, and
    // Lotte, among the followers, is not followed.
    EXPECT_EQ(marksOf("Mina's Meadow"), "mutual follow_mark ");
    EXPECT_EQ(marksOf("Kofi Hill"), "follow_mark ");
    tap("btn_follower");
    wait(0.2);
    EXPECT_EQ(marksOf("Lotte Lea"), "");
    // Without helpers that tab shows its line about being empty, which has to go again on the way
    // back to the followers.
    people().helpers.clear();
    play("tap btn_helper\n until absent_str 1\n tap btn_follower\n until-not absent_str 1");
    tap("close");
    untilGone("btn_friend");
    openPanel();
    // This button belongs to the followers' tab, so the panel has opened where it was closed.
    EXPECT_TRUE(shows("btn_manage"));
}

TEST_F(SocialScreensTest, TheInvitationComesBackWithItsEvent)
{
    // The event begins in 60 seconds. The panel stays open while the clock passes the start, so
    // the button has to appear by itself.
    phone.setEvents("FRIEND_INVITE@60..600");
    enterPanel();
    EXPECT_FALSE(shows("btn_invite"));
    play("clock +90\n wait 2");
    EXPECT_TRUE(shows("btn_invite"));
    picture("social-invite");
}

TEST_F(SocialScreensTest, WhileATutorialPointsAtTheUncleNothingElseActs)
{
    enterPanel();
    Stage::g_stage->activateIndicator("SOCIAL", 1);
    // Opening at "SOCIAL" has led the finger on to the uncle's row, which is found under this key.
    EXPECT_TRUE(NodeIndicator::findGlobalKey("SOCIAL_ITEM"));
    wait(0.5);
    picture("social-finger");
    // Counted before the taps, since entering may have asked for a home already. Neither the other
    // tab nor another farm may send a request.
    const long homes = sent("user_home_get");
    play("tap btn_follower\n wait 0.5\n tap \"Kofi Hill\"\n wait 0.5");
    EXPECT_EQ(sent("user_home_get"), homes);
    tap("uncle_icon");
    until("his farm", [] { return EnvMgr::instance()->isUnclesHome() && !Stage::g_stage->isLoading(); });
    // The visit ends the finger and closes the panel. The uncle can be neither followed nor left,
    // so both buttons are missing.
    EXPECT_FALSE(NodeIndicator::findGlobalKey("SOCIAL_ITEM") || shows("btn_friend"));
    EXPECT_FALSE(shows("follow_btn") || shows("unfollow_btn"));
    play("tap other_profile_btn\n until desc_u 5\n expect farm_name Uncle\n expect-not follower_count\n wait "
         "1");
    picture("profile-uncle");
}

TEST_F(SocialScreensTest, AVisitedFarmIsFollowedUpToTheLimitAndLikedOnce)
{
    enterFarm();
    visit(kLotte);
    // Fills the client's list until it is one above the limit, so the client refuses by itself.
    // The id grows with the count, which makes each entry a new person.
    while (people().getFollowingCount(false) <= DataMgr::factors().socialMaxFollowingCount)
        people().insertFollowing("", kFirstStranger + people().getFollowingCount(false), "", 1, false, 0, "");
    play("tap follow_btn\n until \"You can follow up to 100 farms.\" 2\n tap ok\n wait 0.5");
    // With one less the client lets the request go, and now it is the server that refuses.
    people().following.pop_back();
    server().refuseNext("following_add", 60010);
    tap("follow_btn");
    untilShown(STR::get("FIND_FRIEND_RESULT_LIMIT_2"));
    tap("ok");
    wait(0.5);
    play("tap follow_btn\n until ok 5\n tap ok\n wait 0.5\n expect unfollow_btn");
    EXPECT_EQ(people().getFriendById(kLotte)->level, 19);
    EXPECT_EQ(EnvMgr::instance()->followerCount, 2) << "for her profile";
    // The one refused by the server and the one that worked; the first tap, stopped by the client,
    // has sent nothing.
    EXPECT_EQ(sent("following_add"), 2);
    play("tap unfollow_btn\n tap ok\n wait 0.5\n expect follow_btn\n tap like_btn\n tap ok\n wait 0.5\n "
         "settle");
    EXPECT_FALSE(people().getFriendById(kLotte));

    // Mina comes first, so that Lotte's farm is left and entered again: her button has to be off
    // from what the server tells. It also leaves the player on her farm for the code below.
    for (const std::int64_t user : {kMina, kLotte}) {
        visit(user);
        EXPECT_EQ(static_cast<ImageButton*>(node("like_btn"))->isEnabled(), user == kMina);
    }
    people().following.clear(); // makes room
    // The code belongs to the farm he stands on, so its button has to change although it was not
    // the one tapped.
    enterCode("TM203");
    tap("btn_yes");
    untilShown("unfollow_btn");
}

TEST_F(SocialScreensTest, ACodeFindsAFriendOrSaysWhyNot)
{
    enterFarm();
    // Blanks alone count as no code, so it can't be sent.
    Stage::g_stage->showInviteFriendUI("   ");
    EXPECT_FALSE(static_cast<ImageButton*>(node("btn_ok"))->isEnabled());
    // His own code has a blank in front and is still recognised, so the ends are trimmed before
    // comparing.
    const std::pair<std::string, const char*> cases[] = {
        {" " + EnvMgr::instance()->friendCode, "FIND_FRIEND_RESULT_MY_CODE"},
        {"TM77", "FIND_FRIEND_RESULT_FAILED"}};
    for (const auto& [code, message] : cases) {
        enterCode(code);
        untilShown(STR::get(message));
        tap("ok");
        // After the message the field is back for another try.
        untilShown("edit_friend_code");
    }
    enterCode("TM201");
    play("until \"You follow Mina's Meadow already.\" 5\n expect-not btn_no\n tap btn_yes\n until-not "
         "btn_yes 2");
    // The client knows whom he follows and answers without the server; there is nothing to
    // decline, so "btn_no" is missing.
    EXPECT_EQ(sent("following_friend_code_add"), 0);

    enterCode("TM203");
    // The refusal leaves the question open, and the same button can be used once more.
    server().refuseNext("following_friend_code_add", 60010);
    tap("btn_yes");
    untilShown(STR::get("FIND_FRIEND_RESULT_LIMIT_2"));
    tap("ok");
    auto* yes = static_cast<ImageButton*>(node("btn_yes"));
    // Two activations with no frame between them, like a hasty double tap, must send one request.
    // Naming the class calls its own activate() directly, even if a derived button overrides it.
    // With the refused request that makes two.
    yes->ImageButton::activate();
    yes->ImageButton::activate();
    until("she is a friend", [] { return people().getFriendById(kLotte); });
    EXPECT_EQ(sent("following_friend_code_add"), 2);
}

TEST_F(SocialScreensTest, PagesComeWithAPullAlsoAfterARefusal)
{
    enterFarm();
    addStrangers(23);
    openPanel();
    play("tap btn_follower\n tap btn_manage\n settle\n wait 1\n expect lbl_blockcount \"Followers: 23\"");
    auto* list = node("table_layer_follower")->firstChild<ItemListBase>();
    // Scrolls to the end, drags from there by 100, and returns how many requests this has caused.
    const auto pull = [&] {
        list->scrollTo(list->count());
        const Point from = list->toWorld({100, 40});
        const long before = sent("unblocked_get");
        play(make_string::format("drag %.0f %.0f %.0f %.0f 0.1", from.x, from.y, from.x, from.y + 100));
        return sent("unblocked_get") - before;
    };
    EXPECT_EQ(list->count(), 20);
    // The first page holds 20 of the 23. The refused request must leave the list as it is and not
    // block the next pull, which brings the other three.
    server().refuseNext("unblocked_get");
    EXPECT_GT(pull(), 0);
    wait(1);
    pull();
    EXPECT_EQ(list->count(), 23);
    EXPECT_TRUE(shows("Farm 19")) << "the view stays";
    // With 23 of 23 there is nothing left to ask for.
    EXPECT_EQ(pull(), 0);
}

TEST_F(SocialScreensTest, BlocksTellTheirTimeAndLapse)
{
    enterPanel();
    // Whole units, rounded down: 86399 is one second short of a day and gives 23h. Below an hour,
    // and even when the time is over, it says 1h.
    const std::pair<int, const char*> times[] = {{2592000, "30d"}, {86400, "1d"}, {86399, "23h"},
                                                 {7200, "2h"},     {3599, "1h"},  {-4000, "1h"}};
    for (const auto& [seconds, told] : times)
        EXPECT_EQ(SocialBlockItem::timeToString(seconds), told);

    play("tap btn_follower\n tap btn_manage\n settle\n tap btn_block\n tap yes\n tap ok\n wait 0.5\n tap "
         "block_btn");
    play("wait 1\n tap btn_unblock\n tap yes\n tap ok\n wait 0.5\n expect lbl_blockcount \"Blocked: 0\"");
    EXPECT_EQ(sent("block_delete"), 1);

    const std::int64_t now = EnvMgr::instance()->serverNow();
    // Two blocks end within seconds and one after two and a half hours. The total is set by hand
    // to match the three entries.
    for (const std::int64_t left : {5, 9000, 10})
        people().insertBlocked("", kFirstStranger + left, "Farm", 1, "", now + left);
    people().blockedTotal = 3;
    Stage::g_stage->refreshBlockUI();
    // The two that have ended are taken off without a tap, at the latest after a minute. The third
    // still has more than two hours then.
    until(
        "the sweep", [] { return text("lbl_blockcount") == "Blocked: 1"; }, 61);
    EXPECT_EQ(text("desc"), "Ends in 2h");
    // Still the one from unblocking by hand: blocks that lapse are not reported to the server.
    EXPECT_EQ(sent("block_delete"), 1);
}

TEST_F(SocialScreensTest, TheProfileAsksForTheRecordOnceAndCopiesTheCode)
{
    enterFarm();
    changePlayer([](Json::Value& player) { player["history"]["cumulation_order_count"] = 1234; });
    // The tab is left and opened again, and the second time it uses the record it has.
    play("tap profile_btn\n settle\n tap history_btn\n tap guest_book_btn\n tap history_btn");
    EXPECT_EQ(sent("user_profile_history_get"), 1);
    play("until 1,234 2\n expect-not loading");
    EXPECT_EQ(HistoryMgr::instance()->history().front().type, "cumulation_order_count");

    const std::string code = EnvMgr::instance()->friendCode;
    play("tap btn_invitefriend\n tap txt_copy_card\n tap ok\n wait 0.5\n expect-not txt_code");
    EXPECT_TRUE(Device::clipboard().ends_with("code is " + code + "."));
    // The farm's id stays empty for eleven taps and appears with the twelfth.
    for (int taps = 1; taps <= 12; ++taps) {
        static_cast<ImageButton*>(node("debug_btn"))->activate();
        EXPECT_EQ(text("lbl_farm_id").empty(), taps < 12);
    }

    // Rank 0 means none and gives a dash. Counts of more than nine digits stop at 999,999,999; for
    // "roadshop_margin" 12 billion adds a plus and 5 billion does not. Both of these are more than
    // 32 bits can hold.
    const struct
    {
        const char* type;
        std::int64_t count;
        const char* text;
    } rows[] = {{"order_mass_top_ranking", 0, "-"},
                {"order_mass_top_ranking", 3, "No. 3"},
                {"order_count", 1'500'000'000, "999,999,999"},
                {"roadshop_margin", 5'000'000'000, "999,999,999"},
                {"roadshop_margin", 12'000'000'000, "999,999,999+"},
                {"unheard_of", 1, ""}};
    // The unknown type in the last row reports this fault, so it is announced before the loop. The
    // row itself gets an empty text.
    expectFault("UnKnow History type.");
    for (const auto& row : rows)
        EXPECT_EQ(HistoryMgr::getIFromType(std::string("cumulation_") + row.type, row.count).text, row.text);
}

TEST_F(SocialScreensTest, OnlyOneWhoIsNotBlockedGetsToWriteAndTheProfileWaitsForHim)
{
    enterFarm();
    visit(kMina);
    play("tap other_profile_btn\n settle\n expect-not edit_btn\n expect-not btn_invitefriend\n"
         "tap guest_book_btn\n tap write_btn\n settle");
    ProfileUI* profile = shown<ProfileUI>();
    // While writing is open the profile refuses to close. Taking away the child with tag 1 clears
    // it for the next tap.
    EXPECT_FALSE(profile->close());
    profile->removeChildByTag(1);

    // The block is entered on Mina's side after he was allowed to write once. The client has not
    // been told, so it must ask again at the second tap.
    server().use([](server::World& world) {
        Json::Value topics;
        topics["contacts"]["blocks"][0] =
            server::record({{"user_id", EnvMgr::instance()->userId}, {"unblock_time", world.now() + 999}});
        world.player(kMina).restore(topics);
    });
    tap("write_btn");
    untilShown(STR::get("BLOCK_CANNOT_SEND_MESSAGE"));
    // He did not get to write, so nothing holds the profile open.
    EXPECT_TRUE(profile->close());
}

TEST_F(SocialScreensTest, TheVisitGaugeCountsTwoRewardsOfOneFrameAndCloses)
{
    enterFarm();
    Stage::g_stage->showVisitRewardGauge(10, 20, 1.5f);
    // Comes in the same frame as the first call and must neither replace it nor open a second
    // gauge: 10 is seen first, then 30.
    Stage::g_stage->showVisitRewardGauge(20, 30, 1.5f);
    // The 1.5 holds the count back, so after one second it is not there yet.
    wait(1);
    EXPECT_FALSE(shows("10/300"));
    untilShown("10/300");
    untilShown("30/300");
    picture("visit-gauge");
    until(
        "it closes", [] { return !Stage::g_stage->shown<VisitRewardGauge>(); }, 5);
}

} // namespace

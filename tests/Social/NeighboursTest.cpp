/*
 * Runs the game against the test server and checks what the player has to do with other farms: the
 * lists of people, their portraits, the button for a visit, and adverts. Most tests enter the
 * farm, start a request, let it settle or poll for its result, and then read the client's
 * singletons. The first one works on a SocialMgr of its own and needs no farm. Those about what is
 * kept call restart(), so that what they read afterwards has come from the server again. The
 * portrait tests ask getPortrait() repeatedly, because it answers with the default picture until
 * the file is there.
 */
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Platform/ADRewardMgr.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialMgr.h"
#include "Social/VisitButton.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "tests/FarmTest.h"

#include <filesystem>
#include <thread>

#include <utime.h>

namespace {

using Ids = std::vector<std::int64_t>;

// Keeps the order of the list, so a comparison with the result checks the order as well as who is
// in it.
Ids idsOf(const auto& list)
{
    Ids ids;
    for (const Person& one : list)
        ids.push_back(one.userId);
    return ids;
}

// This farmer follows 201 and 202, and is followed by 201 and 203.
class NeighboursTest : public FarmTest
{
protected:
    void enter()
    {
        phone.setFirstFarm("grown");
        enterFarm();
        settle();
    }
    // settle() has to follow, since the lists are filled by answers that arrive later.
    static void fetchLists()
    {
        Stage::g_stage->requestSocialListAll();
        settle();
    }
    static SocialMgr& people() { return *SocialMgr::instance(); }
};

TEST_F(NeighboursTest, FriendsStandInTheirOrderAndTheArrowsFollowIt)
{
    // A manager of its own leaves the shared one untouched. Follower 4 is entered before the
    // friends, so that he already counts as following back when he is placed: at level 5 he stands
    // before level 30. Friends 1 and 3 tie at level 10 and stay in this order.
    SocialMgr mine;
    mine.insertFollower(4, "", 0, false, "");
    for (const auto& [id, level] : {std::pair{1, 10}, {2, 30}, {3, 10}, {4, 5}, {200, 1}, {5, 2}})
        mine.insertFriend("", id, "", level, false, 0, "", FRIEND_FOLLOWED);
    EXPECT_EQ(idsOf(mine.friends), (Ids{200, 4, 2, 1, 3, 5}));

    // The 7 is the lowest level that the arrows stop at: to the right of 200 they pass 4, who has
    // level 5, and reach 2.
    EXPECT_EQ(mine.getRightFriend(200, 7, 20)->userId, 2);
    EXPECT_EQ(mine.getRightFriend(3, 7, 20)->userId, 200) << "nobody behind him: the first, at any level";
    EXPECT_EQ(mine.getRightFriend(5, 7, 20)->userId, 2) << "from the last it searches again";
    // 99 is not in the list, so the player's level 20 gives his place, between 2 with level 30 and
    // 1 with level 10.
    EXPECT_EQ(mine.getRightFriend(99, 7, 20)->userId, 1);
    EXPECT_EQ(mine.getLeftFriend(99, 7, 20)->userId, 2);
    // Those before 2 are 4 and 200, both below level 7, so the search falls back on the last in
    // the list, although 5 has just level 2.
    EXPECT_EQ(mine.getLeftFriend(2, 7, 20)->userId, 5);

    // Entering a known id updates it where it stands. With level 40 he is still last until
    // sortFriendsList() puts him behind 4, who follows back.
    mine.insertFriend("", 5, "", 40, false, 0, "", FRIEND_FOLLOWED);
    EXPECT_EQ(mine.friends.back().userId, 5);
    mine.sortFriendsList();
    EXPECT_EQ(idsOf(mine.friends), (Ids{200, 4, 5, 2, 1, 3}));
}

TEST_F(NeighboursTest, TheListsArriveAndAFailedOneHoldsNothingUp)
{
    enter();
    fetchLists();
    EXPECT_EQ(idsOf(people().friends), (Ids{200, 201, 202}));
    EXPECT_EQ(idsOf(people().followers), (Ids{0, 201, 203}));
    EXPECT_EQ(idsOf(people().guests), Ids{203});

    // In the second round helper_get is refused. The helper must still be listed, and the loading
    // sign must not stay up waiting for the answer that failed.
    play("refuse helper_get");
    fetchLists();
    EXPECT_EQ(idsOf(people().helpers), Ids{202});
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
}

TEST_F(NeighboursTest, TheServerKeepsWhomThePlayerBlocksAndLeaves)
{
    enter();
    fetchLists();
    Comm::instance()->unblockedGet(0);
    settle();
    people().block(203);
    people().unregistFollowing(202);
    // The restart shows that the block and the parting were stored on the server and not merely in
    // the client's lists.
    restart();

    fetchLists();
    // The blocked are asked for by a call of their own, after the lists.
    Comm::instance()->blockedGet(0);
    settle();
    EXPECT_EQ(idsOf(people().friends), (Ids{200, 201}));
    EXPECT_EQ(idsOf(people().followers), (Ids{0, 201}));
    EXPECT_EQ(idsOf(people().blocked), Ids{203});
    EXPECT_EQ(people().blockedTotal, 1);
}

TEST_F(NeighboursTest, OnlyAWebAddressThatBringsAPictureIsKept)
{
    enter();
    PortraitMgr* portraits = PortraitMgr::instance();
    const std::string face = server().address() + "/images/201.png";
    portraits->getPortrait(face);
    // The first call starts the download and returns the default picture; the repeated calls
    // notice when the file has arrived.
    until("the portrait is there", [&] { return portraits->getPortrait(face) != PortraitMgr::kDefault; });
    const std::filesystem::path file = portraits->getPortrait(face);
    EXPECT_EQ(std::filesystem::status(file.parent_path()).permissions(), std::filesystem::perms::owner_all);

    // The first two name a file that exists and is a picture, so they may fail for their form
    // alone. The third brings nothing, and the last brings an answer that is no picture.
    for (const std::string& other :
         {"file://" + file.string(), file.string(), server().address() + "/images/none.png",
          server().address() + "/farm_vlumo/api/version"}) {
        // This call would start a download if the address were accepted. The one after the pause
        // tells whether a file came of it.
        portraits->getPortrait(other);
        wait(0.5);
        EXPECT_EQ(portraits->getPortrait(other), PortraitMgr::kDefault) << other;
    }
    EXPECT_EQ(portraits->getPortrait("img_7"), "profile_0007_icon.png");
}

TEST_F(NeighboursTest, TheNewestVisitButtonLeadsToItsFarm)
{
    enter();
    const auto first = VisitButton::createFromUIFile();
    Stage::g_stage->addChild(first);
    const auto second = VisitButton::createFromUIFile();
    // Creating the second button has taken the first off the stage, even before the second is
    // added itself.
    EXPECT_EQ(first->parent(), nullptr);
    second->userId = 201;
    second->setPosition({284, 160});
    Stage::g_stage->addChild(second, 50);
    picture("visit-button");
    tap("lbl_visit");
    until("her farm is shown", [] { return EnvMgr::instance()->homeUserId == 201; });
}

TEST_F(NeighboursTest, AnAdvertThatIsClosedOrFailsEarnsNothingAndTheNextCanBeShown)
{
    // Notes the results in the order they come. It lives on the test's stack, so both adverts have
    // to be over before the test returns.
    struct Listener : IAdMobListener
    {
        void onAdMobResult(eAdMobResultType result, std::int64_t) override { heard.push_back(result); }
        std::vector<int> heard;
    } listener;
    enter();
    ADRewardMgr* ads = ADRewardMgr::instance();
    for (const char* button : {"advert_fail", "advert_close"}) {
        ads->showADReward(&listener, AD_REWARD_ORDER_MASS);
        wait(1);
        picture("advert");
        tap(button);
        // The next advert is asked for when the sign of this one has gone, which shows that a
        // failure leaves the way open.
        untilGone("advert_status");
    }
    EXPECT_EQ(listener.heard, (std::vector<int>{ADMOB_ERROR, ADMOB_CLOSED}));
    // The state is tested as a bit: neither outcome may start the waiting time that follows a
    // reward.
    EXPECT_FALSE(ads->getADRewardState(AD_REWARD_ORDER_MASS) & AD_STATE_TOO_EARLY);
}

TEST_F(NeighboursTest, AStalledPortraitHoldsUpNoOtherAndOldOnesGoAtLaunch)
{
    enter();
    PortraitMgr* portraits = PortraitMgr::instance();
    const std::string stalled = server().address() + "/images/203.png",
                      good = server().address() + "/images/201.png";
    // Just the request for 203.png is held back. The loop below gives up after 1500 pauses of 10
    // ms, about 15 seconds, and the assertion then ends the test before the file times are
    // touched.
    server().spoilNext({.stalled = true, .action = "203.png"});
    portraits->getPortrait(stalled);
    // Without frames, which would wait for both.
    for (int i = 0; i < 1500 && portraits->getPortrait(good) == PortraitMgr::kDefault; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    const std::string file = portraits->getPortrait(good);
    ASSERT_NE(file, PortraitMgr::kDefault);
    EXPECT_EQ(portraits->getPortrait(stalled), PortraitMgr::kDefault);

    // 1,209,600 seconds are 14 days. A file of exactly that age stays and one second more removes
    // it, so the longer age has to come second.
    for (const int age : {1'209'600, 1'209'601}) {
        const utimbuf times{Clock::seconds() - age, Clock::seconds() - age};
        ::utime(file.c_str(), &times);
        portraits->cleanUp();
        EXPECT_EQ(Files::exists(file), age == 1'209'600);
    }
}

TEST_F(NeighboursTest, APictureShowsThePortraitThatItWasGivenLast)
{
    enter();
    PortraitMgr* portraits = PortraitMgr::instance();
    const std::string address = server().address() + "/images/201.png";
    until("the portrait is there", [&] { return portraits->getPortrait(address) != PortraitMgr::kDefault; });
    const std::string file = portraits->getPortrait(address);
    const auto kept = make<Picture>(PortraitMgr::kDefault), reused = make<Picture>(PortraitMgr::kDefault);
    // "reused" is given another picture while the first may still be loading. "kept" waits for the
    // same file, so once it shows it, the late arrival has had its chance to overwrite "reused".
    portraits->show(reused, file);
    portraits->show(kept, file);
    portraits->show(reused, "uncle.png");
    until("it is shown", [&] { return kept->texture()->name() == file; });
    EXPECT_TRUE(reused->texture()->name().ends_with("/uncle.png"));
}

TEST_F(NeighboursTest, TheMailAdComesAndGoesWithItsWindow)
{
    enter();
    // A reference into DataMgr, so these values hold for the manager under test at once.
    stADRewardBaseInfo& settings = DataMgr::instance()->m_adRewardInfos.at(AD_REWARD_MAIL);
    settings.isActive = true;
    settings.regenTime = 20;
    settings.disableViewTime = 5;
    ADRewardMgr* ads = ADRewardMgr::instance();
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // The advert returns every 20 seconds and stays for 5. Counted from now - 42, it appears at
    // now - 22, now - 2 and now + 18.
    ads->setADRewardInfo(AD_REWARD_MAIL, {"ADREWARD_MAIL", now - 42, ""});
    ads->refreshAlarms();
    EXPECT_EQ(ads->getADRewardVisibleTime(AD_REWARD_MAIL), now - 2);
    EXPECT_EQ(ads->getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
    // Six seconds on, the window from now - 2 to now + 3 is over. Fifteen more lead to about now +
    // 21, inside the one that opens at now + 18.
    wait(6);
    EXPECT_EQ(ads->getADRewardState(AD_REWARD_MAIL), AD_STATE_TOO_LATE);
    wait(15);
    EXPECT_EQ(ads->getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
}

} // namespace

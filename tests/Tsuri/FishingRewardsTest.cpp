// Achievements, quests and missions of fishing, as the player claims them, and the banners that tell of them.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Inventory/InventoryMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriAchieveNotice.h"
#include "Tsuri/Progress/TsuriAchieveUI.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionUI.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriLevelUpRewardUI.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestNotice.h"
#include "Tsuri/Progress/TsuriSpotQuestUI.h"
#include "Tsuri/Shops/TsuriGachaDetailUI.h"
#include "server/Deeds.h"
#include "server/Fishing.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

#include <algorithm>

namespace {

constexpr int kFights = 1; // of the achievements
constexpr int kBrook = 11;
constexpr int kFiveFish = 111; // of the quests

// Depth first: a prize is visited before what lies below it, and the walk goes on below a prize as
// well. The node handed in is not itself looked at, only its descendants.
void forEachPrize(const Node& node, const std::function<void(TsuriGachaDetailItem&)>& visit)
{
    for (const Ref<Node>& child : node.children()) {
        if (auto* item = dynamic_cast<TsuriGachaDetailItem*>(child.get()))
            visit(*item);
        forEachPrize(*child, visit);
    }
}

// The tests start on the farm and go to the water themselves with arrive(), so what count() books
// on the server beforehand is there when they come.
class FishingRewardsTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    void arrive() { play("sail\n settle\n wait 1"); }
    static StageTsuri& stage() { return *StageTsuri::g_stageTsuri; }
    // The comma settles first and then counts, so a request that the last tap set off is included.
    // A claim sent twice would make this 2.
    long sent(const char* action) { return settle(), std::ranges::count(server().actions(), action); }
    /// As the server has it.
    void count(const std::string& type, int amount)
    {
        // Nothing here touches the client's managers, so a test that wants them to know has to
        // count before they get their data, as the first one does before arrive().
        server().use([&](server::World& world) {
            server::countDeed(world.player(EnvMgr::instance()->userId), {server::fishingDeed(type), amount});
        });
    }
};

TEST_F(FishingRewardsTest, AStepIsClaimedOnceAndItsRewardsComeByMail)
{
    count("FISHING_COUNT", 1);
    arrive();
    const TsuriAchieveInfo& fights = *TsuriAchieveMgr::instance()->getAchieveInfo(kFights);
    // A precondition: with the one deed added, the client must read exactly 100. On another number
    // the test stops here instead of at a button further on.
    ASSERT_EQ(fights.value, 100);
    const int gems = InventoryMgr::instance()->getCurrency(CURRENCY_GEM);
    tap("achieve_btn");
    tap("claim_btn");
    tap("check_btn");
    const Ref<TsuriAchieveTimelinePopupUI> popup = shown<TsuriAchieveTimelinePopupUI>();
    ASSERT_TRUE(popup);
    tap("ok_btn");
    EXPECT_FALSE(popup->isOpen());
    EXPECT_EQ(sent("tsuri_achieve_reward"), 1);
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_GEM), gems + 1) << "for sharing it";
    judge();
}

TEST_F(FishingRewardsTest, AQuestIsClaimedOnce)
{
    arrive();
    const auto list = TsuriSpotQuestUI::createFromUIFile(kBrook);
    stage().present(list, tsuriZ::kScreen);
    wait(0.5);
    ASSERT_TRUE(TsuriSpotQuestMgr::instance()->getQuestInfo(kFiveFish)->isClaimable());
    tap("claim_btn");
    wait(0.5);
    EXPECT_FALSE(shows("claim_btn"));
    EXPECT_EQ(sent("tsuri_spot_quest_reward"), 1);
    EXPECT_FALSE(TsuriSpotQuestMgr::instance()->existRewardable(kBrook));
    play("scroll-to \"Complete the fish book\""); // the last one
    list->close();
    judge();
}

TEST_F(FishingRewardsTest, WhoLeavesAtOnceHasClaimedForGoodOrNotAtAll)
{
    const std::size_t letters = player()["tsuri_mail"].size();
    arrive();
    stage().present(TsuriSpotQuestUI::createFromUIFile(kBrook), tsuriZ::kScreen);
    wait(0.5);
    tap("claim_btn");
    // No settle() before this: the claim may or may not have reached the server, and both are
    // allowed.
    enterFarm(); // the game has ended before any reply
    const Json::Value now = player();
    const Json::Value& quests = now["tsuri_quests"]["begun"];
    const auto claimed = std::ranges::find(quests, Json::Value(kFiveFish),
                                           [](const Json::Value& quest) { return quest["quest_id"]; });
    ASSERT_NE(claimed, quests.end());
    // Claim and letter must go together. With four letters before, a claimed quest needs a fifth
    // and an unclaimed one must leave four; a flag without a letter, or a letter without the flag,
    // fails.
    EXPECT_EQ((*claimed)["is_reward"].asBool(), now["tsuri_mail"].size() > letters);
}

TEST_F(FishingRewardsTest, BannersComeOneByOneWhenWhatHeHasWonIsSeen)
{
    // Gives the client's manager the answer a server would give, for the three goals with these
    // numbers. The server itself hears nothing of it, and haveDone(0) takes the deeds back again.
    const auto haveDone = [](int deeds) {
        for (int id = 1; id <= 3; ++id) {
            Json::Value list;
            list[0]["achieve_id"] = id;
            list[0]["achieve_value"] = deeds;
            TsuriAchieveMgr::instance()->updateAchieveInfo(list);
        }
    };
    arrive();
    haveDone(10'000);
    // The badge is cleared first, so that seeing it two lines on proves that making the reward
    // screen has set it, before that screen is even on the stage.
    TsuriHUD::g_tsuriHUD->showMailNew(false);
    const auto result = TsuriLevelUpRewardUI::createFromUIFile(5);
    EXPECT_TRUE(shows("mail_new")) << "what the level brings waits there";
    stage().addChild(result);
    result->open();
    TsuriAchieveNotice::showAchieveNotice(1, 2);
    TsuriAchieveNotice::showAchieveNotice(2, 2);
    TsuriSpotQuestNotice::showSpotQuestNotice(kFiveFish);
    // Three banners have been asked for while the level screen stands open. They must wait but not
    // be lost: all three titles are expected once it is gone.
    wait(2);
    EXPECT_FALSE(shows("achieve_banner"));
    result->removeFromParent();

    std::vector<std::string> told;
    // Looks every tenth of a second for 12 seconds. A title is noted when it differs from the last
    // one noted, so a banner that stays for twenty looks still counts once.
    for (int i = 0; i < 120; ++i) {
        wait(0.1);
        int banners = 0;
        for (const Ref<Node>& child : stage().children())
            if (auto* banner = dynamic_cast<AchieveBanner*>(child.get()); banner && banner->isVisible()) {
                ++banners;
                if (const std::string title = textOf(banner, "title"); told.empty() || told.back() != title)
                    told.push_back(title);
            }
        ASSERT_LE(banners, 1);
    }
    EXPECT_EQ(told.size(), 3);
    EXPECT_LT(std::ranges::find(told, "Gone fishing"), std::ranges::find(told, "A long line"));

    TsuriAchieveNotice::showAchieveNotice(1, 2);
    wait(0.5);
    tap("mission_btn");
    wait(0.5);
    EXPECT_FALSE(shows("achieve_banner"));
    tap("close");
    wait(1);
    EXPECT_TRUE(shows("Gone fishing")); // the player leaves while it plays
    play("farm");
    arrive();
    // The step is no longer reached when its banner is asked for, so nothing may appear. The
    // banner of goal 3 afterwards shows that the dropped one does not block the next.
    haveDone(0);
    TsuriAchieveNotice::showAchieveNotice(1, 2);
    wait(1);
    EXPECT_FALSE(shows("achieve_banner")) << "the server has refused the catch";
    haveDone(10'000);
    TsuriAchieveNotice::showAchieveNotice(3, 2);
    wait(1);
    EXPECT_TRUE(shows("Friend of the brook"));
}

TEST_F(FishingRewardsTest, ANewDayBringsNewMissionsAndARefusedClaimIsTakenBack)
{
    play("clock noon\n restart");
    arrive();
    stage().openDailyMissionUI();
    wait(1);
    ASSERT_TRUE(shown<TsuriDailyMissionUI>());
    // From noon, 86,400 seconds lead to the next noon, so exactly one midnight is passed while the
    // screen is open.
    play("clock +86400\n settle\n wait 1");
    ASSERT_TRUE(shown<TsuriDailyMissionUI>()) << "with the missions of today";
    EXPECT_FALSE(stage().isPacketLoadingVisible());
    EXPECT_EQ(TsuriDailyMissionMgr::instance()->missions().size(), 3);

    DailyMission* first = TsuriDailyMissionMgr::instance()->getMissionByIndex(0);
    first->value = first->goal; // the server knows better
    shown<TsuriDailyMissionUI>()->refresh();
    expectFault("TsuriDailyMissionReward failed");
    tap("claim_btn");
    settle();
    wait(3);
    // The value set by hand must be gone after the refusal: had it stayed, a reward would still
    // count as waiting.
    EXPECT_FALSE(TsuriDailyMissionMgr::instance()->isRewardExist());
}

TEST_F(FishingRewardsTest, EveryGoalHasItsPictureAndItsWords)
{
    arrive();
    const auto expectLook = [](const std::string& icon, const NamedText& text) {
        EXPECT_TRUE(make<Picture>()->showPicture(icon)) << icon;
        EXPECT_FALSE(text.name.empty()) << icon;
    };
    for (const TsuriAchieveInfo& info : TsuriAchieveMgr::instance()->goals()) {
        const AchieveLook look = lookOfTsuriAchieve(info.id, 1);
        expectLook(look.icon, look.text);
    }
    for (const TsuriSpotQuestInfo& quest : TsuriSpotQuestMgr::instance()->goals())
        expectLook(iconOfQuest(quest.id), STR::getTsuriSpotQuest(quest.id));
}

TEST_F(FishingRewardsTest, OnlyRodsTellOfTheirStrength)
{
    arrive();
    const GachaInfo* rods = TsuriMgr::instance()->getGachaInfoById(101);
    ASSERT_TRUE(rods);
    const auto list = TsuriGachaDetailUI::createFromUIFile(*rods);
    stage().present(list, tsuriZ::kScreen);
    wait(0.5);
    for (const char* prize : {"rod_power", "Spoon"}) {
        play("scroll-to " + std::string(prize));
        forEachPrize(*list, [](TsuriGachaDetailItem& item) {
            // The equality works both ways: a rod that hides its strength fails, and so does
            // another prize that shows one.
            EXPECT_EQ(isShown(&item, "rod"), item.prize().type == "TSURI_ROD") << item.prize().id;
        });
    }
}

} // namespace

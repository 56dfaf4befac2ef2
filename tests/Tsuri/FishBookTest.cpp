// The spots of an area, and the fish book.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpotListUI.h"
#include "Tsuri/Core/TsuriSpotResultCollection.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "host/Angler.h"
#include "tests/FarmTest.h"

namespace {

constexpr int kBrook = 11;
constexpr int kCrayfish = 1104; // the last one of the brook that the sample player lacks

// Each test starts on the map of fishing areas, with the grown sample farm loaded and no spot
// entered, because SetUp sails to 0 and not to a spot's number.
class FishBookTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        ASSERT_TRUE(host::sailTo(0));
        settle();
    }
};

} // namespace

TEST_F(FishBookTest, TheChosenSpotShowsTheWaysInAndAClosedOneWhatItWaitsFor)
{
    tap("Area 1");
    tap("The brook");
    tap("collectionMenuItem");
    EXPECT_EQ(text("lbl_selected_name"), "Minnow");
    picture("fish-book");
    tap("next_page_btn");
    EXPECT_EQ(text("lbl_spot_name"), "The lake");
    EXPECT_EQ(text("lbl_selected_name"), "Roach");
    tap("next_page_btn");
    EXPECT_FALSE(shows("lbl_selected_name")); // he has caught nothing there
    tap("next_page_btn");                     // there is none
    EXPECT_EQ(text("lbl_spot_name"), "The moor pools");
    play("tap 20 20\n wait 0.5"); // beside the book
    ASSERT_TRUE(shows("btn_spot_enter"));

    tap("The moor pools");
    EXPECT_TRUE(text("text").find("The brook") != std::string::npos) << text("text");
    picture("spot-closed");
    play("tap 20 20\n wait 0.5");
    tap("btn_spot_enter");
    untilShown("btn_tsuri_start");
    EXPECT_EQ(EnvMgr::instance()->tsuriSpotId, kBrook);
    wait(2);
    play("tap 150 160\n wait 1"); // there lies an area, below the water
    // The pointer is null while no list of spots is open, so a touch that reached the area under
    // the water would show here.
    EXPECT_FALSE(TsuriSpotListUI::g_tsuriSpotListUI);
}

TEST_F(FishBookTest, SpotsThatHaveOpenedAreShownOneAfterTheOther)
{
    const auto isNew = [](int spot) {
        return TsuriMgr::instance()->getSpotInfoBySpotId(spot)->is_new_unlock;
    };
    // This first call takes stock before the player gains anything, so that the later one finds
    // the difference made by level and fish.
    TsuriMgr::instance()->updateSpotUnlockData(true);
    TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    player->setLevel(12);
    for (const int fish : {kCrayfish, 2102, 2103, 2104, 2109})
        player->updateTsuriBook(fish, 20);
    ASSERT_TRUE(TsuriMgr::instance()->updateSpotUnlockData(false));
    // Both flags have to stand before the map is redrawn. Were one already down, the waits below
    // would end at once and prove nothing about the order.
    ASSERT_TRUE(isNew(22) && isNew(23));
    StageTsuri::g_stageTsuri->refreshArea();

    tap("Area 2");
    wait(0.5);
    tap("The harbour"); // not yet
    EXPECT_FALSE(shows("btn_spot_enter"));
    // Spot 22 loses its flag while 23 keeps its own, which shows that the two are presented in
    // turn and not together.
    until("the first is seen", [&] { return !isNew(22); });
    EXPECT_TRUE(isNew(23));
    until("the second is seen", [&] { return !isNew(23); });
    tap("The open sea");
    EXPECT_TRUE(shows("btn_spot_enter"));
}

TEST_F(FishBookTest, ANewFishOpensItsPlaceAndTheFullPageIsCelebrated)
{
    // The book is opened without entering a spot, so the test sets the spot itself, and puts 0
    // back at the end.
    EnvMgr::instance()->tsuriSpotId = kBrook;
    TsuriInventoryMgr::instance()->updateTsuriBook(kCrayfish, 11);
    int closed = 0;
    const auto book = TsuriSpotResultCollection::createFromUIFile(kCrayfish, true);
    book->setCloseSelector([&closed] { ++closed; });
    StageTsuri::g_stageTsuri->addChild(book, tsuriZ::kScreen);
    book->open();
    play("wait 0.5\n tap 20 20\n wait 0.3");
    EXPECT_EQ(closed, 0) << "the place is still opening";
    untilShown("lbl_item_count");
    EXPECT_FALSE(shows("nod_bonus_complete"));
    play("wait 1\n picture full-page.png\n tap 20 20\n tap 20 20\n wait 1");
    EXPECT_TRUE(shows("nod_bonus_complete"));
    // The taps so far have brought on the celebration and not closed the book. The next one does,
    // and the selector runs exactly once.
    EXPECT_EQ(closed, 0);
    play("tap 20 20\n wait 0.5");
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(shows("lbl_spot_name"));
    EnvMgr::instance()->tsuriSpotId = 0;
}

TEST_F(FishBookTest, GameAndServerCountACatchAlike)
{
    // Lays the values of achievements, spot quests and daily missions end to end, so that one
    // comparison of vectors covers all three. It relies on each manager keeping its order between
    // calls.
    const auto counts = [] {
        std::vector<int> counts;
        for (const TsuriAchieveInfo& info : TsuriAchieveMgr::instance()->goals())
            counts.push_back(info.value);
        for (const TsuriSpotQuestInfo& quest : TsuriSpotQuestMgr::instance()->goals())
            counts.push_back(quest.value);
        for (const DailyMission& mission : TsuriDailyMissionMgr::instance()->missions())
            counts.push_back(mission.value);
        return counts;
    };
    const std::vector<int> before = counts();
    StageTsuri::g_stageTsuri->enterSpot(kBrook);
    untilShown("btn_tsuri_start");
    wait(2);
    tap("btn_tsuri_start");
    ASSERT_TRUE(host::fightFish(60));
    untilShown("ok_btn");
    settle();

    const std::vector<int> own = counts();
    // Without a change in the game's own counts, the comparison at the end would also hold for a
    // catch that nobody counted.
    EXPECT_NE(own, before);
    // The three requests fetch what the server has counted; settle lets the replies in before the
    // counts are read again.
    Comm::instance()->tsuriGetAchieve();
    Comm::instance()->getUserTsuri();
    Comm::instance()->tsuriDailyMissionGet(false);
    settle();
    EXPECT_EQ(own, counts());
}

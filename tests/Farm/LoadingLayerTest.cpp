/*
 * Drives the loading screen through the stage that owns it and reads the result back from the node
 * tree: who walks across it, the percentage, the gauge, the title and the tip. The fixture shows a
 * real stage scene with sample data and advances it by hand in frames, so the progress depends on
 * the frames run. The resident's name is remembered in a static that outlives the screen, which is
 * why the fixture clears it. A separate test checks how download sizes are worded.
 */
#include "Shell/LoadingLayer.h"

#include "Farm/Stage.h"
#include "Shell/DownloadPopup.h"
#include "engine/Player.h"
#include "tests/EngineTest.h"
#include "tests/FindNodes.h"
#include "tests/PackagedContent.h"
#include "tests/SampleData.h"

namespace {

constexpr int kResidentTag = 1643;

class LoadingLayerTest : public EngineTest
{
protected:
    LoadingLayerTest()
    {
        loadSampleData();
        // The stage is picked up only after its scene has been shown and has run one frame.
        Scene::show(scene = Stage::scene());
        frames(1);
        stage = Stage::g_stage;
    }
    ~LoadingLayerTest() override
    {
        // Statics outlast the fixture; a name left here would choose the resident of the next
        // test.
        LoadingLayer::g_residentUiNameSaved.clear();
        STR::reset();
    }

    LoadingLayer* screen() const { return stage->firstChild<LoadingLayer>(); }
    Node* resident() const { return findTopmost(screen(), "ad_parent")->childByTag(kResidentTag); }
    std::string percent() const { return textOf(screen(), "percent"); }

    PackagedContent content;
    Ref<Stage> stage;
};

// Showing the screen twice keeps the same resident, and after a full hide the next showing brings
// the same one back. Only the first of the five rounds is held to that name.
TEST_F(LoadingLayerTest, SomebodyWalksOnIntoTheNextScene)
{
    stage->showLoading(false);
    // Holding the node keeps its address from being reused, so the comparison below can't pass
    // with a new node in the old place.
    const Ref<Node> first = resident();
    ASSERT_TRUE(first);
    EXPECT_EQ(Player::of(first)->running(), "walk");
    stage->showLoading(false);
    EXPECT_EQ(resident(), first.get()) << "it was on screen already";

    const std::string name = screen()->residentName();
    stage->showLoading(true);
    EXPECT_FALSE(isShown(screen(), "title1"));
    stage->hideLoading(true);
    EXPECT_FALSE(screen());
    for (int i = 0; i < 5; ++i) {
        stage->showLoading(false);
        EXPECT_TRUE(i > 0 || screen()->residentName() == name);
        stage->hideLoading(false);
        EXPECT_FALSE(resident());
    }
    EXPECT_EQ(LoadingLayer::g_residentUiNameSaved, "");
}

// An empty list costs one line in the log, while a resident whose looks are unknown is left out
// silently. The picture area is hidden in both cases.
TEST_F(LoadingLayerTest, NobodyWalksWithoutAResidentToDraw)
{
    struct Case
    {
        const char* residents;
        int complaints;
    };
    for (const auto& [residents, complaints] :
         {Case{"[]", 1}, {R"([{"resident_id": 1, "bryn": "nobody_knows", "is_in_gacha": true}])", 0}}) {
        DataMgr::instance()->setResidents(parsed(residents));
        Log::clear();
        stage->showLoading(false);
        EXPECT_FALSE(resident());
        EXPECT_FALSE(isShown(screen(), "ad_parent"));
        EXPECT_EQ(static_cast<int>(Log::lines().size()), complaints);
        stage->hideLoading(false);
    }
}

// The screen advances by itself until a percentage is set; from then on 30 more frames leave it at
// 40.
TEST_F(LoadingLayerTest, CountsByItselfUntilTheStageKnowsBetter)
{
    stage->showLoading(false);
    EXPECT_EQ(percent(), "0%");
    frames(30);
    EXPECT_GT(std::stoi(percent()), 5);
    frames(30 * 6);
    EXPECT_EQ(percent(), "100%");

    stage->setLoadingPercent(40);
    frames(30);
    // Values just outside 0 to 100 are ignored, not clamped, so 40 stays.
    for (const int outOfRange : {-1, 101})
        stage->setLoadingPercent(outOfRange);
    EXPECT_EQ(percent(), "40%");
    EXPECT_EQ(findTopmost(screen(), "gauge")->size(), (Size{68, 8}));
    // At zero the gauge keeps a width of 3.
    stage->setLoadingPercent(0);
    EXPECT_EQ(findTopmost(screen(), "gauge")->size(), (Size{3, 8}));

    stage->setLoadingTitle("Packing");
    EXPECT_EQ(textOf(screen(), "title1"), textOf(screen(), "title3")) << "only as many dots as are shown";
    screen()->setTip("Sow");
    screen()->setTip("");
    EXPECT_EQ(textOf(screen(), "lbl_tip"), "Sow");
}

TEST(DownloadSizeTest, IsShort)
{
    // The unit is chosen before rounding, so 1048575 bytes become 1023.999 KB and read "1024 KB",
    // not "1 MB". Trailing zeros go: 2043 / 1024 is 1.995, rounds to 2.00 and reads "2 KB". GB is
    // the largest unit, hence "2048 GB".
    const std::pair<std::uint64_t, const char*> cases[] = {
        {0, "0 B"},           {1023, "1023 B"},          {1024, "1 KB"},
        {1500, "1.46 KB"},    {1536, "1.5 KB"},          {2043, "2 KB"},
        {1048575, "1024 KB"}, {1048576, "1 MB"},         {123456789, "117.74 MB"},
        {5368709120, "5 GB"}, {2199023255552, "2048 GB"}};
    for (const auto& [bytes, expected] : cases) {
        const auto size = size_to_str::convert(bytes);
        EXPECT_EQ(size.number + " " + size.unit, expected);
    }
}

} // namespace

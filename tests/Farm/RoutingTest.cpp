#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/UILayerModaless.h"
#include "tests/FarmTest.h"

// The stage knows some screens by the names of their classes.
namespace lookAlike {

struct Dialog : UILayerModal
{
};
struct Shop : UILayerModal
{
};
struct LevelUpNotice : UILayerModal
{
};
struct SeedUI : UILayerModaless
{
};
struct HarvestUI : UILayerModaless
{
};
struct InventoryGauge : UILayerModaless
{
};

struct Refusing : UILayerModal
{
    bool open() override { return showsFirst && !UILayerModal::open(); }
    bool showsFirst = false;
};

/// Gets its touches from the stage.
struct Board : UILayerModal
{
    Board() { m_modalTouch = false; }
    bool isBoardTouched(Touch*) override { return true; }
    bool pbTouchBegan(Touch*) override { return true; }
    bool pbTouchEnded(Touch*) override { return ++taps, true; }
    int taps = 0;
};

} // namespace lookAlike

namespace {

class RoutingTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        stage = Stage::g_stage;
        until("the camera rests", [this] { return stage->mapLayer()->m_defaultZoomDone; });
    }

    template <class Screen>
    Ref<Screen> added()
    {
        const auto screen = make<Screen>();
        stage->addChild(screen);
        return screen;
    }
    template <class Screen>
    Ref<Screen> opened()
    {
        const auto screen = added<Screen>();
        stage->openUI(screen);
        return screen;
    }
    static bool works(const std::string& name)
    {
        const auto* button = dynamic_cast<ImageButton*>(node(name));
        return button->isEnabled() && dynamic_cast<Menu*>(button->parent())->isEnabled();
    }
    bool dragMovesMap()
    {
        const Point before = stage->mapLayer()->getMapPosition();
        play("drag 150 150 220 190 0.3\n wait 2");
        return stage->mapLayer()->getMapPosition() != before;
    }

    Stage* stage = nullptr;
};

TEST_F(RoutingTest, AScreenThatCannotBeShownLeavesNothingAtRest)
{
    for (const bool showsFirst : {false, true}) {
        for (const bool asCurrent : {false, true}) {
            const auto screen = make<lookAlike::Refusing>();
            screen->showsFirst = showsFirst;
            asCurrent ? stage->present(screen) : stage->presentOnTop(screen);
            EXPECT_FALSE(screen->parent());
            EXPECT_FALSE(stage->getCurUI());
            EXPECT_TRUE(works("shop_btn"));
        }
    }
    EXPECT_TRUE(dragMovesMap());
}

TEST_F(RoutingTest, TheFormerScreenStaysWhenItIsShownOnTopOfTheNewOne)
{
    const auto progress = opened<lookAlike::HarvestUI>();
    const auto feed = opened<lookAlike::SeedUI>();
    progress->close();
    stage->presentOnTop(progress);
    wait(0.1);
    EXPECT_TRUE(progress->isOpen());
    EXPECT_EQ(stage->getCurUI(), feed);
}

TEST_F(RoutingTest, TheFormerScreenClosesAStepLaterAndLeavesTheNewOneAlone)
{
    const auto first = opened<lookAlike::Dialog>();
    const auto second = opened<lookAlike::Shop>();
    EXPECT_TRUE(first->isOpen());
    EXPECT_EQ(stage->getCurUI(), second);

    wait(0.1);
    EXPECT_FALSE(stage->shown<lookAlike::Dialog>());
    EXPECT_EQ(stage->shown<lookAlike::Shop>(), second);
    EXPECT_EQ(stage->getCurUI(), second);
    EXPECT_FALSE(works("shop_btn"));

    stage->closeCurUI();
    wait(0.1);
    EXPECT_FALSE(stage->getCurUI());
    EXPECT_TRUE(works("shop_btn") && works("social_btn") && works("hud_gem_btn"));
}

TEST_F(RoutingTest, APopupThatIsOpenedAgainStays)
{
    const auto popup = opened<lookAlike::SeedUI>();
    stage->openUI(popup);
    wait(0.1);
    EXPECT_TRUE(popup->isOpen());

    stage->closeCurUI();
    stage->openUI(popup);
    wait(0.1);
    EXPECT_TRUE(popup->isOpen());
    EXPECT_EQ(stage->getCurUI(), popup);
}

TEST_F(RoutingTest, HowMuchOfTheHudRestsDependsOnTheScreen)
{
    const auto buttonsUnder = [](UILayer* screen) {
        const std::pair buttons{works("shop_btn"), works("hud_gem_btn")};
        screen->close();
        return buttons;
    };
    EXPECT_EQ(buttonsUnder(opened<lookAlike::HarvestUI>()), std::pair(true, true));
    EXPECT_EQ(buttonsUnder(opened<lookAlike::SeedUI>()), std::pair(false, false));
    EXPECT_EQ(buttonsUnder(opened<lookAlike::Dialog>()), std::pair(false, false));
    EXPECT_EQ(buttonsUnder(opened<lookAlike::Shop>()), std::pair(false, true));
}

TEST_F(RoutingTest, ClosingAllSparesGaugesAndNotices)
{
    const auto gauge = added<lookAlike::InventoryGauge>();
    const auto popup = added<lookAlike::HarvestUI>();
    gauge->open();
    popup->open();
    const auto dialog = opened<lookAlike::Dialog>();
    const auto notice = added<lookAlike::LevelUpNotice>();
    notice->open();

    EXPECT_FALSE(stage->closeAllUI());
    wait(0.1);
    EXPECT_TRUE(gauge->isOpen() && notice->isOpen());
    EXPECT_FALSE(popup->isOpen() || dialog->isOpen());
    notice->close();
    EXPECT_TRUE(stage->closeAllUI());
}

TEST_F(RoutingTest, AModalScreenGetsWholeTouchesAndTheMapNone)
{
    const auto board = opened<lookAlike::Board>();
    EXPECT_FALSE(dragMovesMap());
    play("tap 200 150");
    EXPECT_EQ(board->taps, 2);
    board->close();
    EXPECT_TRUE(dragMovesMap());
}

TEST_F(RoutingTest, ACameraJumpDoesNotUnlockTheLoadingScreen)
{
    stage->showLoading(false);
    stage->mapLayer()->setMapPosToHouse();
    stage->unlockAllTouch();
    EXPECT_FALSE(stage->onTouchBegan(nullptr, nullptr));
    stage->hideLoading(false);
    EXPECT_TRUE(dragMovesMap());
    stage->lockAllTouch();
    EXPECT_FALSE(dragMovesMap());
}

TEST_F(RoutingTest, ClearingForgetsScreensAndWhatFeaturesKeptOfTheFarm)
{
    struct Count
    {
        int value = 0;
    };
    stage->farmState<Count>().value = stage->sessionState<Count>().value = 3;
    const auto dialog = opened<lookAlike::Dialog>();
    stage->clear();
    stage->clear();
    EXPECT_FALSE(dialog->parent() || stage->getCurUI());
    EXPECT_TRUE(works("shop_btn"));
    EXPECT_TRUE(stage->mapLayer()->getMapObjects().empty());
    EXPECT_EQ(stage->farmState<Count>().value, 0);
    EXPECT_EQ(stage->sessionState<Count>().value, 3);
}

TEST_F(RoutingTest, ASecondHudReplacesTheFirst)
{
    const std::size_t before = stage->children().size();
    stage->initMap();
    stage->initUI();
    EXPECT_EQ(stage->children().size(), before);
}

} // namespace

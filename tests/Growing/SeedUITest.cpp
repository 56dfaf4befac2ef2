// The pages of the seed tray. What its seeds do on the farm is tested with the fields.
#include "Growing/SeedUI.h"

#include "Growing/Field.h"
#include "Inventory/ItemInfo.h"
#include "tests/Buildings/BakeryTest.h"

namespace {

class SeedUITest : public BakeryTest
{
protected:
    // This is the field's own list, not a copy: what a test assigns here is offered by the next
    // openTray.
    static std::vector<Item*>& seeds() { return objectOf("field")->object()->madeItems; }
    static SeedIcon* icon(const char* name) { return static_cast<SeedIcon*>(node(name)); }
    void openTray()
    {
        Stage::g_stage->closeModaless();
        play("look object:field");
        Stage::g_stage->openSeedUI(static_cast<Field*>(objectOf("field")));
    }
};

TEST_F(SeedUITest, PagesTurnAndOneThatIsGoneGivesTheFirst)
{
    // Six seeds fill a page, and a single page has no tabs; 7 seeds need two and 13 need three.
    // Thirty still show four tabs. The 19 come last, since they leave the corn alone on page four
    // for the steps below.
    for (const auto& [count, tabs] : {std::pair{6, 0}, {7, 2}, {13, 3}, {30, 4}, {19, 4}}) {
        seeds().assign(count, item("wheat"));
        seeds().back() = item("corn");
        openTray();
        EXPECT_EQ(shows("tab_btn1") + shows("tab_btn2") + shows("tab_btn3") + shows("tab_btn4"), tabs)
            << count;
    }
    picture("seed-tray");
    tap("tab_btn4");
    untilGone("icon2");
    // The tray comes back on the page it was closed on, the fourth, whose one seed is the corn.
    // Turning on from there leads to a fuller page, so icon2 shows again.
    openTray();
    EXPECT_EQ(icon("icon1")->item(), item("corn"));
    tap("next_page");
    untilShown("icon2");
    tap("tab_btn4");
    untilGone("icon2");

    // The fourth page was the last one open, but 7 seeds make two pages. icon6 tells that the
    // first is shown, as the second holds a single seed.
    seeds().resize(7);
    openTray();
    EXPECT_TRUE(shows("icon6"));
}

TEST_F(SeedUITest, ALockedSeedTellsItsLevelAndStays)
{
    const int level = InventoryMgr::instance()->getLevel();
    seeds() = {item("wheat"), item("corn"), item("carrot")};
    // Three levels ahead the corn is shown locked; four ahead the carrot is left out, so there is
    // no icon3.
    item("corn")->unlockLevel = level + 3;
    item("carrot")->unlockLevel = level + 4;
    openTray();
    EXPECT_FALSE(shows("icon3"));
    const Point home = icon("icon2")->toWorld({});
    play("press icon2\n move 20 20 0.2");
    EXPECT_TRUE(shown<ItemInfo>());
    EXPECT_EQ(icon("icon2")->toWorld({}), home);
    play("release");
    EXPECT_FALSE(shown<ItemInfo>());
    EXPECT_TRUE(shown<SeedUI>());
    play("tap 20 160");
    EXPECT_FALSE(shown<SeedUI>());
}

} // namespace

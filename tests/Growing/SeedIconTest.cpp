/*
 * Puts one seed icon on the farm's stage and compares its badges, outline, touch area and info
 * bubble with the item and stock behind it. SetUp enters the farm first, because the icon is added
 * to the stage found there. The tests then set a stock and an item through show, and feed touches
 * straight into the icon's own handlers instead of playing them on the screen.
 */
#include "Growing/SeedIcon.h"

#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Device.h"
#include "engine/Player.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

namespace {

class SeedIconTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        icon = SeedIcon::createFromUIFile();
        icon->setPosition(kPlace);
        Stage::g_stage->addChild(icon);
    }

    // Takes away all that the player holds of the item before adding the stock, so the count is
    // exact whatever was there. The item is set before setCount, which is given no item of its
    // own.
    Item* show(const std::string& code, int stock)
    {
        Item* item = DataMgr::instance()->getItem(code);
        InventoryMgr::instance()->decreaseCount(item->id, item->getInventoryCount());
        InventoryMgr::instance()->increaseCount(item->id, stock);
        icon->setItem(item);
        icon->setCount();
        return item;
    }

    static constexpr Point kPlace{250, 150};
    SeedIcon* icon = nullptr;
};

TEST_F(SeedIconTest, TheBadgeTellsStockPriceOrThatThereIsNoEnd)
{
    // A gem price takes the place of the count just for an axe that has run out while the mode is
    // on. The shovel shows its zero in the same mode, and bare hands show no end even at a stock
    // of 0.
    const struct
    {
        const char* item;
        int stock;
        bool gemPriceMode;
        const char *count, *price, *look;
        bool hasBackground;
    } cases[] = {{"axe", 0, true, "", "2", "touch_gem", false},
                 {"axe", 1, true, "1", "", "touch", true},
                 {"axe", 0, false, "0", "", "touch", true},
                 {"shovel", 0, true, "0", "", "touch", true},
                 {"bare_hands", 0, true, "∞", "", "touch", false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.item) + " " + c.count);
        icon->setGemPriceMode(c.gemPriceMode);
        show(c.item, c.stock);
        icon->runTouchAnimation();
        EXPECT_EQ(textOf(icon, "count"), c.count);
        EXPECT_EQ(textOf(icon, "count_gem"), c.price);
        EXPECT_EQ(isShown(icon, "count_bg"), c.hasBackground);
        EXPECT_EQ(isShown(icon, "count_bg_gem"), *c.price != 0);
        EXPECT_EQ(Player::of(icon)->running(), c.look);
    }
    EXPECT_EQ(textOf(SeedInfoUI::createFromUIFile(show("bare_hands", 0)), "count"), "∞");
}

TEST_F(SeedIconTest, ALockedOneShowsItsOutlineAndStaysWhereItIs)
{
    show("corn", 4);
    icon->setLock(true);
    EXPECT_TRUE(static_cast<Picture*>(findTopmost(icon, "image"))
                    ->texture()
                    ->name()
                    .ends_with("corn_locked_icon.png"));
    EXPECT_FALSE(isShown(icon, "count") || isShown(icon, "count_bg"));
    icon->onDrag({10, 10});
    EXPECT_EQ(icon->position(), kPlace);
    icon->setLock(false);
    EXPECT_TRUE(isShown(icon, "count"));
}

TEST_F(SeedIconTest, ItIsHitALittleBeyondItsLeftButNotItsRight)
{
    show("corn", 4);
    // The same 0.6 of the width goes to both sides of x = 250: with an image 100 wide, 190 is a
    // hit and 310 is not.
    const Point beyond{icon->imageSize().width * 0.6f, 0};
    EXPECT_TRUE(icon->isSelected(kPlace - beyond));
    EXPECT_FALSE(icon->isSelected(kPlace + beyond));
}

TEST_F(SeedIconTest, TheBubbleStaysUntilTheFingerReallyMoves)
{
    const Item* corn = show("corn", 4);
    icon->onDragStart(kPlace, true);
    icon->onDrag(kPlace + Point{Device::tapLimit() * 0.9f, 0});
    wait(0.3);
    ASSERT_TRUE(shown<SeedInfoUI>());
    picture("seed_info");
    EXPECT_EQ(textOf(shown<SeedInfoUI>(), "time"), TimeUtil::toString(corn->makeTime));
    EXPECT_EQ(textOf(shown<SeedInfoUI>(), "count"), "4");
    EXPECT_FALSE(isShown(icon, "number"));

    // Measured from kPlace again, so the finger is now 1.1 limits from its start, where 0.9 was
    // still taken for a resting finger. The bubble goes and the number returns.
    icon->onDrag(kPlace + Point{Device::tapLimit() * 1.1f, 0});
    EXPECT_FALSE(shown<SeedInfoUI>());
    EXPECT_TRUE(isShown(icon, "number"));
}

} // namespace

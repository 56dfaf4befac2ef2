/*
 * Checks the balloons that explain an item, a list of items or a reward. Each test opens one
 * balloon on the stage, refreshes it several times and reads the named nodes after each refresh.
 * Using the same balloon again is deliberate, since whatever an earlier refresh left behind would
 * show. The tests change single values in the shared data of DataMgr, which SetUp() loads before
 * each of them.
 */
#include "Inventory/ItemInfo.h"

#include "Data/Item.h"
#include "Data/Object.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Player.h"
#include "tests/SampleData.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

constexpr int kBread = 100030;
constexpr int kAxe = 100119;
constexpr int kField = 500001;
constexpr int kBakery = 500010;
constexpr int kMina = 550001;
constexpr int kNothing = 999;

class ItemInfoTest : public WidgetTest
{
protected:
    // The base class comes first because it prepares what open() needs. Level 10 is the measure
    // for the locked item below.
    void SetUp() override
    {
        WidgetTest::SetUp();
        loadSampleData();
        startAtLevel(10);
    }
    template <class Balloon>
    Ref<Balloon> open()
    {
        const auto balloon = Balloon::createFromUIFile();
        stage->addChild(balloon);
        return balloon;
    }
    // A hidden label may still hold an old text, so "none" stands for hidden and the text is read
    // only if it shows.
    std::string timeShown() const { return isShown("time") ? textOf("time") : "none"; }
    Color timeColor() const { return dynamic_cast<Label&>(*find("time")).textColor(); }
    // Compares textures by identity, which relies on load() giving the same one for the same file.
    // A node that is missing or hidden ends the check before the cast.
    bool showsIcon(const std::string& name, const std::string& file) const
    {
        return isShown(name) && dynamic_cast<Picture&>(*find(name)).texture() == Textures::load(file);
    }
};

TEST_F(ItemInfoTest, ShowsATimeOnlyForWhatTakesOne)
{
    DataMgr::instance()->getItem(kBread)->makeTime = 3601;
    // The axe gets a time only to show that it is not displayed.
    DataMgr::instance()->getItem(kAxe)->makeTime = 60;
    const Color usual{76, 31, 1, 255};
    const Color shortened{255, 140, 255, 255};
    // 25 percent off 3601 seconds gives 2700.75, shown as 2700. The bakery keeps its 60 seconds
    // despite the percentage, and coming right after the shortened bread it also proves that the
    // colour goes back.
    const struct
    {
        int id, percent;
        std::string name, time;
        Color color;
    } cases[] = {
        {kBread, 0, "Bread", TimeUtil::toString(3601), usual},
        {kBread, 25, "Bread", TimeUtil::toString(2700), shortened},
        {kBakery, 25, "Bakery", TimeUtil::toString(60), usual},
        {kAxe, 0, "Axe", "none", usual},
        {kField, 0, "Field", "none", usual},
        {CURRENCY_COIN, 0, "Coins", "none", usual},
        {kNothing, 0, "", "none", usual},
    };
    const auto balloon = open<ItemInfo>();
    for (const auto& expected : cases) {
        balloon->refresh(expected.id, expected.percent);
        EXPECT_EQ(textOf("name"), expected.name);
        EXPECT_EQ(textOf("desc"), STR::getDescription(expected.id));
        EXPECT_EQ(timeShown(), expected.time) << expected.name;
        EXPECT_EQ(timeColor(), expected.color) << expected.name;
    }
}

TEST_F(ItemInfoTest, ALockedItemTellsItsLevel)
{
    const auto balloon = open<ItemInfo>();
    // Fills the resident's description first, so that the item has to hide it again.
    balloon->residentRefresh("Mina", "Keeps bees");
    EXPECT_TRUE(isShown("desc_resident") && !isShown("desc"));

    // One level above the player's, so the hint takes the place of the description and no time is
    // shown.
    DataMgr::instance()->getItem(kBread)->unlockLevel = 11;
    balloon->refresh(kBread, 0);
    EXPECT_TRUE(isShown("desc") && !isShown("desc_resident"));
    EXPECT_EQ(textOf("desc"), "You can make this from level 11.");
    EXPECT_EQ(timeShown(), "none");
}

TEST_F(ItemInfoTest, AListShowsNoIconOfTheListBeforeIt)
{
    const auto balloon = open<ItemInfoList>();
    balloon->refresh(std::vector(12, std::to_string(kAxe)));
    EXPECT_TRUE(showsIcon("icon10", "axe_icon.png"));

    // The unknown id keeps its place: the animation for three runs, the second icon stays hidden
    // and the bakery still comes third. The axes at 4 and 10 must be gone.
    balloon->refresh({std::to_string(kBread), std::to_string(kNothing), std::to_string(kBakery)});
    EXPECT_EQ(Player::of(balloon)->running(), "3");
    EXPECT_TRUE(showsIcon("icon1", "bread_icon.png"));
    EXPECT_TRUE(showsIcon("icon3", "bakery_icon.png"));
    EXPECT_FALSE(isShown("icon2") || isShown("icon4") || isShown("icon10"));
}

TEST_F(ItemInfoTest, ARewardIsNamedOnOneLine)
{
    const auto balloon = open<ItemInfoDeco>();
    EXPECT_TRUE(balloon->refreshObject(kBakery));
    EXPECT_FALSE(balloon->refreshObject(kNothing));
    // An unknown resident changes nothing, so the name and icon of the bakery remain.
    balloon->refreshResident(kNothing);
    EXPECT_EQ(textOf("name"), "Bakery");
    EXPECT_TRUE(showsIcon("icon", "bakery_icon.png"));

    // The \n becomes a real line break when the text is parsed. The name must lose the break but
    // keep the space before it.
    STR::setLangInfo(parsed(R"({"langinfo": [{"id": "550001", "name": "Bee \nMina"}]})"));
    balloon->refreshResident(kMina);
    EXPECT_EQ(textOf("name"), "Bee Mina");
    EXPECT_TRUE(showsIcon("icon", "mina_icon.png"));
}

} // namespace

// The list from which a resident is picked, and the popup that shows one.
#include "Base/STR.h"
#include "Buildings/WorkerEditPopupUI.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Residents/Resident.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentEditPopupUI.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/NodeUtil.h"
#include "tests/FarmTest.h"

namespace {

// Mina, Pierre and Lotte live in the house, in the places 1, 3 and 4; Olga and Pippa are in store.
constexpr int kMina = 550001, kOlga = 550005, kPierre = 550006, kLotte = 550007, kNils = 550008;
// kNotOwned is a kind that exists but that the player does not have; its popup opens with
// everything locked, unlike that of an unknown id.
constexpr int kPippa = 550010, kSami = 550015, kNotOwned = 550018;

// Opens the list and the popups directly through Stage and the popup classes, then taps cards by
// name and compares the result with what ResidentMgr holds. The place to be filled is m_targetSlot
// in ResidentMgr, which must be set before a resident is chosen.
class ChoosingResidentsTest : public FarmTest
{
protected:
    void enter(const char* events = "none")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        settle();
    }
    static Resident* resident(int id) { return ResidentMgr::instance()->getResidentFromId(id); }
    // The slot goes both to ResidentMgr and to the list, as tapping that room would need it. The
    // returned list is of use only as long as it stays open.
    static ResidentCollectionUI* openList(int slot = 1)
    {
        ResidentMgr::instance()->m_targetSlot = slot;
        Stage::g_stage->openResidentCollectionUI(slot);
        wait(0.4);
        return shown<ResidentCollectionUI>();
    }
    static void openPopup(int id, bool viewOnly = true)
    {
        // Closing the former popup first means that a popup found afterwards can only be the new
        // one, which matters where a test expects none to open.
        if (auto* former = shown<ResidentEditPopupUI>())
            former->close();
        ResidentEditPopupUI::createFromUIFile(viewOnly)->openOverList(id);
        wait(0.4);
    }
    // The cards share the names of their parts, so a part is looked for inside one card.
    static Node* partOf(const char* whole, const char* name)
    {
        return NodeUtil::getNamedNode(node(whole), name);
    }
    static bool isInView(const char* card)
    {
        // A card can be shown and yet be scrolled out of the table, so a point on it must also hit
        // the table's area. The card is looked up only after shows() has found it.
        return shows(card) && node("table_layer")->hit(node(card)->toWorld({57, 68}));
    }
};

TEST_F(ChoosingResidentsTest, TheOrderChangesInACircleAndIsKept)
{
    enter("RANKING_ORDER_MASS");
    ResidentCollectionUI* list = openList();
    // Three orders and four taps: the last must lead back to the first, which closes the circle.
    for (const auto& [caption, first] :
         {std::pair{"RESIDENT_SORT_NEW", kSami}, std::pair{"RESIDENT_SORT_SCORE_BONUS", kPierre},
          std::pair{"RESIDENT_SORT_RANK", kNils}, std::pair{"RESIDENT_SORT_NEW", kSami}}) {
        play("tap sort\n wait 0.4");
        EXPECT_EQ(text("lbl_sort_type"), STR::get(caption));
        EXPECT_EQ(list->listed().at(0), first) << caption;
    }
    restart();
    settle();
    EXPECT_EQ(openList()->listed().at(0), kSami);

    // The restart kept the newest-first order, so one tap leads to the order by bonus.
    play("tap sort\n wait 0.4");
    EXPECT_TRUE(shows("+32%")) << "Pierre's 20, and 12 for level 5";
    EXPECT_FALSE(partOf("card_nils", "bonus")->isVisible());
    tap("card_pierre");
    untilShown("rank");
    EXPECT_EQ(text("bonus"), "+32%");
    EXPECT_EQ(text("bonus_note"), "Ranking bonus");

    tap("ok");
    // The same bonus in the popup for workers appears as a loss, -32% instead of +32%.
    WorkerEditPopupUI::createFromUIFile(true)->openOverList(kPierre);
    wait(0.4);
    EXPECT_EQ(text("bonus"), "-32%");
    EXPECT_EQ(text("bonus_note"), "Ranking bonus lost at work");
    openPopup(kNils);
    EXPECT_FALSE(shows("bonus_note"));
}

TEST_F(ChoosingResidentsTest, TheListOpensAtANewResidentAndForgetsThatHeIsNew)
{
    enter();

    const int kofi = 550003;
    resident(kofi)->info()->isNew = true;
    ResidentCollectionUI* list = openList();
    // Place 9 is far enough down that the list must scroll to him; nearer the top, the two checks
    // of the view would prove nothing.
    ASSERT_EQ(std::ranges::find(list->listed(), kofi) - list->listed().begin(), 9);
    EXPECT_TRUE(isInView("card_kofi"));
    EXPECT_FALSE(isInView("card_nils"));
    EXPECT_TRUE(partOf("card_kofi", "new_mark")->isVisible());
    EXPECT_FALSE(partOf("card_kofi", "in_use")->isVisible()) << "on a card that has shown another";

    play("tap 4 160\n wait 0.3");
    ASSERT_TRUE(list->isOpen()) << "only its button closes it";
    play("tap close\n until-not table_layer 2");
    openList();
    // Opening the list once was enough to clear his mark, so it starts at the top again, where
    // Nils stands.
    EXPECT_TRUE(isInView("card_nils"));
}

TEST_F(ChoosingResidentsTest, TheChosenOneGetsTheRoomWhateverArrivesMeanwhile)
{
    enter();
    openList(3);
    play("tap card_olga\n until select 2");
    // All residents are fetched anew while the popup is open, so the choice has to outlast the
    // exchange of the data beneath it.
    Comm::instance()->getAllResident();
    settle();
    play("wait 0.5\n tap select\n until-not select 2");
    EXPECT_EQ(resident(kOlga)->slot, 3);
    EXPECT_EQ(resident(kPierre)->slot, Resident::kNoSlot);
    judge();
}

TEST_F(ChoosingResidentsTest, TheFingerOfATutorialLeavesOneCardToTap)
{
    enter();
    ResidentCollectionUI* list = openList();
    // The indicator is given a place and not an id, so the test first makes sure that Olga is at
    // 6.
    ASSERT_EQ(list->listed().at(6), kOlga);
    list->activateIndicator(6);
    EXPECT_TRUE(NodeIndicator::findGlobalKey("RESIDENT_C"));
    EXPECT_FALSE(isInView("card_nils"));
    // Sami's card is within reach but must not answer; only the card under the finger opens a
    // popup, and the finger goes with that tap.
    play("tap card_sami\n wait 0.4");
    EXPECT_FALSE(shown<ResidentEditPopupUI>());
    play("tap card_olga\n until select 2");
    EXPECT_FALSE(NodeIndicator::findGlobalKey("RESIDENT_C"));

    play("tap close\n until-not select 2");
    // Releases the list, so that Sami's card, which did nothing before, opens its popup.
    list->deactivateIndicator();
    play("tap card_sami\n until select 2");
}

TEST_F(ChoosingResidentsTest, AResidentIsExchangedForAStoredOneAndReleasedAndLeavesHisReward)
{
    enter();
    play("clock +600\n wait 2");
    const int coins = InventoryMgr::instance()->getCurrency(CURRENCY_COIN);
    // The popup is opened without the list, so the place of Mina, who is to be exchanged, is set
    // by hand.
    ResidentMgr::instance()->m_targetSlot = 1;
    openPopup(kMina, false);
    // Nils can be looked at but not chosen, as his popup offers ok and no select. Olga from the
    // store then takes the place.
    play("tap change\n tap card_nils\n until ok 2\n expect-not select\n wait 0.5\n tap ok\n "
         "wait 0.5\n tap card_olga\n wait 0.5\n tap select");
    untilGone("table_layer");
    EXPECT_EQ(resident(kOlga)->slot, 1);
    EXPECT_EQ(resident(kMina)->slot, Resident::kNoSlot);

    openPopup(kPierre, false);
    play("tap release\n until-not rank 2");
    EXPECT_FALSE(ResidentMgr::instance()->getResidentFromSlot(3));
    // Counted from after the clock was moved, the exchange and the release together bring 340
    // coins.
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_COIN), coins + 40 + 300);
    judge();
}

TEST_F(ChoosingResidentsTest, ThePopupShowsLevelAndExperience)
{
    enter();
    // Entry 0 is what level 1 needs to rise. Lotte is at level 3, so her third entry, 10, is the
    // one shown.
    DataMgr::instance()->getResidentInfo(kLotte)->levelUpExps = {1, 1, 10, 1};
    DataMgr::instance()->getResidentInfo(kOlga)->levelUpExps = {1, 1, 200, 1};
    DataMgr::instance()->getResidentInfo(kNils)->levelUpExps = {4};
    DataMgr::instance()->getResidentInfo(kMina)->levelUpExps = {};
    const struct
    {
        int id;
        const char* exp;
        float gauge;
        // The gauge is 104 wide when full: 5 of 10 gives 52. Olga's 2 of 200 would give about 1
        // and is widened to 6. Mina has no entry, so her need is 0 and the gauge is full; 0 of 4
        // leaves it empty.
        const char* looks; ///< of the five rewards: unlocked, current, locked
    } cases[] = {{kLotte, "5/10", 52, "uucll"}, {kOlga, "2/200", 6, "uucll"}, {kPierre, "MAX", 104, "uuuuc"},
                 {kNils, "0/4", 0, "cllll"},    {kMina, "1/0", 104, "cllll"}, {kNotOwned, "0/0", 0, "lllll"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.id);
        openPopup(each.id);
        EXPECT_EQ(text("lbl_exp"), each.exp);
        const Node* gauge = NodeUtil::getNamedNode(shown<ResidentEditPopupUI>(), "gauge");
        // An empty gauge is hidden, and its width is then not asked for but taken as 0.
        EXPECT_FLOAT_EQ(gauge->isVisible() ? gauge->size().width : 0, each.gauge);
        std::string looks;
        // The current reward is recognised by its running animation before opacity is looked at;
        // of the rest, a faded face means locked.
        for (const char* icon : {"reward_1", "reward_2", "reward_3", "reward_4", "reward_5"})
            looks += Player::of(node(icon))->running() == "current" ? 'c'
                     : partOf(icon, "face")->opacity() < 255        ? 'l'
                                                                    : 'u';
        EXPECT_EQ(looks, each.looks);
    }
    openPopup(1);
    EXPECT_FALSE(shown<ResidentEditPopupUI>()) << "there is no such kind";
}

TEST_F(ChoosingResidentsTest, BalloonsExplainWhatTheFingerRestsOn)
{
    enter();
    Item* wheat = DataMgr::instance()->getItem("wheat");
    Item* bread = DataMgr::instance()->getItem("bread");
    bread->unlockLevel = 77;
    // A reference, so that the changes reach the data the popup reads. They must be made before it
    // opens.
    auto& finds = DataMgr::instance()->getResidentInfo(kMina)->bonusRewards[1].bonusRewardList;
    // Two finds fill bonus_1 and bonus_2 and leave bonus_3 empty for the check at the end.
    finds.assign(2, {});
    finds[0].type = finds[1].type = "ITEM";
    finds[0].id = wheat->id;
    finds[1].id = bread->id;
    openPopup(kMina);

    // Bread is locked until level 77, so its balloon names the level in place of the description
    // that wheat shows.
    for (const auto& [target, words] : std::initializer_list<std::pair<std::string, std::string>>{
             {"grade_help", STR::get("LITTLE_TOBBIN_GRADE_HELP_DESC")},
             {"time_help", STR::getDescription("RESIDENT_TIME")},
             {"bonus_help", STR::getDescription("RESIDENT_S_BONUS")},
             {"resident_help", STR::getDescription(kMina)},
             {"reward_4", STR::getDescription("RESIDENT_BONUS")},
             {"bonus_1", wheat->getDescription()},
             {"bonus_2", "Available once your farm is level 77."}}) {
        play("press " + target);
        EXPECT_TRUE(shows(words)) << target;
        play("release");
        EXPECT_FALSE(shown<ItemInfo>()) << target;
    }
    play("press bonus_3");
    EXPECT_FALSE(shown<ItemInfo>()) << "it is empty";
    // Sliding off the target closes the balloon, even though the finger is still down and ends on
    // another part that has a balloon of its own.
    play("release\n press time_help\n move grade 0.2");
    EXPECT_FALSE(shown<ItemInfo>());
}

} // namespace

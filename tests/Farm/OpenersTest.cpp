// The guards of the stage's openers: which screen is asked for, and when none is.
#include "Base/STR.h"
#include "Buildings/Building.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "GemShop/GemShopMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Retention/LoginStampEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/UILayer.h"
#include "Tutorial/TutorialMgr.h"
#include "tests/FarmTest.h"
#include "tests/SampleEvents.h"

#include <algorithm>

namespace {

// Starts each test on an entered farm. The tests call the stage's openers directly instead of
// tapping buttons, so a refusal comes from the opener and not from a button that can't be reached.
class OpenersTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        stage = Stage::g_stage;
    }

    /// Whether the opener shows a screen of that class. It is closed again.
    bool opens(const std::string& screen, const std::function<void()>& opener)
    {
        // The opener returns nothing useful here, so its effect is looked up among the stage's
        // children.
        opener();
        // The class name has to match exactly, and the first match is closed at once. The result
        // is that of close(), so a screen that refuses to close counts as not opened. A screen of
        // another class is passed over and stays open.
        for (const Ref<Node>& child : stage->heldChildren())
            if (auto* layer = dynamic_cast<UILayer*>(child.get()); layer && className(*layer) == screen)
                return layer->close();
        return false;
    }

    Stage* stage = nullptr;
};

// Each opener is tried with an event that has ended and then with one that runs. The limited shop
// appears twice because its flag chooses between two screens.
TEST_F(OpenersTest, TheScreenOfAnEventThatIsOverGivesWayToOneMessage)
{
    const struct
    {
        const char* eventType;
        const char* screen;
        std::function<void()> opener;
    } cases[] = {
        {"LIMITED_SHOP", "LimitedShop", [this] { stage->openLimitedShopUI(true); }},
        {"LIMITED_SHOP", "LimitedShopEventMissionUI", [this] { stage->openLimitedShopUI(false); }},
        {"USER_CURRENCY_LOGIN", "LoginStampUI", [this] { stage->openLoginStampUI(); }},
        {"EVENT_BUILDING", "EventBuildingShop", [this] { stage->openEventBuildingShopUI(); }},
        {"USER_CURRENCY_PUZZLE", "PuzzleEventUI", [this] { stage->openPuzzleEventUI(); }},
        {"COMPOSE", "ComposeUI", [this] { stage->openComposeUI(); }},
    };
    for (const auto& [eventType, screen, opener] : cases) {
        SCOPED_TRACE(screen);
        SampleEvents events;
        // The last two arguments place the event wholly in the past: it began 120 ago and ended 60
        // ago.
        events.add(eventType, 1, "{}", -120, -60);
        EXPECT_FALSE(opens(screen, opener));
        // The second try shows that messages don't pile up: a single tap on "ok" below must leave
        // no box behind.
        EXPECT_FALSE(opens(screen, opener));
        EXPECT_TRUE(shows(STR::get("COUPON_EVENT_CLOSE")));
        tap("ok");
        wait(0.5);
        EXPECT_FALSE(shown<MsgBox>());

        // A second event of the same type, without the past times, makes the same opener succeed.
        events.add(eventType, 2);
        if (LimitedShopEvent* shop = EventMgr::instance()->getValidLimitedShopEvent())
            shop->updateTutorial(
                LimitedShopEvent::kVisited); // else a server that knows no such event is told
        if (PuzzleEvent* puzzle = EventMgr::instance()->getValidPuzzleEvent())
            puzzle->allComplete = true; // the same
        EXPECT_TRUE(opens(screen, opener));
        EXPECT_FALSE(shown<MsgBox>());
    }
}

// Mail waits for COIN_OPEN and the gem shop for GEM_OPEN. Having the one flag doesn't open the
// other screen.
TEST_F(OpenersTest, MailAndGemShopWaitForTheirLessons)
{
    const auto mail = [this] { stage->openMailUI(); };
    const auto gems = [this] { stage->openGemShopUI(); };
    Json::Value status = parsed(R"({"level": 3})");
    // The id is known only once the farm has been entered, so it can't be part of the literal
    // above.
    status["user_id"] = EnvMgr::instance()->userId;
    InventoryMgr::instance()->setUserStatus(status);
    TutorialMgr::g_tutorialFlags = {};
    EXPECT_FALSE(opens("MailUI", mail));

    TutorialMgr::g_tutorialFlags = {"COIN_OPEN"};
    EXPECT_TRUE(opens("MailUI", mail));
    EXPECT_FALSE(opens("GemShopUI", gems));

    // The assignment replaces the flags, so COIN_OPEN is gone and the gem shop opens on its own
    // flag alone.
    TutorialMgr::g_tutorialFlags = {"GEM_OPEN"};
    EXPECT_TRUE(opens("GemShopUI", gems));
}

// The same opener leads to the editor at home and to the book on a visit.
TEST_F(OpenersTest, OnAVisitTheResidentsAreOnlyLookedAt)
{
    const auto residents = [this] { stage->openResidentUI(); };
    EXPECT_TRUE(opens("ResidentEditUI", residents));
    // No journey is needed: the opener goes by the owner's id, and changing that is enough to be a
    // visitor.
    EnvMgr::instance()->homeUserId = EnvMgr::kUncleId;
    EXPECT_TRUE(opens("ResidentBookUI", residents));
    EXPECT_FALSE(opens("ResidentEditUI", residents));
}

// Both openers must refuse a building whose kind has mastery id 0 and accept it with 1. The id is
// changed on the building's object, so the same building serves both rounds.
TEST_F(OpenersTest, AKindWithoutMasteryHasNoneOfItsScreens)
{
    auto* bakery = static_cast<Building*>(stage->mapLayer()->getMapObjectByObjectId(500010));
    for (const int masteryId : {0, 1}) {
        bakery->object()->masteryId = masteryId;
        EXPECT_EQ(opens("MasteryUI", [&] { stage->openMasteryUI(bakery); }), masteryId > 0);
        EXPECT_EQ(opens("MasteryNoticeUI", [&] { stage->openMasteryNoticeUI(bakery); }), masteryId > 0);
    }
}

// One stamp is already earned and two are open. Opening both boards must earn the second stamp and
// leave the third.
TEST_F(OpenersTest, TheTwoBoardsOfOneLoginEarnOneStamp)
{
    SampleEvents events;
    events.add("USER_CURRENCY_LOGIN", 1);
    LoginStampEvent* card = EventMgr::instance()->getValidLoginStampEvent();
    card->stamps = {{.isEarned = true, .isReceived = true}, {}, {}};

    // Whether the screens appear is not checked; only what opening them does to the card counts.
    opens("LoginBonusUI", [this] { stage->openLoginEventUI(); });
    opens("ComebackLoginBonusUI", [this] { stage->openComebackLoginEventUI(); });

    EXPECT_TRUE(card->stamps[1].isEarned);
    EXPECT_FALSE(card->stamps[2].isEarned);
}

// Goes through three states: no target product, a target product without a price, and the same
// product once its price is known. Only the last one is offered.
TEST_F(OpenersTest, ATargetPackageIsOfferedOnlyWithItsPrice)
{
    const auto offer = [this] { stage->openTargetPackageBuyUI(); };
    // A reference, so the edits below change the manager's own list.
    auto& products = GemShopMgr::instance()->m_shopItems;
    products = {{.product_id = "gems", .price = "1", .price_type = "EUR", .m_displayPrice = "1 EUR"}};
    EXPECT_FALSE(opens("GemPackageBuyUI", offer));

    products.push_back({.product_id = "unheard_of", .m_targetProductId = 7});
    EXPECT_FALSE(opens("GemPackageBuyUI", offer));
    // Refreshing with the price still missing must not leave the packet indicator on.
    stage->refreshGemShopUI(false);
    EXPECT_FALSE(stage->isPacketLoadingVisible());

    GemShopMgr::instance()->updateGemShopItemPrice("unheard_of", "5", "EUR", "5 EUR");
    // Announced before the opener runs, as the message comes up while the screen opens.
    expectFault("Invalid gemPackageEvent"); // this one has none
    EXPECT_TRUE(opens("GemPackageBuyUI", offer));
}

} // namespace

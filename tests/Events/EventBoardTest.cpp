// The board of events with its crier and its notices, and what else shows events on the farm.
#include "Base/EnvMgr.h"
#include "Base/urlencode.h"
#include "Data/FileMgr.h"
#include "Events/EventBoardNPC.h"
#include "Events/EventBoardNotice.h"
#include "Events/EventBoardUI.h"
#include "Events/EventInventoryGauge.h"
#include "Events/EventMgr.h"
#include "Events/EventPresences.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Modes/OutputIcon.h"
#include "Progress/AchieveNotice.h"
#include "Ranking/RankingEvent.h"
#include "Retention/LoginBonusUI.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Shell/GameApp.h"
#include "Social/InviteFriendUI.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialCutscene.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "server/Events.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"
#include "tests/SampleData.h"

namespace {

// A test chooses farm and events, enters, and then works the board through the same taps a player
// makes. Where an event's progress is needed, it is written straight into the event or the
// server's world instead of being played.
class EventBoardTest : public FarmTest
{
protected:
    // Farm and events are set before the farm is entered. "grown" is far enough for the board,
    // while "settled" is used where the level is still too low.
    void enterWith(const std::string& choice, const std::string& farm = "grown")
    {
        phone.setFirstFarm(farm);
        phone.setEvents(choice);
        enterFarm();
        play("look object:billboard_event");
    }
    void openBoard()
    {
        tap("crier");
        // Several events may introduce themselves one after another, so the cutscenes are hidden
        // until none follows. If none plays after 0.2 seconds, the body is not run at all.
        for (wait(0.2); TutorialCutscene::isPlaying(); wait(0.1)) // she introduces each new event
            shown<TutorialCutscene>()->hide();
        untilShown("current_state");
    }
    void closeBoard()
    {
        tap("close");
        untilGone("current_state");
    }
    /// The cells, as "13", in which that part can be seen.
    static std::string cellsWith(const char* part)
    {
        // The cells are named reward1 to reward5. Each must contain the part, even if hidden,
        // because the node found is used without a check.
        std::string cells;
        for (const char digit : std::string("12345"))
            if (NodeUtil::getNamedNode(node(std::string("reward") + digit), part)->isVisible())
                cells += digit;
        return cells;
    }
    static Stage& stage() { return *Stage::g_stage; }
    static EventMgr& events() { return *EventMgr::instance(); }
    // The name of the animation that the board is running; the tests compare it with "idle".
    static std::string boardLook()
    {
        return stage().mapLayer()->m_billboardEvent->animationManager()->running();
    }
};

// --- The screen --------------------------------------------------------------------------------------------

TEST_F(EventBoardTest, ShowsWhatIsReachedAndPaid)
{
    enterWith("ORDER_COUNT,ORDER_MASS_COUNT");
    openBoard();
    EXPECT_EQ(text("current_state"), "Orders delivered 0/40");
    EXPECT_FALSE(shows("point_gauge"));
    EXPECT_EQ(cellsWith("icon_deco"), "4");
    play("wait 1\n tap 4 4\n wait 0.5");
    closeBoard();

    // The ten orders are counted on the server here and set on the phone below. Both must say 10,
    // or the claim made by check() would not agree with the server.
    server().use([](server::World& world) {
        for (int order = 0; order < 10; ++order)
            server::countForEvents(world.player(EnvMgr::instance()->userId), "ORDER_COUNT");
    });
    events().getValidOrderCountEvent()->count = 10;
    events().getValidOrderCountEvent()->check("ORDER_COUNT");
    settle();
    // Ten orders reach the first two steps, and each sends one mail; the ticks in cells 1 and 2
    // tell the same.
    EXPECT_EQ(player()["mail"].size(), sampleFile("players/grown.json")["mails"].size() + 2);
    openBoard();
    EXPECT_EQ(cellsWith("check"), "12");
    // 10 of 40 orders fill a quarter of the gauge. With 99 it must be four times as wide and no
    // wider, so it stops at full.
    const float quarter = node("point_gauge")->size().width;
    closeBoard();

    // Only the phone's count is raised and check() is not called, so the later steps are reached
    // but not claimed and get no tick.
    events().getValidOrderCountEvent()->count = 99;
    openBoard();
    EXPECT_EQ(text("current_state"), "All steps done!");
    EXPECT_FLOAT_EQ(node("point_gauge")->size().width, 4 * quarter);
    EXPECT_EQ(cellsWith("check"), "12") << "reached is not claimed";
    closeBoard();
    judge();
}

TEST_F(EventBoardTest, CopesWithAnyNumberOfSteps)
{
    enterWith("ORDER_MASS_COUNT");
    OrderCountEvent& trains = *events().getValidMassOrderCountEvent();
    trains.count = 2;
    // A copy, not a reference: resizing the steps below may move or destroy the one it came from.
    const OrderCountReward last = trains.steps.back();
    // Three steps fill the cells 1 to 3. Six are more than the five cells there are, and then no
    // card is shown, though the gauge still is; with no steps the gauge goes too.
    for (const auto& [steps, filled] : {std::pair{3, "123"}, {6, ""}, {0, ""}}) {
        trains.steps.resize(steps, last);
        // The board is opened anew for each number of steps, so that it is built from the changed
        // list.
        openBoard();
        EXPECT_EQ(text("title_text"), "Train days");
        EXPECT_EQ(cellsWith("card"), filled) << steps;
        EXPECT_EQ(shows("point_gauge"), steps > 0);
        closeBoard();
    }
}

// --- The crier ---------------------------------------------------------------------------------------------

TEST_F(EventBoardTest, TheCrierComesAndGoesWithTheEvent)
{
    enterWith("ORDER_COUNT@600..1200");
    EXPECT_FALSE(shows("crier"));
    // No event runs before second 600, so there is no crier, and the board itself answers the tap.
    tap("object:billboard_event");
    untilShown("Nothing is going on just now.");
    EXPECT_NE(boardLook(), "idle");

    play("clock +600\n until crier 3");
    EXPECT_EQ(boardLook(), "idle");
    // The board is open as the event ends at 1200: it has to close by itself, and once the message
    // is confirmed the crier says her farewell.
    openBoard();
    play("clock +600\n until-not current_state 3\n tap ok\n until comment 3");
    play("key developer\n settle\n wait 3");
    // The flag says that her farewell is still owed. It has to outlast the change of scene, while
    // the words themselves are not shown there.
    EXPECT_TRUE(EventBoardNPC::g_justFinish) << "a visit must not lose it";
    EXPECT_FALSE(shown<ObjectTalkbox>());
}

TEST_F(EventBoardTest, HerFarewellWaitsForTheEndOfATap)
{
    enterWith("ORDER_COUNT@0..600");
    // The finger is down on her words and not yet lifted, so the farewell must still be pending.
    play("clock +600\n until comment 3\n wait 1\n press comment\n wait 0.2");
    EXPECT_TRUE(EventBoardNPC::g_justFinish);
    play("release\n wait 0.2");
    // Lifting the finger ends the talk and starts the cutscene. The same touch must not also reach
    // the board behind her, which would say that nothing is going on.
    EXPECT_FALSE(shows("crier") || shown<ObjectTalkbox>());
    EXPECT_TRUE(TutorialCutscene::isPlaying());
    EXPECT_FALSE(shows("Nothing is going on just now.")) << "one tap acted twice";
}

TEST_F(EventBoardTest, BelowItsLevelTheBoardOnlyTellsOfItself)
{
    enterWith("ORDER_COUNT", "settled");
    play("look object:billboard_event\n wait 0.1");
    // The child with tag 0 is her mark for something new; she is there, but without it.
    EXPECT_FALSE(shown<EventBoardNPC>()->childByTag(0)) << "she calls nobody in vain";
    tap("crier");
    wait(0.5);
    // The tap is answered with what is still needed to unlock the board, not with the board.
    EXPECT_TRUE(shown<BuildingUnlockInfoUI>());
    EXPECT_FALSE(shown<EventBoardUI>());
}

TEST_F(EventBoardTest, HerBalloonsTellWhatHasBeenSeen)
{
    const auto hasNewMark = [] { return shown<EventBoardNPC>()->childByTag(0) != nullptr; };
    // Restarts the game, so a mark that stays away must have been remembered outside the running
    // game.
    const auto comeBack = [this] { play("restart\n look object:billboard_event\n wait 0.1"); };
    enterWith("ORDER_COUNT");
    EXPECT_TRUE(hasNewMark());
    openBoard();
    comeBack();
    EXPECT_FALSE(hasNewMark());
    // Without a balloon the pointer is null, which counts as not thinking.
    const auto isThinking = [] {
        const auto* thought = shown<EventBoardNPC>()->firstChild<ObjectBalloon>();
        return thought && thought->isVisible();
    };
    // Waiting for the balloon to come, go and come again shows that it returns and is not shown
    // just once.
    until("she thinks", isThinking);
    until("she has thought", [=] { return !isThinking(); });
    until("she thinks again", isThinking);

    // The kind of event seen before must not hide another kind. The choice is set before the
    // restart, which is when the game reads it.
    phone.setEvents("RANKING_ORDER_MASS");
    comeBack();
    EXPECT_TRUE(hasNewMark());
    tap("crier");
    // What is kept is the id of the ranking event and not merely that one was seen, so one with
    // another id can be told apart.
    EXPECT_EQ(FileMgr::instance()->loadFile("ranking_event_shown"),
              std::to_string(events().getValidRankingEvent()->eventId));
    comeBack();
    EXPECT_FALSE(hasNewMark());
}

TEST_F(EventBoardTest, EachEventThatBeginsUnderHisEyesIsNew)
{
    const auto hasNewMark = [] { return shown<EventBoardNPC>()->childByTag(0) != nullptr; };
    // The second event begins as the first ends at 1200. The third begins at 2400, 600 seconds
    // after the end of the second at 1800.
    enterWith("ORDER_COUNT@600..1200,ORDER_COUNT@1200..1800,ORDER_COUNT@2400..3000");
    play("clock +600\n until crier 3");
    EXPECT_TRUE(hasNewMark());
    openBoard();
    closeBoard();
    EXPECT_FALSE(hasNewMark());
    // At 1200 there is no moment without an event, so the mark must come from the change of event
    // and not from a pause.
    play("clock +600\n wait 2");
    EXPECT_TRUE(hasNewMark()) << "one that follows at once";

    // At 1800 the farewell for the second event begins and is left open. At 2400 the third starts,
    // but its mark has to wait until the words are tapped away.
    play("clock +600\n until comment 3\n clock +600\n wait 2");
    EXPECT_FALSE(hasNewMark()) << "she is still telling of the last";
    tap("comment");
    EXPECT_TRUE(hasNewMark());
}

TEST_F(EventBoardTest, ATalkBoxGivesWayToATouchUnlessItIsToldToStay)
{
    enterFarm();
    const auto delivery = ObjectTalkbox::createFromUIFile("resident_talkbox_delivery");
    const auto dual = ObjectTalkboxDualLabel::createFromUIFile("resident_talkbox2");
    stage().addChild(delivery);
    stage().addChild(dual);
    delivery->setPosition(50, -10); // over grass: the taps go through
    dual->setPosition(320, -30);
    // Only this box is told to stay; the other keeps its default and goes with a touch.
    delivery->hideOnTouch = false;
    delivery->show("12m 30s");
    dual->show2("Welcome!", "3d left");
    wait(0.5);
    picture("talkboxes");
    // Taken while the box is shown and asked again after it has gone: the same point counts as on
    // the box only while it is visible.
    const Point onDual = node("comment2")->toWorld({1, 1}) + Point{40, 10};
    EXPECT_TRUE(dual->isSelected(onDual));
    // A tap on one box must not hide the other either.
    tap("12m 30s");
    EXPECT_TRUE(delivery->isVisible() && dual->isVisible());
    tap("3d left");
    EXPECT_FALSE(dual->isVisible() || dual->isSelected(onDual));
}

TEST_F(EventBoardTest, WordsCanBeReadFromAfarAndStandBesideTheHud)
{
    enterFarm();
    // A bare node takes the place of the map, so zoom and position can be set freely. The box is
    // its child and would shrink with it if it did nothing against that.
    const auto map = make<Node>();
    const auto box = ObjectTalkbox::createFromUIFile("resident_talkbox");
    stage().addChild(map, stageZ::kOverlay);
    map->addChild(box);
    // Shows the words for a speaker at that point and gives their bounds on the screen, or an
    // empty rectangle if they are hidden.
    const auto placeOfWords = [&](float zoom, Point speaker) {
        map->setScale(zoom);
        map->setPosition(speaker);
        box->setPosition(-82, 10);
        box->show("Hello!");
        wait(0.5);
        const Node* words = findTopmost(box, "image");
        return words->isShown() ? words->toWorldTransform().apply(Rect({}, words->size())) : Rect();
    };
    const Size screen = View::designSize();
    const Rect amid = placeOfWords(1, {250, 100});
    EXPECT_NEAR(amid.center().x, 250, 1);
    // At a quarter of the zoom the words must be as wide on the screen as at full zoom, so the box
    // has to scale itself four times against the map.
    EXPECT_NEAR(placeOfWords(0.25f, {250, 100}).size.width, amid.size.width, 1);
    // The speaker stands 20 points from the edge, but the words keep 60 free at either side and 40
    // at the top, so they are pushed inwards.
    EXPECT_GE(placeOfWords(0.5f, {20, 100}).minX(), 60);
    EXPECT_LE(placeOfWords(0.5f, {screen.width - 20, 100}).maxX(), screen.width - 60);
    EXPECT_LE(placeOfWords(0.5f, {250, screen.height - 60}).maxY(), screen.height - 40);
    // The speaker is 20 points beyond the left edge. The words are then hidden, not pushed back
    // into view.
    EXPECT_EQ(placeOfWords(0.5f, {-20, 100}).size, Size()) << "nobody is seen who could say it";
}

// --- Notices and outputs -----------------------------------------------------------------------------------

TEST_F(EventBoardTest, NoticesWaitForAnAchievementAndLeaveByThemselves)
{
    enterFarm();
    // As long as this one is visible, the notices asked for below have to wait.
    const auto achievement = make<AchieveNotice>();
    stage().addChild(achievement);
    for (const char* type : {"ORDER_MASS_COUNT", "RANKING_ORDER_MASS", "BATTLECOMBAT", "HOUSE_GACHA_STEP_UP",
                             "USER_CURRENCY_PUZZLE", "UNHEARD_OF"})
        stage().showEventBoardNotice(type);
    wait(5);
    EXPECT_FALSE(shown<EventBoardNotice>());
    // The notice of the draw does not wait: it comes and goes while the achievement still stands
    // there and the others are held back.
    stage().showEventBoardNotice("GACHA_STEP_UP");
    wait(1);
    EXPECT_EQ(text("msg"), "Your draw has earned you a bonus.");
    untilGone("msg");

    // Hiding the achievement is enough to let the others through; it need not leave the stage.
    achievement->setVisible(false);
    untilShown("msg");
    // Asks for children of the stage and not for what is visible, so a notice left behind hidden
    // would be found too.
    until(
        "all have left", [] { return !stage().firstChild<EventBoardNotice>(); }, 5);
}

TEST_F(EventBoardTest, EventCurrencyEarnsPiecesAtOnceAndFliesToItsGauge)
{
    enterWith("USER_CURRENCY_PUZZLE");
    PuzzleEvent& puzzle = *events().getValidPuzzleEvent();
    // A reward of one piece; the ids 201 to 204 tell the four apart.
    const auto piece = [](int id) {
        return std::vector{Reward{.type = "EVENT_CURRENCY", .id = id, .value = 1}};
    };
    // The step at 5 counts as claimed already. The 25 earned below pass those at 10 and 20 but not
    // the one at 90, hence the pieces 0, 1, 1, 0.
    puzzle.countRewards = {{5, piece(201)}, {10, piece(202)}, {20, piece(203)}, {90, piece(204)}};
    puzzle.setClaimed(5);

    stage().showEventItemOutput({200, 100}, "CURRENCY", CURRENCY_EVENT, 25, 0);
    std::vector<std::int64_t> pieces;
    for (int id = 201; id <= 204; ++id)
        pieces.push_back(puzzle.getCurrency(static_cast<EVENT_CURRENCY_TYPE>(id)));
    EXPECT_EQ(pieces, (std::vector<std::int64_t>{0, 1, 1, 0}));
    // The claimed count moves on to the 25 earned, not just to the step at 20. Pieces and notice
    // are there before any frame has run, so they do not wait for the icon to land.
    EXPECT_EQ(puzzle.claimedCount, 25);
    EXPECT_TRUE(stage().firstChild<EventBoardNotice>());

    until(
        "the gauge", [] { return shown<EventInventoryGauge>() != nullptr; }, 2);
    // The gauge on the screen must be the one the stage keeps for the puzzle, not a second one.
    EXPECT_EQ(shown<EventInventoryGauge>(), stage().stageState<EventGauges>().puzzle.get());
    wait(0.4);
    picture("event_gauge");
    wait(6);
    EXPECT_FALSE(shown<EventInventoryGauge>() || stage().firstChild<OutputIcon>());
}

TEST_F(EventBoardTest, WhatIsUnknownNeitherCountsNorFlies)
{
    enterWith("COMPOSE");
    // Both messages are announced before the calls that cause them.
    expectFault("Unknown Event ShareData Type.");
    expectFault("Unknown Event Currency Type.");
    stage().showEventShareDataEffect({}, {}, EVENT_SHARE_DATA_6, 1, 0);
    stage().showEventCurrencyEffect({}, {}, 7, 1, 0);
    stage().showEventItemEffect({}, "EVENT_CURRENCY", 5, 1, 0);
    stage().showEventItemOutput({}, "EVENT_SHARE_DATA", EVENT_SHARE_DATA_6, 1, 0);
    stage().showEventItemOutput({}, "EVENT_CURRENCY", 210, 1, 0);
    // None of the five calls may put an icon on the stage, and the amount of 1 given for the
    // unknown share data must not be booked.
    EXPECT_FALSE(stage().firstChild<OutputIcon>());
    EXPECT_EQ(InventoryMgr::instance()->getEventShareData(EVENT_SHARE_DATA_6), 0);
}

TEST_F(EventBoardTest, TheHostOfTheMissionsIsSilentWhenAllAreClaimed)
{
    enterWith("WELCOME_MISSION");
    auto& event = *events().records<WelcomeMissionEvent>(EventList::WELCOME_MISSION).front();
    // The kind of player is set by hand, and the refresh after it lets the stage take it up.
    event.targetType = WelcomeMission::NEW;
    stage().refreshWelcomeMissionEvent();
    const std::string& words = STR::get("WELCOME_MISSION_NPC_TALK");
    until("he speaks", [&] { return shows(words); });
    // Each mission has to be claimed; the host is then made to look again through the alarm.
    for (WelcomeMission& mission : event.missions())
        mission.allClaimed = true;
    stage().showWelcomeMissionEventAlarm(false);
    EXPECT_FALSE(shows(words));
}

// --- The camera and links ----------------------------------------------------------------------------------

TEST_F(EventBoardTest, TheCameraShowsAGuestOnceAndNotUnderANotice)
{
    enterWith("WELCOME_MISSION");
    MapLayer& map = *stage().mapLayer();
    // The id comes from the server's calendar, so the phone is asked for the very event that is
    // running there.
    const int eventId = server().use(
        [](server::World& world) { return server::Calendar(world).running("WELCOME_MISSION").front().id; });
    dynamic_cast<WelcomeMissionEvent&>(*events().getEventById(eventId)).targetType = WelcomeMission::NEW;
    // A building is picked up and stays held through the steps below, until cancelMove() lets it
    // go.
    play("hold object:bakery 2");
    // The guest is placed on the map and also entered in EventPresences, so that the stage knows
    // whom the camera should go to.
    const auto guest = make<WelcomeMissionNPC>();
    guest->setPosition(map.centerOfTile({25, 60}));
    map.addObject(guest);
    stage().farmState<EventPresences>().welcomeMissionNPC = guest;

    const auto notice = make<LoginBonusUI>();
    stage().addChild(notice);
    // With a notice open the camera must not set off. The notice is removed before the next try,
    // so the loading screen is then the only new hindrance.
    stage().moveEventCamera();
    EXPECT_FALSE(map.isCameraMoving());
    notice->removeFromParent();

    stage().showLoading(false);
    // Asked for under the loading screen, this call is the last one before the camera moves. The
    // wish is thus kept while the screen is up and the building is held, and carried out once both
    // are gone.
    stage().moveEventCamera();
    wait(0.2);
    EXPECT_FALSE(map.isCameraMoving());
    stage().hideLoading(true);
    wait(0.5);
    EXPECT_FALSE(map.isCameraMoving()) << "he would lose what he holds";
    stage().cancelMove();
    until(
        "the camera moves", [&] { return map.isCameraMoving(); }, 3);
    wait(1.5);
    // After the move the guest stands in the middle, to within 2 points, and touches are free
    // again.
    EXPECT_NEAR(guest->toWorld({}).x, View::designSize().width / 2, 2);
    EXPECT_FALSE(stage().isAllTouchLocked());

    // The camera is led away first, so that a second move to the guest would show. There is none,
    // as he has been shown.
    play("look object:billboard_event");
    stage().moveEventCamera();
    EXPECT_FALSE(map.isCameraMoving());
}

TEST(AppLink, IsSplitBeforeItIsDecoded)
{
    // Decoded first, the value of "from" would become "a&invite_code=x" and a false code x would
    // be found. Split first, the code is "AB%2612", which decodes to "AB&12".
    EXPECT_EQ(queryValue("tobbinmoor://farm?from=a%26invite_code%3Dx&invite_code=AB%2612", "invite_code"),
              "AB&12");
    // Only the first "=" parts the name from the value.
    EXPECT_EQ(queryValue("invite_code=a=b", "invite_code"), "a=b");
    // The name must match as a whole: ending in "invite_code" is not enough.
    EXPECT_EQ(queryValue("tobbinmoor://farm?my_invite_code=1", "invite_code"), std::nullopt);
}

TEST_F(EventBoardTest, ALinkWaitsForTheLoadingScreen)
{
    enterFarm();
    stage().showLoading(false);
    // The loading screen is up, so the link is put away under kLinkKey and no screen opens yet.
    GameApp::instance()->appLinks("tobbinmoor://farm?invite_code=AB12");
    EXPECT_NE(Defaults::get(GameApp::kLinkKey), "");
    EXPECT_FALSE(shown<InviteFriendUI>());
    EXPECT_TRUE(stage().processAppLinks(true));
    EXPECT_TRUE(shown<InviteFriendUI>());
    // The link is removed once it has been used, so it cannot open the invitation a second time.
    EXPECT_EQ(Defaults::get(GameApp::kLinkKey), "");
}

} // namespace

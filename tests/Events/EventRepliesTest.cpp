// What the running game makes of the server's replies about events.
#include "Battle/BattleCombatEvent.h"
#include "Data/FileMgr.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/RewardSteps.h"
#include "Gacha/GachaEvents.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/StickerEvent.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Mystery/MysteryEvents.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Retention/LoginEvent.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"
#include "engine/Device.h"
#include "tests/Events/SampleEventFiles.h"
#include "tests/FarmTest.h"

namespace {

// The reply is matched by this action name, so answerClaim and the refusals prepared for the
// records' own check() calls both use it.
constexpr const char* kClaim = "user_event_reward_check_by_type";

class EventRepliesTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        settle();
    }

    /// Does what sends the action, and has the server answer with this result list.
    void answer(const char* action, const std::string& results, const std::function<void()>& send)
    {
        // The envelope reports success with error_code 0 and holds one result, named after the
        // action. The list goes inside it, so a single entry can fail while the reply as a whole
        // is accepted.
        Json::Value reply;
        reply["error_code"] = 0;
        reply["result"][0]["name"] = action;
        reply["result"][0]["data"]["result_list"] = parsed(results);
        // The reply has to be in place before send() runs, because it is meant for the next
        // request with this action.
        server().spoilNext({.text = json::compact(reply), .action = action});
        send();
        settle();
        server().takeRefusals(); // of what it would have answered itself
    }
    // The type sent is REVIEW whatever the test is about. What gets confirmed depends on the
    // event_type in the reply, so one call can stand for a claim of any type.
    void answerClaim(const std::string& results)
    {
        answer(kClaim, results, [] { Comm::instance()->userEventRewardCheckByType({"REVIEW"}); });
    }
    // Counts over all the actions the server has recorded, so a test takes the number before and
    // after a step and compares the two.
    std::ptrdiff_t sent(const char* action) { return std::ranges::count(server().actions(), action); }
    // Borrows the sample of another type and changes only the type and id. The detail therefore
    // holds nothing meant for the new type, and a test sets the fields it needs on the record
    // itself.
    static Json::Value bare(const char* type, int id)
    {
        Json::Value sample = sampleEvent("GACHA_NEW");
        sample["event"]["event_type"] = type;
        sample["event"]["event_id"] = id;
        return sample;
    }
};

// The failed result, the number 7 that is no object and the entry for id 1 are all passed over.
// The entry behind them still arrives, taking the count from the sample's 2 to 4 and not to 9.
TEST_F(EventRepliesTest, WhatCannotBeUsedOfAStateReplyLeavesTheRest)
{
    auto& limit = runSample<GachaLimitEvent>("GACHA_LIMIT_COUNT");
    const std::string id = std::to_string(limit.eventId);
    expectFault("UserEventAllGet failed");
    answer("user_event_all_get",
           R"([{"result": false}, {"result": true, "user_event_list": [
        {"event_id": 1, "event_value": {"count": 9}}, 7, {"event_id": )" +
               id + R"(, "event_value": {"count": 4}}]}])",
           [] { Comm::instance()->userEventAllGet(); });
    EXPECT_EQ(limit.pickedCount, 4);

    expectFault("UserEventGet failed");
    // Here the id and the value stand directly in the result, without the user_event_list of the
    // reply above. Again the good result follows a failed one.
    answer("user_event_get",
           R"([{"result": false}, {"result": true, "event_id": )" + id + R"(, "event_value": {"count": 5}}])",
           [&] { Comm::instance()->userEventGet(limit.eventId); });
    EXPECT_EQ(limit.pickedCount, 5);
}

/// A refused deed is not in it, and the game has counted that already.
TEST_F(EventRepliesTest, WhatAWholeAnswerDoesNotNameHasNotHappened)
{
    // One sample for each number that counted() reads below, in the same order.
    std::vector<Json::Value> samples;
    for (const char* type :
         {"SECRET_SHOP", "LIMITED_SHOP", "BINGO_MISSION", "USER_CURRENCY_PUZZLE", "EVENT_BUILDING",
          "GACHA_ITEM_MIX", "USER_CURRENCY_MYSTERY_OBJECT", "MYSTERY_PAY_OBJECT", "BATTLE_COMBAT"})
        samples.push_back(sampleEvent(type));
    runSamples(samples);
    const EventMgr& events = *EventMgr::instance();
    const auto counted = [&] {
        // Each entry is a number that the player's state supplies. std::ssize gives a signed size,
        // since an unsigned one would be a narrowing conversion inside these braces.
        return std::vector<std::int64_t>{
            events.getValidSecretShopEvent()->missions.front().progress,
            events.getValidLimitedShopEvent()->normalBalance,
            events.getValidBingoEvent()->conditions.front().progress_value,
            events.getValidPuzzleEvent()->getCurrency(EVENT_PUZZLE_1),
            events.getValidEventBuildingEvent()->getCurrency(EVENT_BUILDING_1),
            GachaItemMixEventMgr::instance()->getItem(GachaItemMixEventMgr::ORDER_A),
            std::ssize(events.getValidMysteryObjectEvent()->m_data.reward),
            events.getValidMysteryPayObjectEvent()->m_dataOthers.freeCount,
            events.getValidBattleCombatEvent()->totalDamage};
    };
    const std::vector<std::int64_t> before = counted();
    // A number that was zero from the start would pass the last comparison without having been
    // reset, so none may be.
    EXPECT_EQ(std::ranges::count(before, 0), 0) << testing::PrintToString(before);

    Json::Value whole = parsed(R"([{"result": true}])");
    // Each event is named, but with an empty object for its value: the server knows the event and
    // has nothing counted for it.
    for (const Json::Value& sample : samples) {
        Json::Value& entry = whole[0]["user_event_list"].append({});
        entry["event_id"] = sample["event"]["event_id"];
        entry["event_value"] = Json::objectValue;
    }
    answer("user_event_all_get", json::compact(whole), [] { Comm::instance()->userEventAllGet(); });
    // The parentheses make a vector of as many zeros as there were numbers before.
    EXPECT_EQ(counted(), std::vector<std::int64_t>(before.size()));
}

// Each record goes through the same steps: one point short of a goal, on the goal, claimed but
// refused, and then confirmed.
TEST_F(EventRepliesTest, AClaimLeavesItsMarkerUntilTheServerConfirmsIt)
{
    const std::vector<Json::Value> samples = {sampleEvent("RANKING_ORDER_MASS"),
                                              sampleEvent("ORDER_EVERY_COUNT"),
                                              sampleEvent("USER_CURRENCY_PUZZLE")};
    runSamples(samples);
    auto& ranking = recordOf<RankingEvent>(samples[0]);
    auto& goal = recordOf<ContributionEvent>(samples[1]);
    auto& puzzle = recordOf<PuzzleEvent>(samples[2]);
    // One below the next goals of the samples, which are 3000 for the ranking and 100 for the
    // contribution. The puzzle's 49 pieces are likewise one short of 50.
    ranking.score = 2999;
    goal.score = 99;
    InventoryMgr::instance()->setCurrency(CURRENCY_EVENT, 49, 0);
    EXPECT_FALSE(ranking.check() || goal.check() || puzzle.check());
    EXPECT_EQ(puzzle.getNextRewardCount(), 50);
    ++ranking.score;
    ++goal.score;
    InventoryMgr::instance()->addCurrency(CURRENCY_EVENT, 1);
    // With 50 pieces in hand the count of 50 is no longer the next one, so the puzzle looks on to
    // 80.
    EXPECT_EQ(puzzle.getNextRewardCount(), 80);

    const std::pair<std::string, std::function<bool()>> claims[] = {
        {"RANKING_ORDER_MASS", [&] { return ranking.check(); }},
        {"ORDER_EVERY_COUNT", [&] { return goal.check(); }},
        {"USER_CURRENCY_PUZZLE", [&] { return puzzle.check(); }}};
    // Said once for the three refusals that the loop provokes.
    expectFault("UserEventRewardCheckByType failed");
    for (const auto& [type, check] : claims) {
        // check() returns true because there is something to claim, and that it sends the claim is
        // what lets the prepared refusal reach it.
        answer(kClaim, R"([{"result": false, "error_name": "BUSY"}])",
               [&check = check] { EXPECT_TRUE(check()); });
        // The refused claim has left its marker file behind, and only the confirmation below
        // removes it.
        EXPECT_TRUE(FileMgr::instance()->isExist("", claimMarkerOf(type))) << type;
        // Taken after the refusal, so that the one extra mail request counted below belongs to the
        // confirmation.
        const auto mailRequests = sent("mail_get");
        answerClaim(R"([{"result": true, "event_type": ")" + type + R"("}])");
        EXPECT_FALSE(FileMgr::instance()->isExist("", claimMarkerOf(type))) << type;
        EXPECT_EQ(sent("mail_get"), mailRequests + 1);
    }
    EXPECT_FALSE(ranking.needClaim() || goal.needClaim());
    EXPECT_TRUE(puzzle.needClaim()) << "its caller settles it";
}

// Each confirmation yields a pair: the value on the board for today, and the progress of the first
// welcome mission.
TEST_F(EventRepliesTest, AConfirmedLoginCountsOnceAndOnlyADrawnRewardReplacesTheBoards)
{
    const Json::Value login = bare("LOGIN", 1);
    const Json::Value welcome = sampleEvent("WELCOME_MISSION");
    runSamples({login, welcome});
    auto& board = recordOf<LoginEvent>(login);
    // A reference, so confirm() reads the mission's present progress each time. The sample starts
    // it at 0.
    const int& logins = recordOf<WelcomeMissionEvent>(welcome).missions().front().progress;
    board.setUserInfo(3, true);
    // The borrowed detail describes no login rewards, so the subscript creates the entry for day 3
    // if there is none, with a value of 0.
    LoginReward& today = board.rewards[3];
    const auto confirm = [&](const std::string& rewards) {
        answerClaim(R"([{"result": true, "event_type": "LOGIN", "rewards": {"reward_list": )" + rewards +
                    "}}]");
        return std::pair(today.value, logins);
    };
    const std::string drawn = R"([{"type": "CURRENCY", "id": 2, "value": 70, "is_random": true}])";

    // A confirmation without any reward does not count as a login.
    EXPECT_EQ(confirm("[]"), std::pair(0, 0));
    // A fixed reward counts the login but leaves the board as it was, so the 50 does not show up.
    EXPECT_EQ(confirm(R"([{"type": "CURRENCY", "id": 2, "value": 50}])"), std::pair(0, 1));
    expectFault("LoginReward ERROR!");
    // A drawn reward for a day that is not marked as random is reported and kept off the board.
    // The login counts all the same.
    EXPECT_EQ(confirm(drawn), std::pair(0, 2));
    today.isRandomReward = true;
    EXPECT_EQ(confirm(drawn), std::pair(70, 3));
}

// Both replies mark the sticker as received, but only the web address reaches the browser.
TEST_F(EventRepliesTest, TheStickersLinkOpensOnlyWhenItIsOneOfTheWeb)
{
    std::vector<std::string> opened;
    Device::setBrowser([&](const std::string& address) { opened.push_back(address); });
    auto& sticker = runSample<StickerEvent>(bare("MISSION_STICKER", 1));
    for (const char* link : {"file:///etc/passwd", "https://stickers.example/7"}) {
        sticker.linkUrl = link;
        answerClaim(R"([{"result": true, "event_type": "MISSION_STICKER"}])");
        // The flag is set even when the link is refused. The exchange clears it again, so the
        // second round has to set it anew.
        EXPECT_TRUE(std::exchange(sticker.getAlready, false));
        sticker.endTime = 1; // the next reply comes after the end
    }
    // The callback holds a reference to the local list and would outlive it if it stayed
    // installed.
    Device::setBrowser({});
    EXPECT_EQ(opened, std::vector<std::string>{"https://stickers.example/7"});
}

// Unlike the BUSY refusal above, this error name also brings up the message that asks for a
// restart.
TEST_F(EventRepliesTest, ThePortalsRefusalOfAClaimEndsTheSession)
{
    expectFault("UserEventRewardCheckByType failed");
    answerClaim(R"([{"result": false, "error_name": "WPQ_VERIFY_FAILED_RETRY", "message": "who?"}])");
    EXPECT_EQ(linesWith("MissionSticker failure."), 1);
    EXPECT_TRUE(shows(STR::get("SERVER_UNAVAILABLE_RESTART")));
}

TEST_F(EventRepliesTest, TheLastGlobalCountGoesToTheGoalAlsoInItsResultPeriod)
{
    const Json::Value goal = sampleEvent("ORDER_EVERY_COUNT");
    const Json::Value result = sampleEvent("ORDER_EVERY_COUNT_VIEW");
    runSamples({goal, result});
    const auto ask = [] { Comm::instance()->eventGlobalGet(1); };
    // Left open at the end, so that each reply below can add its own total_count and close the
    // object.
    const std::string good = R"({"result": true, "event_id": )" + result["event"]["event_id"].asString();
    // Event 1 is not running, so its 5 goes nowhere. The other count carries the id of the result
    // event but is stored in the goal's record, and it is too large for 32 bits.
    answer("event_global_get",
           R"([{"result": true, "event_id": 1, "total_count": 5}, )" + good +
               R"(, "total_count": 6000000000}])",
           ask);
    expectFault("EventGlobalGet failed");
    // The 7 stands before a failed result and is not taken, so the count of the first reply
    // remains.
    answer("event_global_get", "[" + good + R"(, "total_count": 7}, {"result": false}])", ask);
    EXPECT_EQ(recordOf<ContributionEvent>(goal).globalCount, 6'000'000'000);
}

// The second result replaces the first instead of adding to it, so the group "old" is gone. A
// group listed with false does not count as membership either.
TEST_F(EventRepliesTest, ThePlayerIsInTheTargetGroupsOfTheLastResult)
{
    answer("user_target_group_get", R"([{"result": true, "target_group": {"old": true}},
        {"result": true, "target_group": {"in": true, "out": false}}])",
           [] { Comm::instance()->userTargetGroupGet(); });
    for (const auto& [group, isIn] : {std::pair{"old", false}, {"in", true}, {"out", false}})
        EXPECT_EQ(InventoryMgr::instance()->getTargetGroupId(group), isIn) << group;
}

} // namespace

// What the publisher's services are told.
#include "Platform/AdjustCaller.h"
#include "Platform/PlumvexCaller.h"
#include "engine/Json.h"
#include "tests/Platform/PlatformTest.h"

#include <sstream>

namespace {

class ReportTest : public PlatformTest
{
protected:
    // Each event is one line of JSON in the test's own folder; the file is read anew on each call
    // and so holds everything reported so far.
    std::string journal() const { return Files::read(folder.path + "events.jsonl"); }
    /// The values of one member, in the order of the events.
    std::string told(const std::string& service, const std::string& member) const
    {
        std::string list;
        std::istringstream lines(journal());
        for (std::string text; std::getline(lines, text);) {
            Json::Value line;
            EXPECT_TRUE(json::parse(text, line)) << text;
            // Events without the member are skipped, and each value is followed by a space, which
            // is why the expected lists end in one.
            if (json::text(line, "service") == service && line.isMember(member))
                list += json::text(line, member) + " ";
        }
        return list;
    }
};

TEST_F(ReportTest, AttributionHearsOfMilestones)
{
    AdjustCaller caller;
    caller.sendRegistration(KoravelManager::LOGIN_GUEST);
    caller.sendRegistration(static_cast<KoravelManager::KORAVEL_LOGIN_TYPE>(6));
    // Of the levels 4 to 11 only 5, 7 and 10 are reported, just as truck 3 is and truck 2 is not.
    for (int level = 4; level <= 11; ++level)
        caller.sendLevelAchieved(level);
    caller.sendTruckClear(2);
    caller.sendTruckClear(3);
    caller.sendTrainClear(30);
    caller.sendGameEvent(AdjustCaller::ROULETTE);
    // A value outside the known events adds nothing to the list and leaves one line in the log.
    caller.sendGameEvent(static_cast<AdjustCaller::EVENT_TYPE>(6));
    caller.sendInvite();
    caller.sendPurchase("4900", "KRW");
    EXPECT_EQ(told("attribution", "event"),
              "guest0 signup signup lev005 lev007 lev010 tru003 tra030 wheel0 invite bought ");
    // The price goes in as text but has to come out as a number, without quotes.
    EXPECT_NE(journal().find("\"revenue\":4900"), std::string::npos) << journal();
    EXPECT_EQ(linesWith("Unknown adjust game event."), 1);
}

TEST_F(ReportTest, AnalyticsNeedAPlayerButNeverNameHim)
{
    PlumvexCaller* analytics = PlumvexCaller::getInstance();
    Json::Value event;
    event["L_ULV"] = "7";
    // This step is reported before there is a player, whereas the custom event after it is
    // dropped.
    analytics->INFLOW_TRACE("C_LOGIN_PR_S");
    analytics->trackPlumvexCustomEvent("MONEY", event);

    after([&] { platform->showTermview(KoravelManager::LOGIN_GOOGLE); });
    const std::string key = platform->getUserKey();
    analytics->setPlayer(key);
    // The key is put into the event on purpose: it must be gone from the journal, while the tag
    // beside it arrives unchanged.
    event["L_MID"] = key;
    event["L_TAG"] = "씨앗 🌱";
    analytics->trackPlumvexCustomEvent("ITEM", event);
    analytics->sendProfile(event, true);
    platform->koravelTeskSendLog(0, "", "", "signed in", "");
    // Collected while the player is signed in, because logging out empties the key and the token.
    const std::string secrets[] = {key, platform->getAccessToken(), platform->getDeviceToken(),
                                   platform->getUuid(), "token of GOOGLE"};

    after([&] { platform->logOut(); });
    // Logging out also takes the player from the analytics, so this event must not be listed
    // below.
    analytics->trackPlumvexCustomEvent("SOCIAL", event);

    EXPECT_EQ(told("analytics", "step"), "C_LOGIN_PR_S ");
    EXPECT_EQ(told("analytics", "event"), "ITEM profile ");
    EXPECT_NE(journal().find("signed in"), std::string::npos);
    EXPECT_NE(journal().find("씨앗 🌱"), std::string::npos);
    EXPECT_EQ(analytics->getDeviceTime().size(), std::string_view("2000-01-01 00:00:00").size());
    for (const std::string& secret : secrets) {
        // An empty text is found in every string, so the search below would mean nothing for it.
        EXPECT_FALSE(secret.empty());
        EXPECT_EQ(journal().find(secret), std::string::npos);
        EXPECT_EQ(linesWith(secret), 0);
    }
}

} // namespace

/*
 * Checks how the event registry is built from JSON, when an event counts as running, and which
 * record answers a lookup. Tests add sample records through the fixture or build the registry
 * directly, then ask the shared EventMgr instance, so an add has to come before the lookup. Time
 * moves by raising the server time offset, not by waiting.
 */
#include "Events/EventMgr.h"

#include "Retention/LoginEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "tests/EngineTest.h"
#include "tests/SampleEvents.h"

namespace {

class EventMgrTest : public EngineTest
{
protected:
    template <class Record>
    Record* listing(int eventId, int residentId, int forEvent)
    {
        // The cast is unchecked: eventId has to be in the registry already, and its record has to
        // be a Record.
        auto* record = static_cast<Record*>(registry->getEventById(eventId));
        record->residents.push_back({.reward = {}, .residentId = residentId, .eventId = forEvent});
        return record;
    }

    EventMgr* const registry = EventMgr::instance();
    SampleEvents events;
};

TEST_F(EventMgrTest, AnEventRunsFromItsStartToBeforeItsEndByTheServersClock)
{
    events.add("LOGIN", 1, "{}", 10, 20);
    const EventInfo* event = registry->getEventById(1);
    // The start is inclusive and the end exclusive: at 10 seconds left it runs, at 1 it still
    // runs, at 0 it is over. The remaining time then goes negative, to -5, instead of stopping at
    // 0.
    const std::pair<int, bool> steps[] = {{9, false}, {1, true}, {9, true}, {1, false}, {5, false}};
    int left = 20;
    for (const auto& [seconds, runs] : steps) {
        EnvMgr::instance()->serverTimeOffset += seconds;
        left -= seconds;
        EXPECT_EQ(event->isEnable(), runs) << left;
        EXPECT_EQ(event->getRemainTime(), left);
    }
}

TEST_F(EventMgrTest, AnEventRunsOnlyOnTheDevicesThatItNames)
{
    const std::pair<const char*, bool> cases[] = {{R"(["IPHONE", "ANDROID"])", true},
                                                  {R"(["IPHONE"])", false},
                                                  {R"(["android", 2])", false},
                                                  {R"("ANDROID")", false},
                                                  {R"({"a": "ANDROID"})", false}};
    Json::Value record = parsed(R"({"end_time": 9000000000, "country_code": ["KR", "JP"]})");
    EventInfo event;
    for (const auto& [devices, runs] : cases) {
        // Inside an array, a bare string such as "ANDROID" can be parsed like the other cases. The
        // same event is read again each time, so the devices of the case before must not linger.
        record["device_type"] = parsed(std::string("[") + devices + "]")[0];
        EXPECT_TRUE(event.setInfo(record));
        EXPECT_EQ(event.isEnable(), runs) << devices;
    }
    // A refused record leaves the country codes read earlier in place.
    EXPECT_FALSE(event.setInfo(parsed("{}")));
    EXPECT_EQ(event.countryCodes, (std::vector<std::string>{"KR", "JP"}));
}

TEST_F(EventMgrTest, EachBuildStartsEmptyAndSortsByType)
{
    const Json::Value file =
        parsed(R"({"eventinfo": {"GACHA_NEW": [{"event_id": 1}], "TSURI_SHOP_PACKAGE": [{"event_id": 2}],
        "SHOP_DIAMOND_TICKET_PACKAGE": [{"event_id": 3}], "SHOP_PACKAGE": [{"event_id": 4}, {}, 7],
        "LIMITED_SHOP": [{"event_id": 5}], "LOGIN": [{"event_id": 5}], "REVIEW": "none", "NEW_TYPE": [{"event_id": 6}]}})");
    EXPECT_TRUE(registry->initInfo(file) && registry->initInfo(file));
    std::vector<int> packages;
    for (const EventInfo* event : registry->records(EventList::SHOP_PACKAGE))
        packages.push_back(event->eventId);
    // The own list comes first, with id 0 for the empty object and for the number 7, then the
    // ticket and the tsuri packages. Were the first build kept, the ids would appear twice.
    EXPECT_EQ(packages, (std::vector<int>{4, 0, 0, 3, 2}));
    EXPECT_TRUE(dynamic_cast<LoginEvent*>(registry->getEventById(5))) << "its list comes first";
    EXPECT_FALSE(registry->getEventById(1)) << "the player has no state of it";
    EXPECT_FALSE(registry->getEventById(6));

    registry->gameCenterEventActive = true;
    EXPECT_TRUE(registry->initInfo(parsed("{}")));
    EXPECT_FALSE(registry->getEventById(4));
    EXPECT_TRUE(registry->gameCenterEventActive);
}

TEST_F(EventMgrTest, AResidentBringsTheRewardOfARunningEvent)
{
    startAtLevel(10);
    events.add("LIMITED_SHOP", 1);
    events.add("LIMITED_SHOP", 2, "{}", -60, 0);
    events.add("USER_CURRENCY_RESIDENT", 3);
    events.add("USER_CURRENCY_RESIDENT", 4);
    const auto* shop = listing<LimitedShopEvent>(1, 70, 1);
    // This entry names event 2 and the next one, in shop 2, names event 1. Neither yields a
    // reward, so naming a running event is not enough.
    listing<LimitedShopEvent>(1, 71, 2);
    listing<LimitedShopEvent>(2, 72, 1);
    auto* low = listing<ResidentRewardEvent>(3, 70, 3);
    auto* high = listing<ResidentRewardEvent>(4, 71, 4);
    low->conditionLevel = high->conditionLevel = 11;

    EXPECT_FALSE(registry->getEventInfoResidentById(71));
    low->conditionLevel = 10;
    EXPECT_EQ(registry->getEventInfoResidentById(71), high) << "one that is open opens all";
    EXPECT_EQ(registry->getEventInfoResidentById(70), shop);
    EXPECT_FALSE(registry->getEventInfoResidentById(72)) << "the shop that lists him is over";
}

} // namespace

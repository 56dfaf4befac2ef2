// The whole game with its way into houses.
#pragma once

#include "Farm/Stage.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/Clock.h"
#include "tests/FarmTest.h"

// Takes a test from the farm into a house and back. goInto and goToFarm start the move, and arrive
// then waits until the new stage exists and has loaded, and lets it settle. Owner 0 means the
// player himself.
class HouseTest : public FarmTest
{
protected:
    HouseTest()
    {
        phone.options.frame = {1136, 640}; // on smaller screens the door stays shut
        phone.setFirstFarm("grown");
    }
    static StageHouse& house() { return *StageHouse::g_stageHouse; }
    static HouseMapLayer& room() { return *house().mapLayer(); }

    // The place is a function, not a pointer, because the global stage pointer changes during the
    // move and has to be read again at each check.
    static void arrive(const std::function<StageInterface*()>& place)
    {
        until(
            "the place is shown", [&] { return place() && !place()->isLoading(); }, 60);
        // Noted before settle, so the time of arrival does not include the settling.
        m_arrivedAt = Clock::monotonicNanoseconds();
        settle();
    }
    static void goInto(std::int64_t owner)
    {
        HouseMgr::instance()->moveStage(owner);
        arrive([] { return StageHouse::g_stageHouse; });
    }
    static void goToFarm(std::int64_t owner = 0)
    {
        StageHouse::goToFarm(owner);
        arrive([] { return Stage::g_stage; });
    }
    static inline std::int64_t m_arrivedAt = 0;
};

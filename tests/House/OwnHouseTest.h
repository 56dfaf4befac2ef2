// A player of a grown farm in his own house, with the server as judge.
#pragma once

#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "host/RoomView.h"
#include "tests/FarmTest.h"

class OwnHouseTest : public FarmTest
{
protected:
    using Names = std::vector<std::string>;

    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        enterHouse();
    }

    static void enterHouse() { ASSERT_TRUE(host::enterHouse(0)); }

    static StageHouse& stage() { return *StageHouse::g_stageHouse; }
    static HouseMapLayer& room() { return *stage().mapLayer(); }
    static const HouseObject* kind(const std::string& code) { return HouseMgr::instance()->getObject(code); }
    static ObjectCount countOf(const std::string& code)
    {
        return HouseInventoryMgr::instance()->getObjectCount(kind(code)->id);
    }
    static int leaves() { return HouseInventoryMgr::instance()->getCurrency(CURRENCY_LEAF); }

    /// Buttons act while they still swing.
    static void press(const std::string& button)
    {
        tap(button);
        wait(0.1);
    }
    /// The actions about things in the house that have reached the server since the last call.
    Names sent()
    {
        settle();
        Names all = server().actions();
        std::erase_if(all, [](const std::string& name) { return !name.starts_with("house_object_"); });
        return {all.begin() + std::exchange(m_seen, std::ssize(all)), all.end()};
    }

private:
    std::ptrdiff_t m_seen = 0;
};

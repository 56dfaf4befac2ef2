// A new player's farm with its bakery in the middle of the screen, for tests of production against the
// server.
#pragma once

#include "Base/EnvMgr.h"
#include "Buildings/Building.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "tests/FarmTest.h"

#include <algorithm>

class BakeryTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        play("look object:bakery");
    }

    static Building* bakery() { return dynamic_cast<Building*>(objectOf("bakery")); }
    static MapObject* objectOf(const char* code)
    {
        return Stage::g_stage->mapLayer()->getMapObjectByObjectId(DataMgr::instance()->getObject(code)->id);
    }
    static Item* item(const char* code) { return DataMgr::instance()->getItem(code); }
    static int count(const char* code) { return InventoryMgr::instance()->getCount(code); }
    static int gems() { return InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    static std::int64_t now() { return EnvMgr::instance()->serverNow(); }
    static bool bake() { return bakery()->makeItem(item("bread"), false, false); }

    /// The clocks jump; no frame has seen it yet.
    void skip(std::int64_t seconds) { play("clock +" + std::to_string(seconds)); }
    int sent(const char* action)
    {
        settle();
        return static_cast<int>(std::ranges::count(server().actions(), action));
    }
    /// Changes the player and his bakery on the server, and comes back to them.
    void comeBackTo(const std::function<void(server::Player, server::PlacedObject& bakery)>& change)
    {
        settle();
        server().use([&](server::World& world) {
            const server::Player me = world.player(EnvMgr::instance()->userId);
            change(me, me.farm().object(bakery()->clientActionId()));
        });
        restart();
        play("look object:bakery");
    }
    /// With so many seconds of work left.
    void makeItASite(int seconds)
    {
        comeBackTo([=](server::Player me, server::PlacedObject& site) {
            site.isOpen = false;
            site.openedAt = 0;
            site.openableAt = me.world().now() + seconds;
            site.placedAt = site.openableAt - me.world().data().object(site.kind).buildTime;
        });
    }
};

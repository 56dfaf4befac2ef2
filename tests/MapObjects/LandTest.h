// A farm with a house and only what a test asks for, which the server knows too.
#pragma once

#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "server/Farm.h"
#include "server/Player.h"
#include "tests/FarmTest.h"

#include <algorithm>

// Fixture for tests that need a known farm. A test calls enterWith first, which sets the level,
// the objects and the goods on the server and then restarts the client, so that both sides start
// from the same state. The static helpers afterwards read the client's singletons, while sent
// reads what the server has received.
class LandTest : public FarmTest
{
protected:
    struct Standing
    {
        std::string code;
        Point tile;
    };
    static constexpr Point kMeadow{26, 60};

    /// The player has the goods on top of those of a newcomer.
    void enterWith(int level, const std::vector<Standing>& objects, const server::Rewards& goods = {})
    {
        enterFarm();
        changePlayer([=](Json::Value& player) { player["status"]["level"] = level; });
        // The world is edited on the server alone; the client still shows the farm it entered with
        // until the restart below makes it load this one.
        server().use([&](server::World& world) {
            const server::Player player = world.player(EnvMgr::instance()->userId);
            const server::Farm farm = player.farm();
            for (const server::PlacedObject& object : farm.objects().all())
                if (object.kind != kindOf("house")->id)
                    farm.remove(object.id);
            for (const auto& [code, tile] : objects)
                farm.place({.id = player.nextClientId(),
                            .kind = kindOf(code)->id,
                            .placedAt = 1'600'000'000,
                            .x = static_cast<int>(tile.x),
                            .y = static_cast<int>(tile.y)});
            player.credit(goods);
        });
        restart();
    }

    static Object* kindOf(const std::string& code) { return DataMgr::instance()->getObject(code); }
    static MapLayer& map() { return *Stage::g_stage->mapLayer(); }
    // The search goes by kind, so the result does not tell which object is meant when a test has
    // placed two of one kind.
    static MapObject* object(const std::string& code)
    {
        return map().getMapObjectByObjectId(kindOf(code)->id);
    }
    static int itemId(const std::string& code) { return DataMgr::instance()->getItem(code)->id; }
    static int stock(const std::string& code) { return InventoryMgr::instance()->getCount(itemId(code)); }
    static int gems() { return InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    static int coins() { return InventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
    // Settles first, so that requests still under way are counted too. It counts over the server's
    // whole list of actions, not just those since the last call.
    int sent(const std::string& action)
    {
        settle();
        return static_cast<int>(std::ranges::count(server().actions(), action));
    }
};

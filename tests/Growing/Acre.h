// A farm of nothing but fields and pastures, laid out on the server, and the finger that sweeps over it. For
// tests and benchmarks.
#pragma once

#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Field.h"
#include "Map/MapLayer.h"
#include "host/Playing.h"
#include "server/Player.h"
#include "server/Production.h"
#include "server/World.h"

#include <algorithm>
#include <tuple>

namespace acre {

constexpr int kLeft = 21, kTop = 52;
constexpr int kFieldsInRow = 10;
constexpr int kLongAgo = 100'000; // seconds; everything is ripe by then

/// The player who is logged in, at a level that lasts, with great and empty stores and only his house.
inline server::Player cleared(server::World& world)
{
    const server::Player me = world.player(EnvMgr::instance()->userId);
    me["status"]["level"] = 45;
    me["status"]["exp"] = 0;
    me["store_grades"]["SILO"] = me["store_grades"]["BARN"] = 18;
    me["items"] = Json::objectValue;
    for (const server::PlacedObject& object : me.farm().objects().all())
        if (const std::string code = DataMgr::instance()->getObject(object.kind)->code;
            code != "house" && code != "silo" && code != "barn")
            me.farm().remove(object.id);
    return me;
}

/// With a product, it has been making that for so many seconds.
inline server::PlacedObject& place(server::Player me, const char* code, int x, int y,
                                   const char* product = nullptr, int since = kLongAgo)
{
    server::PlacedObject& object = me.farm().place({.id = me.nextClientId(),
                                                    .kind = DataMgr::instance()->getObject(code)->id,
                                                    .placedAt = 1'600'000'000,
                                                    .x = x,
                                                    .y = y});
    if (product)
        server::enqueue(me, object, me.nextClientId(), DataMgr::instance()->getItem(product)->id,
                        me.world().now() - since);
    return object;
}

inline void placeFields(server::Player me, int count, const char* crop = nullptr, int since = kLongAgo)
{
    for (int n = 0; n < count; ++n)
        place(me, "field", kLeft + n % kFieldsInRow, kTop + n / kFieldsInRow, crop, since);
}

/// In the order of a swipe: to the right in one row, and back in the next.
inline std::vector<Field*> fields()
{
    std::vector<Field*> all;
    for (MapObject* field : Stage::g_stage->mapLayer()->m_fieldList)
        all.push_back(static_cast<Field*>(field));
    std::ranges::sort(all, {}, [](const Field* field) {
        const Point tile = field->tilePos();
        return std::pair(tile.y, static_cast<int>(tile.y) % 2 == 0 ? tile.x : -tile.x);
    });
    return all;
}

/// From so far above that all of them are on the screen.
inline void lookAtFields()
{
    host::playing::until([] { return Stage::g_stage->mapLayer()->m_defaultZoomDone; }, 10);
    const std::vector<Field*> all = fields();
    Stage::g_stage->mapLayer()->setZoom(0.6f);
    Stage::g_stage->centerMapPos(all[all.size() / 2], {}, 0);
    host::playing::wait(0.2);
}

/// The finger is down; it reaches one of them in each frame.
template <class Nodes>
void sweep(const Nodes& nodes, Point offset = {})
{
    for (const auto& node : nodes)
        host::playing::move(node->toWorld(offset), 0.01);
}

} // namespace acre

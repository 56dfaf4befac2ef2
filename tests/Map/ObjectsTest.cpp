/*
 * Adds and removes objects of the sample kinds on the real map and checks that its lookups, its
 * slots for special objects and its saved form agree with what stands there. Most objects arrive
 * through a record like one of the server, which can also set what they are making. A test that
 * provokes a fault has to take it, because the base fixture fails on faults left at the end.
 * Objects of one id share their kind, so a change to the kind reaches beyond a single object.
 */
#include "tests/Map/MapTest.h"

namespace {

class MapRegistryTest : public MapTest
{
protected:
    static Object* kind(int id) { return DataMgr::instance()->getObject(id); }
    static int productOf(int objectId) { return kind(objectId)->madeItems.front()->id; }

    MapObject* putMaking(int objectId, Point tile, const char* status)
    {
        Json::Value record;
        Json::Value& entry = record["map_item_list"][0];
        entry["item_id"] = productOf(objectId);
        entry["status"] = status;
        entry["start_time"] = Clock::seconds();
        // A finished item ends now and another one in ten minutes, so it cannot ripen while the
        // test runs.
        entry["end_time"] = Clock::seconds() + (entry["status"] == "FINISHED" ? 0 : 600);
        return put(objectId, tile, record);
    }
};

TEST_F(MapRegistryTest, ObjectsAreFoundByIdTileAndKind)
{
    Json::Value open;
    open["is_open"] = true;
    open["opened_time"] = 1;
    MapObject* front = put(kBakery, meadowTile(9, 9), open);
    MapObject* back = put(kBakery, meadowTile(3, 3));
    EXPECT_EQ(map->getMapObject(front->clientActionId()), front);
    EXPECT_EQ(map->getMapObject(meadowTile(3, 3)), back);
    EXPECT_EQ(map->getMapObject(meadowTile(4, 3)), nullptr) << "only by its top corner";
    // The back one was added last but stands higher on the map, so the order of drawing decides
    // and not that of arrival.
    EXPECT_EQ(map->getMapObjectByObjectId(kBakery), back) << "the first that is drawn";
    Node* node = nullptr;
    EXPECT_FALSE(map->getObjectNode(kSilo, node));
    EXPECT_TRUE(map->getObjectNode(kBakery, node) && node == back);

    EXPECT_EQ(map->getMysteryBoxPos(), Point());
    MapObject* box = put(500059, meadowTile(20, 20));
    EXPECT_EQ(map->getMysteryBoxPos(), map->getObjectPosOnLayer(box));
    EXPECT_GT(map->getObjectUiPosOnLayer(front).y, map->getObjectPosOnLayer(front).y);
}

TEST_F(MapRegistryTest, NothingPointsAtAnObjectThatHasLeft)
{
    const std::function<void(MapObject*)> waysOut[] = {
        [&](MapObject* object) { map->removeMapObject(object); },
        [&](MapObject* object) { object->removeFromParent(); }, [&](MapObject* object) { object->takeOut(); },
        [&](MapObject*) { map->removeAllObject(); }};
    for (const auto& leave : waysOut) {
        // The references keep the objects alive after they have left, so a slot is empty only
        // because the map cleared it.
        std::vector<Ref<MapObject>> objects;
        // Eight of these ids fill one slot each, while the field and the plot go into lists of
        // their own.
        for (const int id : {kHouse, kSilo, kField, kPlot, 500037, 500039, 500065, 500067, 520051, 530001})
            objects.emplace_back(put(id, meadowTile(5, 5)));
        const auto slots = [&] {
            return std::vector{map->m_house,    map->m_silo,           map->m_fisher,
                               map->m_barn,     map->m_billboardEvent, map->m_tsuriEntrance,
                               map->m_roulette, map->m_residentList};
        };
        EXPECT_EQ(std::ranges::count(slots(), nullptr), 0);
        // The last way out runs removeAllObject() once for each object, so it also has to work on
        // a map that is already empty.
        std::ranges::for_each(objects, leave);
        EXPECT_EQ(std::ranges::count(slots(), nullptr), 8);
        EXPECT_TRUE(map->m_fieldList.empty() && map->m_mapExpandList.empty() && map->getMapObjects().empty());
    }
}

TEST_F(MapRegistryTest, TheOldHouseLeavesWithoutTakingTheNewOnesSlot)
{
    MapObject* old = put(kHouse, meadowTile(5, 5));
    MapObject* next = put(kHouse, meadowTile(5, 5));
    // The slot already points at the new house, so a leaving object may clear it only if it is the
    // one held there.
    map->removeMapObject(old);
    EXPECT_EQ(map->m_house, next);
}

TEST_F(MapRegistryTest, ClearingKeepsOnlyTheGround)
{
    const std::size_t ground = map->getMap()->children().size();
    put(kBakery, meadowTile(5, 5));
    map->addObject(make<Node>());
    map->removeAllObject();
    EXPECT_EQ(map->getMap()->children().size(), ground);
}

TEST_F(MapRegistryTest, OneObjectTakesThePlaceOfAnother)
{
    const Ref<MapObject> old = put(kBakery, meadowTile(5, 5));
    const Ref<MapObject> next = put(kSilo, meadowTile(5, 5));
    // The new object is taken off the map first and comes back in the old one's place; its
    // reference keeps it alive in between.
    next->takeOut();
    map->replaceChild(old, next);
    EXPECT_EQ(map->getMapObjects(), std::vector{next.get()});
    map->replaceChild(old, next);
    EXPECT_EQ(Faults::take(), std::vector<std::string>{"Assert failed: mapObject is not a child."});
}

TEST_F(MapRegistryTest, ASavedFarmComesBackWithoutWhatIsUnknown)
{
    put(kHouse, meadowTile(9, 9))->setFlip(true);
    put(kField, meadowTile(3, 3));
    Json::Value saved, again;
    map->serialize(saved);
    ASSERT_EQ(saved["map_objects"].size(), 2u);

    Json::Value spoiled = saved;
    // The unknown kind comes first, so the two good records return only if reading goes on after
    // the failure.
    spoiled["map_objects"].insert(0, parsed(R"({"object_id": 7})"));
    map->removeAllObject();
    map->deserialize(spoiled);
    map->serialize(again);
    EXPECT_EQ(again, saved);
    EXPECT_EQ(Faults::take().back(), "Assert failed: deserialize failure!");
}

TEST_F(MapRegistryTest, ANewObjectAppearsUnderTheFingerAndOnlyFieldsLieEitherWay)
{
    map->setMapPosition({-500, -600});
    const Point tile = meadowTile(8, 8);
    const Point finger = map->getObjectPosOnLayer(map->centerOfTile(tile));
    std::map<int, int> flipped;
    for (int count = 0; count < 20; ++count)
        for (const int id : {kField, kFence}) {
            // Odd rounds give a point on the screen and even rounds the tile itself; both have to
            // end on the same tile.
            MapObject* object = count % 2 ? map->addMapObject(true, kind(id), finger)
                                          : map->addMapObjectByTilePos(kind(id), tile);
            EXPECT_EQ(object->tilePos(), tile);
            flipped[id] += object->isFlipped();
            map->removeMapObject(object);
        }
    // This allows 3 to 17 flips in 20. If a field is flipped half of the time, a run falls outside
    // that about once in 2500.
    EXPECT_NEAR(flipped[kField], 10, 7);
    EXPECT_EQ(flipped[kFence], 0);
}

TEST_F(MapRegistryTest, ANewSignTakesOverThePlacedOnesTextIfItHasIt)
{
    const auto newSign = [&] { return map->addMapObject(false, kind(kSign), {}); };
    // The sign number lies in the kind and not in the new object, so it is set and read back
    // there. Without a placed sign it falls back to 1.
    kind(kSign)->signId = 2;
    newSign();
    EXPECT_EQ(kind(kSign)->signId, 1) << "none is placed";

    MapObject* placed = put(kSign, meadowTile(5, 5), parsed(R"({"sign_id": 2, "is_flip": true})"));
    EXPECT_EQ(map->getOldSignObject(), placed);
    EXPECT_TRUE(newSign()->isFlipped());
    EXPECT_EQ(kind(kSign)->signId, 2);
    kind(kSign)->signId = 99;
    newSign();
    EXPECT_EQ(kind(kSign)->signId, 1);

    map->clearSignObjectClientActiondId();
    EXPECT_EQ(map->getOldSignObject(), nullptr);
}

TEST_F(MapRegistryTest, TheNearestGrowingFieldIsNeitherEmptyNorRipeNorItself)
{
    MapObject* from = putMaking(kField, meadowTile(5, 5), "REGISTERED");
    // The empty and the ripe field are direct neighbours of the first one, so a search by distance
    // alone would pick one of them.
    put(kField, meadowTile(6, 5));
    putMaking(kField, meadowTile(4, 5), "FINISHED");
    EXPECT_EQ(map->getNearGrowingField(from), nullptr);
    MapObject* far = putMaking(kField, meadowTile(15, 5), "REGISTERED");
    // It is three steps away against ten and is added later, so distance decides and not the order
    // of arrival.
    MapObject* near = putMaking(kField, meadowTile(8, 5), "REGISTERED");
    EXPECT_EQ(map->getNearGrowingField(from), near);
    map->removeMapObject(near);
    EXPECT_EQ(map->getNearGrowingField(from), far);
}

TEST_F(MapRegistryTest, TheMakerOfAnItemIsFoundByWhatItIsDoing)
{
    const int bread = productOf(kBakery);
    Node* node = nullptr;
    Point place;
    EXPECT_FALSE(map->getObjectNodeFromItem(bread, ObjectItem::FINISHED, node));
    // The index is the status asked for below: 0 for a bakery with no item, 1 for one at work and
    // 2 for one that is finished.
    MapObject* const byStatus[] = {put(kBakery, meadowTile(9, 9)),
                                   putMaking(kBakery, meadowTile(3, 3), "REGISTERED"),
                                   putMaking(kBakery, meadowTile(6, 6), "FINISHED")};
    for (int status = 0; status < 3; ++status) {
        EXPECT_TRUE(map->getObjectNodeFromItem(bread, status, node) && node == byStatus[status]) << status;
        EXPECT_TRUE(map->getObjectPosFromItem(bread, status, place) && place == byStatus[status]->position());
    }
    EXPECT_FALSE(map->getObjectPosFromItem(-1, 0, place));
}

TEST_F(MapRegistryTest, AnEmptyPastureIsAPlaceToPointAtButNoMaker)
{
    MapObject* coop = put(500002, meadowTile(5, 5));
    // Finds an item whose maker has the coop as its parent kind. The first condition passes over
    // items whose maker is not a known kind.
    const auto egg = std::ranges::find_if(DataMgr::instance()->m_items, [&](const auto& item) {
        return kind(item->makeObjectId) && kind(item->makeObjectId)->parentObjectId == coop->objectId();
    });
    Node* node = nullptr;
    Point place;
    EXPECT_FALSE(map->getObjectNodeFromItem((*egg)->id, 0, node));
    // Nothing that makes the item stands on the map yet, so the position falls back to the coop,
    // while the lookup of a node above fails.
    EXPECT_TRUE(map->getObjectPosFromItem((*egg)->id, 0, place) && place == coop->position());
}

} // namespace

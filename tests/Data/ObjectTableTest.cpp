// What a player may buy, at which level and for how much.
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"

// Builds the object and unlock sections row by row, loads them and writes the resulting shop as
// one line of text, so that a test can compare a whole shop at once. A test calls add(), may
// change rows in the sections, then calls load() and after that shop().
class ObjectTableTest : public EngineTest
{
protected:
    // The inventory is shared between tests, and what is left in it would change the shop.
    ObjectTableTest() { InventoryMgr::instance()->clear(); }

    /// Adds one to the section: id and code, kind, level and count of its unlocks.
    void add(int id, const std::string& type, std::initializer_list<ObjectUnlock> unlocks,
             bool visible = true)
    {
        Json::Value row;
        row["object_id"] = id;
        row["object_code"] = std::to_string(id);
        row["object_type"] = type;
        row["is_visible"] = visible;
        // The id also serves as code and place, so codes in a shop line are ids and come in rising
        // order unless a test changes order_seq.
        row["order_seq"] = id;
        objects.append(row);
        for (const ObjectUnlock& unlock : unlocks) {
            Json::Value entry;
            entry["type"] = "OBJECT";
            entry["target_id"] = id;
            entry["user_level"] = unlock.level;
            entry["count"] = unlock.count;
            // The parameter has the same name as the section and hides it, hence the this.
            this->unlocks.append(entry);
        }
    }

    void load()
    {
        // Objects come first because the unlocks are attached to them.
        data->setObjects(objects);
        data->setUnlockInfo(unlocks);
    }

    std::string shop(int level)
    {
        // Each call starts the player anew and builds the list again, so calls with different
        // levels do not disturb each other, even within one expression.
        startAtLevel(level);
        // Whatever the levels bring, he has just what the test says.
        InventoryMgr* wallet = InventoryMgr::instance();
        for (const auto& [code, object] : data->m_objectMap) {
            const ObjectCount has = wallet->getObjectCount(object->id), wanted = owned[object->id];
            // The mapped count is passed as it shall be, the other two as the difference from what
            // the player has. An object that the test did not mention gets a fresh entry of zeros
            // in owned and is taken away.
            wallet->adjustObjectCount(object->id,
                                      {wanted.mapped, wanted.mappable - has.mappable, wanted.max - has.max});
        }
        data->setShopList();
        std::string codes;
        for (const Object* object : data->m_shopList)
            codes += (object->id == 0 ? "-" : object->code) + " ";
        return codes;
    }

    std::map<int, ObjectCount> owned;
    DataMgr* const data = DataMgr::instance();
    Json::Value objects, unlocks;
};

TEST_F(ObjectTableTest, ShopFollowsTheLevel)
{
    add(10, "HOUSE_EXTERIOR", {{1, 1}});
    add(11, "HOUSE_EXTERIOR", {{1, 1}});
    for (int id = 20; id < 25; ++id)
        add(id, id == 22 ? "PEN" : "FIELD", {{1, 1}});
    add(30, "ANIMAL", {{12, 1}});
    add(31, "ANIMAL", {{13, 1}});
    add(40, "BUILDING", {{7, 1}});
    add(50, "DECORATION", {{2, 0}});
    add(60, "OBSTACLE", {{1, 1}});
    load();
    data->setObjectPrices(parsed(R"([{"object_id": 10, "type": "CURRENCY", "type_id": 2, "value": 500}])"),
                          false);

    const std::string fields = "20 21 22 23 24 - - - ";
    // Five fields need two rows, hence three fillers. The pen stands among the fields, and the
    // obstacle is not listed at all.
    EXPECT_EQ(shop(1), fields);
    EXPECT_EQ(shop(7), fields + "40 - - - 50 - - - ");
    // Animals show four levels ahead: the one for level 12 is absent at 7 and present at 8, while
    // the one for 13 is still absent.
    EXPECT_EQ(shop(8), fields + "30 - - - 40 - - - 50 - - - ");
    EXPECT_EQ(shop(30), fields + "30 31 - - 40 - - - 50 - - - ");
    // Exteriors wait for level 31 although their unlock says 1. Number 11 has no price, so it
    // stays out until the player owns it.
    EXPECT_EQ(shop(31), "10 - - - " + shop(30));
    owned[11].mapped = 1;
    EXPECT_EQ(shop(31), "10 11 - - " + shop(30)) << "an exterior for free is there for who owns it";
}

TEST_F(ObjectTableTest, WhatIsNotForSaleIsListedWhileThePlayerHasOne)
{
    add(1, "BUILDING", {{1, 1}});
    add(2, "BUILDING", {{1, 1}}, false);
    add(3, "BUILDING", {{9, 1}}, false);
    load();
    EXPECT_EQ(shop(5), "1 - - - ");
    // No level opens an object that is not for sale.
    EXPECT_FALSE(data->isUnlockedObject(2, 50));

    for (const int id : {2, 3}) {
        // Both steps are needed: shop() fills the inventory from owned, and
        // arrangeInvisibleObject() tells DataMgr that there is now one to list.
        owned[id].mappable = 1;
        data->arrangeInvisibleObject(data->getObject(id), 1);
    }
    // Object 3 is owned too, but it waits for its unlock level 9.
    EXPECT_EQ(shop(5), "1 2 - - ");
    EXPECT_EQ(shop(9), "1 2 3 - ");

    owned.clear();
    data->arrangeInvisibleObject(data->getObject(2), 0);
    // Object 3 is not arranged again, yet it leaves the list as well, since the player has none of
    // it.
    EXPECT_EQ(shop(9), "1 - - - ");
}

TEST_F(ObjectTableTest, CopiesByLevel)
{
    add(1, "BUILDING", {{10, 2}, {3, 1}});
    add(2, "DECORATION", {{10, 2}, {3, 1}});
    add(3, "FIELD", {{5, 2}, {5, 1}, {5, 1}});
    add(4, "TREE", {});
    load();
    struct
    {
        int id, level;
        std::optional<int> count;
    } const cases[] = {{1, 2, {}}, {1, 3, 1},  {1, 9, 1}, {1, 10, 3},  {2, 2, {}},
                       {2, 3, 0},  {2, 99, 0}, {3, 5, 4}, {4, 99, {}}, {5, 99, {}}};
    for (const auto& [id, level, count] : cases)
        EXPECT_EQ(data->getUnlockedObjectCount(id, level), count) << id << " at level " << level;

    // Unlocks are sorted by level and then by count, so the first one gives the unlock level
    // whatever the order of the rows.
    EXPECT_EQ(data->getObject(3)->unlocks, (std::vector<ObjectUnlock>{{5, 1}, {5, 1}, {5, 2}}));
    EXPECT_EQ(data->getObjectUnlockLevel(1), 3);
    // Objects 1 and 2 have an unlock at exactly level 10. The field, open since level 5, is not
    // among them.
    EXPECT_EQ(data->getUnlockedObjects(10).size(), 2U);
    // An object without unlocks counts as open from level 1.
    EXPECT_EQ(data->getObjectUnlockLevel(4), 1);
    EXPECT_EQ(linesWith("Invalid object unlock count"), 1);
}

TEST_F(ObjectTableTest, DecorationsStandByCategory)
{
    const int categories[] = {0, 7, 8, 7, 0, 8, 9};
    for (int i = 0; i < 7; ++i) {
        add(i + 1, "DECORATION", {{1, 0}});
        objects[i]["set_category_id"] = categories[i];
        // The places run against the ids, from 10 for object 1 down to 4 for object 7, so that
        // sorting by id would show.
        objects[i]["order_seq"] = 10 - i;
    }
    load();
    data->setDecoCategoryInfo(parsed(R"([{"set_category_id": 8, "order_seq": 1},
        {"set_category_id": 7, "order_seq": 2}, {"set_category_id": 9, "order_seq": 2}])"));
    // Category 8 comes first with 6 and 3, ordered by their places 5 and 8. Categories 7 and 9
    // share place 2 but stay apart, giving 4 and 2, then 7. Category 0 has no row and goes last
    // with 5 and 1.
    EXPECT_EQ(shop(1), "6 3 4 2 7 5 1 - ");
}

TEST_F(ObjectTableTest, OneBrokenRowHarmsNoOther)
{
    add(1, "BUILDING", {{1, 1}});
    add(2, "CASTLE", {{1, 1}});
    add(3, "CASTLE", {{1, 1}}, false);
    add(4, "BUILDING", {{1, 1}});
    // This is the row of object 4, which now claims the code of object 1; the first owner keeps
    // it.
    objects[3]["object_code"] = "1";
    load();
    EXPECT_EQ(shop(1), "1 - - - ");
    EXPECT_EQ(data->getObject(2), nullptr);
    // The unknown kind costs object 2 its place, but object 3 is not for sale and is kept without
    // a log line.
    EXPECT_NE(data->getObject(3), nullptr);
    EXPECT_EQ(data->getObject("1")->id, 1);
    EXPECT_EQ(linesWith("Unknown object_type."), 1);
}

TEST_F(ObjectTableTest, Prices)
{
    add(1, "BUILDING", {{1, 1}});
    load();
    const Json::Value section = parsed(R"([
        {"object_id": 1, "type": "CURRENCY", "type_id": 2, "value": 100, "increase": 25},
        {"object_id": 9, "type": "CURRENCY", "type_id": 2, "value": 1},
        {"object_id": 1, "type": "ITEM", "type_id": 7, "value": 3, "object_count_min": 2, "object_count_max": 4},
        {"object_id": 1, "type": "SMILE", "type_id": 7, "value": 5}])");
    data->setObjectPrices(section, true);
    data->setObjectPrices(section, false);
    // The flag chooses between two price lists. Loading the same list twice has to replace it, so
    // both end up with three prices.
    data->setObjectPrices(section, false);
    for (const auto prices : {&Object::makePrices, &Object::deletePrices}) {
        const std::vector<ObjectPrice>& list = data->getObject(1)->*prices;
        ASSERT_EQ(list.size(), 3U);
        EXPECT_EQ(list[0].kind, Price::Currency);
        EXPECT_EQ(list[0].increase, 25);
        EXPECT_EQ(list[1].kind, Price::Item);
        EXPECT_EQ(list[1].id, 7);
        EXPECT_EQ(list[1].objectCountMax, 4);
        EXPECT_EQ(list[2].kind, Price::Other);
        // The id of an unknown kind of price is not kept, although the row says 7.
        EXPECT_EQ(list[2].id, 0);
    }
    // Object 9 does not exist and is logged once for each of the three loads.
    EXPECT_EQ(linesWith("Unknown object_price id:9"), 3);

    data->setObjectPriceSlot(
        parsed(R"([{"price_slot_id": 4, "price_slot_count": 2, "slot2": 6, "slot3": 9, "slot4": 12}])"));
    // Prices begin at slot 2, and a slot count of 2 covers slots 2 and 3. Slot 4 is therefore
    // refused although the row has a price of 12 for it.
    const std::pair<int, int> slots[] = {{1, 0}, {2, 6}, {3, 9}, {4, 0}};
    for (const auto& [slot, price] : slots)
        EXPECT_EQ(data->getObjectPriceSlot(4, slot), price) << slot;
    EXPECT_EQ(linesWith("Slot price not found!"), 2);
    EXPECT_EQ(data->getObjectPriceSlot(5, 2), 0);
    EXPECT_EQ(linesWith("Slot template not found!"), 1);
}

TEST_F(ObjectTableTest, HouseGradesAndSigns)
{
    data->setHouseInfo(parsed(R"([{"grade": 1, "slot_count": 3},
        {"grade": 2, "slot_count": 5, "price": {"type": "ITEM", "id": 6, "value": 4}}])"));
    // For a house the target_id is the grade, so the grades have to be loaded before the unlocks.
    data->setUnlockInfo(parsed(R"([{"type": "HOUSE", "target_id": 2, "user_level": 12}])"));
    EXPECT_EQ(data->getHouseInfo(2)->unlockLevel, 12);
    EXPECT_EQ(data->getHouseInfo(2)->price.kind, Price::Item);
    EXPECT_EQ(data->getHouseInfo(3), nullptr);
    EXPECT_FALSE(data->isMaxHouseGrade(1));
    EXPECT_TRUE(data->isMaxHouseGrade(2));

    data->setSignObjectListInfo(parsed(R"([{"object_id": 1, "sign_object_info_list": []},
        {"object_id": 2, "sign_object_info_list": [{"sign_id": 3, "image_text": "hen"}]}])"));
    // A sign without images is treated as if it were not there.
    EXPECT_EQ(data->getSignObjectInfo(1), nullptr);
    // The image_text becomes a file name by adding the ending.
    EXPECT_EQ(data->getSignObjectInfo(2)->images, (std::vector<std::pair<int, std::string>>{{3, "hen.png"}}));
}

// The sample master data make a farm that can be played: all that it names has its picture, its texts and its
// place in the game.
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "tests/EngineTest.h"
#include "tests/Folders.h"
#include "tests/SampleData.h"

#include <filesystem>

// The constructor points the file search at the sample package and fills DataMgr before each test
// body runs. The tests that walk its lists judge a new item or building without being changed
// themselves.
class SampleFarmTest : public EngineTest
{
protected:
    SampleFarmTest()
    {
        // The package root comes first, then one picture folder for each group, so a test can ask
        // for a bare name such as a code with "_icon.png".
        std::vector<std::string> folders = {packageFolder() + "/bryni"};
        for (const char* folder :
             {"icon_product_items", "icon_map_object", "resident", "main", "deco_obj_board_t_001"})
            folders.push_back(packageFolder() + "/bryni/" + folder + "/resources-iphonehd");
        Files::setSearchPaths(folders);
        STR::g_locale = "en";
        loadSampleData();
    }
    // The search paths are static state of Files and would outlive the fixture.
    ~SampleFarmTest() override { Files::setSearchPaths({""}); }

    // A missing file does not stop the loop, so one run names all that is missing.
    static void expectFiles(const std::string& name, std::initializer_list<const char*> endings)
    {
        for (const char* ending : endings)
            EXPECT_TRUE(Files::exists(name + ending)) << name << ending;
    }

    static constexpr int kEventBuilding = 500074; ///< stands there from a level on, while its event runs
    static constexpr int kEventLevel = 8;

    DataMgr* const data = DataMgr::instance();
};

TEST_F(SampleFarmTest, EverythingHasPicturesAndTexts)
{
    // Items, objects and residents get their texts through the same STR calls, so their ids are
    // gathered first and then looked up once per language.
    std::vector<int> ids;
    for (const auto& item : data->m_items) {
        ids.push_back(item->id);
        expectFiles(item->code, {"_icon.png", "_locked_icon.png"});
        if (item->type == Item::CROP)
            expectFiles(item->code, {".json"});
    }
    for (const auto& [code, object] : data->m_objectMap) {
        ids.push_back(object->id);
        expectFiles(code, {"_icon.png", "_locked_icon.png"});
        expectFiles(object->uiFile, {".json"});
        if (const SignInfo* sign = data->getSignObjectInfo(object->id))
            for (const auto& [id, file] : sign->images)
                expectFiles(file, {""});
    }
    for (const auto& resident : data->m_residentInfos) {
        ids.push_back(resident->residentId);
        expectFiles(resident->uiFile, {"_icon.png", ".json"});
    }
    for (const char* language : {"en", "ko"}) {
        EXPECT_TRUE(STR::setLangInfo(sampleTexts(language)));
        for (const int id : ids)
            EXPECT_FALSE(STR::get(id).empty() || STR::getDescription(id).empty()) << id << " in " << language;
    }
    // EngineTest cleared the log before the master data were loaded, so a line written while
    // loading them fails the test too.
    for (const std::string& line : Log::lines())
        ADD_FAILURE() << line;
}

TEST_F(SampleFarmTest, WhatALevelBringsCanBeMade)
{
    for (const auto& item : data->m_items) {
        // A default price of 5 needs a highest price of at least 50.
        EXPECT_LE(item->marketPriceDefault * 10, item->marketPriceMax) << item->code;
        if (item->unlockLevel > DataMgr::factors().userMaxLevel)
            continue; // no level brings it
        // What the event building makes is judged by the event's level: its ingredients must be
        // unlocked by level 8, whatever unlockLevel the item itself has.
        const bool isOfEvent = item->makeObjectId == kEventBuilding;
        for (const ItemCount& ingredient : item->ingredients)
            EXPECT_LE(data->getItemUnlockLevel(ingredient.itemId),
                      isOfEvent ? kEventLevel : item->unlockLevel)
                << item->code;
        // An item with makeObjectId 0 names no building, so there is none to be unlocked.
        EXPECT_TRUE(item->makeObjectId == 0 || isOfEvent ||
                    data->isUnlockedObject(item->makeObjectId, item->unlockLevel))
            << item->code;
    }
    // Level 1 is compared with level 0, so getNeedExp must rise from there on; two equal values
    // fail as well.
    for (int level = 1; level <= DataMgr::factors().userMaxLevel; ++level) {
        EXPECT_GT(data->getNeedExp(level), data->getNeedExp(level - 1)) << "level " << level;
        // Both sides are truth values: level 1 must have no rewards, and each later level must
        // have some.
        EXPECT_EQ(data->getLevelRewards(level).empty(), level == 1) << "level " << level;
    }
    EXPECT_EQ(data->getLevelOrderCount(50), 9);
}

TEST_F(SampleFarmTest, WhatIsForSaleHasAPrice)
{
    startAtLevel(50);
    data->setShopList();
    // Without this the loop below would pass on an empty list.
    EXPECT_GT(data->m_shopList.size(), 40U);
    for (const Object* object : data->m_shopList)
        EXPECT_TRUE(object->id == 0 || !object->makePrices.empty()) << object->code;
}

TEST_F(SampleFarmTest, LoadingAgainDoublesNothing)
{
    // The apiary is looked up at each call, so no reference has to survive a reload that may
    // replace the object.
    const auto sizes = [this] {
        const Object& apiary = *data->getObject("apiary");
        return std::vector<std::size_t>{data->m_items.size(),
                                        data->m_objectMap.size(),
                                        data->getItem("cake")->ingredients.size(),
                                        apiary.makePrices.size(),
                                        apiary.residentSlotPrices.size(),
                                        apiary.madeItems.size(),
                                        apiary.unlocks.size(),
                                        data->m_residentInfos.size(),
                                        data->m_houseInfos.size()};
    };
    const auto before = sizes();
    // This is the second load, as the constructor did the first. A loader that appended to a list
    // would turn three ingredients into six.
    loadSampleData();
    EXPECT_EQ(sizes(), before);
}

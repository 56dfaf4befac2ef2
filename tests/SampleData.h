// The sample master data of Resources/sample, as the server sends it.
#pragma once

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "tests/Folders.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

/// For small data that a test writes itself.
inline Json::Value parsed(const std::string& text)
{
    Json::Value value;
    std::string fault;
    EXPECT_TRUE(json::parse(text, value, &fault)) << fault << ": " << text;
    return value;
}

inline Json::Value sampleFile(const std::string& path)
{
    Json::Value value;
    std::string fault;
    EXPECT_TRUE(json::parseRelaxed(Files::read(resourcesFolder() + "/sample/" + path), value, &fault))
        << path << ": " << fault;
    return value;
}

/// One section of the base file.
inline Json::Value sampleSection(const std::string& name)
{
    return sampleFile("base/" + name + ".json");
}

/// The language file: each topic has a file of its own.
inline Json::Value sampleTexts(const std::string& language)
{
    Json::Value document;
    for (const auto& file :
         std::filesystem::directory_iterator(resourcesFolder() + "/sample/lang/" + language))
        for (const Json::Value& text : sampleFile("lang/" + language + "/" + file.path().filename().string()))
            document["langinfo"].append(text);
    return document;
}

/// Fills the master data and the English texts. The sections come in the order in which the game applies
/// them.
inline void loadSampleData()
{
    DataMgr* data = DataMgr::instance();
    data->setLevels(sampleSection("exp"));
    data->setObjects(sampleSection("object"));
    data->setObjectPrices(sampleSection("object_price_make"), false);
    data->setObjectPrices(sampleSection("object_price_delete"), true);
    data->setObjectPriceSlot(sampleSection("object_price_slot"));
    data->setItems(sampleSection("item"));
    data->setItemIngredients(sampleSection("item_ingredient"));
    data->setHouseInfo(sampleSection("house_list"));
    data->setUnlockInfo(sampleSection("unlock_user_level"));
    data->setResidents(sampleSection("resident_list"));
    data->setFactors(sampleSection("factor_list"));
    data->setJsonFactors(sampleSection("json_factor_list"));
    data->setLevelRewards(sampleSection("reward_user_level"));
    data->setInventoryExpandInfo(sampleSection("inventory_item"));
    data->setMasteryTemplate(sampleSection("mastery"));
    data->setDecoCategoryInfo(sampleSection("set_category"));
    data->setAdminResidents(sampleSection("building_private_resident_list"));
    data->setExpertWorkerInfos(sampleSection("building_private_resident_efficiency"));
    data->setNormalWorkerInfos(sampleSection("building_public_resident_efficiency"));
    data->setBuildingResidentSlotPrices(sampleSection("building_resident_slot_list"));
    data->setSignObjectListInfo(sampleSection("sign_object_list"));
    Json::Value texts = sampleTexts("en");
    const Json::Value packaged = sampleFile("../bryni/str_en.json"); // not every test has the package
    for (const std::string& key : packaged.getMemberNames()) {
        Json::Value& entry = texts["langinfo"].append(Json::objectValue);
        entry["id"] = key;
        entry["name"] = packaged[key];
    }
    EXPECT_TRUE(STR::setLangInfo(texts));
}

/// A player of this level, who has nothing but what the levels bring.
inline void startAtLevel(int level)
{
    EnvMgr::instance()->userId = EnvMgr::instance()->homeUserId = 7;
    Json::Value status;
    status["user_id"] = 7;
    status["level"] = level;
    InventoryMgr::instance()->clear();
    InventoryMgr::instance()->setUserStatus(status);
}

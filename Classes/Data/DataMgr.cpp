#include "Data/DataMgr.h"

#include "Base/STR.h"
#include "Data/GachaInfo.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "Data/PlayerState.h"
#include "Data/ResidentInfo.h"
#include "Net/BackgroundTask.h"
#include "engine/Texture.h"

DataMgr::DataMgr()
    : m_fetchTask(std::make_unique<BackgroundTask<Json::Value>>()), m_blankObject(std::make_unique<Object>())
{
    static const PlayerState nobody;
    m_player = &nobody;
    static const GachaEvents none;
    m_gachaEvents = &none;
    m_fileReaders[LANG_INFO] = &STR::setLangInfo;
    m_fileReaders[BASE_INFO] = [this](const Json::Value& document) { return applyBase(document), true; };
}

DataMgr::~DataMgr() = default;

DataMgr* DataMgr::instance()
{
    static DataMgr store;
    return &store;
}

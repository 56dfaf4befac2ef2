#include "Data/DataMgr.h"

#include "Data/GachaInfo.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "Data/PlayerState.h"
#include "Data/ResidentInfo.h"
#include "engine/Texture.h"

DataMgr::DataMgr() : m_blankObject(std::make_unique<Object>())
{
    static const PlayerState nobody;
    m_player = &nobody;
}

DataMgr::~DataMgr() = default;

DataMgr* DataMgr::instance()
{
    static DataMgr store;
    return &store;
}

void DataMgr::reset()
{
    for (InfoLoadState& info : m_infos) {
        info.tryCount = 0;
        info.loadedVersion = -1;
    }
}

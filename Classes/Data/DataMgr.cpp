/*
 * Creates and destroys the manager where the types that its header only declares are complete, as
 * unique_ptr needs.
 */
#include "Data/DataMgr.h"

#include "Data/GachaInfo.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Net/BackgroundTask.h"
#include "engine/Texture.h"

DataMgr::DataMgr()
    : m_fetchTask(std::make_unique<BackgroundTask<Json::Value>>()), m_blankObject(std::make_unique<Object>())
{
}

DataMgr::~DataMgr() = default;

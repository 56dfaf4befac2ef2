// The achievements of the house.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

#include <cstdint>

// A declaration is enough, as the class is only passed by pointer; its header need not be included
// here.
class HouseObject;

class HouseAchieveMgr : public Singleton<HouseAchieveMgr>
{
public:
    void setAchieveInfo(const Json::Value& /*list*/) { PENDING("house: HouseAchieveMgr::setAchieveInfo"); }
    void updateAchieveInfo(const Json::Value& /*list*/)
    {
        PENDING("house: HouseAchieveMgr::updateAchieveInfo");
    }
    void clear() { PENDING("house: HouseAchieveMgr::clear"); }
    // The comma runs the entry first and then gives false, so whoever asks finds nothing to
    // collect.
    bool existRewardable() const { return PENDING("house: HouseAchieveMgr::existRewardable"), false; }

    // HouseResident.cpp passes the leaves of a single reward, his own or that of a visit, and not
    // a running total. AchieveMgr is told of the same amount just before.
    void onGetLeaf(int /*amount*/) { PENDING("house: HouseAchieveMgr::onGetLeaf"); }
    void onGetDecoLeaf(int /*amount*/) { PENDING("house: HouseAchieveMgr::onGetDecoLeaf"); }
    void onGetDeco(std::int64_t /*objectId*/) { PENDING("house: HouseAchieveMgr::onGetDeco"); }
    void onSetItemPoll(const HouseObject* /*object*/) { PENDING("house: HouseAchieveMgr::onSetItemPoll"); }
    void onInteriorPoint(int /*score*/) { PENDING("house: HouseAchieveMgr::onInteriorPoint"); }
    void onInteriorSetComplete() { PENDING("house: HouseAchieveMgr::onInteriorSetComplete"); }
    void onResidentPollCount() { PENDING("house: HouseAchieveMgr::onResidentPollCount"); }
};

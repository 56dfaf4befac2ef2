// The quests of the fishing spots.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

class TsuriSpotQuestMgr : public Singleton<TsuriSpotQuestMgr>
{
public:
    void setQuestInfo(const Json::Value& /*list*/) { PENDING("fishing: TsuriSpotQuestMgr::setQuestInfo"); }
    void updateQuestInfo(const Json::Value& /*list*/)
    {
        PENDING("fishing: TsuriSpotQuestMgr::updateQuestInfo");
    }

    void onGatherFish(int /*spotId*/, int /*fishId*/, int /*length*/)
    {
        PENDING("fishing: TsuriSpotQuestMgr::onGatherFish");
    }
    void onFishBookComplete(int /*spotId*/) { PENDING("fishing: TsuriSpotQuestMgr::onFishBookComplete"); }
    bool existRewardable(int /*spotId*/) const
    {
        return PENDING("fishing: TsuriSpotQuestMgr::existRewardable"), false;
    }
};

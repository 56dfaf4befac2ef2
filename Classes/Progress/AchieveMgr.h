// Counts what the player does for achievements, missions and events.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class Item;
class Object;

class AchieveMgr : public Singleton<AchieveMgr>
{
public:
    void setAchieveInfo(const Json::Value& /*list*/) { PENDING("achievements: AchieveMgr::setAchieveInfo"); }
    /// Before another player's achievements come.
    void clear() { PENDING("achievements: an end to the list"); }
    void onGatherItem(const Object*, const Item*) { PENDING("achievements: gathered items"); }
    void onOpenMysteryBox() { PENDING("achievements: opened mystery boxes"); }
};

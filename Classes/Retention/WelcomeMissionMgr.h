// Counts what a new player does for his welcome missions.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class Item;
class Object;

class WelcomeMissionMgr : public Singleton<WelcomeMissionMgr>
{
public:
    void onGatherItem(const Object*, const Item*)
    {
        PENDING("welcome missions: WelcomeMissionMgr::onGatherItem");
    }
    void onMakeObject(const Object*) { PENDING("welcome missions: WelcomeMissionMgr::onMakeObject"); }
    void onDeleteObject(const Object*) { PENDING("welcome missions: WelcomeMissionMgr::onDeleteObject"); }
    void onNpcDelivered() { PENDING("welcome missions: WelcomeMissionMgr::onNpcDelivered"); }
    void onMassDelivered() { PENDING("welcome missions: WelcomeMissionMgr::onMassDelivered"); }
    void onHelpOrderMassCount() { PENDING("welcome missions: WelcomeMissionMgr::onHelpOrderMassCount"); }
    void onHelpTreeCount() { PENDING("welcome missions: WelcomeMissionMgr::onHelpTreeCount"); }
    void onRegisterRoadShop() { PENDING("welcome missions: WelcomeMissionMgr::onRegisterRoadShop"); }
    void onOpenMysteryBox() { PENDING("welcome missions: WelcomeMissionMgr::onOpenMysteryBox"); }
    void onMysteryBoxOpenCountOthers()
    {
        PENDING("welcome missions: WelcomeMissionMgr::onMysteryBoxOpenCountOthers");
    }
    void onGacha() { PENDING("welcome missions: WelcomeMissionMgr::onGacha"); }
};

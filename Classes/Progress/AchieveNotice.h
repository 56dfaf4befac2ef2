// Tells in passing that an achievement is reached. At its end it calls Stage::onEndAchieveNotice().
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Log.h"

class AchieveInfo;

class AchieveNotice : public Layer
{
public:
    static Ref<AchieveNotice> createFromUIFile()
    {
        return PENDING("missions: AchieveNotice::createFromUIFile"), nullptr;
    }
    void setAchieveInfo(AchieveInfo*, int /*count*/) { PENDING("missions: AchieveNotice::setAchieveInfo"); }
    using Node::run;
    /// It leaves by itself.
    void run() { PENDING("missions: AchieveNotice::run"); }
};

/*
 * Loads the sign and plays the animation that belongs to a grade, so setGrade(3) runs "step_3".
 */
#include "Progress/MasterySign.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

Ref<MasterySign> MasterySign::createFromUIFile()
{
    auto sign = readUI<MasterySign>("mastery_sign");
    if (!sign)
        logAssert("Failed to create ObjectBalloon.");
    return sign;
}

void MasterySign::setGrade(int grade)
{
    Player::of(this)->run("step_" + std::to_string(grade));
}

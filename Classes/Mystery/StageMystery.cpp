// The stage: the mystery box and mystery objects.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::showMysteryBox()
{
    PENDING("mystery: Stage::showMysteryBox");
}

void Stage::hideMysteryBox()
{
    PENDING("mystery: Stage::hideMysteryBox");
}

void Stage::readyMysteryBoxOpen()
{
    PENDING("mystery: Stage::readyMysteryBoxOpen");
}

void Stage::openMysteryBoxShowUI()
{
    PENDING("mystery: Stage::openMysteryBoxShowUI");
}

void Stage::showMysteryObject()
{
    PENDING("mystery: Stage::showMysteryObject");
}

void Stage::showMysteryPayObject()
{
    PENDING("mystery: Stage::showMysteryPayObject");
}

MysteryObject* Stage::findMysteryObject(int)
{
    PENDING("mystery: Stage::findMysteryObject");
    return nullptr;
}

MysteryPayObject* Stage::findMysteryPayObject(int)
{
    PENDING("mystery: Stage::findMysteryPayObject");
    return nullptr;
}

void Stage::hideMysteryObject(int)
{
    PENDING("mystery: Stage::hideMysteryObject");
}

void Stage::hideMysteryPayObject(int)
{
    PENDING("mystery: Stage::hideMysteryPayObject");
}

void Stage::openMysteryObjectShowUI(int)
{
    PENDING("mystery: Stage::openMysteryObjectShowUI");
}

void Stage::openMysteryPayObjectShowUI(int)
{
    PENDING("mystery: Stage::openMysteryPayObjectShowUI");
}

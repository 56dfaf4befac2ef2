#include "Growing/Pasture.h"

#include "engine/Log.h"

void Pasture::onTouched(Touch*)
{
    bounce();
    PENDING("producing: Pasture::onTouched");
}

bool Pasture::addLivestock(Livestock*)
{
    return PENDING("producing: Pasture::addLivestock"), false;
}

bool Pasture::isFull() const
{
    return PENDING("producing: Pasture::isFull"), false;
}

bool Pasture::hasAnimals() const
{
    return PENDING("producing: Pasture::hasAnimals"), false;
}

Node* Pasture::findAnimal(int, int) const
{
    return PENDING("producing: Pasture::findAnimal"), nullptr;
}

Livestock* Pasture::getWorkingLivestock(const Livestock*) const
{
    return PENDING("producing: Pasture::getWorkingLivestock"), nullptr;
}

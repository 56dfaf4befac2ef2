#include "Growing/Field.h"

#include "engine/Log.h"

void Field::onTouched(Touch*)
{
    doRandAni("click");
    PENDING("producing: Field::onTouched");
}

void Field::setSelectedMark(bool)
{
    PENDING("producing: Field::setSelectedMark");
}

void Field::sowAt(Touch*, Item*)
{
    PENDING("producing: Field::sowAt");
}

void Field::onDragEndMake()
{
    PENDING("producing: Field::onDragEndMake");
}

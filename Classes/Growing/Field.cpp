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

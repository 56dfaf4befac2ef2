// The mailbox by the road. It is only there to be seen: the letters open from the HUD.
#pragma once

#include "Base/EnvMgr.h"
#include "MapObjects/MapObject.h"

class Mailbox : public MapObject
{
public:
    Kind kind() const override { return Kind::Mailbox; }
    void onTouched(Touch*) override {}
    bool isMovable() override { return EnvMgr::instance()->isEditMode(); }
};

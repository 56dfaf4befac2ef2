// The baits that the fisher takes, beside his hut.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Log.h"

class Building;

class FisherUI : public UILayerModaless
{
public:
    void setFisher(Building*) { PENDING("fishing: FisherUI::setFisher"); }
};

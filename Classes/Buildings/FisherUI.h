// The baits that the fisher takes, beside his hut.
#pragma once

#include "Buildings/ToolUI.h"

class FisherUI : public ToolUI
{
public:
    static Ref<FisherUI> createFromUIFile();
    FisherUI() : ToolUI("FisherUI") {}

    void setFisher(MapObject* fisher) { setToolUser(fisher, "fisher_tobbin_portrait_icon.png"); }
};

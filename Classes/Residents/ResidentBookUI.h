// The book of all residents that there are.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ResidentBookUI : public UILayerModal
{
public:
    static Ref<ResidentBookUI> createFromUIFile() { return PENDING("residents: ResidentBookUI"), nullptr; }
};

// Tells of a gift from the portal, and leads there.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <string>

class ItemGetEventUI : public UILayerModal
{
public:
    static Ref<ItemGetEventUI> createFromUIFile() { return PENDING("portal: ItemGetEventUI"), nullptr; }
    void setEventURL(const std::string&) { PENDING("portal: ItemGetEventUI::setEventURL"); }
    bool mustBeAnswered() const override { return true; }
};

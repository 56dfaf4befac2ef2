// The loading screen of the house, on which one of the house's residents walks.
#pragma once

#include "Shell/LoadingLayer.h"

class HouseLoadingLayer : public LoadingLayer
{
public:
    static Ref<HouseLoadingLayer> createFromUIFile();

    void setTitle(const std::string& text) override;
    void refreshTip() override;

private:
    std::string drawResident() const override;
};

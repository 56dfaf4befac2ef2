// Asks for one pull of a gacha that brings residents. Its tickets pay, or gems as soon as one is missing.
#pragma once

#include "Gacha/GachaPopup.h"

class ResidentBuyUI : public FarmGachaPull
{
public:
    static Ref<ResidentBuyUI> createFromUIFile(const GachaInfo& gacha);

private:
    void onUILoaded() override;

    Named<Label> m_description{this, "lbl_desc"};
};

// The furniture of one set: which pieces the player has, which of them stand in a room, and what the set is
// worth when it is whole.
#pragma once

#include "Gacha/GachaContents.h"

class HouseSetListUI : public GachaContents
{
public:
    static Ref<HouseSetListUI> createFromUIFile();
    void setSetId(int setId);

private:
    void onUILoaded() override;
    ClassTable rowClasses() const override;
    void complete(GachaPrizeItem& item, const Section& section) const override;

    Named<Label> m_title{this, "title"};
    Named<Label> m_bonus{this, "set_bonus"};
};

class HouseSetComplteHelpPopup : public UILayerModal
{
public:
    static Ref<HouseSetComplteHelpPopup> createFromUIFile();

private:
    void onUILoaded() override;
};

// Asks for the gems that a locked mystery box costs.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class MysteryBox;

class MysteryBoxOpenUI : public UILayerModal
{
public:
    static Ref<MysteryBoxOpenUI> createFromUIFile();
    void setBox(MysteryBox* box);

    /// A box that stays shut can be touched again.
    bool close() override;

private:
    void onUILoaded() override;

    Named<Label> m_price{this, "count_gem"};
    Weak<MysteryBox> m_box;
};

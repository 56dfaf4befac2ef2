// Offers the boost of experience: the player starts one that he has, or buys one.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class TsuriBoostPopup : public UILayerModal
{
public:
    static Ref<TsuriBoostPopup> createFromUIFile();
    /// Before open().
    void setBoost(int boostId) { m_boostId = boostId; }

    bool open() override;
    void refresh() override;
    /// The boost that was bought starts at once.
    void itemPurchased() override { start(); }

private:
    void onUILoaded() override;
    void onBoostUse();
    void start();

    Named<Label> m_name{this, "lbl_name"};
    Named<Label> m_description{this, "lbl_descript"};
    Named<Label> m_limit{this, "lbl_limit"};
    int m_boostId = 0;
};

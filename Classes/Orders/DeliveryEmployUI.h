// Hires the errand boy: for nothing at first, later for gems, or for more gems at his best.
#pragma once

#include "Orders/DeliveryDialog.h"

/// What a hire brings, in three pictures.
class DeliveryHelpUI : public DeliveryDialog
{
public:
    static Ref<DeliveryHelpUI> createFromUIFile(bool premium);

    bool open() override;

private:
    void onUILoaded() override;
};

class DeliveryEmployUI : public DeliveryDialog
{
public:
    static Ref<DeliveryEmployUI> createFromUIFile();

    bool open() override;
    bool outlastsLackOfGems() const override { return true; }

private:
    void onUILoaded() override;
    void showEvent();
    void hire(bool premium);
    void showHelp(bool premium);

    Named<Label> m_comment{this, "comment"};
    Named<Label> m_eventComment{this, "event_comment"};
    Named<Label> m_price{this, "price_count"};
    Named<Label> m_premiumPrice{this, "price_premium_count"};
    Named<Label> m_yesCaption{this, "lbl_npc_yes"};
    Named<DeliveryCharacterUI> m_leftNpc{this, "left_npc"};
    Named<DeliveryCharacterUI> m_rightNpc{this, "right_npc"};
};

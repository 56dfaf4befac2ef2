// Names today's login reward, which comes by mail. The start of the game goes on from its button.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class LoginBonusPopup : public UILayerModal
{
public:
    static Ref<LoginBonusPopup> createFromUIFile() { return readUI<LoginBonusPopup>("login_bonus_popup"); }
    LoginBonusPopup() { m_modalTouch = false; }

    bool open() override;
    bool close() override;
    bool opensNext() const override { return true; }

private:
    void onUILoaded() override;
    void setRewardInfo();
    void onClose();

    Named<Picture> m_icon{this, "price_icon"};
    Named<Label> m_amount{this, "price"};
};

// Reveals a login reward that was drawn by lot. Once it is out of its box, a tap leads on to the popup.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class LoginBonusShowUI : public UILayerModal
{
public:
    static Ref<LoginBonusShowUI> createFromUIFile()
    {
        return readUI<LoginBonusShowUI>("login_bonus_get_show");
    }

    bool open() override;
    bool close() override;
    void onBg() override;

private:
    void onUILoaded() override;
    void setReward();

    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_count{this, "count"};
};

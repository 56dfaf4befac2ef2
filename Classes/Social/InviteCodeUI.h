// Shows the player's own friend code, and copies it for use outside the game: bare, or in an invitation.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class InviteCodeUI : public UILayerModal
{
public:
    static Ref<InviteCodeUI> createFromUIFile();
    bool open() override;
    void onBg() override {}

private:
    void onUILoaded() override;
    void copy(const std::string& text);

    Named<Label> m_code{this, "txt_code"};
};

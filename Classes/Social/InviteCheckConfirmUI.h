// Shows whose code was entered, and asks whether to follow him.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <string>

class InviteCheckConfirmUI : public UILayerModal
{
public:
    static Ref<InviteCheckConfirmUI> createFromUIFile();
    /// The key is that of the text which tells the outcome.
    void setInfo(const std::string& resultKey, const std::string& pictureUrl, const std::string& displayName,
                 const std::string& friendCode);
    /// Shows the portrait.
    void refresh() override;
    void onBg() override {}
    void refreshPortraits() override;

private:
    void onUILoaded() override;
    void onOK();

    Named<Label> m_code{this, "txt_friend_code"};
    Named<Label> m_desc{this, "txt_desc"};
    Named<Picture> m_portrait{this, "img_profile"};

    bool m_canFollow = false;
    std::string m_pictureUrl;
    std::string m_friendCode;
};

// The options, in all modes alike: sound, language, voices, messages and the account, and the ways to news,
// help and coupons. What they open stands over them and goes with them; only a choice of language replaces
// them.
#pragma once

#include "Options/OptionMessage.h"
#include "Shell/UnlinkZunoPopup.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class Option : public UILayerModal
{
public:
    /// By which the stage finds it.
    static constexpr int kTag = 20001;

    static Ref<Option> createFromUIFile();
    /// What the option buttons of all modes do. A mark on the button goes for good.
    static void openOnStage(NewMark* mark = nullptr);
    /// For that mark.
    static bool isNew();

    /// Shows the wishes about messages, as they are known now.
    void refresh() override;
    bool close() override;
    /// Not while it is still coming in.
    void onBg() override;
    /// What opens over it stands out.
    bool dimsForChildren() const override { return false; }

    // --- The switches, for the developer's screens too -----------------------------------------------------
    /// Music starts again as it belongs to the place.
    static void switchMusic();
    static void switchEffects();

private:
    void onUILoaded() override;
    void refreshSwitches();
    void showProvider();
    void showCouponBtn();
    void onCouponBtn();
    void onPurchaseInfoBtn();
    void askAboutAccount(UnlinkZunoPopup::UnlinkType question);
    static void onMigrationBtn();
    /// Closes all screens, this one too, and shows another in their place.
    static void replaceBy(const Ref<UILayer>& screen);

    Named<CheckButton> m_bgm{this, "bgm_btn"};
    Named<CheckButton> m_sound{this, "sound_btn"};
    Named<JellButton> m_coupon{this, "coupon_btn"};
    Named<JellButton> m_dev{this, "dev_btn"};
    Named<MessageOption> m_messages{this, "messages"};
    Named<Label> m_version{this, "lbl_version"};
    Named<Node> m_pelzo{this, "pelzo"};
    Named<Node> m_facebook{this, "facebook"};
    Named<Node> m_google{this, "google"};
    Named<Node> m_apple{this, "apple"};
    Named<Node> m_guest{this, "guest"};
};

/// How many of the player's gems were bought, and how many were given to him.
class OptionPurchaseInfo : public UILayerModal
{
public:
    static Ref<OptionPurchaseInfo> createFromUIFile();
    void setInfo(int paid, int free);
    bool open() override;

private:
    void onUILoaded() override;

    Named<Label> m_paid{this, "paid"};
    Named<Label> m_free{this, "free"};
};

// The switches for messages: the usual ones in a panel of the options, and all of them on a screen of their
// own. Both show and change the same wishes, which wait for the server's answer (see MessageWishes).
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"

class MessageOption : public Layer
{
public:
    void refresh();

protected:
    void onUILoaded() override;
    virtual void onPushMessageBtn();

private:
    void onZunoMessageBtn();
    void onKindBtn(int kind);

    Named<CheckButton> m_push{this, "push_message_btn"};
    Named<CheckButton> m_messenger{this, "zuno_message_btn", kOptional};
    /// In the order of kKinds; the panel of the options lacks the last two.
    Named<CheckButton> m_kinds[8] = {{this, "crop_btn"},
                                     {this, "livestock_btn"},
                                     {this, "tree_btn"},
                                     {this, "train_arrived_btn"},
                                     {this, "train_leave_btn"},
                                     {this, "long_logout_btn"},
                                     {this, "train_help_btn", kOptional},
                                     {this, "detective_ready_btn", kOptional}};
};

/// That of the screen: the phone learns at once whether the player wants messages.
class OptionMessageItem : public MessageOption
{
protected:
    void onPushMessageBtn() override;
};

class OptionMessage : public UILayerModal
{
public:
    static Ref<OptionMessage> createFromUIFile();

    void refresh() override { m_items->refresh(); }
    /// The server is told what the player wants, even if nothing has changed.
    bool close() override;

private:
    void onUILoaded() override;

    Named<OptionMessageItem> m_items{this, "items"};
};

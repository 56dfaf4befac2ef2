// What the mail screens of the farm and of the fishing grounds have in common: a list that waits for the
// server, a row and a letter. Each mode adds its own attachments and rules.
#pragma once

#include "Inventory/RewardLook.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

struct MailInfo;

class MailListUI : public UILayerModal
{
public:
    /// Asks the server, and waits for refresh().
    bool open() override;
    /// For a new list: from its top.
    void refresh() override;
    /// After a take: the list stays where it is.
    void refreshExisting();

protected:
    void onUILoaded() override;

    virtual void requestMails() = 0;
    virtual ItemListBase& showRows() = 0;
    virtual bool canTakeAll() const = 0;
    /// False when there was nothing to take.
    virtual bool takeAttachAll() = 0;

    Named<Layer> m_tableLayer{this, "table_layer"};

private:
    void onTakeAll();
    void takeAll();
    void tell(const char* textKey, bool isQuestion);

    Named<ImageButton> m_takeAllBtn{this, "btn_take_all"};
    Named<Node> m_noMail{this, "node_no_mail"};
    Named<Node> m_loading{this, "loading"};
    bool m_hasAsked = false;
};

class MailRow : public Layer
{
protected:
    /// All but the time and the button.
    void showMail(const MailInfo& mail, const std::string& sender, const RewardLook& look);

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_from{this, "from"};
    Named<Label> m_message{this, "message"};
    Named<Picture> m_attachIcon{this, "attach_icon"};
    Named<Label> m_attachString{this, "attach_string"};
    Named<Label> m_time{this, "time"};
    Named<Label> m_takeCaption{this, "take_btn_string"};
};

/// Both modes read it from "mail_letter".
class MailLetter : public UILayerModal
{
protected:
    void onUILoaded() override;
    /// What is taken flies from that point of the screen.
    virtual void onTake(Point from) = 0;
    /// Only a pickup ticket shows this button.
    virtual void onGachaList() {}

    void showMail(const MailInfo& mail, const std::string& sender, const std::string& text,
                  const RewardLook& look);

    Named<Picture> m_attachIcon{this, "attach_icon"};
    Named<Label> m_takeCaption{this, "take_btn_string"};

private:
    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_from{this, "from"};
    Named<Label> m_msg{this, "msg"};
    Named<Label> m_attachString{this, "attach_string"};
    Named<Label> m_attachCount{this, "attach_count"};
};

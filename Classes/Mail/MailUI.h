// The player's letters, one to a row, below the offer of an advert while there is one.
#pragma once

#include "Mail/MailScreens.h"
#include "Platform/IAdMobListener.h"

class MailCell : public MailRow
{
public:
    void setInfo(const MailInfo* mail);
    /// Shows the advert in place of a mail.
    void topmostCell();

private:
    void onUILoaded() override;
    void onTake();
    void onADReward();

    Named<Node> m_notice{this, "notice"};
    Named<Node> m_advert{this, "img_adreward_bg"};
    std::int64_t m_mailId = 0;
};

/// It is the screen that hears of an advert's end: by then the row may show something else.
class MailUI : public MailListUI, public IAdMobListener
{
public:
    static Ref<MailUI> createFromUIFile() { return readUI<MailUI>("mail_ui"); }
    bool close() override;
    void onAdMobResult(eAdMobResultType result, std::int64_t startTime) override;
    void refreshPortraits() override;

private:
    void onUILoaded() override;
    void requestMails() override;
    ItemListBase& showRows() override;
    bool canTakeAll() const override;
    bool takeAttachAll() override;

    Ref<ItemList<MailCell>> m_rows;
};

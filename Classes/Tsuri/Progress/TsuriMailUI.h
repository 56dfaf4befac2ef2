// The letters of fishing: the list of them, and one that is opened.
#pragma once

#include "Mail/MailInfo.h"
#include "Mail/MailScreens.h"

class TsuriMailCell : public MailRow
{
public:
    void setInfo(const MailInfo* mail);

private:
    void onUILoaded() override;
    void onTake() const;
    void showAge(std::int64_t sendTime);

    std::int64_t m_mailId = 0;
};

class TsuriMailUI : public MailListUI
{
public:
    static Ref<TsuriMailUI> createFromUIFile() { return readUI<TsuriMailUI>("tsuri_mail_ui"); }
    bool close() override;
    void refreshPortraits() override { refreshExisting(); }

private:
    void onUILoaded() override;
    void requestMails() override;
    ItemListBase& showRows() override;
    bool canTakeAll() const override;
    bool takeAttachAll() override;

    Named<Label> m_notice{this, "information"};
    Ref<ItemList<TsuriMailCell>> m_rows;
};

/// A ticket that is taken draws its rod at once.
class TsuriMailDetailUI : public MailLetter
{
public:
    /// It keeps a copy: a new list may come while it is open.
    static Ref<TsuriMailDetailUI> createFromUIFile(const MailInfo* mail);
    bool open() override;
    void refresh() override;

private:
    void onTake(Point from) override;

    MailInfo m_mail;
};

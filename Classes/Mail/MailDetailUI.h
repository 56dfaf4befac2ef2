// One mail as a letter, with the button that takes what is attached.
#pragma once

#include "Mail/MailInfo.h"
#include "Mail/MailScreens.h"

class MailDetailUI : public MailLetter
{
public:
    /// It keeps a copy: a new list may come while it is open.
    static Ref<MailDetailUI> createFromUIFile(const MailInfo* mail);
    /// Tells from which level the player can take it.
    static void showLocked(int level);

    bool open() override;
    void refresh() override;

private:
    void onTake(Point from) override;
    void onGachaList() override;
    /// Tells the player when he may not.
    bool expectUnlocked() const;
    static void awaitResident();
    void spendResidentTicket() const;

    MailInfo m_mail;
};

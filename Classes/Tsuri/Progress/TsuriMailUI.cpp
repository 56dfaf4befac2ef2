/*
 * Shows the fishing mailbox as a list and opens a single letter over it. The rows are filled from
 * TsuriMailMgr by index, but a row keeps only the mail's id and looks it up again when tapped. The
 * letter works on its own copy, asks whether the reward can be taken, has the manager take it and
 * then refreshes the list beneath. Taken mails leave the box only when the list closes.
 */
#include "Tsuri/Progress/TsuriMailUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/daysAgo.h"
#include "Comm/Comm.h"
#include "Social/SocialMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Shops/tsuriGachas.h"

namespace {

constexpr int kOldAge = 28;
constexpr Color kUsualColor{89, 38, 21, 255};
constexpr Color kOldColor{255, 0, 0, 255};

TsuriMailMgr* box()
{
    return TsuriMailMgr::instance();
}

// A nickname wins over the known ids; a sender with neither is shown by his bare number.
std::string senderOf(const MailInfo& mail)
{
    if (!mail.senderNickname.empty())
        return mail.senderNickname;
    if (mail.senderId == SocialMgr::kFishingMasterId)
        return STR::get("TSURI_MASTER_TOBBIN");
    return mail.senderId == SocialMgr::kStaffId ? STR::get("UNCLE") : std::to_string(mail.senderId);
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

void TsuriMailCell::onUILoaded()
{
    on("onTake", [this] { onTake(); });
}

void TsuriMailCell::setInfo(const MailInfo* mail)
{
    if (!mail)
        return logAssert("TsuriMailCell info is nullptr.");
    m_mailId = mail->mailId;
    showMail(*mail, senderOf(*mail), RewardLook::small(mail->attach));
    showAge(mail->sendTime);
}

void TsuriMailCell::showAge(std::int64_t sendTime)
{
    const std::int64_t days = daysAgo(sendTime);
    m_time->setString(daysAgoText(days));
    // A mail of 27 days still has the usual colour; from 28 on it turns red.
    m_time->setTextColor(days < kOldAge ? kUsualColor : kOldColor);
}

void TsuriMailCell::onTake() const
{
    // The id is looked up afresh because the box may have changed since the row was filled; a
    // pointer kept from setInfo() could point to a mail that is gone.
    const MailInfo* mail = box()->getMailInfoById(m_mailId);
    if (!mail || mail->isTaken)
        return logAssert("flow error!");
    StageTsuri::g_stageTsuri->presentOnTop(TsuriMailDetailUI::createFromUIFile(mail), tsuriZ::kScreen);
}

// --- The list ----------------------------------------------------------------------------------------------

void TsuriMailUI::onUILoaded()
{
    MailListUI::onUILoaded();
    if (const std::string& notice = STR::getDescription("MAIL_NOTICE"); !notice.empty())
        m_notice->setString(notice);
    m_rows = make<ItemList<TsuriMailCell>>(m_tableLayer, ListLayout{.item = "tsuri_mail_cell"});
}

bool TsuriMailUI::close()
{
    if (!MailListUI::close())
        return false;
    // This waits until the base has really closed: the rows ask for mails by index, and removing
    // some under an open list would shift the others.
    box()->removeTakenMails();
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    if (TsuriSpot* spot = stage ? stage->getSpot() : nullptr)
        spot->showIconStatus();
    return true;
}

void TsuriMailUI::requestMails()
{
    Comm::instance()->tsuriMailGet();
}

ItemListBase& TsuriMailUI::showRows()
{
    m_rows->show(static_cast<std::size_t>(box()->getMailCount()),
                 [](TsuriMailCell& row, int index) { row.setInfo(box()->getMailInfoByIndex(index)); });
    return *m_rows;
}

bool TsuriMailUI::canTakeAll() const
{
    return box()->canTakeAttachAll();
}

bool TsuriMailUI::takeAttachAll()
{
    // The taking comes first, so that the HUD is refreshed with the new amounts; the result is
    // kept for the caller.
    const bool isTaken = box()->takeAttachAll();
    StageTsuri::g_stageTsuri->refreshHUD(true);
    return isTaken;
}

// --- A letter ----------------------------------------------------------------------------------------------

Ref<TsuriMailDetailUI> TsuriMailDetailUI::createFromUIFile(const MailInfo* mail)
{
    auto letter = mail ? readUI<TsuriMailDetailUI>("mail_letter") : nullptr;
    if (!letter)
        return logAssert("TsuriMailDetailUI loading failed."), nullptr;
    letter->m_mail = *mail;
    return letter;
}

bool TsuriMailDetailUI::open()
{
    if (!MailLetter::open())
        return false;
    player()->run("open");
    return true;
}

void TsuriMailDetailUI::refresh()
{
    showMail(m_mail, senderOf(m_mail), m_mail.body(), RewardLook::of(m_mail.attach));
}

// The order matters: the check may refuse with a message and leave the letter open, the taking
// updates the copy, and the list is refreshed before a ticket is spent. Past the check the letter
// closes even if the mail was gone.
void TsuriMailDetailUI::onTake(Point from)
{
    if (m_mail.isTaken)
        return logAssert("Uh? flow error!");
    if (!TsuriMailMgr::expectTakeable(m_mail.attach))
        return;
    // It may have gone with a new list while the letter was open.
    m_mail.isTaken = box()->getMailInfoById(m_mail.mailId) && box()->takeAttach(m_mail.mailId, from);
    if (auto* list = StageTsuri::g_stageTsuri->shown<TsuriMailUI>())
        list->refreshExisting();
    // Without isTaken here, a ticket whose mail had vanished would be spent without having been
    // credited.
    if (m_mail.isTaken && m_mail.attach.type == "CURRENCY")
        tsuriGachas::spendTicket(static_cast<CURRENCY_TYPE>(m_mail.attach.id));
    close();
}

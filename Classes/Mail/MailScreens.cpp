/*
 * Runs the mail list from request to display and fills the parts that rows and letters share.
 * Opening asks for the mails through requestMails() and shows the loading sign until refresh()
 * swaps it for the table. The derived screen supplies the rows and the take itself; a take of
 * everything goes from onTakeAll() through the question in tell() to takeAll().
 */
#include "Mail/MailScreens.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Mail/MailInfo.h"
#include "Social/PortraitMgr.h"
#include "Toolkit/MsgBox.h"

namespace {

constexpr int kSenderWidth = 140;
constexpr int kLineWidth = 215;
constexpr int kBodyHeight = 72;

} // namespace

// --- The list ----------------------------------------------------------------------------------------------

void MailListUI::onUILoaded()
{
    on("onTakeAll", [this] { onTakeAll(); });
    on("onClose", [this] { close(); });
}

bool MailListUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    requestMails();
    m_hasAsked = true;
    m_loading->setVisible(true);
    m_tableLayer->setVisible(false);
    return true;
}

void MailListUI::refresh()
{
    m_loading->setVisible(false);
    m_tableLayer->setVisible(true);
    m_takeAllBtn->setEnabled(canTakeAll());
    ItemListBase& rows = showRows();
    rows.scrollTo(0);
    // The sign for an empty box waits for the first request, since a refresh before it says
    // nothing about what the server holds.
    m_noMail->setVisible(m_hasAsked && rows.count() == 0);
}

void MailListUI::refreshExisting()
{
    showRows();
    m_takeAllBtn->setEnabled(canTakeAll());
}

void MailListUI::onTakeAll()
{
    tell("MAIL_TAKE_ALL_CONFIRM", true);
}

void MailListUI::takeAll()
{
    const bool isTaken = takeAttachAll();
    refreshExisting();
    if (isTaken)
        tell("MAIL_TAKE_ALL_COMPLETE", false);
    // This overrides what refreshExisting() has just set: after a take of everything the button
    // stays off until the next refresh.
    m_takeAllBtn->setEnabled(false);
}

void MailListUI::tell(const char* textKey, bool isQuestion)
{
    const auto box = MsgBox::createWithFormat(STR::get(textKey), isQuestion ? MsgBox::OK_CANCEL : MsgBox::OK);
    if (!box)
        return;
    if (isQuestion)
        box->setSelector([this] { takeAll(); });
    addChild(box);
}

// --- A row and a letter ------------------------------------------------------------------------------------

void MailRow::showMail(const MailInfo& mail, const std::string& sender, const RewardLook& look)
{
    Player::of(this)->run(mail.isTaken ? "completed" : "normal");
    PortraitMgr::instance()->show(m_portrait, mail.senderImgUrl, mail.senderId);
    make_string::trunc(m_from, sender, kSenderWidth);
    make_string::trunc(m_message, STR::getMailName(mail.msgId), kLineWidth);
    look.show(m_attachIcon);
    // An amount of 5 is written as "(+5)" behind the name.
    m_attachString->setString(look.name + " (+" + std::to_string(look.amount) + ")");
}

void MailLetter::onUILoaded()
{
    // The button's position is relative to its parent, so the parent converts it to the screen
    // point from which the flight starts.
    on("onTake", [this](Node* button) { onTake(button->parent()->toWorld(button->position())); });
    on("onList", [this] { onGachaList(); });
    on("onClose", [this] { close(); });
}

void MailLetter::showMail(const MailInfo& mail, const std::string& sender, const std::string& text,
                          const RewardLook& look)
{
    PortraitMgr::instance()->show(m_portrait, mail.senderImgUrl, mail.senderId);
    make_string::trunc(m_from, sender, kLineWidth);
    make_string::truncLines(m_msg, text, kBodyHeight); // it may hold another player's name
    look.show(m_attachIcon, m_attachString, m_attachCount);
}

/*
 * Shows the farm's mails as rows, with the advert's row on top, and passes taps on to the letter,
 * the advert or the take of all. Rows keep a mail's id and look it up again when tapped, so a
 * replaced list leaves them no stale pointer. Taken mails remain as finished rows until close()
 * removes them. An advert runs from onADReward() to onAdMobResult(), with the packet loading held
 * in between.
 */
#include "Mail/MailUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailDetailUI.h"
#include "Mail/MailMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Progress/Level.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialMgr.h"

namespace {

// The state is a set of bits: test it with a mask, not for equality.
int advertState()
{
    return ADRewardMgr::instance()->getADRewardState(AD_REWARD_MAIL);
}

void refreshMailMark()
{
    if (Level* panel = Stage::g_stage->levelPanel())
        panel->showMailNewMark(true);
}

/// The name that the player knows him by goes first.
std::string senderOf(const MailInfo& mail)
{
    SocialMgr* social = SocialMgr::instance();
    if (const Person* known = social->findPerson(mail.senderId))
        return known->farmName;
    return mail.senderNickname.empty() ? social->getFarmName(mail.senderId, STR::get("GAME_NAME"))
                                       : mail.senderNickname;
}

/// The letter has further rules.
int levelToOpen(const Reward& attach)
{
    if (attach.type == "OBJECT")
        return MailMgr::kLevelForObjects;
    // With 0 the letter opens at any level, as it does for an item that is still locked.
    return attach.type == "CURRENCY" || attach.type == "RESIDENT" ? MailMgr::getUnlockLevel(attach) : 0;
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

void MailCell::onUILoaded()
{
    on("onTake", [this] { onTake(); });
    on("sel_adreward", [this] { onADReward(); });
}

void MailCell::setInfo(const MailInfo* mail)
{
    // The same row may have shown the advert before, so its mark is cleared first.
    m_advert->setVisible(false);
    if (!mail)
        return logAssert("MailCell info is nullptr.");
    m_mailId = mail->mailId;
    showMail(*mail, senderOf(*mail), RewardLook::small(mail->attach));
    m_notice->setVisible(!mail->isTaken && MailMgr::isLimitedMail(mail));
    MailMgr::getDay(mail, m_time);
    m_takeCaption->setString(
        STR::get(mail->msgId == MailMgr::kDiaTicketMail ? "DIA_TICKET_EXCHANGE" : "MAIL_TAKE"));
}

void MailCell::topmostCell()
{
    // A watched advert can keep its row when it is no longer available; the row is then drawn as
    // completed and m_advert is hidden.
    const bool isOffered = advertState() & AD_STATE_AVAILABLE;
    Player::of(this)->run(isOffered ? "normal_adbutton" : "completed");
    m_advert->setVisible(isOffered);
    m_notice->setVisible(false);
    PortraitMgr::instance()->show(m_portrait, "mail_ad_play.png");
    m_from->setString(STR::get("AD_MAIL"));
    m_message->setString(STR::getDescription("AD_MAIL"));
    RewardLook{"common_icon_small_ad_bonus_box.png"}.show(m_attachIcon);
    m_attachString->setString(STR::get("RANDOM_BOX"));
    // With the view time 100 seconds ahead of the server's clock, the row shows a limit of 100
    // seconds in red. Once that time is reached, getTimeToString() gives the text for unknown.
    const std::int64_t left =
        ADRewardMgr::instance()->getADRewardViewTime(AD_REWARD_MAIL) - EnvMgr::instance()->serverNow();
    m_time->setString(MailMgr::getTimeToString(left));
    m_time->setTextColor(MailMgr::getTimeToColor(left));
}

void MailCell::onTake()
{
    const MailInfo* mail = MailMgr::instance()->getMailInfoById(m_mailId);
    if (!mail || mail->isTaken)
        return logAssert("flow error!");
    // An object tapped at level 7 brings the notice for level 8; from level 8 on the letter opens.
    if (const int level = levelToOpen(mail->attach); InventoryMgr::instance()->getLevel() < level)
        MailDetailUI::showLocked(level);
    else
        Stage::g_stage->presentOnTop(MailDetailUI::createFromUIFile(mail));
}

void MailCell::onADReward()
{
    MailUI* screen = Stage::g_stage->shown<MailUI>();
    // The state may have changed since the row was drawn, so it is read again. If the offer is
    // gone, the list is redrawn and no advert starts.
    if (!(advertState() & AD_STATE_AVAILABLE))
        return screen->refresh();
    Stage::g_stage->holdPacketLoading();
    ADRewardMgr::instance()->showADReward(screen, AD_REWARD_MAIL);
}

// --- The screen --------------------------------------------------------------------------------------------

void MailUI::onUILoaded()
{
    MailListUI::onUILoaded();
    m_rows = make<ItemList<MailCell>>(m_tableLayer, ListLayout{.item = "mail_cell"});
}

bool MailUI::close()
{
    // Nothing is cleared before the close has succeeded, since a screen that stays open still
    // shows the taken rows.
    if (!MailListUI::close())
        return false;
    MailMgr::instance()->removeTakenMails();
    ADRewardMgr::instance()->refreshStates(AD_REWARD_MAIL);
    // Who takes all at once gets no star that would announce his new level.
    Stage* stage = Stage::g_stage;
    // The stage runs this and only the stage is captured, so it does not depend on the screen that
    // is closing.
    stage->run(call([stage] { stage->refreshLevelByExp(); }));
    return true;
}

void MailUI::refreshPortraits()
{
    refreshExisting();
}

void MailUI::requestMails()
{
    Comm::instance()->mailGet();
}

ItemListBase& MailUI::showRows()
{
    // An empty id stands for the advert's row. With an offer and three mails, one of them run out,
    // there are three rows: the advert at index 0, then the two other mails.
    std::vector<std::optional<std::int64_t>> mailIds;
    if (advertState() & (AD_STATE_AVAILABLE | AD_STATE_WATCHED))
        mailIds.emplace_back();
    for (const MailInfo& mail : MailMgr::instance()->mailInfos())
        if (!MailMgr::isMailDateExpired(&mail))
            mailIds.emplace_back(mail.mailId);
    // The ids are captured by value, so the callback stays valid if a row is filled after this
    // method has returned.
    m_rows->show(mailIds.size(), [mailIds](MailCell& row, int index) {
        if (const auto& id = mailIds[static_cast<std::size_t>(index)])
            row.setInfo(MailMgr::instance()->getMailInfoById(*id));
        else
            row.topmostCell();
    });
    return *m_rows;
}

bool MailUI::canTakeAll() const
{
    return MailMgr::instance()->canTakeAttachAll();
}

bool MailUI::takeAttachAll()
{
    const bool isTaken = MailMgr::instance()->takeAttachAll();
    // The take credits at once, so the HUD and the mark are brought up to date without waiting for
    // the server's reply.
    Stage::g_stage->refreshHUD(true);
    refreshMailMark();
    return isTaken;
}

void MailUI::onAdMobResult(eAdMobResultType result, std::int64_t)
{
    // Whatever the result, the loading held since onADReward() ends here. Without a reward the
    // list is simply redrawn from its top.
    Stage::g_stage->hidePacketLoading();
    refreshMailMark();
    if (result != ADMOB_REWARDED)
        return refresh();
    Stage::g_stage->showPacketLoading(); // now it is the server that is waited for
    refreshExisting();
}

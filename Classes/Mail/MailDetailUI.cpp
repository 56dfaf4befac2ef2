/*
 * Shows a copied mail as a letter and carries out the taking of its attachment. refresh picks the
 * text and picture, with a substitute where a resident reward is of no more use; onTake checks the
 * player's unlocks, then asks MailMgr for the attachment. A resident ticket is then spent at once
 * and a resident is waited for, while other rewards need nothing more here. The letter closes
 * whether or not MailMgr hands the reward over, but stays open when it is still locked.
 */
#include "Mail/MailDetailUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Farm/Stage.h"
#include "Gacha/GachaDetailUI.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailMgr.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/Level.h"
#include "Residents/ResidentDetailUI.h"
#include "Residents/ResidentMgr.h"

namespace {

constexpr int kLevelUpMail = 3;
constexpr float kHouseResidentScale = 1.2f;

const GachaInfo* residentGacha()
{
    return DataMgr::instance()->getGachaInfo("resident");
}

} // namespace

// A null mail and a layout that fails to load end alike, with a log entry and a null result that
// the caller has to expect.
Ref<MailDetailUI> MailDetailUI::createFromUIFile(const MailInfo* mail)
{
    auto letter = mail ? readUI<MailDetailUI>("mail_letter") : nullptr;
    if (!letter)
        return logAssert("MailDetailUI loading failed."), nullptr;
    letter->m_mail = *mail;
    return letter;
}

void MailDetailUI::showLocked(int level)
{
    Stage::g_stage->showMessage(fillText(STR::get("RESIDENT_S_BONUS_LOCKED"), {level}), 0, 0);
}

bool MailDetailUI::open()
{
    // When the base class does not open, no animation is started and the refusal is passed on.
    if (!MailLetter::open())
        return false;
    player()->run(m_mail.attach.type == "PICKUP_TICKET" ? "open_pikup_ticket" : "open");
    return true;
}

void MailDetailUI::refresh()
{
    const Reward& attach = m_mail.attach;
    const Reward& instead = DataMgr::jsonFactors().residentReplaceReward;
    std::string text = m_mail.body();
    // Only the look is exchanged below; m_mail.attach keeps the original reward. A ticket for a
    // draw that is no longer enabled appears as gems, in the amount of the replacement reward.
    RewardLook look = RewardLook::of(attach);
    if (MailMgr::isResidentTicket(attach) && residentGacha() && !residentGacha()->isEnableGacha()) {
        text = STR::getDescription("GACHA_COMPLETE");
        look = {"gem_icon.png", STR::get("GEM"), instead.value};
    } else if (attach.type == "RESIDENT" &&
               ResidentMgr::instance()->isMaxLevel(static_cast<int>(attach.id))) {
        // The replacement for a resident at the top level need not be gems; anything else is shown
        // by its value, without an icon.
        text = STR::get("MAIL_RESIDENT_LEVEL_MAX");
        look = {instead.id == CURRENCY_GEM ? "gem_icon.png" : "", "", instead.value};
    }
    showMail(m_mail, m_mail.senderNickname, text, look);
    m_attachIcon->setScale(attach.type == "HOUSE_RESIDENT" ? kHouseResidentScale : 1);
    m_takeCaption->setString(
        STR::get(m_mail.msgId == MailMgr::kDiaTicketMail ? "DIA_TICKET_EXCHANGE" : "OK"));
}

bool MailDetailUI::expectUnlocked() const
{
    const Reward& attach = m_mail.attach;
    // Rewards for the house need the house itself, whatever the player's level, and have a message
    // of their own.
    if ((attach.type == "HOUSE_OBJECT" || attach.type == "HOUSE_RESIDENT") &&
        !EnvMgr::instance()->myHouseEnabled)
        return Stage::g_stage->showMessage(STR::get("BONUS_LOCKED_ROOM"), 0, 0), false;
    const int level = InventoryMgr::instance()->getLevel();
    const int needed = MailMgr::getUnlockLevel(attach);
    // An item is judged by isUnlockedItem, other rewards by the level alone: with 8 needed, level
    // 7 is refused and level 8 passes. In both cases the message names the level from
    // getUnlockLevel.
    const bool isUnlocked = attach.type == "ITEM"
                                ? DataMgr::instance()->isUnlockedItem(static_cast<int>(attach.id), level)
                                : level >= needed;
    if (!isUnlocked)
        showLocked(needed);
    return isUnlocked;
}

void MailDetailUI::onTake(Point from)
{
    if (m_mail.isTaken)
        return logAssert("Uh? flow error!");
    if (!expectUnlocked())
        return;
    // It may have run out, or gone with a new list, while the letter was open.
    MailMgr* box = MailMgr::instance();
    // isTaken becomes true only when the mail is still in the box and takeAttach succeeds. The
    // lookup stands first, so takeAttach is not called for a mail that has gone.
    m_mail.isTaken = box->getMailInfoById(m_mail.mailId) && box->takeAttach(m_mail.mailId, from);
    Stage* stage = Stage::g_stage;
    stage->refreshMailUI(false);
    if (Level* panel = stage->levelPanel())
        panel->showMailNewMark(true);

    if (!m_mail.isTaken)
        stage->showMessage(STR::get("MAIL_EXPIRED"), 0, 0);
    else if (MailMgr::isResidentTicket(m_mail.attach))
        spendResidentTicket();
    else if (m_mail.attach.type == "RESIDENT")
        awaitResident();
    close();
}

/// He comes with the reply, as the server knew him: until then, nobody asks him for his reward.
void MailDetailUI::awaitResident()
{
    ResidentDetailUI::setNeedOneBtn(true);
    Stage::g_stage->showPacketLoading();
}

// Records one ticket as spent, asks for a draw and puts the rest into the currency: a mail with 3
// tickets adds 2, a mail with 1 adds none. When there is no gacha data, no draw is requested and
// all 3 are added.
void MailDetailUI::spendResidentTicket() const
{
    constexpr auto kTag = PlumvexCaller::TAG_GACHA_RESIDENT_TICKET;
    const int level = InventoryMgr::instance()->getLevel();
    // The level-up mail is logged by the player's level, other mails by their own data.
    if (m_mail.msgId == kLevelUpMail)
        PlumvexCaller::MONEY_G_LEVEL_UP_REWARD_LevelUpReward(level, kTag, std::to_string(level), "", 0, 0, 1,
                                                             1);
    else
        PlumvexCaller::sendMailLog(m_mail, kTag, 0, 1);
    StatisticsMgr::instance()->setMoneyVariation(CURRENCY_GACHA_RESIDENT_TICKET, -1, 0);

    const GachaInfo* gacha = residentGacha();
    if (gacha)
        Comm::instance()->gachaPick({gacha->gachaId});
    // The server keeps those that are not spent.
    if (const int left = m_mail.attach.value - (gacha ? 1 : 0); left > 0)
        InventoryMgr::instance()->addCurrency(CURRENCY_GACHA_RESIDENT_TICKET, left);
    ResidentDetailUI::setNeedOneBtn(true);
}

void MailDetailUI::onGachaList()
{
    // The attachment's id is looked up as the ticket's id. An unknown ticket, or one with an empty
    // list, is only logged, so no empty screen opens.
    const auto* ticket = DataMgr::instance()->getGachaTickectListInfo(static_cast<int>(m_mail.attach.id));
    if (!ticket || ticket->probList.empty())
        return logAssert("GachaTicketList output list is empty");
    GachaDetailUI::present(*ticket);
}

/*
 * Decides which mails have run out or will soon, and which attachments the player may take, then
 * carries out the take. Both public takes, of one mail and of all, pass through the private
 * takeAttach(), which credits the attachment, marks the mail taken and logs it; only afterwards do
 * they send the request to the server. A take ends with readIfAllTaken(), which marks the box as
 * read when nothing is left to be had.
 */
#include "Mail/MailMgr.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Modes/StageInterface.h"
#include "Platform/StatisticsMgr.h"
#include "Residents/ResidentDetailUI.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/TimeUtil.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Durations.h"
#include "engine/Label.h"

#include <algorithm>
#include <limits>

namespace {

constexpr std::int64_t kSoonSeconds = 4 * kDay;
constexpr int kLevelForExteriors = 31;
constexpr Color kUsualColor{89, 38, 21, 255};
constexpr Color kSoonColor{255, 0, 0, 255};

/// The server's reply brings these, each with a show of its own.
const std::set<std::string> kTakenSingly{"RESIDENT", "GACHA_MAIL", "HOUSE_OBJECT", "HOUSE_RESIDENT",
                                         "PICKUP_TICKET"};

/// The farm has no counter for it: the flight tells where it is now.
bool isHouseMoney(const Reward& attach)
{
    return attach.type == "CURRENCY" && (attach.id == CURRENCY_LEAF || attach.id == CURRENCY_ROOM_COIN);
}

// The level is read anew on each call. At level 20 a plain object passes the test of 8 but a house
// exterior fails the one of 31; an id with no object kind is held to 8. Objects that pass must
// still reach their own unlock level, while for an item isUnlockedItem() alone decides.
bool isLeftByTakeAll(const Reward& attach)
{
    if (attach.type == "GACHA_MAIL")
        logAssert("GACHA_MAIL deprecated.");
    if (kTakenSingly.contains(attach.type) || MailMgr::isResidentTicket(attach))
        return true;
    const int level = InventoryMgr::instance()->getLevel();
    const int id = static_cast<int>(attach.id);
    if (attach.type == "ITEM")
        return !DataMgr::instance()->isUnlockedItem(id, level);
    if (attach.type == "OBJECT") {
        const Object* kind = DataMgr::instance()->getObject(id);
        if (level < (kind && kind->type == "HOUSE_EXTERIOR" ? kLevelForExteriors : MailMgr::kLevelForObjects))
            return true;
    }
    return level < MailMgr::getUnlockLevel(attach);
}

/// He himself comes with the server's reply; only one who has nothing left to learn is paid out.
Reward worthNow(const Reward& attach)
{
    if (attach.type != "RESIDENT" || !ResidentMgr::instance()->isMaxLevel(static_cast<int>(attach.id)))
        return attach;
    // Gems are the only replacement accepted. With another one set, the attachment keeps its
    // RESIDENT type and so is not credited by award().
    const Reward& instead = DataMgr::jsonFactors().residentReplaceReward;
    if (instead.id == CURRENCY_GEM)
        return instead;
    logAssert("Resident replace currency is not GEM");
    return attach;
}

// Logs the attachment as the mail names it, not what worthNow() made of it. House share data has
// its own kind of target and so its own log call; resident tickets are left out. When no tag can
// be made, nothing is sent.
void report(const MailInfo& mail)
{
    PlumvexCaller::MONEY_TAG tag{};
    int target = 0, paid = 0, free = 0;
    if (mail.attach.type == "HOUSE_SHARE_DATA") {
        if (StatisticsMgr::plumvex_MakeTagAndValue(mail.attach, target, paid, free, 0))
            PlumvexCaller::sendShareDataMailLog(mail, target, paid, free);
    } else if (!MailMgr::isResidentTicket(mail.attach) &&
               StatisticsMgr::plumvex_MakeTagAndValue(mail.attach, tag, paid, free, 0)) {
        PlumvexCaller::sendMailLog(mail, tag, paid, free);
    }
}

} // namespace

// --- Running out -------------------------------------------------------------------------------------------

bool MailMgr::isMailDateExpired(const MailInfo* mail)
{
    // Null counts as run out, so the result of a lookup can be passed in unchecked.
    return !mail || mail->hasRunOut();
}

bool MailMgr::isLimitedMail(const MailInfo* mail)
{
    if (!mail)
        return logAssert("UnKonwn mail info."), false;
    // Three days left counts as soon, exactly four does not. A negative remainder counts only
    // where no positive end time is set, because a mail whose end has passed is no longer about to
    // run out.
    const std::int64_t remaining = mail->remainingTime();
    return mail->isDeletable && remaining < kSoonSeconds && (remaining >= 0 || mail->endTime <= 0);
}

bool MailMgr::isDeleteSoon() const
{
    return std::ranges::any_of(m_mailInfos,
                               [](const MailInfo& mail) { return !mail.isTaken && isLimitedMail(&mail); });
}

void MailMgr::getDay(const MailInfo* mail, Label* label)
{
    if (!mail)
        return logAssert("UnKonwn mail info.");
    const std::int64_t remaining = mail->remainingTime();
    label->setString(mail->isDeletable ? getTimeToString(remaining) : STR::get("LEFT_TIME_STYLE_LIMITLESS"));
    label->setTextColor(mail->isDeletable ? getTimeToColor(remaining) : kUsualColor);
}

std::string MailMgr::getTimeToString(std::int64_t seconds)
{
    // The cap below keeps a large 64-bit value from wrapping when it becomes an int: 3,000,000,000
    // seconds is passed on as 2,147,483,647.
    if (seconds <= 0)
        return STR::get("UNKNOWN");
    return TimeUtil::toLimitString(
        static_cast<int>(std::min<std::int64_t>(seconds, std::numeric_limits<int>::max())));
}

Color MailMgr::getTimeToColor(std::int64_t seconds)
{
    return seconds < kSoonSeconds ? kSoonColor : kUsualColor;
}

// --- Taking ------------------------------------------------------------------------------------------------

bool MailMgr::isResidentTicket(const Reward& attach)
{
    return attach.type == "CURRENCY" && attach.id == CURRENCY_GACHA_RESIDENT_TICKET;
}

int MailMgr::getUnlockLevel(const Reward& attach)
{
    const DataMgr* data = DataMgr::instance();
    const int id = static_cast<int>(attach.id);
    if (attach.type == "ITEM")
        return data->getItemUnlockLevel(id);
    if (attach.type == "OBJECT")
        return data->getObjectUnlockLevel(id);
    if (attach.type == "CURRENCY")
        return data->getCurrencyUnlockLevel(static_cast<CURRENCY_TYPE>(id));
    // A resident has no level of his own here; that of the resident ticket applies.
    if (attach.type == "RESIDENT")
        return data->getCurrencyUnlockLevel(CURRENCY_GACHA_RESIDENT_TICKET);
    if (attach.type == "HOUSE_SHARE_DATA" && !EnvMgr::instance()->myHouseEnabled)
        return data->getHouseShareDataUnlockLevel(HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET);
    // Callers test whether the player's level is below the result, so 0 means no lock. House share
    // data ends here too once the house is enabled.
    return 0;
}

bool MailMgr::takeAttach(std::int64_t mailId, Point from)
{
    MailInfo* mail = getMailInfoById(mailId);
    if (!mail)
        return logAssert("mail id not found."), false;
    if (mail->isTaken || isMailDateExpired(mail))
        return false;
    // Credit and mark come before the request, so a second tap finds isTaken set and stops above.
    takeAttach(*mail, from);

    // The mail still names its original type, so a RESIDENT paid out in gems goes by the ordinary
    // request at the end.
    const std::string& type = mail->attach.type;
    Comm* comm = Comm::instance();
    if (type == "HOUSE_OBJECT" || type == "HOUSE_RESIDENT") {
        comm->mailTakeAttachHouse(mailId);
    } else if (type == "PICKUP_TICKET") {
        // Kept before the pick is requested, so that onTicketRefused() can find the mail and clear
        // its mark.
        m_pickedTicketMail = mailId;
        if (StageInterface* stage = StageInterface::m_instance)
            stage->showPacketLoading();
        comm->pickupGachaPick(mailId);
        ResidentDetailUI::setNeedOneBtn(true);
    } else if (type == "GACHA_MAIL") {
        logAssert("GACHA_MAIL deprecated.");
    } else {
        comm->mailTakeAttach(mailId);
    }
    readIfAllTaken();
    return true;
}

void MailMgr::takeAttach(MailInfo& mail, std::optional<Point> from)
{
    // Works on a copy: worthNow() may swap a resident for gems, which then pass the test below and
    // are credited, while the mail itself keeps its type. Resident tickets and the types taken
    // singly are only marked and logged here.
    const Reward attach = worthNow(mail.attach);
    if (!kTakenSingly.contains(attach.type) && !isResidentTicket(attach))
        award(attach, {.from = from, .limit = payment::Limit::Rises});
    if (attach.type == "CURRENCY" && attach.id == CURRENCY_TRAIN_COUPON)
        TutorialMgr::playCutscene("TRAIN_BOX_TICKET", "tutorial/tutorial_train_box_ticket_%s.json");
    mail.isTaken = true;
    report(mail);
}

void MailMgr::onTicketRefused()
{
    // The exchange forgets the id, so a repeated refusal does not reopen the same mail. A mail
    // that has left the box meanwhile is passed over.
    if (MailInfo* mail = getMailInfoById(std::exchange(m_pickedTicketMail, 0)))
        mail->isTaken = false;
}

bool MailMgr::canTakeAttachAll() const
{
    // These are the same three tests as in takeAttachAll(). Change them together, or the button
    // would offer what the take then skips.
    return std::ranges::any_of(m_mailInfos, [](const MailInfo& mail) {
        return !mail.isTaken && !isMailDateExpired(&mail) && !isLeftByTakeAll(mail.attach);
    });
}

bool MailMgr::takeAttachAll()
{
    std::vector<std::int64_t> taken;
    for (MailInfo& mail : m_mailInfos) {
        if (mail.isTaken || isMailDateExpired(&mail) || isLeftByTakeAll(mail.attach))
            continue;
        // House money flies from the default point; everything else is credited without a starting
        // point.
        takeAttach(mail, isHouseMoney(mail.attach) ? std::optional(Point()) : std::nullopt);
        taken.push_back(mail.mailId);
    }
    // One request covers all the ids, sent once the loop has credited and marked them. If it
    // answers false, the read time stays as it was.
    if (!Comm::instance()->mailTakeAttachAll(taken))
        return false;
    readIfAllTaken();
    return true;
}

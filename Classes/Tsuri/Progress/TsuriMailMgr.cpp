/*
 * Decides which letters can be taken, credits them and keeps the HUD's mark up to date. Both ways
 * of taking go through the private takeAttach(), then tell the server, play the sound, wait for
 * rods and end in afterTake(). Taking a single letter checks neither level, gacha nor room, so its
 * caller has to ask expectTakeable() first. takeAttachAll() picks its letters through
 * takeableAtOnce() instead, which refuses without a message.
 */
#include "Tsuri/Progress/TsuriMailMgr.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/GachaInfo.h"
#include "Gacha/GachaStrip.h"
#include "Inventory/award.h"
#include "Modes/StageInterface.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Shops/tsuriGachas.h"

#include <algorithm>

namespace {

constexpr const char* kRod = "TSURI_ROD";
constexpr const char* kGearSound = "silo_in_1.mp3";

bool isTicket(const Reward& attach)
{
    return attach.type == "CURRENCY" &&
           (attach.id == CURRENCY_RIVER_GACHA_TICKET || attach.id == CURRENCY_SEA_GACHA_TICKET);
}

bool isGear(const Reward& attach)
{
    return attach.type.starts_with("TSURI_");
}

/// 0 for what any level may have.
int levelToTake(const Reward& attach)
{
    // Only currencies can be locked. One that unlocks at level 12 gives 12 to a player at level
    // 10, and 0 once he is at 12.
    const int level =
        attach.type == "CURRENCY"
            ? TsuriMgr::instance()->getCurrencyUnlockLevel(static_cast<CURRENCY_TYPE>(attach.id))
            : 0;
    return level > TsuriInventoryMgr::instance()->getLevel() ? level : 0;
}

void report(const MailInfo& mail)
{
    PlumvexCaller::MONEY_TAG tag{};
    int paid = 0, free = 0;
    if (StatisticsMgr::plumvex_MakeTagAndValue(mail.attach, tag, paid, free, 0))
        PlumvexCaller::sendTsuriMailLog(mail, tag, paid, free);
}

/// The rods come with the reply, and nobody spends the room for them until then.
void awaitRods()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
}

} // namespace

// --- What is new -------------------------------------------------------------------------------------------

void TsuriMailMgr::setMailInfo(const Json::Value& status, bool ask)
{
    readTimes(status);
    // If the times already tell of a new mail, showNews() can set the mark without the list. Only
    // when they do not is the list needed, to count what is left in it.
    if (ask && m_mailInfos.empty() && getMailReadTime() >= getMailReceiveTime())
        Comm::instance()->tsuriMailGet(); // its reply sets the mark
    showNews();
}

void TsuriMailMgr::sortTsuriMailInfos()
{
    std::ranges::sort(m_mailInfos, std::ranges::greater(),
                      [](const MailInfo& mail) { return std::pair(mail.sendTime, mail.mailId); });
}

void TsuriMailMgr::showNews() const
{
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showMailNew(getMailReadTime() < getMailReceiveTime() || getMailViewCount() > 0);
}

// --- Taking ------------------------------------------------------------------------------------------------

bool TsuriMailMgr::expectTakeable(const Reward& attach)
{
    // The level is asked first, so a ticket that is locked tells of the level and not of its
    // gacha.
    if (const int level = levelToTake(attach); level > 0) {
        MsgBox::show(fillText(STR::get("BONUS_LOCKED_TSURI"), {level}));
        return false;
    }
    if (isTicket(attach)) {
        const GachaInfo* gacha = tsuriGachas::ofTicket(static_cast<int>(attach.id));
        // A ticket needs room for what its gacha gives, because the draw follows as soon as it is
        // taken.
        if (gacha && tsuriGachas::offerOf(*gacha).state == GachaOffer::Open)
            return tsuriGachas::expectRoomForPrize(*gacha);
        GachaStrip::tellIsOver();
        return false;
    }
    if (attach.type != kRod || TsuriInventoryMgr::instance()->hasRoomForRod())
        return true;
    MsgBox::show(STR::get("TSURI_ROD_FULL"));
    return false;
}

bool TsuriMailMgr::takeAttach(std::int64_t mailId, Point from)
{
    MailInfo* mail = getMailInfoById(mailId);
    if (!mail)
        return logAssert("mail id not found."), false;
    // A letter that is taken stays in the list for a while; without this check a second tap would
    // credit it twice.
    if (mail->isTaken)
        return false;
    if (mail->attach.type == "GACHA_MAIL")
        return logAssert("GACHA_MAIL deprecated."), false;
    takeAttach(*mail, from);
    Comm::instance()->tsuriMailTakeAttach(mailId);
    if (isGear(mail->attach))
        SoundMgr::instance()->playEff(kGearSound);
    if (mail->attach.type == kRod)
        awaitRods();
    afterTake();
    return true;
}

// Setting isTaken belongs with the award: it is what keeps both ways of taking from crediting the
// letter again.
void TsuriMailMgr::takeAttach(MailInfo& mail, std::optional<Point> from)
{
    award(mail.attach, {.from = from});
    mail.isTaken = true;
    report(mail);
}

std::vector<std::size_t> TsuriMailMgr::takeableAtOnce() const
{
    std::vector<std::size_t> places;
    int rods = 0;
    for (std::size_t place = 0; place < m_mailInfos.size(); ++place) {
        const Reward& attach = m_mailInfos[place].attach;
        if (m_mailInfos[place].isTaken || isTicket(attach) || attach.type == "GACHA_MAIL" ||
            levelToTake(attach) > 0)
            continue;
        // The count goes up with each rod that got this far, so every rod is measured together
        // with those before it. With room for two, the calls ask for 1, 2 and 3, and the third rod
        // stays in the box.
        if (attach.type == kRod && !TsuriInventoryMgr::instance()->hasRoomForRod(++rods))
            continue;
        places.push_back(place);
    }
    return places;
}

bool TsuriMailMgr::canTakeAttachAll() const
{
    return !takeableAtOnce().empty();
}

bool TsuriMailMgr::takeAttachAll()
{
    std::vector<std::int64_t> taken;
    bool hasGear = false, hasRods = false;
    for (const std::size_t place : takeableAtOnce()) {
        MailInfo& mail = m_mailInfos[place];
        takeAttach(mail, {});
        // The ids are gathered while crediting, so that one request names the whole batch.
        taken.push_back(mail.mailId);
        hasGear |= isGear(mail.attach);
        hasRods |= mail.attach.type == kRod;
    }
    if (!Comm::instance()->tsuriMailTakeAttachAll(taken))
        return false;
    if (hasGear)
        SoundMgr::instance()->playEff(kGearSound);
    if (hasRods)
        awaitRods();
    afterTake();
    return true;
}

void TsuriMailMgr::afterTake()
{
    // The mark is worked out anew only when readIfAllTaken() returns true; otherwise it stays as
    // it is.
    if (readIfAllTaken())
        showNews();
}

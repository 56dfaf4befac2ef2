// What the analytics are told of money that came by mail. Only its text tells why a mail was sent.
#include "Inventory/InventoryMgr.h"
#include "Mail/MailInfo.h"
#include "Platform/PlumvexCaller.h"

#include <algorithm>
#include <vector>

namespace {

using Caller = PlumvexCaller;

constexpr int kLevelUpMail = 3;
constexpr int kCastSuccessMail = 49;
// The same ids as in the first ranking row of kFarmReasons. Both lists must change together, or a
// mail added there keeps its empty detail.
constexpr int kRankingMails[] = {29, 31, 32};

// One row of a table: the mails it covers and what is sent for them. The last three members have
// defaults, so a row may stop after send.
struct Reason
{
    std::vector<int> msgIds;
    Caller::MoneyReason send;
    std::string detail = {};
    std::string str2 = {};
    bool tellsFreeAsPaid = false;
};

// Event rewards tell their name twice, as detail and as str2.
Reason event(std::vector<int> msgIds, const char* name)
{
    return {std::move(msgIds), Caller::MONEY_G_EVENT_REWARD_EventReward, name, name};
}

// A mail whose id is in no row is not reported by sendMailLog. An empty detail may still be filled
// in there, such as the level for kLevelUpMail.
const Reason kFarmReasons[] = {
    {{1}, Caller::MONEY_G_OPERATOR_REWARD_OperatorReward, "operate"},
    {{2}, Caller::MONEY_G_OPERATOR_REWARD_OperatorReward, "update"},
    {{kLevelUpMail}, Caller::MONEY_G_LEVEL_UP_REWARD_LevelUpReward},
    {{4}, Caller::MONEY_G_REVIER_REWARD_ReviewReward, "review"},
    {{5}, Caller::MONEY_G_EVENT_REWARD_EventReward, "deliver", "truck event"},
    {{6}, Caller::MONEY_G_ATTENDANCE_REWARD_AttendanceReward, "Attendance"},
    {{7, 8}, Caller::MONEY_G_GACHA_REWARD_GachaReward},
    {{9}, Caller::MONEY_G_SOCIAL_REWARD_SocialReward, "invite"},
    {{10, 11, 12, 13, 14, 15}, Caller::MONEY_G_SOCIAL_REWARD_SocialReward, "help"},
    {{17}, Caller::MONEY_G_GACHA_REWARD_GachaReward, "17", "season gacha event"},
    {{29, 31, 32}, Caller::MONEY_G_RANKING_REWARD_RankingReward, "", "ranking event", true},
    {{30}, Caller::MONEY_G_ACCUMULATION_REWARD_AccumulationReward, "", "ranking event", true},
    {{35, 36}, Caller::MONEY_G_ACCUMULATION_REWARD_AccumulationReward, "", "contribution event", true},
    {{47}, Caller::MONEY_G_RANKING_REWARD_RankingReward, "", "contribution event", true},
    {{64}, Caller::MONEY_G_STEPUP_GACHA_REWARD_StepUpGachaReward, "CURRENCY", "stepup gacha event", true},
    event({18}, "Pre-registration Event"),
    event({19, 57}, "Train Event"),
    event({22}, "Quiz Event"),
    event({23}, "New Gacha Event"),
    event({25}, "Welcome Package Event"),
    event({26}, "Special Package Event"),
    event({28}, "Tobbin Gacha Event"),
    event({44}, "Zuno Store Event"),
    event({45}, "Friend with Event"),
    event({52}, "Exchange Coupon Event"),
    event({53}, "Comeback Event"),
    event({56}, "Twitter Event"),
    event({60, 61, 62}, "Bingo Event"),
    event({63}, "Autumn Festival Event"),
    event({66, 67}, "Puzzle Event"),
    event({69, 70}, "Battle Event"),
    event({72}, "Welcome Event"),
    event({73}, "Dia Ticket Package Event"),
};

// Here a missing id does not mean silence: sendTsuriMailLog falls back to a general reason.
const Reason kFishingReasons[] = {
    {{39}, Caller::MONEY_G_TSURI_ACHIEVEMENT_REWARD_TsuriAchievementReward, "TsuriAchievement"},
    {{40}, Caller::MONEY_G_TSURI_SPOTQUEST_REWARD_TsuriSpotQuestReward, "TsuriSpotQuest"},
    {{41}, Caller::MONEY_G_TSURI_DAILYMISSION_REWARD_TsuriDailyMissionReward, "TsuriDailyMissionReward"},
    {{42}, Caller::MONEY_G_TSURI_LEVELUP_REWARD_TsuriLevelUpReward, "TsuriLevelup"},
    {{43},
     Caller::MONEY_G_TSURI_SPOT_COLLECTION_COMPLETE_REWARD_TsuriSpotCompleteReward,
     "TsuriSpotComplete"},
    {{kCastSuccessMail},
     Caller::MONEY_G_TSURI_CAST_SUCCESS_REWARD_TsuriCastSuccessReward,
     "TsuriCastSuccessReward"},
};

// Takes the table by reference because the tables differ in length, and a bare pointer would lose
// it. The first row holding the id wins, and the result points into the table or is null.
const Reason* reasonFor(const auto& reasons, int msgId)
{
    for (const Reason& reason : reasons)
        if (std::ranges::count(reason.msgIds, msgId) > 0)
            return &reason;
    return nullptr;
}

int level()
{
    return InventoryMgr::instance()->getLevel();
}

} // namespace

void PlumvexCaller::sendMailLog(const MailInfo& mail, MONEY_TAG tag, int paidAfter, int freeAfter)
{
    const Reason* reason = reasonFor(kFarmReasons, mail.msgId);
    if (!reason)
        return;
    // A copy, since the table is const and two kinds of mail put their own detail in its place.
    // Mail 29 with the first parameter "5" sends "5"; without parameters it keeps the row's empty
    // text.
    std::string detail = reason->detail;
    if (mail.msgId == kLevelUpMail)
        detail = std::to_string(level());
    else if (std::ranges::count(kRankingMails, mail.msgId) > 0 && !mail.msgParams.empty())
        detail = mail.msgParams.front();
    // Mail money counts as a free change, so the paid change is 0. With 40 paid and 120 free
    // afterwards, mail 1 tells 40 and 120, while mail 29 tells 120 for both because of
    // tellsFreeAsPaid.
    reason->send(level(), tag, detail, reason->str2, 0, reason->tellsFreeAsPaid ? freeAfter : paidAfter,
                 mail.attach.value, freeAfter);
}

void PlumvexCaller::sendShareDataMailLog(const MailInfo& mail, int target, int paidAfter, int freeAfter)
{
    SHAREDATA_G_GAME_PLAY_GamePlay(level(), target, std::to_string(mail.msgId), "", 0, paidAfter,
                                   mail.attach.value, freeAfter);
}

void PlumvexCaller::sendTsuriMailLog(const MailInfo& mail, MONEY_TAG tag, int paidAfter, int freeAfter)
{
    // Built before the lookup and in the function's own scope, since reason may point at it until
    // the send below.
    const Reason other{
        {}, MONEY_G_TSURI_GAMEPLAY_TsuriGamePlay, "MailReward - " + std::to_string(mail.msgId)};
    const Reason* reason = reasonFor(kFishingReasons, mail.msgId);
    // The cast success mail keeps its own reason only for fish balls. Mail 49 with other money is
    // sent as "MailReward - 49".
    if (!reason || (mail.msgId == kCastSuccessMail && tag != TAG_FISH_BALL))
        reason = &other;
    reason->send(level(), tag, reason->detail, "", 0, paidAfter, mail.attach.value, freeAfter);
}

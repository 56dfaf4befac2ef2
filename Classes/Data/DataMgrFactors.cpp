/*
 * Copies the server's tuning numbers into DataMgr and turns currency amounts into gem prices.
 * Plain numbers go through a table that pairs a JSON name with an int member of Factors; those
 * with a minimum, a fallback or another owner are handled one by one after it. Structured values,
 * such as rewards and id lists, go to m_jsonFactors. Reading those also refills the ids of new
 * shop objects, from which the marks saved on disk are then taken out, so the refill must come
 * before the check. gemsFor gets its rate from the same Factors object and so answers by the
 * numbers read last.
 */
#include "Data/DataMgr.h"

#include "Data/CurrencyInfo.h"
#include "Data/seenMarks.h"
#include "Social/SocialMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr int kShortestUserInfoRefresh = 60;
constexpr const char* kNewMarkFile = "new_marked_list";

// The member pointer names a field without naming an object, so the table can be constexpr while
// setFactors applies it to m_factors. It accepts int members only; a factor of another type needs
// its own line in setFactors.
struct FactorField
{
    const char* name;
    int Factors::*field;
};

// A new int factor needs a member in Factors and a row here, and setFactors then reads it without
// further change. A factor that must keep its old value when the server leaves it out does not
// belong here, because the loop assigns every row on each load.
constexpr FactorField kFactors[] = {
    {"USER_MAX_LEVEL", &Factors::userMaxLevel},
    {"USER_MAX_CURRENCY", &Factors::userMaxCurrency},
    {"USER_MAX_SHARE_DATA", &Factors::userMaxShareData},
    {"HOUSEING_OPEN_FLAG_KR", &Factors::houseingOpenFlagKr},
    {"TSURI_OPEN_FLAG_KR", &Factors::tsuriOpenFlagKr},
    {"AD_RECEIVE", &Factors::adReceive},
    {"HOME_DATA_USE", &Factors::homeDataUse},
    {"SHARE_DATA_USE", &Factors::shareDataUse},
    {"EXCHANGE_RATE_GEM_COIN", &Factors::exchangeRateGemCoin},
    {"EXCHANGE_RATE_GEM_YELLOW_MARBLE", &Factors::exchangeRateGemYellowMarble},
    {"EXCHANGE_RATE_GEM_BLUE_MARBLE", &Factors::exchangeRateGemBlueMarble},
    {"EXCHANGE_RATE_GEM_RED_MARBLE", &Factors::exchangeRateGemRedMarble},
    {"EXCHANGE_RATE_GEM_RAINBOW_MARBLE", &Factors::exchangeRateGemRainbowMarble},
    {"EXCHANGE_RATE_GEM_FRIENDSHIP_POINT", &Factors::exchangeRateGemFriendshipPoint},
    {"EXCHANGE_RATE_GEM_GACHA_RESIDENT_TICKET", &Factors::exchangeRateGemGachaResidentTicket},
    {"EXCHANGE_RATE_GEM_DAILY_MISSION_POINT", &Factors::exchangeRateGemDailyMissionPoint},
    {"EXCHANGE_RATE_GEM_LEAF", &Factors::exchangeRateGemLeaf},
    {"EXCHANGE_RATE_GEM_SECRET_COUPON", &Factors::exchangeRateGemSecretCoupon},
    {"EXCHANGE_RATE_GEM_GACHA_HOUSE_RESIDENT_TICKET", &Factors::exchangeRateGemGachaHouseResidentTicket},
    {"CURRENCY_BLUE_MARBLE_PROB_UNLOCK_LEVEL", &Factors::currencyBlueMarbleProbUnlockLevel},
    {"CURRENCY_COIN_PROB_UNLOCK_LEVEL", &Factors::currencyCoinProbUnlockLevel},
    {"CURRENCY_DAILY_MISSION_POINT_PROB_UNLOCK_LEVEL", &Factors::currencyDailyMissionPointProbUnlockLevel},
    {"CURRENCY_FRIENDSHIP_POINT_PROB_UNLOCK_LEVEL", &Factors::currencyFriendshipPointProbUnlockLevel},
    {"CURRENCY_GACHA_RESIDENT_TICKET_PROB_UNLOCK_LEVEL",
     &Factors::currencyGachaResidentTicketProbUnlockLevel},
    {"CURRENCY_GEM_PROB_UNLOCK_LEVEL", &Factors::currencyGemProbUnlockLevel},
    {"CURRENCY_TRAIN_COUPON_PROB_UNLOCK_LEVEL", &Factors::currencyTrainCouponProbUnlockLevel},
    {"GACHA_HOUSE_RESIDENT_TICKET_PROB_UNLOCK_LEVEL", &Factors::gachaHouseResidentTicketProbUnlockLevel},
    {"PRODUCT_EXCESS_MAX_COUNT", &Factors::productExcessMaxCount},
    {"MASTERY_RIBON_GET_UNLOCK_LEVEL", &Factors::masteryRibonGetUnlockLevel},
    {"ORDER_MAKE_RIBON_GEM", &Factors::orderMakeRibonGem},
    {"ORDER_REGENERATE_GEM", &Factors::orderRegenerateGem},
    {"ORDER_MASS_GEM_TO_REGENERATE", &Factors::orderMassGemToRegenerate},
    {"DELIVERY_UNLOCK_LEVEL", &Factors::deliveryUnlockLevel},
    {"DELIVERY_GEM", &Factors::deliveryGem},
    {"DELIVERY_PREMIUM_GEM", &Factors::deliveryPremiumGem},
    {"DELIVERY_PASS_COOL_TIME", &Factors::deliveryPassCoolTime},
    {"DELIVERY_BUY_COOL_TIME", &Factors::deliveryBuyCoolTime},
    {"DELIVERY_EMPLOY_TIME", &Factors::deliveryEmployTime},
    {"DELIVERY_EMPLOY_FREE_COUNT_MAX", &Factors::deliveryEmployFreeCountMax},
    {"RESIDENT_TRAINPLAY_KEEP_TIME", &Factors::residentTrainplayKeepTime},
    {"RESIDENT_TRAINPLAY_COOL_TIME", &Factors::residentTrainplayCoolTime},
    {"SOCIAL_VISIT_RESIDENT_REWARD_MIN", &Factors::socialVisitResidentRewardMin},
    {"SOCIAL_VISIT_RESIDENT_REWARD_MAX", &Factors::socialVisitResidentRewardMax},
    {"SOCIAL_VISIT_RESIDENT_REWARD_FRIEND_POINT", &Factors::socialVisitResidentRewardFriendPoint},
    {"SOCIAL_VISIT_RESIDENT_REWARD_MAX_FRIEND_POINT", &Factors::socialVisitResidentRewardMaxFriendPoint},
    {"SOCIAL_MAX_HELPER_COUNT", &Factors::socialMaxHelperCount},
    {"SOCIAL_MAX_FOLLOWING_COUNT", &Factors::socialMaxFollowingCount},
    {"SOCIAL_MAX_FOLLOWER_COUNT", &Factors::socialMaxFollowerCount},
    {"SOCIAL_MAX_VISITOR_COUNT", &Factors::socialMaxVisitorCount},
    {"SOCIAL_FRIEND_LIST_REFRESH_TIME", &Factors::socialFriendListRefreshTime},
    {"ROAD_SHOP_GEM_TO_EXPAND_SLOT", &Factors::roadShopGemToExpandSlot},
    {"ROAD_SHOP_GEM_TO_FLASH_AD", &Factors::roadShopGemToFlashAd},
    {"ROAD_SHOP_GEM_TO_DELETE_ITEM", &Factors::roadShopGemToDeleteItem},
    {"ROAD_SHOP_AD_LIVE_TIME", &Factors::roadShopAdLiveTime},
    {"ROAD_SHOP_AD_WAIT_TIME", &Factors::roadShopAdWaitTime},
    {"ROAD_SHOP_AD_LIST_REFRESH_TIME", &Factors::roadShopAdListRefreshTime},
    {"BILLBOARD_RESET_DEFAULT_GEM", &Factors::billboardResetDefaultGem},
    {"BILLBOARD_RESET_GEM_INCREMENT", &Factors::billboardResetGemIncrement},
    {"DAILY_MISSION_UNLOCK_LEVEL", &Factors::dailyMissionUnlockLevel},
    {"DAILY_MISSION_POINT_TO_PLAY_ROULETTE", &Factors::dailyMissionPointToPlayRoulette},
    {"TIMELINE_REWARD_GEM", &Factors::timelineRewardGem},
    {"EVENT_LOGIN_EVENT_START_LEVEL", &Factors::eventLoginEventStartLevel},
    {"EVENT_COMEBACK_LOGIN_START_LEVEL", &Factors::eventComebackLoginStartLevel},
    {"EVENT_RANKING_ORDER_MASS_ITEM_SCORE_DIVIDE", &Factors::eventRankingOrderMassItemScoreDivide},
    {"EVENT_RANKING_ORDER_MASS_ITEM_SCORE_MIN", &Factors::eventRankingOrderMassItemScoreMin},
    {"EVENT_RANKING_ORDER_MASS_SCORE_DIVIDE", &Factors::eventRankingOrderMassScoreDivide},
    {"EVENT_BINGO_REMAIN_TIME_SEC", &Factors::eventBingoRemainTimeSec},
    {"EVENT_BINGO_IN_DEADLINE_TIME_SEC", &Factors::eventBingoInDeadlineTimeSec},
    {"COUPON_CODE_MAX_LENGTH", &Factors::couponCodeMaxLength},
    {"MYSTERY_BOX_OPEN_GEM", &Factors::mysteryBoxOpenGem},
};

// The server sends a point as two numbers, so "MYSTERY_OBJECT_POSITION" is read from
// "MYSTERY_OBJECT_POSITION_X" and "MYSTERY_OBJECT_POSITION_Y".
Point position(const Json::Value& section, const std::string& name)
{
    return {static_cast<float>(json::number(section, name + "_X")),
            static_cast<float>(json::number(section, name + "_Y"))};
}

// Keeps the order and any duplicates of the list. A null list has nothing to iterate and gives an
// empty vector.
std::vector<int> integers(const Json::Value& list)
{
    std::vector<int> numbers;
    for (const Json::Value& value : list)
        numbers.push_back(json::number(value));
    return numbers;
}

} // namespace

// --- Numbers -----------------------------------------------------------------------------------------------

int Factors::gemsFor(CURRENCY_TYPE currency, int amount) const
{
    // A currency without a record, or whose record has no rate function, costs 0 gems. The caller
    // cannot tell this from an amount of 0, so a result of 0 does not prove that the exchange is
    // offered.
    const CurrencyInfo* info = CurrencyInfo::find(currency);
    return info && info->gemsPerThousand ? gemsAtRate(info->gemsPerThousand(*this), amount) : 0;
}

int Factors::gemsAtRate(int gemsPerThousand, int amount)
{
    // Adding 999 before the division rounds a part of a gem up: 250 units at 5 gems per thousand
    // make 1250, then 2249, and so 2 gems. The product is taken in 64 bits because two large ints
    // would overflow 32.
    const std::int64_t gems = (std::int64_t{amount} * gemsPerThousand + 999) / 1000;
    // The result is capped before it is narrowed. The largest int at a rate of 2000 would make
    // 4294967294 gems, which does not fit an int and would otherwise wrap to a negative price.
    return static_cast<int>(std::min<std::int64_t>(gems, std::numeric_limits<int>::max()));
}

void DataMgr::setFactors(const Json::Value& section)
{
    // This runs before the special cases below, so the bracketed visitor name, when present,
    // overrides the value read under the plain name. The isObject test there is needed because
    // isMember may not be asked of an array or a plain value.
    for (const auto& [name, field] : kFactors)
        m_factors.*field = json::number(section, name);
    // The server writes this name with a bracket that slipped in.
    if (section.isObject() && section.isMember("]SOCIAL_MAX_VISITOR_COUNT"))
        m_factors.socialMaxVisitorCount = json::number(section, "]SOCIAL_MAX_VISITOR_COUNT");
    // A value of 0 or 30 becomes 60, while 90 stays 90.
    m_factors.userInfoRefreshTime =
        std::max(json::number(section, "USER_INFO_REFRESH_TIME"), kShortestUserInfoRefresh);
    // These two keep their present value unless the section holds a real number, unlike the
    // factors of the table. A number written as a string does not count as numeric here. The pairs
    // hold addresses inside m_factors, so the assignment changes the factor itself.
    for (const auto& [name, count] : {std::pair{"GUEST_BOOK_MAX_COUNT", &m_factors.guestBookMaxCount},
                                      std::pair{"GUEST_BOOK_READ_COUNT", &m_factors.guestBookReadCount}})
        if (json::member(section, name).isNumeric())
            *count = json::number(section, name);
    // Zero means no new delay, so the earlier one stays in force.
    if (const int delay = json::number(section, "GUEST_BOOK_GET_DELAYTIME"))
        m_factors.guestBookGetDelaytime = delay;
    // The invitation limits belong to SocialMgr and not to Factors, so loading factors also
    // changes that singleton.
    SocialMgr::instance()->dailyMaxInvite = json::number(section, "SOCIAL_DAILY_MAX_FRIEND_INVITE_COUNT");
    SocialMgr::instance()->maxInvite = json::number(section, "SOCIAL_MAX_FRIEND_INVITE_COUNT");
    m_factors.mysteryObjectPosition = position(section, "MYSTERY_OBJECT_POSITION");
    m_factors.mysteryPayObjectPosition = position(section, "MYSTERY_PAY_OBJECT_POSITION");
}

// --- Structured factors and new marks ----------------------------------------------------------------------

void DataMgr::setJsonFactors(const Json::Value& section)
{
    m_jsonFactors.eventFriendInviteReward = Reward::read(json::member(section, "EVENT_FRIEND_INVITE_REWARD"));
    m_jsonFactors.residentReplaceReward = Reward::read(json::member(section, "RESIDENT_REPLACE_REWARD"));
    m_jsonFactors.deliveryExclusionItemId = integers(json::list(section, "DELIVERY_EXCLUSION_ITEM_ID"));

    const Json::Value& order = json::member(section, "PROFILE_HISTORY_ORDER_SEQ");
    // Cleared even when the section has no such object, so that kinds from an earlier load do not
    // linger. The isObject test below guards getMemberNames, which does not accept arrays or plain
    // values.
    m_jsonFactors.profileHistoryOrderSeq.clear();
    if (order.isObject())
        for (const std::string& kind : order.getMemberNames())
            m_jsonFactors.profileHistoryOrderSeq[kind] = json::number(order, kind);

    const std::vector<int> newObjects = integers(json::list(section, "SHOP_DECO_OBJECT_NEW_LIST"));
    // The ids are replaced as a whole, since checkNewMarkList takes the seen ones out again and
    // needs the full list to start from.
    m_shopNewObjectIds = {newObjects.begin(), newObjects.end()};
    checkNewMarkList();
}

// Splits the ids into unseen and seen. With new objects 10, 11, 12 and saved marks 11, 20, the
// shop keeps 10 and 12 as new and the marks shrink to 11. Call it only after m_shopNewObjectIds
// was refilled: a second run on the same set would no longer find 11 and would drop its mark.
void DataMgr::checkNewMarkList()
{
    m_checkedNewMarks = seenMarks::load(kNewMarkFile);
    // What the master data no longer calls new need not be remembered.
    std::erase_if(m_checkedNewMarks, [this](int id) { return m_shopNewObjectIds.erase(id) == 0; });
    saveNewMarkList();
}

void DataMgr::saveNewMarkList() const
{
    seenMarks::save(kNewMarkFile, m_checkedNewMarks);
}

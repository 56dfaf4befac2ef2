// Every field of every type of event, as it comes from the master file and from the player's state.
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleRankingEvent.h"
#include "Data/ResidentInfo.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/BonusEvents.h"
#include "Events/OrderEvents.h"
#include "Gacha/GachaEvents.h"
#include "GemShop/GemPackageEvents.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/MysteryEvents.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Retention/LoginEvent.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"
#include "tests/EngineTest.h"
#include "tests/Events/SampleEventFiles.h"

#include <functional>
#include <ranges>
#include <sstream>

namespace {

// --- Fields as one line of text: lists stand in brackets, their entries between bars -----------------------

template <class... Values>
std::string line(const Values&... values);

// Joins the descriptions with bars and leaves the bar out before the first one. An empty list
// gives "[]", so it stays visible in the expected text.
template <class Entries, class Describe>
std::string each(const Entries& entries, Describe describe)
{
    std::string text;
    for (const auto& entry : entries)
        text += (text.empty() ? "" : "|") + describe(entry);
    return "[" + text + "]";
}

// Turns one value into text and goes into its parts as needed. It calls line() for structured
// values and line() calls it back, which is why line() is declared ahead of both.
template <class Value>
std::string word(const Value& value)
{
    // The order of the branches matters. Rewards and prices come first and also catch the classes
    // derived from them, so the further fields of such a class have to be named separately in a
    // row. A string is tested before ranges, since it is itself a range of characters, and an
    // empty one becomes "-" so that its place in the line is not lost. Colour parts are promoted
    // with a plus, or they could be printed as characters. Map entries come out as key=value. A
    // reward reads OBJECT:510131x1, and a price of kind 1 reads 1:2x55.
    if constexpr (std::derived_from<Value, Reward>)
        return value.type + ":" + word(value.id) + "x" + word(value.value);
    else if constexpr (std::derived_from<Value, Price>)
        return word(value.kind) + ":" + word(value.id) + "x" + word(value.value);
    else if constexpr (std::same_as<Value, RankingReward>)
        return line(value.rankFrom, value.goal, value.claimed, value.rewards);
    else if constexpr (std::same_as<Value, OrderCountReward>)
        return line(value.goal, value.reward, value.claimed);
    else if constexpr (std::same_as<Value, Color>)
        return line(+value.r, +value.g, +value.b, +value.a);
    else if constexpr (std::same_as<Value, std::string>)
        return value.empty() ? "-" : value;
    else if constexpr (requires { value.second; })
        return word(value.first) + "=" + word(value.second);
    else if constexpr (std::ranges::range<Value>)
        return each(value, [](const auto& entry) { return word(entry); });
    else
        return (std::ostringstream() << value).str();
}

// The fold over the comma works from left to right, so the fields appear in the order of the
// arguments, with a space before each but the first.
template <class... Values>
std::string line(const Values&... values)
{
    std::string text;
    ((text += (text.empty() ? "" : " ") + word(values)), ...);
    return text;
}

/// Of each entry, which the arguments call x.
#define EACH(entries, ...) each(entries, [](const auto& x) { return line(__VA_ARGS__); })

// The fields of the master file come first, then the group and the rewards, and the last four are
// the player's own. In the first row of the table the window ends at 259210, which is its start of
// 10 plus the open period of 3 days. The step-up row uses this too, since its class is a package
// as well.
std::string package(GemPackageEvent& e)
{
    // A bonus reward prints only its type, id and value through word(), so the billing item and
    // the gems used are listed beside it.
    return line(e.m_needLevel, e.m_openPeriod, e.m_productId, e.m_iconImg, e.m_detailImg, e.m_tagCategory,
                e.m_paidGem, e.m_freeGem, e.m_limit, e.m_groupId,
                EACH(e.m_rewards, x, x.billing_item_id, x.use_gem), e.m_userStartTime, e.m_userEndTime,
                e.m_boughtCount, e.m_buyTime);
}

// The part of a mission that the master file describes. What the player has done with it is left
// to progress(), so a row can show either half.
std::string mission(const EventMission& m)
{
    return line(m.missionId, m.missionGrade, m.missionName, m.missionType, m.missionCondition,
                m.missionNameCondition, m.missionCount, m.maxRepeat, m.missionRewardCount, m.missionStep,
                m.reward);
}

// The player's side of a mission. "1005 20 1 1 1" is mission 1005 with progress 20, claimed once,
// its goal reached and nothing left to claim.
std::string progress(const EventMission& m)
{
    return line(m.missionId, m.progress, m.claimedCount, m.goalReached, m.allClaimed);
}

// Shared by the lotteries that count draws. Each row adds what its own type has besides, such as
// steps, discounts or bonus rewards.
std::string counted(const GachaCountEvent& e)
{
    return line(e.gachaId, e.limitCount, e.count, e.detailUIFile, e.popupUIFile);
}

// Takes either kind of mystery object, as both have these members. What only the paid one has,
// such as the free count and the unlock price, is added in its row.
std::string mystery(const auto& e)
{
    // The extra parentheses keep the comma inside the braces from splitting the macro's argument.
    // The player's own object comes first and that of the others second, each with its next time,
    // key, rewards and locks.
    return line(
        e.m_level, e.m_maxRegenCount, e.m_othersMaxRegenCount, e.m_regenTime, e.m_othersRegenTime,
        EACH((std::vector{e.m_data, e.m_dataOthers}), x.nextRegenTime, x.nextRegenKey, x.reward, x.locked));
}

// Shared by the rows with score goals and ranks. In these rows the next score is the first goal
// not yet claimed, whatever the score: 1200 points with 500 and 1000 claimed give 3000, while
// 120000 points with only 50000 claimed give 100000.
std::string ranking(RankingInfo& e)
{
    return line(e.conditionLevel, e.score, e.getNextScore(), e.scoreRewards, e.rankingRewards);
}

// One row of the table. Types with many fields are spread over several rows, each reading another
// part of the same record.
struct Case
{
    std::string type;
    // Receives the sample and looks the record up itself. That way records of different classes
    // fit into one table, and the second test can ask for the good event among others. FIELDS
    // writes this function and names the record e.
    std::function<std::string(const Json::Value& sample)> fields;
    // Compared as a whole, so a single changed, lost or reordered field shows up as a difference
    // in the text.
    std::string expected;
};

/// The fields of a record of this class, which the arguments call e.
#define FIELDS(Record, ...)                                                                                  \
    [](const Json::Value& sample) {                                                                          \
        auto& e = recordOf<Record>(sample);                                                                  \
        return line(__VA_ARGS__);                                                                            \
    }

// The ranks that four rows have in common: the mass order ranking, the contribution, and the
// result view of each. An entry reads first rank, last rank, claimed and rewards, so "2 3 0"
// covers ranks 2 and 3, not yet claimed. It has to stand above the table, because objects in one
// file are initialised in the order of their definition and the rows copy from it.
const std::string kRanks =
    "[1 1 0 [OBJECT:510131x1|CURRENCY:1x100]|2 3 0 [CURRENCY:1x50]|4 10 0 [CURRENCY:1x20]]";

// A type may have several rows.
const Case kCases[] = {
    {"SHOP_PACKAGE", FIELDS(GemPackageEvent, package(e)),
     "8 3 tobbinmoor.harvest_basket harvest_basket_icon.png harvest_basket_detail.png HOT 120 30 2 - "
     "[CURRENCY:2x5000 basket_coins 20|OBJECT:510106x1 basket_scarecrow 15] 10 259210 1 40"},
    {"SHOP_DIAMOND_TICKET_PACKAGE", FIELDS(GemPackageEvent, e.m_userEndTime, e.m_buyTime), "2592010 10"},
    {"SHOP_PACKAGE_TARGET_GROUP", FIELDS(GemPackageEvent, e.m_groupId, e.m_userEndTime),
     "first_buyers 259210"},
    {"TSURI_SHOP_PACKAGE", FIELDS(GemPackageEvent, e.m_boughtCount, e.m_limit), "2 3"},
    {"SHOP_PACKAGE_TARGET_PRODUCT",
     FIELDS(TargetPackageEvent, e.m_targetStartTime,
            EACH(e.m_targetItems, x.id, x.show_day, x.hidden_day, x.productId, x.icon_img, x.detail_img,
                 x.tag_category, x.paid_gem, x.free_gem)),
     "10 [1 1 3 tobbinmoor.pedlar_small pedlar_small_icon.png pedlar_small_detail.png EVENT 40 25|"
     "2 2 1 tobbinmoor.pedlar_large pedlar_large_icon.png pedlar_large_detail.png EVENT 150 60]"},
    {"SHOP_STEP_UP_PACKAGE",
     FIELDS(GemPackageEventStepUp, package(e), e.m_curStep,
            EACH(e.m_steps, x.step, x.subImg, x.paid_gem, x.free_gem, x.m_limit, x.m_boughtCount, x.m_soldOut,
                 x.m_reward, x.m_reward.use_gem)),
     "10 0 tobbinmoor.ladder_2 ladder_icon.png ladder_detail.png HOT 100 25 3 - [] 10 259210 0 0 2 "
     "[1 ladder_1.png 30 5 1 1 1 :0x0 0|2 ladder_2.png 100 25 1 0 0 CURRENCY:2x3000 12|"
     "3 ladder_3.png 300 120 1 0 0 OBJECT:510131x1 40]"},

    {"LIMITED_SHOP",
     FIELDS(LimitedShopEvent, e.conditionLevel, e.getTutorialStep(), e.normalBalance, e.rareBalance,
            EACH(e.items, x.id, x.limitCount, x.boughtCount, x.productType, x.productId, x.productValue,
                 x.priceId, x.priceValue),
            EACH(e.residents, x.residentId, x.reward), e.residents.at(0).eventId == e.eventId),
     "9 101 35 8 [21 5 2 ITEM 100030 4 5 15|22 0 0 CURRENCY 2 500 5 40|23 1 0 OBJECT 510132 1 6 8|"
     "24 3 0 EVENT_CURRENCY 6 1 5 30|25 1 0 RESIDENT 550016 1 6 20|26 2 0 ITEM 100120 1 5 25|"
     "27 3 0 OBJECT 510130 1 5 60|28 1 0 OBJECT 510131 1 6 12] [550002 EVENT_CURRENCY:5x3|750001 :0x0] 1"},
    {"LIMITED_SHOP",
     FIELDS(LimitedShopEvent, mission(e.missions.at(3)),
            EACH((std::vector(e.missions.begin(), e.missions.begin() + 3)), progress(x), x.noticeKind)),
     "4 NORMAL EVENT_MISSION_GATHER_ITEM ITEM_GATHER_COUNT_ITEM_ID [100030|100031|100032|100033] 100030 10 0 "
     "1 1 EVENT_CURRENCY:5x8 [1 0 0 0 0 1|2 7 3 1 0 1|3 0 0 0 0 1]"},
    {"SECRET_SHOP",
     FIELDS(SecretShopEvent, e.conditionLevel, e.cameraMoveDone, e.boughtProducts,
            EACH(e.missions, x.missionId, x.missionType, x.missionCondition, x.missionCount, x.progress,
                 x.isComplete()),
            EACH(e.products, x.id, x.productType, x.productId, x.price, x.price.increase, x.limitLevel)),
     "17 1 [41] [14 ORDER_DELIVER_COUNT [NONE] 3 3 1|2 ITEM_GATHER_COUNT_OBJECT_TYPE [ANIMAL] 10 4 0|"
     "28 ROADSHOP_REGISTER_COUNT [NONE] 2 0 0] [41 OBJECT 510341 1:2x55 0 17|42 OBJECT 510141 1:2x1500 0 17|"
     "43 OBJECT 510142 1:18x4 0 17|44 ITEM 100134 1:18x1 0 17|45 RESIDENT 550016 1:1x25 0 17]"},

    {"GACHA_NEW", FIELDS(GachaNewEvent, e.gachaId), "11"},
    {"TSURI_GACHA_NEW", FIELDS(GachaNewEvent, e.gachaId), "111"},
    {"GACHA_CHANGE", FIELDS(GachaChangeEvent, e.gachaId, e.eventGachaId), "1 12"},
    {"TSURI_GACHA_CHANGE", FIELDS(GachaChangeEvent, e.gachaId, e.eventGachaId), "101 112"},
    {"GACHA_LIMIT_COUNT", FIELDS(GachaLimitEvent, e.gachaId, e.limitCount, e.pickedCount), "13 5 2"},
    {"GACHA_NON_OVERLAP", FIELDS(GachaNonOverlapEvent, e.gachaId, e.drawnIds), "14 [510104|510101]"},
    {"GACHA_STEP_UP", FIELDS(GachaStepUpEvent, counted(e), e.countRewards),
     "15 10 6 resident_detail gacha_stepup_popup [3 CURRENCY:2x1000 1|5 CURRENCY:1x10 1|10 RESIDENT:550008x1 "
     "0]"},
    {"HOUSE_GACHA_STEP_UP", FIELDS(HouseGachaStepUpEvent, counted(e), e.countRewards),
     "211 6 3 - - [2 CURRENCY:19x10 1|6 CURRENCY:1x15 0]"},
    {"GACHA_DISCOUNT",
     FIELDS(GachaDisCountEvent, counted(e), e.getDisCountPersent(), e.percentOfStep(2), e.percentOfStep(3)),
     "16 0 1 resident_detail gacha_discount_popup 25 10 0"},
    {"GACHA_CHOICE", FIELDS(GachaChoiceEvent, e.gachaId, e.pickedCount, e.getLeftCount()), "17 4 6"},
    {"GACHA_BONUS_REWARD", FIELDS(GachaBonusRewardEvent, counted(e), e.bonusRewards),
     "18 8 3 - gacha_bonus_popup [2=CURRENCY:2x800|8=OBJECT:510126x1]"},

    {"GACHA_ITEM_MIX",
     FIELDS(GachaItemMixEvent, e.m_normalGachaId, e.m_specialGachaId, e.m_popup, e.getTutorialStep(),
            e.m_currencies, e.getCurrencyValue(1), e.getCurrencyValue(2), e.getCurrencyValue(4),
            *e.getBonusColor("ORDER"), *e.getBonusColor("ORDER_MASS"), !e.getBonusColor("order")),
     "21 22 1 201 [1=1|2=4|3=0|4=2] 3 0 2 200 90 40 255 50 100 190 220 1"},
    {"USER_CURRENCY_MYSTERY_OBJECT", FIELDS(MysteryObjectEvent, mystery(e)),
     "9 5 3 1800 3600 [1810 3 [1=CURRENCY:1001x5|2=CURRENCY:1001x8] []|3610 2 [1=CURRENCY:1001x4] []]"},
    {"MYSTERY_PAY_OBJECT",
     FIELDS(MysteryPayObjectEvent, mystery(e), e.m_unlockFreeCount, e.m_unlockPrice, e.m_data.freeCount,
            e.m_dataOthers.freeCount),
     "9 5 3 1800 3600 [1810 3 [1=ITEM:100030x3|2=CURRENCY:2x900] [1=0|2=1]|3610 2 [1=CURRENCY:2x400] [1=1]] "
     "2 4 2 1"},

    {"EVENT_BUILDING",
     FIELDS(EventBuildingEvent, e.buildingObjectId, e.getItemToCurrency(100903),
            e.getCurrencyToItem(EVENT_BUILDING_5),
            EACH(e.residentBonuses, x.objectId, x.residentId, x.effectType, x.effectValue),
            DataMgr::instance()->getResidentInfo(550003)->isAdminBuilding(500074),
            EACH(*e.getResidentSlotPrices(500074), x.slotCount, x.price)),
     "500074 103 100905 [500074 550003 MAKE_TIME -20|500074 550004 GATHER_ITEM 100|500074 550001 MAKE_TIME "
     "-10|500074 550002 NEED_INGREDIENT -40|500074 550005 MAKE_TIME -30|500074 550006 NEED_INGREDIENT "
     "-40|500074 550007 GATHER_ITEM 100|500074 550018 GATHER_ITEM 200] 1 [1 1:1x0|2 1:1x10|3 1:1x25]"},
    {"EVENT_BUILDING",
     FIELDS(EventBuildingEvent, e.getTutorialStep(), e.shopNoticeFlag, e.getCurrency(EVENT_BUILDING_1),
            e.getCurrency(EVENT_BUILDING_5),
            EACH(e.products, x.id, x.buyLimit, x.boughtCount, x.product, x.prices, x.unlockList)),
     "201 2 12 4 [51 0 2 CURRENCY:2x600 [101:101x10] []|52 3 0 ITEM:100030x5 [101:102x20|101:101x5] []|"
     "53 1 0 OBJECT:510130x1 [101:103x50|101:105x4] [51|52]|54 6 0 ITEM:100130x1 [101:102x8] []|55 6 0 "
     "ITEM:100134x1 [101:103x8] []|56 5 0 CURRENCY:1x3 [101:104x15] []|57 2 0 OBJECT:510131x1 "
     "[101:104x40|101:105x10] [53]|58 1 0 RESIDENT:550018x1 [101:105x60] [57]]"},

    {"BINGO_MISSION",
     FIELDS(BingoEvent, e.level, e.conditions.size(), e.lines.size(), e.lines.back().line_id,
            e.lines.back().mission_id_list,
            EACH(std::vector{e.conditions.at(7)}, x.mission_id, x.mission_type, x.condition_value,
                 x.progress_value, x.start_time),
            e.getCondition("HELP_TREE_COUNT")->mission_id,
            EACH((std::vector{e.slotRewards.at(1), e.slotRewards.at(2), e.slotRewards.at(24),
                              e.lineRewards.at("h1"), e.lineRewards.at("d1"), e.totalReward}),
                 x, x.is_complete, x.is_reward)),
     "10 24 12 d2 [5|9|16|20] [8 ORDER_DELIVER_COUNT 6 4 20] 21 [CURRENCY:2x100 1 1|CURRENCY:2x100 1 0|"
     "CURRENCY:2x400 0 0|CURRENCY:1x2 1 0|CURRENCY:1x3 0 0|OBJECT:510132x1 0 0]"},
    {"USER_CURRENCY_PUZZLE",
     FIELDS(PuzzleEvent, e.conditionLevel, e.countRewards.size(), e.countRewards.at(50), e.allCompleteRewards,
            e.getTutorialStep(), e.claimedCount, e.allComplete, e.getCurrency(EVENT_PUZZLE_1),
            e.getCurrency(EVENT_PUZZLE_9), e.getViewCurrency()),
     "8 20 [EVENT_CURRENCY:203x1|CURRENCY:2x500] [OBJECT:510131x1|CURRENCY:1x20] 201 35 0 1 0 202"},

    {"RANKING_ORDER_MASS",
     FIELDS(RankingEvent, e.factor, e.getResidentBonusById(550006), e.getResidentLevelBonus(5), ranking(e)),
     "4 20 12 18 1200 3000 [0 500 1 [CURRENCY:2x1000]|0 1000 1 [CURRENCY:2x2500|CURRENCY:1x5]|"
     "0 3000 0 [OBJECT:510125x1]] " +
         kRanks},
    {"RANKING_ORDER_MASS_VIEW",
     FIELDS(RankingViewEvent, e.conditionLevel, e.getNextScore(), e.rankingRewards), "18 500 " + kRanks},
    {"ORDER_EVERY_COUNT",
     FIELDS(ContributionEvent, e.itemId, e.itemCode, e.totalGoal, e.clearReward, ranking(e)),
     "100030 bread 800 0 800 0 [CURRENCY:1x15] 11 64 100 [0 20 1 [CURRENCY:2x500]|0 100 0 [CURRENCY:1x5]|"
     "0 250 0 [OBJECT:510121x1]] " +
         kRanks},
    {"ORDER_EVERY_COUNT_VIEW",
     FIELDS(ContributionViewEvent, e.conditionLevel, e.scoreRewards.size(), e.getNextScore(),
            e.rankingRewards),
     "11 3 0 " + kRanks},

    {"WELCOME_MISSION",
     FIELDS(WelcomeMissionEvent, e.level, e.limit_day, e.allCompleteReward, e.getTutorialStep(),
            e.target_start_time, e.targetType, EACH(e.missions(), progress(x)),
            mission(*e.getMission(WelcomeMission::COME_BACK, 0))),
     "8 7 RESIDENT:550007x1 101 10 1 [1001 0 2 0 0|1005 20 1 1 1|1009 58 0 0 0|1012 0 0 0 0] "
     "2001 NORMAL EVENT_MISSION_ORDER_DELIVER_COUNT ORDER_DELIVER_COUNT [] - 5 1 1 1 CURRENCY:1x10"},

    {"BATTLE_COMBAT",
     FIELDS(BattleCombatEvent, e.level, e.shareCurrencyId, e.attackIncrease, e.attackDecrease,
            e.keyManAttackPower, e.winCoolTime, e.loseCoolTime, e.battleTime, e.maxHitCount,
            e.highRankAppearRate, e.lowRankAppearRate, e.skillDamageRatio, e.skillDamageCount,
            e.skillActivateCount, e.collaboTypes, e.getSupportResident(550008)->attackPlusRate,
            e.robots.size(),
            EACH(std::vector{*e.getRobotInfo(2)}, x.robotRank, x.robotName, x.uiFile, x.hp, x.maxDestroyCount,
                 x.activeTime, x.randomRewardRate, x.destroyReward)),
     "16 10005 20 21 40 600 300 15 450 35 65 3 5 25 [NONE] 15 3 "
     "[B RAID_ROBOT_ROCK raid_robot_rock_b 60000 5 3600 50 CURRENCY:1x8]"},
    {"BATTLE_COMBAT",
     FIELDS(BattleCombatEvent, e.getTutorialStep(), e.destroyCounts, e.destroyRewards, e.partySlots,
            e.maxChainDamageCount, e.skillCharge, e.totalDamage,
            EACH(std::vector{e.appearance}, x.idx, x.appearRobotId, x.appearRobotHp, x.appearTime,
                 x.disappearTime, x.robotAttributeType, x.totalEndCount, x.totalHitCount, x.randomReward,
                 x.winningReward)),
     "201 [0|6|0|2|0|1] [0|0|0|0|0|1] [0|550008|550001|0|550003] 31 12 236500 "
     "[9 2 21500 10 3610 ROCK 1 84 ITEM:100030x3 CURRENCY:2x700]"},
    {"LOGIN",
     FIELDS(LoginEvent, e.day, e.getAlreadyToday,
            EACH(e.rewards, x.first, x.second, x.second.isRandomReward)),
     "3 0 [1 CURRENCY:2x200 0|2 ITEM:100119x2 0|3 :0x0 1|4 CURRENCY:2x500 0|5 OBJECT:510102x1 0|6 :0x0 1|"
     "7 CURRENCY:1x5 0]"},
    {"COMEBACK_LOGIN_BONUS",
     FIELDS(ComebackLoginEvent, e.day, e.getAlreadyToday, e.getTargetUser, e.conditionCheckDay, e.rewards),
     "2 0 1 14 [1=CURRENCY:1x5|2=CURRENCY:2x1000|3=ITEM:100120x3|4=:0x0|5=OBJECT:510105x1|"
     "6=CURRENCY:2x2000|7=CURRENCY:1x10]"},
    {"USER_CURRENCY_LOGIN",
     FIELDS(LoginStampEvent, e.conditionLevel, e.loginCount, EACH(e.stamps, x.id, x.reward)),
     "8 5 [1 CURRENCY:2x200|2 ITEM:100119x2|3 CURRENCY:1001x10|4 EVENT_CURRENCY:209x1|5 CURRENCY:1x5]"},
    {"FRIEND_INVITE", FIELDS(InviteEvent, e.count, EACH(e.steps, x.goal, x, x.isRandom, x.claimed)),
     "3 [1 CURRENCY:2x500 0 1|3 :0x0 1 0|5 CURRENCY:1x10 0 0|10 OBJECT:510105x1 0 0]"},
    {"ORDER_MASS_COUNT", FIELDS(OrderCountEvent, e.count, e.getMaxGoal(), e.steps, EACH(e.steps, x.level)),
     "2 5 [1 CURRENCY:2x1000 1|3 ITEM:100183x3 0|5 CURRENCY:1x10 0] [17|17|17]"},
    {"ORDER_COUNT",
     FIELDS(OrderCountEvent, e.count, e.checkLevel(), e.needClaim(), EACH(e.steps, x.goal, x.claimed)),
     "9 1 1 [3 1|8 0|15 0|25 0|40 0]"},
    {"EVENT_REWARD_UP", FIELDS(RewardUpEvent, e.kind, e.productType, e.productId, e.rate),
     "0 CURRENCY 2 1.5"},
    {"PRODUCT_BONUS_UP",
     FIELDS(ProductBonusEvent, e.effectName, e.bonusRate, e.halfBonusRate, e.bonusList.size(),
            EACH(e.bonusList | std::views::take(2), x.bonusUpType, x.prdType, x.prdId)),
     "product_bonus_effect 1.3 1.15 6 [ORDER ITEM 100030|ORDER_NPC ITEM 100030]"},
    {"BEGINNING_GEM_BONUS", FIELDS(BeginningGemEvent, e.reward, e.goal, e.count, e.isRead, e.isUsedUp()),
     "CURRENCY:1x30 1 1 1 1"},
    {"COUPON_OFFLINE", FIELDS(CouponEvent, e.limit, e.count), "2 1"},
    {"ORDER_MASS_BONUS",
     FIELDS(MassOrderBonusEvent, e.iconImage, e.detailImage, e.rewards, e.rewardable, e.getAlready),
     "mass_order_bonus_box mass_order_bonus_detail.png [CURRENCY:1x3|ITEM:100183x2] 1 0"},
    {"USER_CURRENCY_ORDER",
     FIELDS(OrderBonusEvent, e.conditionLevel, e.getReward("order_npc_reward"),
            e.getReward("order_mass_reward"), e.getReward("order_npc_reward").isBonus,
            *e.getBonusColor("ORDER_NPC"), *e.getBonusColor("ORDER_MASS")),
     "8 CURRENCY:1001x2 CURRENCY:1001x5 1 200 60 140 255 40 120 200 128"},
    {"ORDER_REWARD", FIELDS(OrderRewardEvent, e.conditionLevel, *e.getBonusColor("ORDER")),
     "7 220 120 20 255"},
    {"USER_CURRENCY_RESIDENT",
     FIELDS(ResidentRewardEvent, e.conditionLevel,
            EACH(e.residents, x.residentId, x.reward, x.reward.start, x.reward.end)),
     "8 [550001 CURRENCY:1001x2 1000 1600|750001 ITEM:100030x1 2000 2900]"},
    {"BATTLE_RANKING", FIELDS(BattleRankingEvent, e.factor, ranking(e)),
     "5 16 120000 100000 [0 50000 1 [CURRENCY:2x200]|0 100000 0 [CURRENCY:2x500]|0 300000 0 "
     "[CURRENCY:1x3|ITEM:100130x2]] "
     "[1 1 0 [CURRENCY:1x50]|2 3 0 [CURRENCY:1x30]|4 10 0 [CURRENCY:1x10]]"},
    {"BATTLE_RANKING_VIEW", FIELDS(BattleRankingViewEvent, ranking(e)),
     "16 0 50000 [0 50000 0 [CURRENCY:2x200]|0 100000 0 [CURRENCY:2x500]|0 300000 0 "
     "[CURRENCY:1x3|ITEM:100130x2]] "
     "[1 1 0 [CURRENCY:1x50]|2 3 0 [CURRENCY:1x30]|4 10 0 [CURRENCY:1x10]]"},
};

// Needs the sample data and a player but no farm: the records are filled from the samples and then
// only read.
class EventSamplesTest : public EngineTest
{
protected:
    EventSamplesTest()
    {
        loadSampleData();
        // Above the highest conditionLevel in the table, which is 18.
        startAtLevel(20);
        // Drops what loading the data has logged, so that the search for failed asserts sees only
        // what the events cause.
        Log::clear();
        // Lottery 14 belongs to the GACHA_NON_OVERLAP row. The ids which that row expects as
        // drawn, 510104 and 510101, are two of its three products, and 510102 is the one still to
        // come.
        DataMgr::instance()->setGachaList(parsed(R"([{"gacha_id": 14, "prob_info": {"prob_list": [
            {"product": {"id": 510101}}, {"product": {"id": 510102}}, {"product": {"id": 510104}}]}}])"));
    }
};

// All types run at the same time, so this also shows that no type disturbs the fields of another.
TEST_F(EventSamplesTest, EachTypeIsReadFieldByField)
{
    // Keyed by type, because a type with several rows must run only once, and all of its rows have
    // to find their record through the same sample.
    std::map<std::string, Json::Value> samples;
    for (const Case& one : kCases)
        samples[one.type] = sampleEvent(one.type);
    // A map is sorted by key, so the events are handed over in the order of their type names and
    // not in that of the table.
    const auto all = std::views::values(samples);
    runSamples({all.begin(), all.end()});
    // Expects rather than asserts, so one wrong row does not hide the others. The type is added to
    // the message because the texts alone may not tell which row it was.
    for (const Case& one : kCases)
        EXPECT_EQ(one.fields(samples[one.type]), one.expected) << one.type;
    // A failed assert in the game's code leaves only a line in the log, and without this loop it
    // would pass unnoticed while all the fields still match.
    for (const std::string& logged : Log::lines())
        EXPECT_FALSE(logged.starts_with("Assert failed")) << logged;
}

/// Calls back once for each value within this one, with that value replaced.
void spoilEach(Json::Value& value, const Json::Value& wrong, const std::function<void()>& spoiled)
{
    // A value without parts ends the descent here, since iterating over it yields nothing. For
    // {"a": [1, 2], "b": 3} the calls come with a replaced, then the first entry of a, then b,
    // which makes three.
    for (Json::Value& part : value) {
        // A fresh copy for each part, because the swap moves it into the tree. While the callback
        // runs, this variable holds the original.
        Json::Value kept = wrong;
        part.swap(kept);
        spoiled();
        // The original goes back before the descent into it, so there is never more than one wrong
        // value at a time, and the tree is unchanged at the end. The callback must not alter the
        // tree itself, as the loop is still standing in it.
        part.swap(kept);
        spoilEach(part, wrong, spoiled);
        // Of a list only the first entry is spoiled, while the members of an object are all taken
        // in turn. This keeps the number of runs in bounds.
        if (value.isArray())
            break; // the others are of the same form
    }
}

// Runs a spoiled event beside a good one of the same type, once for each value that can be wrong
// and each way of being wrong, and expects the good one to read as if it were alone.
TEST_F(EventSamplesTest, AnEventWithAMissingOrWrongFieldHarmsNoOther)
{
    // Null stands for a field that is not there. The others are a path that leads upwards, a
    // negative number, one far beyond any integer type, the largest signed 64-bit integer, and a
    // list and an object where something simpler may be expected.
    const Json::Value wrongs = parsed(R"([null, "../x", -1, 1e300, 9223372036854775807, [[]], {"x": {}}])");
    for (const Case& one : kCases) {
        const Json::Value good = sampleEvent(one.type);
        // The copy is spoiled in place and restored after each step, so it serves for all the
        // wrong values in turn.
        Json::Value bad = good;
        // With an id of its own the spoiled event gets its own record, and its state does not go
        // to the good one.
        bad["event"]["event_id"] = 1;
        if (one.type == "GACHA_NON_OVERLAP") // its state names a lottery, not an event
            bad["state"]["gacha_id"] = 99;
        for (const Json::Value& wrong : wrongs) {
            // Loads both events afresh for each spoiled value, so nothing carries over from the
            // one before. The spoiled event comes first and has its chance to do harm before the
            // good one is read.
            const auto check = [&] {
                runSamples({bad, good});
                // A badly spoiled event may end up without a record, which is allowed. If there is
                // one, asking it must not bring the game down, and the answers themselves do not
                // matter.
                if (const EventInfo* event = EventMgr::instance()->getEventById(1))
                    event->isEnable(), event->getRemainTime();
                // The assert leaves only this lambda, so the remaining values are still tried. The
                // message shows the spoiled sample as it was at that moment.
                ASSERT_EQ(one.fields(good), one.expected) << json::compact(bad);
            };
            // Only the detail and the state are spoiled. The id and the type of the event stay
            // intact, because the lookup by id 1 depends on them.
            spoilEach(bad["event"]["event_detail"], wrong, check);
            spoilEach(bad["state"], wrong, check);
            // spoilEach replaces the values within the state but never the state itself, so that
            // is done here. The wrong value is first stored under "kept" and then changes places
            // with the state, which waits there in the meantime. Adding the member does not
            // disturb the reference to the state, and "kept" lies outside the parts that are
            // spoiled.
            std::swap(bad["state"], bad["kept"] = wrong);
            check();
            // Puts the real state back before the next wrong value. The member "kept" remains with
            // the used value in it and is overwritten in the next round.
            std::swap(bad["state"], bad["kept"]);
        }
    }
}

} // namespace

// The numbers by which the game is tuned: prices in gems, limits, levels and switches. Each is named after
// its name in the master data and is 0 where that says nothing.
#pragma once

#include "Data/Currency.h"
#include "Data/Reward.h"
#include "Engine.h"
#include "engine/Geometry.h"

#include <map>
#include <string>
#include <vector>

struct Factors
{
    /// What it costs to buy the amount of a currency that a player lacks. 0 for what gems cannot buy.
    int gemsFor(CURRENCY_TYPE currency, int amount) const;
    /// Rounded up. A price too large to count is more than any player has.
    static int gemsAtRate(int gemsPerThousand, int amount);

    // Player
    int userMaxLevel = 100;
    int userMaxCurrency = 0;
    int userMaxShareData = 0;
    int userInfoRefreshTime = 60; ///< seconds, at least 60

    // Whether modes and requests are open
    int houseingOpenFlagKr = 0;
    int tsuriOpenFlagKr = 0;
    int adReceive = 0;
    int homeDataUse = 0;
    int shareDataUse = 0;

    // Gems for 1000 units of a currency
    int exchangeRateGemCoin = 0;
    int exchangeRateGemYellowMarble = 0;
    int exchangeRateGemBlueMarble = 0;
    int exchangeRateGemRedMarble = 0;
    int exchangeRateGemRainbowMarble = 0;
    int exchangeRateGemFriendshipPoint = 0;
    int exchangeRateGemGachaResidentTicket = 0;
    int exchangeRateGemDailyMissionPoint = 0;
    int exchangeRateGemLeaf = 0;
    int exchangeRateGemSecretCoupon = 0;
    int exchangeRateGemGachaHouseResidentTicket = 0;

    // The player level from which a currency is there
    int currencyBlueMarbleProbUnlockLevel = 0;
    int currencyCoinProbUnlockLevel = 0;
    int currencyDailyMissionPointProbUnlockLevel = 0;
    int currencyFriendshipPointProbUnlockLevel = 0;
    int currencyGachaResidentTicketProbUnlockLevel = 0;
    int currencyGemProbUnlockLevel = 0;
    int currencyTrainCouponProbUnlockLevel = 0;
    int gachaHouseResidentTicketProbUnlockLevel = 0;

    // Production, orders, deliveries
    int productExcessMaxCount = 0;
    int masteryRibonGetUnlockLevel = 0;
    int orderMakeRibonGem = 0;
    int orderRegenerateGem = 0;
    int orderMassGemToRegenerate = 0;
    int deliveryUnlockLevel = 0;
    int deliveryGem = 0;
    int deliveryPremiumGem = 0;
    int deliveryPassCoolTime = 0;
    int deliveryBuyCoolTime = 0;
    int deliveryEmployTime = 0;
    int deliveryEmployFreeCountMax = 0;

    // Residents
    int residentTrainplayKeepTime = 0;
    int residentTrainplayCoolTime = 0;
    int socialVisitResidentRewardMin = 0;
    int socialVisitResidentRewardMax = 0;
    int socialVisitResidentRewardFriendPoint = 0;
    int socialVisitResidentRewardMaxFriendPoint = 0;

    // Neighbours
    int socialMaxHelperCount = 0;
    int socialMaxFollowingCount = 0;
    int socialMaxFollowerCount = 0;
    int socialMaxVisitorCount = 0;
    int socialFriendListRefreshTime = 0;
    int guestBookMaxCount = 500; ///< below 0: no limit. Both counts stay where the master data lacks them
    int guestBookReadCount = 100;
    int guestBookGetDelaytime = 60; ///< seconds; keeps its value where the master data says 0

    // Roadside market
    int roadShopGemToExpandSlot = 0;
    int roadShopGemToFlashAd = 0;
    int roadShopGemToDeleteItem = 0;
    int roadShopAdLiveTime = 0;
    int roadShopAdWaitTime = 0;
    int roadShopAdListRefreshTime = 0;
    int billboardResetDefaultGem = 0;
    int billboardResetGemIncrement = 0;

    // Missions, events and codes
    int dailyMissionUnlockLevel = 0;
    int dailyMissionPointToPlayRoulette = 0;
    int timelineRewardGem = 0;
    int eventLoginEventStartLevel = 0;
    int eventComebackLoginStartLevel = 0;
    int eventRankingOrderMassItemScoreDivide = 0;
    int eventRankingOrderMassItemScoreMin = 0;
    int eventRankingOrderMassScoreDivide = 0;
    int eventBingoRemainTimeSec = 0;
    int eventBingoInDeadlineTimeSec = 0;
    int couponCodeMaxLength = 0;
    int mysteryBoxOpenGem = 0;
    Point mysteryObjectPosition; ///< tile
    Point mysteryPayObjectPosition;
};

/// Those that are more than a number.
struct JsonFactors
{
    Reward eventFriendInviteReward;
    Reward residentReplaceReward; ///< in place of a resident whom the player has at the highest level
    std::vector<int> deliveryExclusionItemId; ///< items that deliveries never ask for
    std::map<std::string, int> profileHistoryOrderSeq;
};

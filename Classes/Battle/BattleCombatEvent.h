// The raid: the robots that may land on the farm, what residents can do against them, and how the player's
// fight stands. The server's state overwrites the latter; between its replies the battle screen changes it.
#pragma once

#include "Data/Currency.h"
#include "Data/Reward.h"
#include "Events/EventInfo.h"

#include <array>
#include <map>

struct RobotInfo
{
    int robotId = 0;
    int maxDestroyCount = 0;
    int hp = 0;
    std::string robotName; ///< key of its text
    std::string robotRank; ///< "S", or "A" to "D"
    std::string uiFile;    ///< base name
    std::int64_t activeTime = 0;
    int randomRewardRate = 0;
    Reward destroyReward;
};

struct SupportResident
{
    int residentId = 0;
    int attackPlusRate = 0; ///< percent on top of the party's power
};

/// One landing of a robot.
struct RobotAppearance
{
    int idx = 0; ///< names it in requests
    int appearRobotHp = 0;
    int appearRobotId = 0;
    std::int64_t appearTime = 0;
    std::int64_t disappearTime = 0;
    std::string robotAttributeType; ///< "ROCK", "SCISSORS" or "PAPER"
    int totalEndCount = 0;
    int totalHitCount = 0;
    Reward randomReward; ///< none with id 0
    Reward winningReward;
};

class BattleCombatEvent : public EventInfo, public EventTutorial
{
public:
    /// Indexed by getRobotRankToInt().
    using ByRank = std::array<int, 6>;

    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void userDataReset() override;

    /// Whether a robot stands on the farm now.
    bool robotEnabled() const;
    const RobotInfo* getRobotInfo(int robotId) const;
    const SupportResident* getSupportResident(int residentId) const;
    /// From 1 for "D" to 5 for "S"; 0 for anything else.
    static int getRobotRankToInt(std::string_view rank);
    /// How many of its rank the player has brought down. The last that counts brings a prize of its own.
    int fallenOfRank(const RobotInfo& robot) const;
    bool isLastOfRank(const RobotInfo& robot) const { return fallenOfRank(robot) == robot.maxDestroyCount; }
    /// 1 when the first attribute beats the second, 0 when it loses, else −1.
    static int getResultAttribute(std::string_view first, std::string_view second);
    /// By rank and level; a fifth more when his attribute wins, a fifth less when it loses.
    int getResidentPower(int residentId, const std::string& rank, int residentLevel,
                         std::string_view residentAttribute, std::string_view robotAttribute) const;

    int level = 0;
    int shareCurrencyId = EVENT_SHARE_DATA_NONE;
    std::vector<RobotInfo> robots;
    std::vector<SupportResident> supportResidents;
    std::vector<std::string> collaboTypes; ///< of the residents who may fight
    int attackIncrease = 0;
    int attackDecrease = 0;
    int keyManAttackPower = 0;
    std::int64_t winCoolTime = 0; ///< seconds, as the next two
    std::int64_t loseCoolTime = 0;
    std::int64_t battleTime = 0;
    int maxHitCount = 0;
    int highRankAppearRate = 0;
    int lowRankAppearRate = 0;
    int skillDamageRatio = 0;
    int skillDamageCount = 0;
    int skillActivateCount = 0; ///< taps that fill the skill's gauge

    bool hasState = false; ///< the server has told what follows
    RobotAppearance appearance;
    ByRank destroyCounts{};
    ByRank destroyRewards{};
    std::array<int, 5>
        partySlots{}; ///< resident ids: 1 supports, 2 to 4 attack. 0 is the key man's and stays 0
    int maxChainDamageCount = 0;
    int skillCharge = 0; ///< taps so far
    int lastBattleDamage = 0;
    int totalDamage = 0;

private:
    void readState(const Json::Value& state);
    void readTerms(const Json::Value& condition);
    void readRobots(const Json::Value& condition, const Json::Value& reward);
    void readResidents(const Json::Value& condition);

    std::map<std::string, int> m_powerByRank;
    std::map<int, int> m_powerByLevel;
};

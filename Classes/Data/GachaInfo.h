// One lottery: what a pull costs and what can come out of it.
#pragma once

#include "Data/Reward.h"
#include "engine/Log.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct GachaOutputInfo
{
    std::string type; ///< as in Reward
    std::int64_t id = 0;
    int value = 0;
    int rare = 0;
    int orderSeq = 0;
};

class GachaInfo
{
public:
    virtual ~GachaInfo() = default;
    /// −1 for what cannot come out of it.
    int getRareGrade(std::int64_t productId) const;
    /// Whether the player can still get something: residents whom he has at their highest level do not count.
    bool isEnableGacha() const;

    std::string name;
    std::string gachaType;
    int unlockLevel = 0;
    Price price;
    std::string uiFile; ///< base name
    int gachaId = 0;
    int orderSeq = 0;
    std::string tagCategory;
    bool isCheckGet = false;
    bool isEvent = false; ///< offered only while one of its events runs
    std::vector<GachaOutputInfo> probList;
};

class GachaTicketListInfo : public GachaInfo
{
public:
    int ticketNumber = 1; ///< pulls for one ticket
};

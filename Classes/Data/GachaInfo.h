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

/// What the events say about lotteries. This one knows none; the events put themselves in its place.
class GachaEvents
{
public:
    virtual ~GachaEvents() = default;

    /// Whether an event offers this lottery now.
    virtual bool isOffered(int /*gachaId*/) const { return PENDING("events: lotteries"), false; }
    /// The lottery that stands in place of this one now; nothing when it stands for itself.
    virtual std::optional<int> getReplacement(int /*gachaId*/) const { return std::nullopt; }

    struct Period
    {
        std::int64_t start = 0;
        std::int64_t end = 0;
    };
    /// When events bring a new lottery, put it in the place of another, or offer it for a while: past,
    /// present and to come.
    virtual std::vector<Period> getPeriods(int /*gachaId*/) const { return {}; }
};

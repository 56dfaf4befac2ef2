// The events during which mystery objects turn up on the map. The player has one set of them on his own farm,
// and one that is the same on every farm that he visits.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

#include <map>

/// One of the two sets.
struct MysteryObjectData
{
    virtual ~MysteryObjectData() = default;
    /// Leaves the locks: they are asked only for objects that stand.
    virtual void clear();

    std::int64_t nextRegenTime = 0; ///< 0: none is to come
    int nextRegenKey = 0;
    std::map<int, Reward> reward; ///< what each object that stands holds, by its key
    std::map<int, bool> locked;   ///< whether it must be paid for
};

struct MysteryPayObjectData : MysteryObjectData
{
    void clear() override;

    int freeCount = 0; ///< openings left that cost nothing
};

/// What the free and the paid objects have in common.
class MysteryEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    /// The set of the farm that is shown.
    virtual MysteryObjectData& here() = 0;

    int m_level = 0; ///< from which the player may open them
    int m_maxRegenCount = 0;
    int m_othersMaxRegenCount = 0;
    std::int64_t m_regenTime = 0; ///< seconds from taking one to the next
    std::int64_t m_othersRegenTime = 0;
};

class MysteryObjectEvent : public MysteryEvent
{
public:
    MysteryObjectData& here() override;
    void setData(const Json::Value& state);
    void userDataReset() override;

    MysteryObjectData m_data;
    MysteryObjectData m_dataOthers;
};

class MysteryPayObjectEvent : public MysteryEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    MysteryPayObjectData& here() override;
    void setData(const Json::Value& state);
    void userDataReset() override;

    int m_unlockFreeCount = 0;
    int m_unlockPrice = 0; ///< gems
    MysteryPayObjectData m_data;
    MysteryPayObjectData m_dataOthers;
};

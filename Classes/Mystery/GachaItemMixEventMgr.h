// Keeps the character of the item-mix event on the map, and counts the player's mix items. The counts are in
// the record of the running event; without one, nothing is counted.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <cstdint>
#include <map>
#include <vector>

class GachaItemMixNpc;

class GachaItemMixEventMgr : public Singleton<GachaItemMixEventMgr>
{
public:
    /// Named after the orders that bring them. The numbers are those of the event currencies.
    enum ITEM_RANK : int
    {
        ORDER_MASS = 1,
        ORDER_A,
        ORDER_B,
        ORDER_NPC
    };

    GachaItemMixEventMgr();
    ~GachaItemMixEventMgr();

    /// Takes the running event and places its character. False when none runs.
    bool set();
    void reset();
    /// Shows the character to the player, and tells the server that this was done.
    void moveCamera(float seconds);
    /// The origin while he is not there.
    Point getNpcScreenPos() const;

    int getEventCurrency(ITEM_RANK kind) const;
    int getItem(int kind) const { return getEventCurrency(static_cast<ITEM_RANK>(kind)); }
    void addItem(ITEM_RANK kind, int count);
    /// Whether the player has enough for one draw.
    bool isGachaPickStatus() const;
    /// Takes what a draw uses: counts by kind.
    void usingItems(const std::map<int, int>& used);
    void setDetailItems(std::vector<int> kinds) { m_detailItems = std::move(kinds); }

    // Of the event that set() took.
    bool hasEventStarted(std::int64_t secondsAhead) const;
    bool hasEventEnded(std::int64_t secondsAhead) const;
    std::int64_t getRemainTimeToStartEvent() const;

    std::vector<int> m_detailItems; ///< the kinds in the five slots at the last draw; 0 for an empty one

private:
    std::int64_t m_startTime = 0;
    std::int64_t m_endTime = 0;
    Ref<GachaItemMixNpc> m_npc;
};

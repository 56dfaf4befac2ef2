// The event in which the wallet's event currency earns rewards step by step, nine pieces of a picture among
// them.
#pragma once

#include "Data/Reward.h"
#include "Events/EventCurrency.h"
#include "Events/EventInfo.h"

#include <array>
#include <map>

class PuzzleEvent : public EventInfo, public EventTutorial
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void userDataReset() override;

    // --- Steps ---------------------------------------------------------------------------------------------

    bool needClaim() const;
    /// Sends a claim when one is due, and answers whether it did. The caller settles it with setClaimed().
    bool check() const;
    void setClaimed(int count) { claimedCount = count; }
    void addRewardCount(int count) { claimedCount += count; }
    /// The next step that the player has not reached; 0 after the last.
    int getNextRewardCount() const;

    // --- Pieces --------------------------------------------------------------------------------------------

    std::int64_t getCurrency(EVENT_CURRENCY_TYPE piece) const;
    /// The open window reveals a new piece; else the board calls the player.
    void addCurrency(EVENT_CURRENCY_TYPE piece, int count);
    /// Whether it has been revealed.
    bool getViewCurrency(EVENT_CURRENCY_TYPE piece) const;
    void setViewCurrency(EVENT_CURRENCY_TYPE piece);
    /// The first piece that waits to be revealed, or none.
    EVENT_CURRENCY_TYPE getViewCurrency() const;

    int conditionLevel = 0;
    std::map<int, std::vector<Reward>> countRewards; ///< by the total that earns them
    std::vector<Reward> allCompleteRewards;
    int claimedCount = 0; ///< the total up to which rewards are settled
    bool allComplete = false;

private:
    struct Piece
    {
        std::int64_t count = 0;
        bool shown = false;
    };
    std::array<Piece, EVENT_PUZZLE_9 - EVENT_PUZZLE_1 + 1> m_pieces;
};

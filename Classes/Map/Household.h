// Who lives in the home that is shown: those with a place walk on its map, all others are in store. It also
// keeps what they have for a visitor. ResidentMgr is the farm's household, HouseResidentMgr that of the
// rooms.
#pragma once

#include "Data/Currency.h"
#include "Map/Dweller.h"

#include <ranges>
#include <string>
#include <vector>

struct HouseGradeInfo;

/// What visits bring, by the master data.
struct VisitGifts
{
    const char* name; ///< in the log
    CURRENCY_TYPE currency;
    int amount; ///< of each gift
    int mostADay;
    int fewestGivers;
    int mostGivers;
};

class Household
{
public:
    using Dwellers = std::vector<Ref<Dweller>>;

    virtual ~Household() = default;

    // --- Who is there --------------------------------------------------------------------------------------
    Dweller* inSlot(int slot) const;
    int getUndisposedCount() const { return static_cast<int>(m_stored.size()); }
    bool isMaxLevel(int residentId) const;
    /// In store, and not yet seen in a list.
    bool hasNew() const;
    void cleanNewFlag();
    /// Those whose event is over bring its reward no more.
    void eventRewardEventEnd();
    /// The player has just logged in, and they stand still until he is there to see them.
    bool awaitsLoginGreeting() const;

    // --- Their places --------------------------------------------------------------------------------------
    /// The home so many grades on from the present one; null when there is none.
    virtual const HouseGradeInfo* home(int gradesOn) const = 0;
    /// The places, and one more for the offer while the home can still grow.
    virtual int getSlotCount() const = 0;
    /// Whether the player's level allows a home with more places.
    bool isSlotExpandable() const;
    /// The player gives him the place m_targetSlot, and whoever has it goes into store. False for one whom he
    /// does not have.
    bool place(int residentId);
    void store(int residentId);

    // --- On a visit ----------------------------------------------------------------------------------------
    void setVisitRewardInfo(int today);
    /// Some of them have something for the player.
    void showVisitReward();
    void hideAllVisitReward();
    /// What visits have brought today.
    int visitRewardToday() const;
    bool hasAllVisitRewards() const;
    /// The server's answer to the oldest gift that was taken. One that it refuses is still to be had.
    void onVisitRewardAnswered(const char* handler, const Json::Value& reply, const char* countKey);

    int m_targetSlot = 0; ///< the place that the next one gets

protected:
    /// That of the figures' class, for the log.
    explicit Household(const char* name) : m_name(name) {}

    virtual VisitGifts visitGifts() const = 0;
    virtual bool moveInByUser(Dweller& dweller) = 0;
    virtual bool moveOut(Dweller& dweller) = 0;

    /// Placed or in store.
    Dweller* withId(int residentId) const;
    static Dweller* find(const Dwellers& dwellers, int residentId);
    template <class Figure>
    static Figure* at(const Dwellers& dwellers, int index)
    {
        return index >= 0 && index < std::ssize(dwellers) ? static_cast<Figure*>(dwellers[index].get())
                                                          : nullptr;
    }
    template <class Figure>
    static auto all(const Dwellers& dwellers)
    {
        return std::views::transform(dwellers,
                                     [](const Ref<Dweller>& one) { return static_cast<Figure*>(one.get()); });
    }
    bool isPlaced(const Dweller* dweller) const;

    /// One who is not there yet is made, and goes into store. Null for an unknown kind.
    template <class Figure>
    Figure* meet(int residentId, const DwellerInfo* kind)
    {
        Dweller* known = withId(residentId);
        return static_cast<Figure*>(
            known ? known : add(residentId, kind ? Actor::load<Figure>(kind->uiFile) : nullptr));
    }
    /// From the store to the place m_targetSlot. What the player does is refused on a visit, and for a place
    /// that is taken or that the home does not have.
    bool takePlace(Dweller& dweller, bool byUser);
    /// He is on the map now: he begins to walk, and to bring rewards.
    static void settle(Dweller& dweller);
    /// Only who has a place, in the player's own home.
    bool mayMoveOut(const Dweller* dweller) const;
    void leavePlace(Dweller& dweller);
    void clearAll();

    /// All at once after the login; else each a moment after the one before.
    void sayHello(bool oneByOne);
    /// The player has taken a gift.
    void bookVisitReward(Dweller& giver);

    Dwellers m_placed; ///< in the order of their placing
    Dwellers m_stored;

private:
    Dweller* add(int residentId, const Ref<Dweller>& made);
    void confirmVisitRewards(int today);
    void showGifts();

    const std::string m_name;
    bool m_greetsAfterLogin = false;         ///< until they have, in the first home that the player comes to
    Dwellers m_givers;                       ///< who still have something for the visitor
    std::vector<Weak<Dweller>> m_unanswered; ///< whose gifts the server has yet to confirm, the oldest first
    int m_confirmedToday = 0;
    std::int64_t m_confirmedDay = 0; ///< the server counts in days of UTC
};

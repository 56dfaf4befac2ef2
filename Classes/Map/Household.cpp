/*
 * Moves dwellers between two lists, the placed and the stored, and keeps count of the gifts that a
 * visitor takes from them. Moving in goes through takePlace(), which reads m_targetSlot, so that
 * has to be set first; settle() then starts the walking and the rewards, and leavePlace() undoes
 * both. A taken gift passes its giver from m_givers to m_unanswered, and each answer of the server
 * removes the oldest entry there. The daily limit counts confirmed and unanswered gifts together,
 * so it holds before the server has replied.
 */
#include "Map/Household.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "engine/Clock.h"
#include "engine/Durations.h"

#include <algorithm>

namespace {

constexpr float kFirstHello = 1.65f;
constexpr float kBetweenHellos = 0.33f;
constexpr std::uint32_t kPercentFacingLeft = 45;

bool holds(const Household::Dwellers& dwellers, const Dweller* dweller)
{
    return std::ranges::count(dwellers, dweller, &Ref<Dweller>::get) > 0;
}

void transfer(Dweller& dweller, Household::Dwellers& from, Household::Dwellers& to)
{
    // Added before it is erased, so one of the lists holds a reference throughout and the dweller
    // cannot be freed in between.
    to.emplace_back(&dweller);
    std::erase(from, &dweller);
}

} // namespace

// --- Who is there ------------------------------------------------------------------------------------------

Dweller* Household::find(const Dwellers& dwellers, int residentId)
{
    const auto found = std::ranges::find(dwellers, residentId, &Dweller::residentId);
    return found != dwellers.end() ? found->get() : nullptr;
}

Dweller* Household::withId(int residentId) const
{
    Dweller* placed = find(m_placed, residentId);
    return placed ? placed : find(m_stored, residentId);
}

Dweller* Household::inSlot(int slot) const
{
    const auto found = std::ranges::find(m_placed, slot, &Dweller::slot);
    return found != m_placed.end() ? found->get() : nullptr;
}

bool Household::isPlaced(const Dweller* dweller) const
{
    return holds(m_placed, dweller);
}

bool Household::isMaxLevel(int residentId) const
{
    const Dweller* dweller = withId(residentId);
    const DwellerInfo* kind = dweller ? dweller->info() : nullptr;
    if (dweller && !kind)
        logAssert(m_name + "Info not found.");
    // An unknown resident, or one without info, counts as not at the top level.
    return kind && dweller->grade == kind->maxGrade;
}

bool Household::hasNew() const
{
    return std::ranges::any_of(m_stored, [](const Dweller* dweller) {
        const DwellerInfo* kind = dweller->info();
        return kind && kind->isNew;
    });
}

void Household::cleanNewFlag()
{
    for (const Dwellers* dwellers : {&m_placed, &m_stored})
        for (Dweller* dweller : *dwellers)
            if (DwellerInfo* kind = dweller->info())
                kind->isNew = false;
}

void Household::eventRewardEventEnd()
{
    for (const Dwellers* dwellers : {&m_placed, &m_stored}) // workers are in store
        for (Dweller* dweller : *dwellers)
            if (dweller->eventReward.start != 0) // another event may have something for him, too
                dweller->resetEventReward(false);
}

bool Household::awaitsLoginGreeting() const
{
    return m_greetsAfterLogin && EnvMgr::instance()->isOwnHome();
}

void Household::sayHello(bool oneByOne)
{
    // Greeting all at once ends the wait after the login, but not while nobody is placed, since
    // then nobody has greeted. Greeting one by one leaves the flag as it is.
    m_greetsAfterLogin &= oneByOne || m_placed.empty();
    float delay = kFirstHello;
    for (Dweller* dweller : m_placed)
        if (dweller->sayHello(delay, oneByOne) && oneByOne)
            delay += kBetweenHellos;
}

// --- Coming and going --------------------------------------------------------------------------------------

Dweller* Household::add(int residentId, const Ref<Dweller>& made)
{
    if (residentId < 1 || !made) {
        ScreenLog::instance()->trace("%s %s.", m_name.c_str(),
                                     residentId < 1 ? "data fault" : "load failure");
        return nullptr;
    }
    made->setResidentId(residentId);
    return m_stored.emplace_back(made);
}

bool Household::takePlace(Dweller& dweller, bool byUser)
{
    const HouseGradeInfo* own = home(0);
    // Slots count from 1. The bounds of the home and its ownership are checked for the player's
    // own moves alone, so a home that is being visited can still be filled. All checks come before
    // the first change, and a refusal leaves both lists untouched.
    if (!holds(m_stored, &dweller) || m_targetSlot < 1 || inSlot(m_targetSlot) ||
        (byUser && (!EnvMgr::instance()->isOwnHome() || !own || m_targetSlot > own->slotCount)))
        return false;
    transfer(dweller, m_stored, m_placed);
    dweller.slot = m_targetSlot;
    dweller.waitsForHello = byUser || awaitsLoginGreeting();
    if (Random::below(100) < kPercentFacingLeft)
        dweller.reverseScaleToLeft();
    return true;
}

void Household::settle(Dweller& dweller)
{
    // Times that are already set are kept; a reward is reset only where one is missing, so
    // settling again does not restart a running one.
    if (dweller.reward.start == 0 || dweller.reward.end == 0)
        dweller.resetReward();
    if (dweller.eventReward.start == 0)
        dweller.resetEventReward(false);
    // One who still has to greet stands still here, but his schedule is switched on all the same.
    if (!dweller.waitsForHello)
        dweller.startMoving();
    dweller.setSchedule(true);
}

bool Household::mayMoveOut(const Dweller* dweller) const
{
    return isPlaced(dweller) && EnvMgr::instance()->isOwnHome();
}

void Household::leavePlace(Dweller& dweller)
{
    transfer(dweller, m_placed, m_stored);
    dweller.slot = Dweller::kNoSlot;
    dweller.waitsForHello = true;
    dweller.clearReward();
    dweller.removeAllPath();
    dweller.setVisible(true); // he may not have appeared yet
    dweller.setSchedule(false);
}

void Household::clearAll()
{
    // m_unanswered is left alone: answers to gifts taken in the old home may still arrive and are
    // matched by their order. It holds weak references, so it does not keep those dwellers alive.
    m_placed.clear();
    m_stored.clear();
    m_givers.clear();
    m_greetsAfterLogin = EnvMgr::instance()->justLoggedIn;
}

// --- What the player does ----------------------------------------------------------------------------------

bool Household::isSlotExpandable() const
{
    const HouseGradeInfo* own = home(0);
    const int level = InventoryMgr::instance()->getLevel();
    const HouseGradeInfo* best = own;
    // The search stops at the first grade above the player's level, or at the last grade. With 3,
    // 4 and 6 slots unlocked at levels 1, 5 and 9, a player of level 6 gets 4 as the best, which
    // beats the present 3. Without a present home the loop does not run and the answer is false.
    for (int further = 0; const HouseGradeInfo* larger = home(further); ++further) {
        if (larger->unlockLevel > level)
            break;
        best = larger;
    }
    return own && best->slotCount > own->slotCount;
}

bool Household::place(int residentId)
{
    Dweller* chosen = withId(residentId);
    if (!chosen)
        return false;
    // The occupant has to leave first, because takePlace() refuses a slot that is taken.
    if (const Dweller* occupant = inSlot(m_targetSlot))
        store(occupant->residentId());
    cleanNewFlag();
    moveInByUser(*chosen);
    return true;
}

void Household::store(int residentId)
{
    Dweller* dweller = withId(residentId);
    if (!dweller)
        return;
    // This has to come before the move, as leavePlace() clears the reward.
    dweller->leaveReward();
    moveOut(*dweller);
}

// --- On a visit --------------------------------------------------------------------------------------------

void Household::setVisitRewardInfo(int today)
{
    confirmVisitRewards(today);
    m_unanswered.clear();
}

void Household::confirmVisitRewards(int today)
{
    m_confirmedToday = today;
    m_confirmedDay = EnvMgr::instance()->serverNow() / kDay;
}

int Household::visitRewardToday() const
{
    const bool isNewDay = EnvMgr::instance()->serverNow() / kDay > m_confirmedDay;
    // With 30 confirmed and two unanswered gifts of 10 the sum is 50. Once the server's day has
    // changed, the 30 no longer count and 20 remain.
    return (isNewDay ? 0 : m_confirmedToday) + static_cast<int>(m_unanswered.size()) * visitGifts().amount;
}

bool Household::hasAllVisitRewards() const
{
    return visitRewardToday() >= visitGifts().mostADay;
}

void Household::showVisitReward()
{
    const VisitGifts gifts = visitGifts();
    ScreenLog* log = ScreenLog::instance();
    if (const bool isUncles = EnvMgr::instance()->isUnclesHome(); isUncles || hasAllVisitRewards()) {
        log->trace("%s %s", gifts.name, isUncles ? "UNCLE FARM" : "ALL COMPLETED");
        return;
    }
    const int least = std::max(gifts.fewestGivers, 0);
    const int most = std::max(gifts.mostGivers, least);
    // The 1 added makes both ends possible: for 2 to 5 givers, 0 to 3 is added to 2. The two lines
    // above raise limits that are negative or out of order, so the difference cannot wrap around
    // when it becomes unsigned.
    const int count = least + static_cast<int>(Random::below(static_cast<std::uint32_t>(most - least) + 1));
    log->trace("%s MIN:%d, MAX:%d, TOT:%d", gifts.name, least, most, count);
    // Those who were placed first are chosen. The smaller of the two numbers keeps the end of the
    // range inside the list when fewer are placed than were drawn.
    m_givers.assign(m_placed.begin(),
                    m_placed.begin() + std::min<std::ptrdiff_t>(count, std::ssize(m_placed)));
    showGifts();
}

void Household::showGifts()
{
    if (hasAllVisitRewards())
        return;
    for (Dweller* giver : m_givers)
        if (!giver->hasRewardBalloon())
            giver->showVisitReward();
}

void Household::hideAllVisitReward()
{
    if (EnvMgr::instance()->isOwnHome()) // the last gift may land when the player is back
        return;
    for (Dweller* dweller : m_placed)
        dweller->resetVisitReward();
}

void Household::bookVisitReward(Dweller& giver)
{
    const VisitGifts gifts = visitGifts();
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::VISIT_REWARD);
    InventoryMgr::instance()->addCurrency(gifts.currency, gifts.amount);
    StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_FRIEND_HERO_TOBBIN_REWARD_FriendHeroTobbinReward,
                              {.type = "CURRENCY", .id = gifts.currency, .value = gifts.amount},
                              "VisitReward");
    std::erase(m_givers, &giver);
    // From here on the gift counts towards the day, so the check below can already hide the others
    // without waiting for the server.
    m_unanswered.emplace_back(&giver);
    if (hasAllVisitRewards())
        hideAllVisitReward();
}

void Household::onVisitRewardAnswered(const char* handler, const Json::Value& reply, const char* countKey)
{
    Weak<Dweller> giver; // a new home may have brought the day's count meanwhile
    if (!m_unanswered.empty()) {
        // The reply is matched to a gift by order alone. The entry goes before the reply is read,
        // or a confirmed gift would be counted twice, in the new total and as unanswered. After a
        // refusal its amount no longer counts, which can reopen the daily limit for showGifts().
        giver = m_unanswered.front();
        m_unanswered.erase(m_unanswered.begin());
    }
    const bool isGood = checkEach(handler, reply, {}, [&](const Json::Value& result) {
        const int before = m_confirmedToday;
        confirmVisitRewards(json::number(result, countKey));
        ScreenLog::instance()->trace("%s : %d, %d", handler, before, m_confirmedToday);
    });
    if (isGood)
        return;
    recover(); // the game has paid already
    // He may have been freed or have left his place since the gift was taken; then it is not
    // offered again.
    if (giver && isPlaced(giver)) {
        m_givers.emplace_back(giver.get());
        showGifts();
    }
}

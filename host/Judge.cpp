#include "host/Judge.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/InventoryMgr.h"
#include "Market/RoadsideShopUI.h"
#include "Orders/OrderMgr.h"
#include "Platform/KoravelManager.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "engine/Faults.h"
#include "host/Ledger.h"
#include "host/Phone.h"
#include "host/PhoneWindow.h"
#include "host/Playing.h"
#include "host/ShownStage.h"
#include "host/Store.h"
#include "server/GameServer.h"

#include <algorithm>
#include <ranges>

namespace host {
namespace {

constexpr double kLongestWait = 20;    // of an overlay or a touch lock
constexpr double kLongestFarewell = 4; // of an object that is cleared away
constexpr std::size_t kLastActions = 12;
constexpr std::size_t kMostFaults = 20;
constexpr const char* kComplaints[] = {" failed",
                                       " failed.",
                                       " failure",
                                       " failure.",
                                       " failure!",
                                       " mismatch in RoadshopGet",
                                       "Order reward slot error!"};
constexpr const char* kEndedOffers[] = {
    "The bonus is over.",          "That is not on offer now.",      "The offer is not open for this player.",
    "It is not on sale now.",      "The exchange has been renewed.", "This is sold.",
    "This order has come already."};

using Faults = std::vector<std::string>;

/// The game cannot know which words are allowed, what code a coupon has, whether a neighbour was quicker, or
/// whether a bonus, an offer or a wait ends while its order is on the way: it waits for the answer.
bool isLeftToTheServer(const server::Refused& refused)
{
    const std::string& action = refused.action;
    return action == "user_nickname_save" || action == "user_profile_comments_save" ||
           action == "user_coupon_register" || action.ends_with("_lock") ||
           std::ranges::count(kEndedOffers, refused.message) > 0;
}

/// Some handlers assert that the server says yes, and any may notice a result that never comes.
void forgiveComplaints(bool isMisled)
{
    for (const std::string& fault : engine::Faults::take()) {
        const auto endsWith = [&fault](const char* end) { return fault.ends_with(end); };
        if (!fault.starts_with("Assert failed: ") ||
            !(isMisled || std::ranges::any_of(kComplaints, endsWith)))
            engine::Faults::report(fault);
    }
}

Faults refusalsOf(Phone& phone)
{
    if (!phone.server())
        return {};
    bool isExcused = false;
    while (phone.troubles.takeSetback()) {
        isExcused = true;
        Phone::settle();
    }
    const std::vector<server::Refused> refusals = phone.server()->takeRefusals();
    if (isExcused || phone.troubles.isGameMisled())
        return forgiveComplaints(phone.troubles.isGameMisled()), Faults();
    Faults faults;
    for (const server::Refused& refused : refusals)
        if (!isLeftToTheServer(refused))
            faults.push_back("the server has refused " + refused.action + ": " + refused.message);
    return faults;
}

/// The game asks for much at each load; only what the player has done tells a story.
std::string lastActionsOf(Phone& phone)
{
    std::vector<std::string> deeds = phone.server() ? phone.server()->actions() : std::vector<std::string>();
    std::erase_if(deeds, [](const std::string& name) {
        return name.ends_with("_get") || name.starts_with("user_") || name == "verify_auth";
    });
    std::string text = "\n  The last actions:";
    for (const std::string& name :
         deeds | std::views::drop(deeds.size() - std::min(deeds.size(), kLastActions)))
        text += " " + name;
    return text;
}

std::string verdict(const Faults& faults, const std::string& lastActions)
{
    std::string text;
    for (const std::string& fault : faults | std::views::take(kMostFaults))
        text += "\n  " + fault;
    if (faults.size() > kMostFaults)
        text += "\n  … and " + std::to_string(faults.size() - kMostFaults) + " more";
    return faults.empty() ? "" : text + lastActions;
}

/// Null when the player can play on.
const char* hindrance()
{
    StageInterface* stage = playableStage();
    if (!stage)
        return "the game shows nothing to play on";
    if (stage->isPacketLoadingVisible())
        return "the waiting overlay stays";
    return stage->isAllTouchLocked() ? "the touches stay locked" : nullptr;
}

Faults differencesAtOpenStand()
{
    playing::release();
    if (!Phone::settle() || !playing::until([] { return !hindrance(); }, kLongestWait) ||
        !StageInterface::m_instance->shown<RoadsideShopUI>() || !EnvMgr::instance()->isOwnHome())
        return {};
    const Ledger played = Ledger::ofStand();
    Comm::instance()->roadshopGet();
    Phone::settle();
    return played.differencesFrom(Ledger::ofStand());
}

/// In a mode whose things the game knows only there: it asks for them again.
Faults differencesInMode(Ledger (*read)(), void (*ask)())
{
    playing::release();
    if (!Phone::settle() || !playing::until([] { return !hindrance(); }, kLongestWait))
        return {};
    const Ledger played = read();
    ask();
    Phone::settle();
    return played.differencesFrom(read());
}

/// The server wears the accessories at the cast, the game when the fish has bitten.
bool isFloatOnItsWay()
{
    const TsuriSpot* spot = StageTsuri::g_stageTsuri->getSpot();
    return spot && Player::of(spot)->running() == "cast";
}

Faults differencesAwayFromFarm()
{
    // A fight that goes on has changed what only the server will tell at its end.
    if (StageTsuri::g_stageTsuri) {
        playing::until([] { return !isFloatOnItsWay(); }, kLongestWait);
        return differencesInMode(Ledger::ofFishing, [] {
            Comm::instance()->getUserTsuri();
            Comm::instance()->tsuriGetAchieve();
            Comm::instance()->tsuriDailyMissionGet(false);
        });
    }
    if (!StageHouse::g_stageHouse || !StageHouse::isOwnHouse())
        return {};
    StageHouse::g_stageHouse->closeAllUI(); // what the player holds goes back to its place
    return differencesInMode(Ledger::ofHouse,
                             [] { Comm::instance()->getUserHouse(EnvMgr::instance()->userId); });
}

/// The next start would bring what has been paid for, and that would be no fault.
void receivePurchases()
{
    if (!Store::hasOrders())
        return;
    playing::until([] { return !Store::hasOrders(); }, Store::kLateSeconds);
    KoravelManager::instance()->koravelBillingInitialize();
    Phone::settle();
}

const char* comeToRest(Phone& phone)
{
    playing::release();
    Phone::settle();
    phone.returnToFarm();
    receivePurchases();
    const auto isFree = [] {
        PhoneWindow::closeAll(); // the store may open only now
        return !hindrance();
    };
    if (!playing::until(isFree, kLongestWait))
        return hindrance();
    StageInterface::m_instance->closeAllUI();
    playing::wait(kLongestFarewell);
    // After the last visitor the game lets a while pass before it asks for the next; a fresh load asks at
    // once.
    playing::until(
        [] { return !std::ranges::all_of(OrderMgr::instance()->m_orderNpcs, &OrderNpc::m_isClosed); },
        kLongestWait);
    if (!Phone::settle())
        return "the game does not come to rest with the server";
    playing::until([] { return !hindrance(); }, kLongestWait);
    return hindrance();
}

Faults differencesAfterLoad(Phone& phone)
{
    // The server counts a level at once; the game may wait for a good moment to celebrate it.
    InventoryMgr::instance()->checkLevelUp();
    const auto read = Stage::g_stage && EnvMgr::instance()->isOwnHome() ? Ledger::ofGame : Ledger::ofVisitor;
    const Ledger played = read();
    const bool isMisled = phone.troubles.isGameMisled();
    if (!phone.enterFarm() || !Phone::settle())
        return {"the farm does not open again"};
    phone.troubles.takeSetback();
    return isMisled ? Faults() : played.differencesFrom(read());
}

} // namespace

std::string judge(Phone& phone)
{
    const Troubles::Truce truce(phone.troubles);
    Faults faults = phone.troubles.isGameMisled() ? Faults() : differencesAtOpenStand();
    if (!phone.troubles.isGameMisled())
        std::ranges::move(differencesAwayFromFarm(), std::back_inserter(faults));
    const char* hindered = comeToRest(phone);
    const std::string lastActions = lastActionsOf(phone);
    std::ranges::move(refusalsOf(phone), std::back_inserter(faults));
    for (std::string& fault : hindered ? Faults{hindered} : differencesAfterLoad(phone))
        faults.push_back(std::move(fault));
    return verdict(faults, lastActions);
}

std::string judgeRefusals(Phone& phone)
{
    const Faults faults = refusalsOf(phone);
    return faults.empty() ? "" : verdict(faults, lastActionsOf(phone));
}

} // namespace host

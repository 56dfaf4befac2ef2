/*
 * Ends a running job at once in exchange for gems. finishForGems() and finishConstructionForGems()
 * ask payablePrice() for the present price, let spend() do the local bookkeeping and report the
 * deal through Comm. For makers and animals the job is ended before the gems are taken, because
 * the subject can still refuse with a negative entry id, and then nothing has been spent.
 */
#include "Buildings/finishForGems.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Livestock.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/oneTapDeals.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/JellButtonParticle.h"

#include <algorithm>
#include <optional>

namespace {

/// As the popups show it. None when the time is up anyway, when the player has not so many, or when he has
/// only just paid.
template <class Subject>
std::optional<int> payablePrice(Subject& subject)
{
    // spend() starts this rest, so a quick second tap gets no price and is not charged again.
    if (!Stage::g_stage || subject.getRemainTime() <= 0 || oneTapDeals::areResting())
        return std::nullopt;
    // A subject that asks 0 gems while time is left still costs 1.
    const int price = std::max(subject.getFlashGem(), 1);
    if (InventoryMgr::instance()->getCurrency(CURRENCY_GEM) >= price)
        return price;
    Stage::g_stage->openInsufficientDiaUI();
    return std::nullopt;
}

void spend(int gems, Node& on, PlumvexCaller::MoneyReason reason, const std::string& code)
{
    StatisticsMgr::reportUse(reason, CURRENCY_GEM, gems, code);
    InventoryMgr::instance()->addCurrency(CURRENCY_GEM, -gems);
    Stage::g_stage->refreshHUD(false);
    oneTapDeals::rest();
    if (const auto sparks = JellButtonParticle::createFromUIFile())
        sparks->play(&on, gems);
}

} // namespace

bool finishForGems(MapObject& maker, Node* button)
{
    if (maker.queue().empty()) {
        logAssert("mapObject is corrupted.");
        return false;
    }
    const std::optional<int> price = payablePrice(maker);
    const Item* item = maker.getMakingItem();
    // -1 stands for no price or no item as well as for a refusal, so below this check both price
    // and item can be dereferenced.
    const std::int64_t entryId = price && item ? maker.finishItem(true) : -1;
    if (entryId < 0)
        return false;
    const std::int64_t now = EnvMgr::instance()->serverNow();

    spend(*price, button ? *button : maker, PlumvexCaller::MONEY_U_ITEM_MAKE_TIME_SAVE_ItemMakeTimeSave,
          item->code);
    // The three builders share one signature, so one call through the chosen pointer serves them.
    const auto send = maker.is(MapObjectKind::Mine)     ? &Comm::mineFinishCost
                      : maker.is(MapObjectKind::Fisher) ? &Comm::fishFinishCost
                                                        : &Comm::itemFinishCost;
    (Comm::instance()->*send)(maker.clientActionId(), entryId, now, *price);
    AchieveMgr::instance()->onTimeSaved();
    return true;
}

bool finishForGems(Livestock& animal)
{
    const std::optional<int> price = payablePrice(animal);
    const std::int64_t entryId = price ? animal.finishByCost() : -1;
    if (entryId < 0)
        return false;
    spend(*price, animal, PlumvexCaller::MONEY_U_ITEM_MAKE_TIME_SAVE_ItemMakeTimeSave,
          animal.object() ? animal.object()->code : "");
    Comm::instance()->itemFinishCost(animal.clientActionId(), entryId, EnvMgr::instance()->serverNow(),
                                     *price);
    AchieveMgr::instance()->onTimeSaved();
    return true;
}

bool finishConstructionForGems(Building& site)
{
    // A finished site gets no price. For an unfinished one, setOpenable() supplies the id that the
    // request carries.
    const std::optional<int> price = site.isConstructionDone() ? std::nullopt : payablePrice(site);
    if (!price)
        return false;
    spend(*price, site, PlumvexCaller::MONEY_U_OBJECT_MAKE_TIME_SAVE_ObjectMakeTimeSave, site.object()->code);
    Comm::instance()->objectBuildCost(site.setOpenable(), *price);
    return true;
}

/*
 * Fills the general strip with the farm's gachas, which it takes from farmGachas, and switches the
 * money display while the shop is open. It also starts the shop's lesson on opening and saves it
 * on closing, if it is due at that moment.
 */
#include "Gacha/GachaShop.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Gacha/farmGachas.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr const char* kTutorial = "GACHA";
constexpr int kTutorialLevel = 8;

bool isLessonDue()
{
    // Exactly level 8 counts, not those above it, and only in the player's own home.
    return InventoryMgr::instance()->getLevel() == kTutorialLevel && EnvMgr::instance()->isOwnHome();
}

} // namespace

Ref<GachaShop> GachaShop::createFromUIFile()
{
    const auto shop = readUI<GachaShop>("gacha_shop_scroll");
    if (!shop)
        logAssert("GachaShop loading failed.");
    return shop;
}

bool GachaShop::open()
{
    // The money display and the lesson wait until the strip has really opened; close() keeps the
    // same rule.
    if (!GachaStrip::open())
        return false;
    MoneyHUD::showFor(MoneyHUD::GACHA_SHOP);
    if (isLessonDue()) {
        TutorialMgr::loadTutorial(kTutorial, true);
        TutorialMgr::readyTutorial(kTutorial);
    }
    return true;
}

bool GachaShop::close()
{
    if (!GachaStrip::close())
        return false;
    MoneyHUD::showFor(MoneyHUD::NO_SHOP);
    if (isLessonDue())
        TutorialMgr::saveTutorial(kTutorial);
    return true;
}

std::vector<const GachaInfo*> GachaShop::listGachas() const
{
    return farmGachas::listed();
}

GachaOffer GachaShop::offerOf(const GachaInfo& gacha) const
{
    return farmGachas::offerOf(gacha);
}

void GachaShop::openPopup(const GachaInfo& gacha)
{
    farmGachas::openPopup(gacha);
}

std::vector<const EventInfo*> GachaShop::listEvents() const
{
    using enum EventList;
    std::vector<const EventInfo*> events;
    // The strip sets its timer by the starts and ends of these events. A kind missing from this
    // list would not make the cards change on time.
    for (const EventList list : {GACHA_NEW, GACHA_CHANGE, GACHA_LIMIT_COUNT, GACHA_NON_OVERLAP, GACHA_STEP_UP,
                                 GACHA_DISCOUNT, GACHA_CHOICE, GACHA_BONUS_REWARD})
        for (const EventInfo* event : EventMgr::instance()->records(list))
            events.push_back(event);
    return events;
}

/*
 * Fills the general gacha strip with the gachas of the house. The strip does the showing and asks
 * through the overrides here; which gachas there are, what each offers and which popup asks for a
 * pull is answered by houseGachas. A card of its own adds the count of owned prizes and a mark for
 * the score event. Opening and closing also load and save the tutorial, each only after the strip
 * has agreed.
 */
#include "House/Shops/HouseGachaShop.h"

#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "House/Shops/houseGachas.h"

#include <algorithm>

namespace {

constexpr const char* kLessons = "HOUSE_GACHA";

// The cast is unchecked: it holds only while each record that listGachas() gives to the strip is a
// HouseGachaInfo.
const HouseGachaInfo& ofHouse(const GachaInfo& gacha)
{
    return static_cast<const HouseGachaInfo&>(gacha);
}

class HouseGachaShopTableItem : public GachaStripCard
{
public:
    void show(const GachaInfo& gacha, const GachaOffer& offer) override
    {
        GachaStripCard::show(gacha, offer);
        // With 3 of 10 entries owned this reads "3/10". Entries are counted, not distinct prizes,
        // so one listed twice counts twice on both sides.
        m_collection->setString(std::to_string(std::ranges::count_if(gacha.probList, houseGachas::isOwned)) +
                                "/" + std::to_string(gacha.probList.size()));
        const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
        m_scoreEvent->setVisible(event && event->isEventGacha(gacha.gachaId));
    }

private:
    Named<Label> m_collection{this, "collection"};
    Named<Node> m_scoreEvent{this, "score_event"};
};

} // namespace

HouseGachaShop::HouseGachaShop() : GachaStrip("house_gacha_shop_item", loaderFor<HouseGachaShopTableItem>())
{
}

Ref<HouseGachaShop> HouseGachaShop::createFromUIFile()
{
    const auto shop = readUI<HouseGachaShop>("house_gacha_shop_scroll");
    if (!shop)
        logAssert("HouseGachaShop loading failed.");
    return shop;
}

bool HouseGachaShop::open()
{
    if (!GachaStrip::open())
        return false;
    HouseTutorialMgr::instance()->loadHouseTutorial(kLessons, true);
    HouseTutorialMgr::instance()->readyHouseTutorial(kLessons);
    return true;
}

bool HouseGachaShop::close()
{
    if (!GachaStrip::close())
        return false;
    HouseTutorialMgr::instance()->saveHouseTutorial(kLessons);
    return true;
}

std::vector<const GachaInfo*> HouseGachaShop::listGachas() const
{
    return houseGachas::listed();
}

GachaOffer HouseGachaShop::offerOf(const GachaInfo& gacha) const
{
    return houseGachas::offerOf(ofHouse(gacha));
}

void HouseGachaShop::openPopup(const GachaInfo& gacha)
{
    houseGachas::openPopup(ofHouse(gacha));
}

std::vector<const EventInfo*> HouseGachaShop::listEvents() const
{
    using enum EventList;
    std::vector<const EventInfo*> events;
    // The events come out list by list in this order, and none is filtered out.
    for (const EventList list : {HOUSE_GACHA_STEP_UP, GACHA_CHANGE, GACHA_LIMIT_COUNT, GACHA_NON_OVERLAP})
        for (const EventInfo* event : EventMgr::instance()->records(list))
            events.push_back(event);
    return events;
}

// The stage: what arrives for the house.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "House/HouseInventoryGauge.h"
#include "House/Rooms/House.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/RewardLook.h"
#include "Modes/Flight.h"
#include "engine/View.h"

#include <utility>

namespace {

constexpr int kExperienceId = 1;

Action markHouse()
{
    return call([] {
        if (House* house = House::onFarm())
            house->showNewMark(true);
    });
}

void flyToHouse(Stage& stage, std::string icon, int count, Point from, float wait, Action atLast)
{
    if (icon.empty())
        return;
    const auto* gauge = stage.firstChild<HouseInventoryGauge>();
    Flight{.icon = std::move(icon),
           .count = count,
           .from = from,
           .to = Flight::target(&stage, gauge ? gauge->getIconWorldPos() : Point{}),
           .wait = wait,
           .onTheWay = call([&stage] { stage.showHouseInventoryGauge(); }),
           .atLast = std::move(atLast)}
        .start(&stage);
    SoundMgr::instance()->playEff("common_output_item_touch.mp3");
}

} // namespace

void Stage::onMailAttachHouse(const Reward& forHouse, const Reward& other)
{
    const Point middle{View::designSize().width / 2, View::designSize().height / 2};
    if (forHouse.value > 0) {
        if (forHouse.type == "HOUSE_RESIDENT")
            showHouseResidentOutput(middle, static_cast<int>(forHouse.id), forHouse.value, 0);
        else if (forHouse.type == "HOUSE_OBJECT")
            showHouseObjectOutput(middle, static_cast<int>(forHouse.id), forHouse.value, 0);
        else
            logAssert("Unknown house attach type.");
    }
    if (other.value <= 0)
        return;
    if (other.type == "ETC" && other.id == kExperienceId)
        showExpEffect(middle, other.value, 0);
    else if (other.type == "CURRENCY" && other.id == CURRENCY_COIN)
        showCoinEffect(middle, other.value, 0, true);
    else if (other.type == "CURRENCY" && other.id == CURRENCY_GEM)
        showGemEffect(middle, other.value, 0, true);
    else if (other.type != "ETC")
        logAssert("Unknown house attach type.");
}

void Stage::showHouseObjectOutput(Point at, int houseObjectId, int count, float wait)
{
    flyToHouse(*this, RewardLook::of({.type = "HOUSE_OBJECT", .id = houseObjectId}).icon, count, at, wait,
               markHouse());
}

void Stage::showHouseResidentOutput(Point at, int houseResidentId, int count, float wait)
{
    flyToHouse(*this, RewardLook::of({.type = "HOUSE_RESIDENT", .id = houseResidentId}).icon, count, at, wait,
               markHouse());
}

void Stage::showHouseCurrencyOutput(Point at, CURRENCY_TYPE currency, int amount, float wait, bool credit)
{
    if (credit)
        InventoryMgr::instance()->addCurrency(currency, amount);
    flyToHouse(*this, IconUtil::get(currency, false), amount, at, wait, markHouse());
}

void Stage::showHouseShareDataOutPut(Point at, HOUSE_SHARE_DATA_TYPE type, int id, int count, float wait)
{
    if (type == HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET)
        flyToHouse(*this, IconUtil::getFromType("HOUSE_SHARE_DATA", id, nullptr, false), count, at, wait, {});
}

void Stage::showHouseInventoryGauge()
{
    if (auto* gauge = firstChild<HouseInventoryGauge>())
        gauge->run();
}

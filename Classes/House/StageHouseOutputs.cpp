// The stage: what arrives for the house.
#include "Farm/Stage.h"

#include "House/HouseInventoryGauge.h"
#include "House/Rooms/House.h"
#include "Inventory/award.h"
#include "Modes/Flight.h"
#include "engine/View.h"

Flight Stage::wayToHouse(const Reward& prize)
{
    const auto* gauge = firstChild<HouseInventoryGauge>();
    const auto markHouse = [] {
        if (House* house = House::onFarm())
            house->showNewMark(true);
    };
    return {.to = Flight::target(this, gauge ? gauge->getIconWorldPos() : Point{}),
            .sound = kOutputSound,
            .onTheWay = call(this, &Stage::showHouseInventoryGauge),
            .atLast = prize.type == "HOUSE_SHARE_DATA" ? Action{} : call(markHouse)};
}

void Stage::onMailAttachHouse(const Reward& forHouse, const Reward& other)
{
    const Point middle{View::designSize().width / 2, View::designSize().height / 2};
    if (forHouse.value > 0)
        flyToHouse(middle, forHouse, 0);
    award(other, {.from = middle});
}

void Stage::flyToHouse(Point from, const Reward& prize, float wait)
{
    wayToHouse(prize).bring(this, prize, from, wait);
}

void Stage::showHouseObjectOutput(Point at, int houseObjectId, int count, float wait)
{
    flyToHouse(at, {.type = "HOUSE_OBJECT", .id = houseObjectId, .value = count}, wait);
}

void Stage::showHouseResidentOutput(Point at, int houseResidentId, int count, float wait)
{
    flyToHouse(at, {.type = "HOUSE_RESIDENT", .id = houseResidentId, .value = count}, wait);
}

void Stage::showHouseCurrencyOutput(Point at, CURRENCY_TYPE currency, int amount, float wait, bool credit)
{
    const Reward sum{.type = "CURRENCY", .id = currency, .value = amount};
    credit ? award(sum, {.from = at, .wait = wait}) : letFly(at, sum, wait);
}

void Stage::showHouseShareDataOutPut(Point at, int id, int count, float wait)
{
    flyToHouse(at, {.type = "HOUSE_SHARE_DATA", .id = id, .value = count}, wait);
}

void Stage::showHouseInventoryGauge()
{
    if (auto* gauge = firstChild<HouseInventoryGauge>())
        gauge->run();
}

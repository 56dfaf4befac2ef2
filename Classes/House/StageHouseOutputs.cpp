// The stage: what arrives for the house.
#include "Farm/Stage.h"

#include "House/HouseInventoryGauge.h"
#include "House/Rooms/House.h"
#include "Inventory/award.h"
#include "Modes/Flight.h"
#include "engine/View.h"

// Without a gauge on the stage the flight aims at the origin.
Flight Stage::wayToHouse(const Reward& prize)
{
    const auto* gauge = firstChild<HouseInventoryGauge>();
    // The house is looked up when the prize arrives; if there is none by then, nothing is marked.
    const auto markHouse = [] {
        if (House* house = House::onFarm())
            house->showNewMark(true);
    };
    // A prize of type HOUSE_SHARE_DATA lands without a mark on the house.
    return {.to = Flight::target(this, gauge ? gauge->getIconWorldPos() : Point{}),
            .sound = kOutputSound,
            .onTheWay = call(this, &Stage::showHouseInventoryGauge),
            .atLast = prize.type == "HOUSE_SHARE_DATA" ? Action{} : call(markHouse)};
}

void Stage::onMailAttachHouse(const Reward& forHouse, const Reward& other)
{
    const Point middle{View::designSize().width / 2, View::designSize().height / 2};
    // A part of value 0 does not fly, so a mail with one kind of reward starts one flight.
    if (forHouse.value > 0)
        wayToHouse(forHouse).bring(this, forHouse, middle, 0);
    if (other.value > 0)
        letFly(middle, other);
}

void Stage::showHouseInventoryGauge()
{
    if (auto* gauge = firstChild<HouseInventoryGauge>())
        gauge->run();
}

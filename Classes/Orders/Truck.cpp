/*
 * Runs a delivery as one long path of named steps, from the parking place to town and back.
 * m_deliverySlot marks the run: deliver() sets it, and reward() hands it to the stage and clears
 * it, either as the last step or early through reset(). The road's points come from the map layer.
 */
#include "Orders/Truck.h"

#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Player.h"

namespace {

constexpr float kSpeed = 230;
constexpr float kEngineSeconds = 1, kTownSeconds = 5;
constexpr int kOneRow = 1000;

// Needs a stage with a map layer; neither is checked here.
Point roadPoint(MapLayer::ORDER_TRUCK_PT_TYPE type)
{
    return Stage::g_stage->mapLayer()->getOrderTruckPoint(type);
}

} // namespace

bool Truck::initWithTopNode(Node* top)
{
    if (!Actor::initWithTopNode(top))
        return false;
    m_autoFlip = false; // each way has a picture of its own
    // The name serves as both action and sequence. The lambda keeps only the pointer, which stays
    // valid because these are string literals.
    for (const char* look : {"start", "start_r", "return", "return_r", "power_on_off", "parking"})
        insertAction(look, call([this, look] { animationManager()->run(look); }));
    insertAction("show", call([this] { setVisible(true); }));
    insertAction("hide", call([this] { setVisible(false); }));
    insertAction("reward", call([this] { reward(); }));
    scheduleUpdate();
    return true;
}

int Truck::calcZOrder()
{
    return Actor::calcZOrder() + kOneRow;
}

bool Truck::isSelected(Point world)
{
    m_selectionPriority = NodeUtil::getSelectedBatchNode(this, world, nullptr) ? 1 : 0;
    return m_selectionPriority != 0;
}

void Truck::deliver(int slot, float wait)
{
    m_deliverySlot = slot;
    removeAllPath();
    const Point home = roadPoint(MapLayer::ORDER_TRUCK_START);
    const Point curve = roadPoint(MapLayer::ORDER_TRUCK_CURVE);
    const Point town = roadPoint(MapLayer::ORDER_TRUCK_OUT);
    // Each step has a name, a target, a speed and a delay; those without a speed change the look
    // or wait on the spot. The picture turns to "start_r" at the curve before the next stretch is
    // driven, and the truck stays hidden in town for the 5 seconds that delay "show".
    const ActionInPath steps[] = {{"power_on_off", position(), 0, wait},
                                  {"start", home, 0, kEngineSeconds},
                                  {"start", curve, kSpeed},
                                  {"start_r", curve},
                                  {"start_r", town, kSpeed},
                                  {"hide", town},
                                  {"show", town, 0, kTownSeconds},
                                  {"return", roadPoint(MapLayer::ORDER_TRUCK_CURVE_R), kSpeed},
                                  {"return", curve, kSpeed},
                                  {"start", home, kSpeed}, // in reverse
                                  {"power_on_off", home},
                                  {"parking", home, 0, kEngineSeconds},
                                  {"reward", home}};
    for (const ActionInPath& step : steps)
        insertPath(step);
    startPath();
}

void Truck::reset()
{
    if (isParked())
        return;
    setVisible(true);
    removeAllPath();
    animationManager()->run("parking");
    setPosition(roadPoint(MapLayer::ORDER_TRUCK_START));
    reverseScaleToRight();
    reward();
}

void Truck::reward()
{
    // The slot is cleared before the stage is called, so isParked() already holds there and a
    // second call does nothing.
    if (!isParked())
        Stage::g_stage->showOrderComplete(std::exchange(m_deliverySlot, kNoSlot));
}

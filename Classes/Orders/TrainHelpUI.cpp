/*
 * Keeps a popup above the train of the current order and shows in it how many boxes were helped
 * with and who helped last. Nothing is stored about the train: the order is read afresh from
 * OrderMgr on each use. While open, update() follows the train's position and a timer looks for a
 * portrait to redraw; close() stops both.
 */
#include "Orders/TrainHelpUI.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Orders/OrderMgr.h"
#include "Social/PortraitMgr.h"
#include "engine/Touch.h"

namespace {

constexpr const char* kCheckPortrait = "checkPortrait";
constexpr float kCheckSeconds = 1;

const OrderMass& order()
{
    return OrderMgr::instance()->m_orderMass;
}

/// Null when nobody has helped.
const OrderMassItem* latestHelp()
{
    const OrderMassItem* latest = nullptr;
    // Times must be above 0, and of two equal times the first box wins: 50, 80, 80 gives the
    // second box.
    for (const OrderMassItem& box : order().boxesInUse())
        if (box.m_helperId > 0 && box.m_deliveredTime > (latest ? latest->m_deliveredTime : 0))
            latest = &box;
    return latest;
}

} // namespace

Ref<TrainHelpUI> TrainHelpUI::createFromUIFile()
{
    const auto popup = readUI<TrainHelpUI>("social_help_portrait_train");
    if (!popup)
        logAssert("TrainHelpUI loading failed.");
    return popup;
}

bool TrainHelpUI::open()
{
    if (!UILayerModaless::open())
        return false;
    // Places the popup at once, without waiting for the first scheduled update.
    update(0);
    scheduleUpdate();
    schedule(kCheckPortrait, every(kCheckSeconds), [this](float) { checkPortrait(); });
    return true;
}

bool TrainHelpUI::close()
{
    if (!UILayerModaless::close())
        return false;
    unscheduleUpdate();
    unschedule(kCheckPortrait);
    return true;
}

void TrainHelpUI::refresh()
{
    const int helped = order().getHelpedCount();
    if (helped <= 0) {
        close();
        return;
    }
    player()->run(std::to_string(helped));
    if (const OrderMassItem* box = latestHelp())
        PortraitMgr::instance()->show(m_portrait, box->m_helperImgUrl, box->m_helperId);
}

void TrainHelpUI::checkPortrait()
{
    // Reading the flag also clears it, so one signal causes one refresh.
    if (std::exchange(Stage::g_portraitSection[PORTRAIT_TRAIN_HELP], false))
        refresh();
}

void TrainHelpUI::update(float)
{
    const Train* train = order().m_train;
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    if (train && train->getUiPosNode() && map)
        setPosition(map->convertMapPosToLayerPos(train->position() + train->getUiPosNode()->position()));
}

bool TrainHelpUI::pbTouchBegan(Touch* touch)
{
    if (!Rect{{}, m_portrait->size()}.contains(m_portrait->toLocal(touch->location())))
        return false;
    // The local reference keeps the train alive during the call, which may open a screen that
    // sends it off.
    if (const Ref<Train> train = order().m_train)
        train->openProperUI();
    return true;
}

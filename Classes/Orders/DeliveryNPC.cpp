#include "Orders/DeliveryNPC.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Player.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kThinkTimer = "DeliveryNPC";
constexpr const char* kTicker = "remainTime";
constexpr float kThinkSeconds = 4, kBetweenThoughts = 2;
constexpr float kSpeed = 120;
constexpr Size kSize{100, 70};
constexpr Point kOverHead{0, 80}, kNoticePlace{0, 60}, kTalkboxOffset{-82, 10};
constexpr int kOrdersPerRow = 1000, kInFrontOfAll = 10'000'000;
constexpr float kReachInTiles = 10;
constexpr int kDecisiveHit = 3;

template <class T>
void dismiss(Weak<T>& node)
{
    if (node)
        node->removeFromParent();
    node = nullptr;
}

} // namespace

bool DeliveryNPC::initWithTopNode(Node* top)
{
    const MapLayer* map = farmMap();
    if (!map || !Actor::initWithTopNode(top))
        return false;
    for (const char* look : {"idle", "click", "jump", "sleep"})
        insertAction(look, call([this, look] { m_player->run(look); }));
    insertAction("walk", call(this, &DeliveryNPC::animateWalk));
    insertAction("open", call(this, &DeliveryNPC::animateOpen));
    insertAction("show_item", call(this, &DeliveryNPC::showItem));
    setSize(kSize);
    m_homePoint = map->getDeliveryPoint(MapLayer::DELIVERY_IDLE);
    m_searchPoints = {map->getDeliveryPoint(MapLayer::DELIVERY_MOVE1),
                      map->getDeliveryPoint(MapLayer::DELIVERY_MOVE2)};
    setPosition(m_homePoint);
    return true;
}

void DeliveryNPC::onExit()
{
    SimpleTimer::instance()->removeTimer(kThinkTimer);
    Actor::onExit();
}

// --- What he does ------------------------------------------------------------------------------------------

void DeliveryNPC::idle()
{
    stayAtHome("idle");
    thinkSoon();
}

void DeliveryNPC::search()
{
    unschedule(kTicker); // the player may send him within the last second of its count
    hideRemainTime();
    scheduleUpdate();
    removeAllPath();
    for (const Point target : {m_searchPoints[0], m_searchPoints[1], m_searchPoints[0], m_homePoint})
        insertPath({"walk", target, kSpeed});
    insertPath({"idle", m_homePoint});
    insertPath({"show_item", m_homePoint});
    startPath();
}

void DeliveryNPC::sleep()
{
    hideEmployNotice();
    schedule(kTicker, every(1), [this](float) { updateRemainTime(); });
    stayAtHome("sleep");
}

void DeliveryNPC::employEnded()
{
    unschedule(kTicker);
    hideItem();
    hideRemainTime();
    hideEmployNotice();
    idle();
}

void DeliveryNPC::stayAtHome(const char* action)
{
    removeAllPath();
    unscheduleUpdate();
    setPosition(m_homePoint); // his time may end while he is out
    resetZOrder();
    insertPath({action, m_homePoint});
    startPath();
}

void DeliveryNPC::animateWalk()
{
    if (m_player->running() != "walk")
        m_player->run("walk");
}

void DeliveryNPC::animateOpen()
{
    setVisible(true);
    m_player->run("open");
}

// --- His balloons ------------------------------------------------------------------------------------------

void DeliveryNPC::showEmployNotice()
{
    if (m_employNotice)
        return;
    m_employNotice = ResidentReward::over(this, kNoticePlace, "m_employNotice is nullptr.");
    if (!m_employNotice)
        return;
    m_employNotice->play("delivery_search");
    SimpleTimer::instance()->removeTimer(kThinkTimer);
}

void DeliveryNPC::hideEmployNotice()
{
    dismiss(m_employNotice);
}

void DeliveryNPC::showItem()
{
    DeliveryMgr* service = DeliveryMgr::instance();
    if (!service->isEmployed())
        return;
    if (!m_itemBalloon)
        m_itemBalloon = ResidentReward::over(overHead(), {}, "DeliveryNPCReward creation failure.");
    if (!m_itemBalloon)
        return;
    service->m_state = DeliveryMgr::OFFERING;
    if (m_itemBalloon->isPlayed())
        return;
    if (const Item* item = DataMgr::instance()->getItem(service->m_itemId))
        m_itemBalloon->play(item->code);
    else if (service->m_itemId != 0) // else he is back before the record, which will show it
        logAssert("Unknown reward item.");
}

void DeliveryNPC::hideItem()
{
    dismiss(m_itemBalloon);
}

void DeliveryNPC::thinkSoon()
{
    if (!DeliveryMgr::instance()->isEmployed())
        SimpleTimer::instance()->addTimer(
            this, kBetweenThoughts, [this] { showItemBox(); }, kThinkTimer);
}

void DeliveryNPC::showItemBox()
{
    if (DeliveryMgr::instance()->isEmployed())
        return;
    if (!m_thinkBalloon) {
        const auto balloon = ObjectBalloon::createFromUIFile<OrderAsk>("npc_talk_think_item");
        if (!balloon)
            return logAssert("Error");
        m_thinkBalloon = balloon.get();
        balloon->setPosition(kOverHead);
        addChild(balloon);
    }
    m_thinkBalloon->setVisible(true);
    m_thinkBalloon->play(OrderMgr::instance()->getRandomItemCode());
    SimpleTimer::instance()->addTimer(
        this, kThinkSeconds, [this] { hideItemBox(); }, kThinkTimer);
}

void DeliveryNPC::hideItemBox()
{
    if (m_thinkBalloon)
        m_thinkBalloon->setVisible(false);
    thinkSoon();
}

// --- His rest ----------------------------------------------------------------------------------------------

void DeliveryNPC::showRemainTime()
{
    if (isRemainTimeShown() || !parent())
        return;
    if (!m_remainTimeTalkbox) {
        const auto box = ObjectTalkbox::createFromUIFile(
            DeliveryMgr::instance()->m_isPremium ? "resident_talkbox_delivery" : "resident_talkbox");
        if (!box) {
            ScreenLog::instance()->trace("ObjectTalkbox creation failure.");
            return;
        }
        m_remainTimeTalkbox = box.get();
        box->hideOnTouch = false;
        parent()->addChild(box, static_cast<int>(getTilePosition().y) * kOrdersPerRow + kInFrontOfAll);
    }
    m_remainTimeTalkbox->setPosition(position() + kTalkboxOffset);
    m_remainTimeTalkbox->setVisible(true);
    m_remainTimeTalkbox->show("");
    updateRemainTime();
}

void DeliveryNPC::updateRemainTime()
{
    const DeliveryMgr* service = DeliveryMgr::instance();
    if (service->m_state == DeliveryMgr::BUYING || service->m_state == DeliveryMgr::REFUSING)
        return;
    if (const int rest = service->getRemainCoolTime(); rest < 1) {
        unschedule(kTicker);
        hideRemainTime();
        showEmployNotice();
        idle();
    } else if (isRemainTimeShown()) {
        m_remainTimeTalkbox->setComment(STR::get("DETECTIVE_BREAK") + "\n" + TimeUtil::toString(rest));
    }
}

bool DeliveryNPC::isRemainTimeShown() const
{
    return m_remainTimeTalkbox && m_remainTimeTalkbox->isVisible();
}

void DeliveryNPC::hideRemainTime()
{
    if (m_remainTimeTalkbox)
        m_remainTimeTalkbox->setVisible(false);
}

void DeliveryNPC::resetRemainTime()
{
    dismiss(m_remainTimeTalkbox);
}

// --- Touches -----------------------------------------------------------------------------------------------

Point DeliveryNPC::getTilePosition() const
{
    const MapLayer* map = farmMap();
    return map ? map->tileUnder(position()) : Point();
}

bool DeliveryNPC::isSelected(Point world)
{
    m_selectionPriority = 0;
    if (!Stage::g_stage)
        return false;
    const Point apart = Stage::g_stage->touchedTilePos() - getTilePosition();
    if (std::round(std::abs(apart.x) + std::abs(apart.y) / 2) > kReachInTiles)
        return false;

    const ObjectBalloon* balloons[] = {m_itemBalloon.get(), m_employNotice.get(), m_thinkBalloon.get()};
    const auto isHit = [world](const ObjectBalloon* balloon) {
        return balloon && balloon->isSelected(world);
    };
    if (std::ranges::any_of(balloons, isHit) || (m_bound && m_bound->hit(world))) {
        m_selectionPriority = kDecisiveHit;
        return true;
    }
    if (DeliveryTent* tent = DeliveryMgr::instance()->m_tent.get();
        isRemainTimeShown() && !(tent && tent->isSelected(world)))
        hideRemainTime();
    return false;
}

bool DeliveryNPC::pbTouchBegan(Touch* touch)
{
    return isSelected(touch->location());
}

bool DeliveryNPC::pbTouchEnded(Touch* touch)
{
    if (isSelected(touch->location()))
        handleTouch();
    return false;
}

void DeliveryNPC::handleTouch()
{
    SoundMgr::instance()->stopEff(m_voiceId);
    m_voiceId = SoundMgr::instance()->playEff("voice_detective.mp3");

    DeliveryMgr* service = DeliveryMgr::instance();
    if (service->isBusy())
        return;
    if (m_itemBalloon && m_itemBalloon->isPlayed())
        service->showDeliveryItemBuyUI();
    else if (!service->isEmployed())
        service->showDeliveryEmployUI();
    else if (service->isReadyToWork())
        service->showDeliverySelectUI();
    else
        showRemainTime();
}

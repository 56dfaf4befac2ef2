/*
 * Shows up to three missions and gives each row one turn to stamp what is done. When the opening
 * animation ends, showStamp() hands the turn to the first row; its showAni() stamps or passes,
 * then gives the turn back through SecretShopMgr::showNextStamp(), which finds the screen on the
 * stage. The stamp that completes the set brings up the effect, whose end leads to the shop's
 * start scene. A row keeps only its mission's id and looks the mission up again for its turn.
 */
#include "Shops/SecretShopMissionUI.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Progress/DailyMissionScreens.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"

#include <cstdlib>

namespace {

constexpr float kGaugeEnds = 6; ///< its width at nothing
constexpr float kGaugeWay = 100;

struct Task
{
    std::string text;
    std::string icon; ///< empty: the usual one
};

/// One that names what the master data lacks has no words.
Task taskOf(const SecretShopEventMission& mission)
{
    const DataMgr* data = DataMgr::instance();
    // The event's setInfo() puts one word here, so front() has something to read; a word that is
    // no number gives 0.
    const int about = std::atoi(mission.missionCondition.front().c_str());
    const std::string& achieved = STR::getAchieve(mission.missionId).description;
    const std::string& daily = STR::getDailyMission(mission.missionId).description;
    const TextValue goal = mission.missionCount;

    const bool isCaught = mission.missionType == "FISHING_GATHER_COUNT_ITEM_ID";
    if (isCaught || mission.missionType == "ITEM_GATHER_COUNT_ITEM_ID") {
        const Item* item = data->getItem(about);
        const Object* maker = item ? data->getObject(item->makeObjectId) : nullptr;
        // Either step can fail: the item may be unknown, or the object that makes it. The empty
        // task blanks the row's text and leaves its picture alone.
        if (!maker)
            return {};
        return {fillText(isCaught ? daily : achieved, {maker->getName(), item->getName(), goal}),
                item->iconFile()};
    }
    if (mission.missionType == "ORDER_NPC_DELIVER_COUNT_NPC_ID") {
        const Character* visitor = data->getCharacter(about);
        if (!visitor)
            return {};
        return {fillText(daily, {visitor->getName(), goal}), "daily_icon_npc_" + visitor->name + ".png"};
    }
    if (mission.missionType == "ITEM_GATHER_COUNT_OBJECT_TYPE")
        return {fillText(achieved, {goal}), "daily_icon_harvest.png"};
    return {fillText(achieved, {goal}), missionIconOf(mission.missionType)};
}

SecretShopEvent* running()
{
    return EventMgr::instance()->getValidSecretShopEvent();
}

} // namespace

// --- A mission ---------------------------------------------------------------------------------------------

void SecretShopMissionItem::setInfo(const SecretShopEventMission* mission)
{
    setVisible(mission);
    // Set to 0 before leaving, so that showAni() on a hidden row finds no mission and passes the
    // turn on.
    m_missionId = mission ? mission->missionId : 0;
    if (!mission)
        return;
    const Task task = taskOf(*mission);
    m_description->setString(task.text);
    if (!task.icon.empty())
        m_icon->swapPicture(task.icon);

    const int value = mission->progress, goal = mission->missionCount;
    const bool isOpen = value < goal;
    // A mission that is done but not stamped still looks normal, though without its gauge, until
    // its turn comes.
    Player::of(this)->run(isOpen || !mission->stamped ? "normal" : "completed");
    m_gaugeNode->setVisible(isOpen);
    if (!isOpen)
        return;
    m_accrue->setString(make_string::format("%d/%d", value, goal));
    m_gauge->setVisible(value >= 1);
    // At 3 of 12 this is 6 + 25 = 31. Only open missions get here, so with progress from 0 up the
    // goal is at least 1 and the division holds.
    m_gauge->setWidth(kGaugeEnds +
                      std::min(static_cast<float>(value) * kGaugeWay / static_cast<float>(goal), kGaugeWay));
}

void SecretShopMissionItem::showAni()
{
    SecretShopMgr* shop = SecretShopMgr::instance();
    const SecretShopEvent* event = running();
    const auto* mission = event ? findEntry(event->missions, m_missionId, &EventMission::missionId) : nullptr;
    if (!mission || mission->progress < mission->missionCount)
        return shop->showNextStamp();
    m_gaugeNode->setVisible(false); // it may have been completed since the screen opened
    // When isStamp() says false here, it has already stamped and saved, so an animation that is
    // broken off is not played again.
    if (shop->isStamp(m_missionId)) {
        Player::of(this)->run("completed");
        return shop->showNextStamp();
    }
    Player::of(this)->run("complete_ani");
    Player::of(this)->onEnd([this] { openShopCutscene(); });
}

void SecretShopMissionItem::openShopCutscene()
{
    SecretShopMgr* shop = SecretShopMgr::instance();
    shop->showMissionCompleteEffect(); // once: the stamp that was missing has just been set
    shop->showNextStamp();
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<SecretShopMissionUI> SecretShopMissionUI::createFromUIFile()
{
    return readUI<SecretShopMissionUI>("secretshop_mission_ui",
                                       ClassTable().add<SecretShopMissionItem>("SecretShopMissionItem"));
}

void SecretShopMissionUI::onUILoaded()
{
    on("close", [this] { close(); });
}

bool SecretShopMissionUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    player()->onEnd([this] { showStamp(); });
    return true;
}

void SecretShopMissionUI::setMission()
{
    SecretShopEvent* event = running();
    // getMission() gives null past the end, which hides the rows left over: with two missions, the
    // third.
    for (int i = 0; i < kMostRows; ++i)
        m_missions[i]->setInfo(event ? event->getMission(i) : nullptr);
}

void SecretShopMissionUI::showStamp()
{
    // The row is counted before it acts, because showAni() may come straight back here for the
    // next one. The chain stops after the last row or once the event is gone.
    if (running() && m_stampCount < kMostRows)
        m_missions[m_stampCount++]->showAni();
}

// --- All stamped -------------------------------------------------------------------------------------------

Ref<SecretShopMissionEffect> SecretShopMissionEffect::createFromUIFile()
{
    return readUI<SecretShopMissionEffect>("secret_complete_eff");
}

bool SecretShopMissionEffect::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("complete_all");
    player()->onEnd([this] { onEndEffect(); });
    return true;
}

/// Not when it is closed otherwise: the player is leaving the farm then.
void SecretShopMissionEffect::onEndEffect()
{
    if (close())
        SecretShopMgr::instance()->shopOpenCutscene();
}

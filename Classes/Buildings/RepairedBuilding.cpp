/*
 * Tells three states apart by two fields: a ruin is not open and has an m_openableTime of 0, a
 * site has that time set, and m_isOpen marks a building in use. Loading shows the look that fits,
 * unlock() turns the ruin into a site, and a tap is routed by the same state.
 */
#include "Buildings/RepairedBuilding.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "engine/Player.h"

#include <utility>

void RepairedBuilding::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    readConstruction(record, (std::string(m_traits.name) + " open info mismatch.").c_str());
    if (!m_isOpen) {
        m_isCompleteShown = isConstructionDone();
        showSite(m_traits.site, m_isCompleteShown ? "complete_idle" : "build_idle");
    }
    // A ruin is not open either, so it was given a site just above; showRuin() hides that again
    // and has to come after it.
    if (isRuin())
        showRuin();
    startTicking();
}

void RepairedBuilding::showRuin()
{
    if (m_construction) {
        Player::of(m_construction)->stop();
        m_construction->setVisible(false);
    }
    removeRuin();
    m_beforeConstruction = BeforeConstruction::createFromUIFile(m_traits.ruin);
    if (!m_beforeConstruction)
        return;
    m_beforeConstruction->setScale(isFlipped() ? -1 : 1, 1);
    addChild(m_beforeConstruction);
    runSequence(m_beforeConstruction, Player::of(m_beforeConstruction), "idle", false, isFlipped());
}

void RepairedBuilding::removeRuin()
{
    if (const Ref<Node> ruin = std::exchange(m_beforeConstruction, nullptr))
        ruin->removeFromParent();
}

void RepairedBuilding::onTick()
{
    if (!m_isOpen)
        Building::onTick();
    if (m_isOpen || m_isCompleteShown)
        stopTicking();
}

bool RepairedBuilding::touchBeforeUse()
{
    if (InventoryMgr::instance()->getLevel() < m_traits.level) {
        bounce();
        BuildingUnlockInfoUI::showBeside(this);
    } else if (m_isOpen) {
        return false;
    } else if (isRuin()) {
        offerRepair();
        bounce();
    } else if (!isConstructionDone() || isOpenCutsceneDone()) {
        // A finished site whose cutscene is not done yet gets no reaction, but the tap still
        // counts as handled.
        touchSite();
    }
    return true;
}

void RepairedBuilding::bounce()
{
    if (m_beforeConstruction)
        runSequence(m_beforeConstruction, Player::of(m_beforeConstruction), "click", false, isFlipped());
    else
        Building::bounce();
}

void RepairedBuilding::unlock(const std::vector<UnlockValue>& prices, bool payWithGems)
{
    if (!isRuin())
        return logError(std::string(m_traits.name) + " unlock logic error.");
    Building::unlock(prices, payWithGems);
    // From here on isRuin() is false, so a second call ends at the check above. At server time
    // 1000, a buildTime of 300 gives 1300.
    m_openableTime = EnvMgr::instance()->serverNow() + m_object->buildTime;
    takeUnlockPrice(prices);
    removeRuin();
    doRandAni("idle");
    showSite(m_traits.site, "build_new");
}

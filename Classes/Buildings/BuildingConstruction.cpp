// A building before it works: its site, and the tap that opens it.
#include "Base/readTime.h"
#include "Buildings/Building.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Base/plainNames.h"
#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"
#include "engine/Player.h"

// --- The site ----------------------------------------------------------------------------------------------

void Building::onUILoaded()
{
    MapObject::onUILoaded();
    // Kept as the file has it, because setFlip() works out each position from this one and not
    // from the current one.
    if (m_masterySignPos)
        m_masterySignPlace = m_masterySignPos->position();
}

void Building::onCreated()
{
    // A new building reckons its own end from the time of its registration, for instance 1000 +
    // 600 = 1600.
    m_openableTime = m_regTime + m_object->buildTime;
    showSite(siteType("Unknown or unavailable construction type!"), "build_new");
    startTicking();
}

void Building::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    // Has to come before the branch, which goes by the m_isOpen that it reads.
    readConstruction(record, "Building open info mismatch.");
    if (m_isOpen) {
        // Entries that ended while the player was away get their icons before anything is shown.
        catchUp();
        checkEnableUpgradeMastery();
        showMasterySign(json::number(record, "mastery_grade")); // on a visit, that of its owner
        doNextAni();
    } else {
        // Set before the first tick, so that a site that was finished at loading rests in its
        // final state and onTick() does not play the change again.
        m_isCompleteShown = isConstructionDone();
        showSite(siteType("Unknown construction size!"), m_isCompleteShown ? "complete_idle" : "build_idle");
    }
    // Needed in both cases: a site waits for its end, an open building works through its queue. If
    // nothing is at work, the first tick stops the clock.
    startTicking();
}

void Building::readConstruction(const Json::Value& record, const char* mismatch)
{
    m_isOpen = json::flag(record, "is_open");
    m_openableTime = readTime(record, "openable_time");
    m_openedTime = readTime(record, "opened_time");
    // An open building has an opening time and a site has none. A contradiction is logged, and
    // is_open decides.
    if (m_isOpen != (m_openedTime != 0))
        logAssert(mismatch);
}

UnderConstruction::CONSTRUCTION_TYPE Building::siteType(const char* unknownSize) const
{
    // A footprint that is not square counts as side 0. Like any unknown side, it is logged and
    // gets the 3x3 site.
    const int side = m_footprint.width == m_footprint.height ? static_cast<int>(m_footprint.width) : 0;
    if (side == 2)
        return UnderConstruction::SIZE_2X2;
    if (side == 4)
        return UnderConstruction::SIZE_4X4;
    if (side != 3)
        logAssert(unknownSize);
    return UnderConstruction::SIZE_3X3;
}

void Building::showSite(UnderConstruction::CONSTRUCTION_TYPE type, const char* sequence)
{
    // The building's own picture and glow are hidden while the site stands; openBuilding() shows
    // them again.
    for (Node* own : {m_top.get(), m_glowNode.get()})
        if (own)
            own->setVisible(false);
    if (m_construction)
        m_construction->removeFromParent();
    m_construction = UnderConstruction::createFromUIFile(type);
    if (!m_construction)
        return;
    // The site is a node of its own, so it has to be mirrored here to match a building that is
    // flipped already.
    m_construction->setScale(isFlipped() ? -1 : 1, 1);
    addChild(m_construction);
    runSiteSequence(sequence);
}

void Building::runSiteSequence(const char* name)
{
    if (m_construction)
        runSequence(m_construction, Player::of(m_construction), name, false, isFlipped());
}

bool Building::isConstructionDone() const
{
    // An openable time of 0 means that no construction has begun, which must not pass for one that
    // ended long ago.
    return m_isOpen || (m_openableTime != 0 && EnvMgr::instance()->serverNow() >= m_openableTime);
}

std::int64_t Building::setOpenable()
{
    // The present time is enough, as isConstructionDone() accepts an equal time. The next tick
    // then plays the change to the finished site.
    m_openableTime = EnvMgr::instance()->serverNow();
    return m_clientActionId;
}

// --- Unlocking ---------------------------------------------------------------------------------------------

void Building::unlock(const std::vector<UnlockValue>&, bool payWithGems)
{
    // The prices are not used here: this form only reports, and a kind that charges for it
    // overrides the method.
    if (payWithGems)
        Comm::instance()->objectUnlockCost(m_clientActionId);
    else
        Comm::instance()->objectUnlock(m_clientActionId);
}

void Building::takeUnlockPrice(const std::vector<UnlockValue>& prices)
{
    PriceList due;
    // Skips what the gem dialog has taken already, or the player would pay it twice.
    for (const UnlockValue& price : prices)
        if (!price.isTaken)
            due.push_back(payment::currency(price.currency, price.amount));
    payment::payWhatIsHeld(due);
    if (Stage* stage = Stage::g_stage) {
        stage->refreshHUD(false);
        stage->refreshLevelByExp(); // a star may be on its way, and its level must not pass unannounced
    }
}

// --- Opening -----------------------------------------------------------------------------------------------

bool Building::touchSite()
{
    // The building counts as open from the tap on, but the site stays until its click animation
    // ends. Taps in between are swallowed, so they neither gather nor open a popup.
    if (m_isOpen)
        return m_construction != nullptr; // it is being opened
    bounce();
    // Without a site's picture the tap is not used up, and onTouched() goes on with it.
    if (!m_construction)
        return false;
    // A finished site opens only when no opening cutscene is playing. Until then the tap makes it
    // bounce and does nothing more, but still counts as handled.
    if (!isConstructionDone()) {
        if (Stage* stage = Stage::g_stage)
            stage->openProgressUI(this);
    } else if (isOpenCutsceneDone()) {
        beginOpening();
    }
    return true;
}

void Building::beginOpening()
{
    // Waits for the click animation that bounce() has just started in touchSite(). That call must
    // come first, while m_isOpen is still false, for afterwards bounce() leaves the site alone.
    Player::of(m_construction)->onEnd([this] { openBuilding(); });
    m_isOpen = true;
    m_openedTime = EnvMgr::instance()->serverNow();
    Comm::instance()->objectOpen(m_clientActionId);
    onOpened();
    showOpenCutscene();
}

bool Building::openFromLevel(int level)
{
    // The server opens it with the level, too.
    if (!m_isOpen && EnvMgr::instance()->isOwnHome() && InventoryMgr::instance()->getLevel() >= level) {
        // No request is sent here, unlike in beginOpening(), and onOpened() is not called either.
        m_isOpen = true;
        m_openedTime = EnvMgr::instance()->serverNow();
    }
    return m_isOpen;
}

void Building::onOpened()
{
    // Until now the slot count was not that of a working building; the first slots come with the
    // opening.
    m_slotCount = m_object->slotMin;
    if (m_object->openExp > 0 && Stage::g_stage)
        Stage::g_stage->showExpEffect(this, m_object->openExp, 0);
    BuildingEventMgr::instance()->checkReadyTrigger(objectId());
}

void Building::openBuilding()
{
    if (!m_construction)
        return logAssert("Construction is removed already.");
    // The clock ran for the site. It goes on only if something was queued while the click
    // animation played, which is possible because m_isOpen was set at the tap.
    if (m_queue.empty())
        stopTicking();
    showConstructEffect();
    m_construction->setVisible(false);
    m_construction->removeFromParent();
    // This null is what touchSite(), bounce() and getUiPosNode() go by to tell that no site stands
    // any more.
    m_construction = nullptr;
    for (Node* own : {m_top.get(), m_glowNode.get()})
        if (own)
            own->setVisible(true);
}

void Building::showConstructEffect()
{
    // The effect is mirrored as a whole, so it goes by the sides as they are without a flip.
    const auto width = static_cast<int>(isFlipped() ? m_footprint.height : m_footprint.width);
    const auto height = static_cast<int>(isFlipped() ? m_footprint.width : m_footprint.height);
    // The sequence is named after the sides: a footprint of width 4 and height 2 that is flipped
    // plays "2x4", mirrored.
    runSequence("construct_effect", make_string::format("%dx%d", width, height), kNoTag, isFlipped());
}

bool Building::showOpenCutscene()
{
    const std::string category = "OPEN_BUILDING" + std::to_string(objectId());
    const std::string path = getOpenCutscenePath();
    // The category is stored only when a cutscene really plays, since a stored one keeps other
    // sites from opening.
    if (path.empty() || !TutorialMgr::playCutsceneIfAny(category, path))
        return false;
    s_openCutsceneCategory = category;
    return true;
}

std::string Building::getOpenCutscenePath() const
{
    // The code becomes part of a path, so it must be a plain file name. A percent sign in it would
    // be mistaken for a placeholder beside the "%s" that is filled in later.
    if (!m_object || !isPlainFileName(m_object->code) || codeContains("%"))
        return {};
    return "build_cutscene/" + m_object->code + "_%s.json";
}

void BuildingEventMgr::checkReadyTrigger(int objectId)
{
    TutorialMgr::checkTutorialConditions({.objectId = objectId, .objectReadyCount = 1});
}

// --- How it looks with and without a site ------------------------------------------------------------------

void Building::bounce()
{
    if (!m_construction) {
        if (m_isOpen) {
            checkTouchVoiceCount();
            playTouchVoice();
        }
        MapObject::bounce();
    } else if (!m_isOpen) { // the click that opens it must come to its end
        // Noted here as well, so that a tap just after the end, before the next tick, does not
        // have its click animation replaced by the change.
        m_isCompleteShown = isConstructionDone();
        runSiteSequence(m_isCompleteShown ? "complete_click" : "build_click");
    }
}

void Building::setFlip(bool flipped)
{
    // This turns the current position round, so it may happen only on a real change, and before
    // MapObject::setFlip(), after which the old state can no longer be compared.
    if (m_masteryPos && flipped != isFlipped())
        m_masteryPos->setPosition(-m_masteryPos->position().x, m_masteryPos->position().y);
    MapObject::setFlip(flipped);
    if (m_construction)
        m_construction->setScale(flipped ? -1 : 1, 1);
    if (!m_masterySignPos)
        return;
    const float x = m_masterySignPlace.x;
    m_masterySignPos->setPosition(flipped ? -x : x, m_masterySignPlace.y);
    // The sign faces by the side on which it ends up: at x = 10 it has scale 1, and flipped to -10
    // it has -1; one that starts at -10 does the reverse.
    m_masterySignPos->setScale((x > 0) != flipped ? 1 : -1, 1);
}

void Building::startBling()
{
    // Over a site the shader goes to the site's nodes, because the building's own picture is
    // hidden: to the batch node if there is one, else to the whole tree.
    if (!m_construction)
        return MapObject::startBling();
    if (Node* batch = m_construction->batchNode())
        registerShader(batch);
    else
        recursiveRegisterShader(m_construction);
    schedule("onBling", everyFrame(), [this](float seconds) { onBling(seconds); });
}

Node* Building::getUiPosNode()
{
    return m_construction ? nullptr : MapObject::getUiPosNode();
}

/*
 * Runs a tree through growth, harvests, withering and one revival. The state is also the number of
 * the look on show, and treeChange keeps both in step by loading another tree and taking over its
 * parts. A timer advances growth, while each harvest raises the age, which decides between new
 * fruit and withering. A withered tree can ask for help: a friend heals it under a server lock,
 * the owner's reply starts the last fruit, and after that only removal is left. Server records can
 * arrive at any time and set the same fields anew.
 */
#include "Growing/FruitTree.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Comm/SslComm.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/HarvestUI.h"
#include "Growing/TreeHelpUI.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/InfoUI.h"
#include "engine/Player.h"

namespace {

constexpr int kStepLag = 1; // a step is shown once its time is past, not when it has come
constexpr const char* kGrowthCheck = "growth";
constexpr float kGrowthCheckSeconds = 0.5f;
constexpr int kAgeWhenWithered = 3;
constexpr int kLastAge = 4;
constexpr Point kToHint{0, -50};
constexpr int kEffectTag = 0;

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
}

} // namespace

FruitTree::FruitTree() = default;
FruitTree::~FruitTree() = default;

// --- Towards the server ------------------------------------------------------------------------------------

void FruitTree::serialize(Json::Value& record)
{
    MapObject::serialize(record);
    record["age"] = m_age;
    record["is_help"] = m_isHelp;
    record["helper_id"] = m_helperId;
    record["helper_img_url"] = m_helperImgUrl;
}

void FruitTree::deserialize(const Json::Value& record)
{
    if (m_state == REMOVED) // an answer to an older question must not stand it up again
        return;
    MapObject::deserialize(record);
    m_age = json::number(record, "age");
    m_isHelp = json::flag(record, "is_help");
    m_helperId = json::integer(record, "helper_id");
    m_helperImgUrl = json::text(record, "helper_img_url");
    m_isReplied = json::flag(record, "is_replied");
    m_helperNickname = json::text(record, "helper_nickname");

    if (m_queue.empty()) {
        if (awaitsThanks())
            m_state = RESTING; // so that the look is shown anew, and with it the helper
        // A healed tree that still awaits thanks looks green to a visitor and withered to its
        // owner, who has yet to accept the help.
        return treeChange(awaitsThanks() && !isAtHome() ? GROWN : WITHERED);
    }
    // RESTING differs from every look that has a file, so the change to GROWN below is sure to
    // load. A tree harvested before starts from there and not as a sapling; at age 0 no look is
    // loaded here.
    m_state = m_age > 0 ? RESTING : SAPLING;
    if (m_age > 0)
        treeChange(GROWN);
    watchGrowth();
    checkGrowth();
}

// Acts only on a withered tree with nothing in its queue. At age 3 with a helper already thanked
// the revival is repeated, and below 3 the next fruit is started. At age 4 it stays withered,
// since its last harvest is done.
void FruitTree::fixState()
{
    if (!m_queue.empty() || m_state != WITHERED)
        return;
    if (m_age == kAgeWhenWithered && m_helperId != 0 && m_isReplied)
        revive();
    else if (m_age < kAgeWhenWithered)
        regrow();
}

// --- Looks -------------------------------------------------------------------------------------------------

void FruitTree::treeChange(STATE look)
{
    if (m_state == look || !m_object)
        return;
    // The file name is the object's code followed by the state's number, so GROWN loads the code
    // with "2" at its end. If loading fails, the state stays unchanged and still matches the look
    // on show.
    const Ref<FruitTree> loaded = load<FruitTree>(kindName(), m_object->code + std::to_string(look));
    if (!loaded)
        return logAssert("fruitTree is NULL.");
    takeLookOf(*loaded);
    m_state = look;
    if (isFlipped())
        setFlip(true); // which goes on to the next sequence
    else
        doNextAni();
}

// The loaded tree is only a donor: its nodes move into this one, which keeps its identity, age and
// queue. Running actions and sequences are stopped first, because they belong to the parts about
// to be removed.
void FruitTree::takeLookOf(FruitTree& loaded)
{
    stopActions();
    stopBling();
    if (m_player)
        m_player->stop();
    const auto take = [this](Named<Node>& part, Node* fresh) {
        if (part)
            part->removeFromParent();
        if (fresh)
            fresh->moveInto(this);
        // Runs for a missing part too, so a look without a helper position leaves that member
        // empty instead of pointing at the old node.
        part.reset(fresh);
    };
    take(m_top, loaded.m_top);
    take(m_uiPos, loaded.m_uiPos);
    take(m_helperUIPos, loaded.m_helperUIPos);
    m_batch = loaded.m_batch;
    setAnimationManager(loaded.m_player);
}

void FruitTree::doNextAni()
{
    if (m_inMovable)
        startBling();
    if (m_state == WITHERED)
        animateWithered();
    else if (!isAtHome() && m_isHelp && awaitsThanks() && m_helperId != EnvMgr::instance()->userId)
        showHelperUI();
}

void FruitTree::animateWithered()
{
    if (!isAtHome() && m_helperId != 0)
        doRandAni(m_age == kAgeWhenWithered ? "revive" : "idle");
    else if (!isAtHome())
        doRandAni(m_isHelp ? "help_friends" : "idle");
    else if (isWaitingForHelp())
        doRandAni("help_me");
    else if (awaitsThanks())
        showHelperUI();
    else
        doRandAni(std::exchange(m_decayPending, false) ? "decay" : "idle");
}

void FruitTree::bounce()
{
    if (m_state == WITHERED && isWaitingForHelp() && m_player && m_player->run("help_me_click"))
        m_player->onEnd([this] { doNextAni(); });
    else if (!m_player || m_player->running().empty())
        MapObject::bounce();
}

// --- Growing -----------------------------------------------------------------------------------------------

void FruitTree::onCreated()
{
    startFruit();
}

void FruitTree::startFruit()
{
    // makeItem accepts no other state, so a ripe or withered tree has to pass through RESTING to
    // bear again.
    m_state = RESTING;
    makeItem(m_object && !m_object->madeItems.empty() ? m_object->madeItems.front() : nullptr, false, false);
}

void FruitTree::regrow()
{
    startFruit();
    // makeItem has left the state at SAPLING, and this moves it on to GROWN, since a tree that has
    // borne fruit does not shrink back.
    treeChange(GROWN);
}

bool FruitTree::makeItem(Item* fruit, bool withGems, bool)
{
    if (m_state != RESTING)
        return false;
    m_state = SAPLING;
    watchGrowth();
    sendItemMake(fruit, withGems);
    return true;
}

void FruitTree::watchGrowth()
{
    schedule(kGrowthCheck, every(kGrowthCheckSeconds), [this](float) { checkGrowth(); });
}

void FruitTree::checkGrowth()
{
    if (m_state < SAPLING || m_state > IN_BLOOM || m_queue.empty() || !m_queue.front().item)
        return;
    if (m_queue.front().isCompleted())
        finishItem(false);
    else if (const int step = m_queue.front().stepReached(kStepLag); step <= IN_BLOOM && step > m_state)
        treeChange(static_cast<STATE>(step));
}

std::int64_t FruitTree::finishItem(bool)
{
    if (m_queue.empty()) {
        logAssert("Field item fault.");
        return -1;
    }
    if (m_state == RIPE)
        logAssert("FruitTree status corrupt.");
    m_queue.front().finishNow();
    treeChange(RIPE);
    unschedule(kGrowthCheck);
    return m_queue.front().clientActionId;
}

bool FruitTree::onDragHarvest(Touch* touch, Node* popup)
{
    if (m_state != RIPE || m_queue.empty() || !isSelected(touch->location()))
        return false;
    if (const auto* tool = dynamic_cast<HarvestUI*>(popup); tool && tool->getObjectCode() != m_object->code)
        return false;
    Stage::g_stage->closeModaless();
    Item* fruit = m_queue.front().item;
    // Without room the fruit stays on the tree, but the touch is taken and the popup is already
    // closed.
    if (!InventoryMgr::instance()->checkInventory(fruit, true))
        return true;

    InventoryMgr::instance()->increaseCount(fruit->id, fruit->makeCount);
    Stage::g_stage->showOutput(this, fruit, 0, false);
    sendItemGather(0);
    if (!m_queue.empty())
        logAssert("FruitTree item error!");
    // Harvests bring the age to 1, 2 and 3, and the third withers the tree. A revival sets it to
    // 4, where the limit holds it, so the one harvest after that withers the tree again.
    m_age = std::min(m_age + 1, kLastAge);
    // Set before treeChange, which runs the withered animation and reads this flag there.
    m_decayPending = m_age >= kAgeWhenWithered;
    if (m_decayPending)
        treeChange(WITHERED);
    else
        regrow();
    return true;
}

// --- Touches -----------------------------------------------------------------------------------------------

bool FruitTree::isTouchable()
{
    // A tree waiting for help takes touches even where the general rule refuses them, or friends
    // could not heal it.
    return isWaitingForHelp() || MapObject::isTouchable();
}

void FruitTree::onTouched(Touch*)
{
    if (m_state == REMOVED)
        return;
    checkGrowth(); // it may have ripened since the last one
    doRandAni(isWaitingForHelp() ? "help_me_click" : "click");
    if (m_state == RIPE)
        Stage::g_stage->openHarvestUI(this);
    else if (m_state < RIPE)
        Stage::g_stage->openProgressUI(this);
    else if (isAtHome())
        onTouchedWithered();
    else if (isWaitingForHelp())
        askToHeal();
}

// At age 3 the owner may still ask for help, so that choice comes with the removal. Once help has
// been asked for, or at age 4, only the removal is offered.
void FruitTree::onTouchedWithered()
{
    const bool isFirstTime = m_age == kAgeWhenWithered;
    if (isFirstTime && !m_isHelp && m_helperId == 0)
        Stage::g_stage->openRemoveUIWithHelpRequest(this);
    else if (isFirstTime && awaitsThanks())
        return; // the helper's portrait is the way on
    else if (m_age == kLastAge || m_isHelp)
        Stage::g_stage->openRemoveUI(this);
    else
        logAssert("FruitTree::onTouched DECAY condition not handled");
}

bool FruitTree::isMovable()
{
    return isAtHome() && m_state != REMOVED;
}

void FruitTree::setMovable()
{
    MapObject::setMovable();
    if (m_helpUI)
        m_helpUI->replyHelp();
}

// --- Help --------------------------------------------------------------------------------------------------

bool FruitTree::onDragHelpRequest(Touch* touch)
{
    // Age 3 is the single chance: a younger tree has not withered from its harvests, and one at
    // age 4 has been revived before.
    if (m_state != WITHERED || m_isHelp || m_age != kAgeWhenWithered || !isSelected(touch->location()))
        return false;
    Stage::g_stage->closeModaless();
    m_isHelp = true;
    Comm::instance()->requestTreeHelp(m_clientActionId);
    doRandAni("help_me");
    // The connection opened here is given back in cutDown if the tree goes while still waiting.
    if (!EnvMgr::instance()->isUnclesHome())
        SslComm::instance()->connectForTreeHelp();
    InfoUI::say(m_map->getObjectPosOnLayer(this) + kToHint, STR::get("TREE_HELP_REQUESTED"));
    return true;
}

void FruitTree::askToHeal()
{
    Comm::instance()->objectTreeLock(m_clientActionId);
    GlobalLock::await(this, [this](bool granted) {
        if (!granted)
            Comm::instance()->objectGet(m_clientActionId); // somebody else may have healed it
        else if (isWaitingForHelp())
            heal();
    });
}

void FruitTree::heal()
{
    // Set before the server confirms, so the tree stops waiting at once and a second tap does not
    // ask for another lock.
    m_helperId = EnvMgr::instance()->userId;
    animateRevival();
    runSequence("effect_heal_tree", "idle", kEffectTag, isFlipped());
    Comm::instance()->objectTreeHelp(m_clientActionId);
    Stage::g_stage->refreshHelp();
    AchieveMgr::instance()->onHelpTree();
}

void FruitTree::showHelperUI()
{
    if (m_helpUI)
        return;
    doRandAni(m_state == WITHERED ? "help_me" : "idle"); // a green tree calls no visitor
    const auto popup = m_helperUIPos && Stage::g_stage ? TreeHelpUI::createFromUIFile() : nullptr;
    if (!popup)
        return;
    // The member is a weak reference, and the stage owns the popup as its child. While it is set,
    // no second popup is created.
    m_helpUI = popup.get();
    popup->setMapObject(this);
    Stage::g_stage->addChild(popup, stageZ::kMap + 1);
    popup->open();
}

void FruitTree::sendHelpReply()
{
    // The exchange makes a second reply do nothing, so the tree cannot be revived twice.
    if (std::exchange(m_isReplied, true))
        return;
    Comm::instance()->replyTreeHelp(m_clientActionId);
    // The member is emptied before revive, whose dropHelpUI would otherwise close the popup at
    // once.
    if (const auto popup = std::exchange(m_helpUI, nullptr)) // it leaves by itself, with its thanks
        popup->setMapObject(nullptr);
    revive();
}

void FruitTree::revive()
{
    dropHelpUI();
    // Revival counts as the last age, so the coming harvest withers the tree for good.
    m_age = kLastAge;
    startFruit();
    animateRevival();
}

void FruitTree::animateRevival()
{
    doRandAni("revive");
    // Not at the end of the sequence: a tap may cut that short.
    run(sequence({delay(m_player ? m_player->length("revive") : 0), call([this] { treeChange(GROWN); })}));
}

// The member is cleared and the popup loses its tree before it closes, so nothing it does while
// closing can reach back here.
void FruitTree::dropHelpUI()
{
    if (const auto popup = std::exchange(m_helpUI, nullptr)) {
        popup->setMapObject(nullptr);
        popup->close();
    }
}

// --- Its end -----------------------------------------------------------------------------------------------

bool FruitTree::deleteObject(bool withGems)
{
    // Who pays the missing axe in gems has taken the lock in that dialog.
    if (!m_isHelp || !(awaitsThanks() || (m_helperId == 0 && !withGems)))
        return cutDown(withGems);
    Comm::instance()->objectTreeLock(m_clientActionId);
    GlobalLock::await(this, [this, withGems](bool granted) {
        if (granted)
            cutDown(withGems);
    });
    return true;
}

bool FruitTree::cutDown(bool withGems)
{
    if (!Tree::deleteObject(withGems))
        return false;
    // Must come before m_isHelp is cleared, since isWaitingForHelp reads it.
    if (isWaitingForHelp() && isAtHome()) // a helper's news has given the use back already
        SslComm::instance()->disconnectForTreeHelp();
    m_state = REMOVED;
    m_isHelp = false;
    dropHelpUI();
    return true;
}

// No request is sent, as the server has already dropped the tree. A repeated call, or one after
// cutDown, finds REMOVED and does nothing.
void FruitTree::deleteObjectForced()
{
    if (std::exchange(m_state, REMOVED) == REMOVED)
        return;
    m_isHelp = false;
    dropHelpUI();
    fall();
}

void FruitTree::onExit()
{
    Tree::onExit();
    if (const auto popup = std::exchange(m_helpUI, nullptr))
        popup->run(removeSelf()); // not now: the stage may be going through its children
}

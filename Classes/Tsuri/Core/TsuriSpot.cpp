/*
 * Runs the screen of one fishing spot, from the cast through the bite and the fight to the
 * question whether to go on. A cast waits for the server's answer; then the animations lead on
 * from one to the next by their end callbacks, until the fight begins. From there a timer for each
 * frame moves fish, clock and gauges, and taps take the fish's strength. m_state decides which
 * answers still count, and m_fight must be filled before gauges, timer or taps use it.
 */
#include "Tsuri/Core/TsuriSpot.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Toolkit/GeometryUtil.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/readUI.h"
#include "Tsuri/Core/AccessoryHelp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpotBg.h"
#include "Tsuri/Core/TsuriWire.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "engine/Player.h"
#include "engine/Sound.h"
#include "engine/View.h"

#include <algorithm>
#include <cstdlib>
#include <span>

namespace {

constexpr int kContinueBoxTag = 1;
constexpr int kPopupZ = 10;
constexpr int kDamageZ = 5;
constexpr float kGaugeWidth = 150;
constexpr float kTutorialDelay = 0.66f;
constexpr Point kDamageOffset{0, 44}; // above the fish
constexpr float kDropIconSeconds = 0.5f;
constexpr float kDropIconHpShare = 0.5f;
// Shown in the middle of a fight
const char* const kWaterEffects[] = {"tsuri_spot_fx_fish_ripples", "tsuri_spot_fx_fish_drops"};
// Indexed by the outcome of a tap, so the order must be that of FightRules::Outcome.
const char* const kDamageEffects[] = {"tsuri_spot_fx_txt_bad", "tsuri_spot_fx_txt_good",
                                      "tsuri_spot_fx_txt_critical"};

/// Answers taps as the finger comes down: a fish does not wait until it is lifted.
struct FightButton : ImageButton
{
    void selected() override
    {
        ImageButton::selected();
        if (m_handler)
            m_handler(this);
    }
    // Empty on purpose: selected() has already dealt with the tap, and lifting the finger must not
    // count as a second one.
    void activate() override {}
};

/// A node of the file that stands at another depth than its place there.
struct ZNode : Node
{
    struct Loader : NodeLoader
    {
        void setInteger(Node* node, const std::string& name, int value) const override
        {
            // Only zorder is taken here; every other number goes to the usual loader, so the node
            // keeps its normal properties.
            if (name == "zorder")
                node->setZ(value);
            else
                NodeLoader::setInteger(node, name, value);
        }
    };
};

} // namespace

/// One of each stays in the screen unseen, so that no frame of the fight has to read their files.
void keepReady(Node* screen, std::span<const char* const> effects)
{
    for (const char* file : effects)
        if (const Ref<Layer> effect = StageInterface::getAnimationLayerFromUIFile(file)) {
            effect->setVisible(false);
            screen->addChild(effect);
        }
}

// Goes through the sounds of every sequence of the player. Loading and unloading take the same
// path, so what the one has fetched the other gives back.
void doCachingSound(const Player* player, bool load)
{
    for (const engine::SequenceInfo& sequence : player->sequences())
        for (const std::string& file : player->soundsOf(sequence.name))
            load ? Effects::preload(file) : Effects::unload(file);
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<TsuriSpot> TsuriSpot::createFromUIFile()
{
    Ref<TsuriSpot> spot = readUI<TsuriSpot>(
        "tsuri_spot_ui",
        ClassTable().add<TsuriShadow>("TsuriShadow").add<FightButton>("FightButton").add<ZNode>("ZNode"));
    // The sounds hang on the sequences of the file, so they can be loaded only once it has been
    // read. When that fails, the caller gets null.
    if (spot)
        spot->cachingSound(true);
    return spot;
}

TsuriSpot::~TsuriSpot()
{
    // A screen without a player has no sequences to go through, and so no sounds to give back.
    if (Player::of(this))
        cachingSound(false);
}

void TsuriSpot::cachingSound(bool load)
{
    doCachingSound(Player::of(this), load);
}

void TsuriSpot::onUILoaded()
{
    on("on_start", [this] { onStart(); });
    on("on_rod", [this] { onRod(); });
    on("on_bait", [this] { onBait(); });
    on("on_atk", [this] { onAttack(); });
    // Stays off until onStartAction(): before that there may be no fight that a tap could reach.
    m_atkBtn->setEnabled(false);

    m_wire = make<TsuriWire>();
    m_wireNode->addChild(m_wire);
    m_spotBg = TsuriSpotBg::createFromUIFile();
    // The screen also works without a background, which is why later uses of m_spotBg check for
    // it.
    if (m_spotBg)
        addChild(m_spotBg, engine::kLowestZ);
    keepReady(this, kWaterEffects);
    keepReady(this, kDamageEffects);
    showSpotTexts();
    showIconStatus();
}

void TsuriSpot::showSpotTexts()
{
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(EnvMgr::instance()->tsuriSpotId);
    if (!spot)
        return logAssert("spotInfo is nullptr.");
    m_spotName->setString(spot->getName());
    // Any water that is not a river is shown as the sea.
    m_spotType->setString(
        STR::get(spot->spot_code == TSURI_WATER_RIVER ? "TSURI_SPOT_TYPE_RIVER" : "TSURI_SPOT_TYPE_SEA"));
    m_spotDifficulty->setString(STR::get("TSURI_DIFFICULTY_" + std::to_string(spot->difficulty_code)));
}

void TsuriSpot::onEnter()
{
    Layer::onEnter();
    schedule("showTutorial", after(kTutorialDelay), [this](float) { showTutorial(); });
}

void TsuriSpot::onExit()
{
    TsuriTutorialMgr::instance()->saveTutorial("TSURI_SPOT");
    TsuriTutorialMgr::instance()->resetTutorial("TSURI_SPOT");
    Layer::onExit();
}

void TsuriSpot::showTutorial()
{
    readyLesson("TSURI_SPOT", "tsuri_tutorial_spot", false);
}

bool TsuriSpot::readyLesson(const std::string& category, const std::string& script, bool flag)
{
    return TsuriTutorialMgr::instance()->start(category, script, flag);
}

void TsuriSpot::turnCutsceneMode(bool on, float wait)
{
    // A switch still waiting from an earlier call is dropped, so the latest call decides. With a
    // wait, the method calls itself again later with 0, and the nodes change only then.
    unschedule("turnCutsceneMode");
    if (wait > 0)
        return schedule("turnCutsceneMode", after(wait), [this, on](float) { turnCutsceneMode(on, 0); });
    for (Node* node :
         {m_toolBtn.get(), m_startBtn.get(), m_lureBtn.get(), m_tutControlNodes[0], m_tutControlNodes[1]})
        node->setVisible(!on);
}

void TsuriSpot::runAnimation(const std::string& name, void (TsuriSpot::*next)())
{
    Player* player = Player::of(this);
    player->run(name);
    if (next)
        player->onEnd([this, next] { (this->*next)(); });
    // The background gets the part before the first underscore: "hit_boss" becomes "hit". A name
    // without one, such as "cast", is passed on whole.
    if (m_spotBg)
        m_spotBg->runAnimation(name.substr(0, name.find('_'))); // one "hit" for all kinds of fish
}

// --- From the cast to the hook -----------------------------------------------------------------------------

void TsuriSpot::start()
{
    // A bait and a rod must be selected by now, as both are used without a check.
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    m_state = CASTING;
    // What is left of the last fish goes before the cast is sent, so that nothing of it shows up
    // in the new round.
    m_fishId = m_fishLength = 0;
    m_fight.reset();
    Comm::instance()->tsuriFishCast(EnvMgr::instance()->serverNow(), player->getSelectedBait()->bait_id,
                                    player->getSelectedRod()->instance_id);
    runAnimation("cast");
    m_wire->setVisible(true);
    // The timer of the fight runs at the usual priority, so the line is drawn to where the fish is
    // in this frame, not in the one before.
    schedule("updateWire", everyFrame().withPriority(1), [this](float) { updateWire(); }); // after the fish
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->hide();
    TsuriTutorialMgr::instance()->setFlag("TSURI_START");
    TsuriTutorialMgr::instance()->readyTutorial("TSURI_SPOT");
}

void TsuriSpot::setDropInfo(const Json::Value& list)
{
    m_drops.clear();
    m_dropIndex = 0;
    m_hasFishBalls = m_hasAccessories = false;
    for (const Json::Value& entry : list) {
        const Reward& drop = m_drops.emplace_back(Reward::read(entry));
        m_hasAccessories |= drop.type == "TSURI_ACCESSORY";
        m_hasFishBalls |= drop.type == "CURRENCY" && drop.id == CURRENCY_FISH_BALL;
    }
    // Orders the drops by the first letter of their type, from Z to A: TSURI_ACCESSORY comes
    // before CURRENCY. Those with the same letter keep the order in which the server sent them.
    std::ranges::stable_sort(m_drops, std::greater(),
                             [](const Reward& drop) { return drop.type.substr(0, 1); });
    m_fishballNode->setVisible(false);
}

void TsuriSpot::enableHit()
{
    // Only the first answer to a cast counts. The state changes at once, so neither a second call
    // nor refuseCast() can interfere while the cast animation is still running.
    if (m_state != CASTING)
        return;
    m_state = BITING;
    Player* player = Player::of(this);
    // The server may answer before the cast has been played to its end. Then the bite waits for
    // that end; otherwise it comes at once.
    if (player->running() == "cast")
        player->onEnd([this] { setHit(); });
    else
        setHit();
}

void TsuriSpot::refuseCast()
{
    if (m_state == CASTING)
        returnToStart();
}

void TsuriSpot::setHit()
{
    const TsuriNextFish& next = TsuriInventoryMgr::instance()->getnextFish();
    m_fishId = next.fish_id;
    m_fishLength = next.length;
    m_timelineObsOid = next.timeline_obs_oid;
    const FishInfo* fish = TsuriMgr::instance()->getFishInfo(m_fishId);
    if (!fish)
        logAssert("Invalid fish info");
    if (!fish || !m_fish->setPatternId(fish->pattern_id))
        return returnToStart(); // nothing can be fought: the server takes it for a fish that got away
    // A copy, so the fight does not depend on a pointer into the master data.
    m_fishInfo = *fish;

    // The order matters: termsOfFight() reads m_fishInfo, set just before, and updateGauge() below
    // needs the fight that is made here.
    m_fight.emplace(*m_fish, termsOfFight());
    runAnimation("bite", &TsuriSpot::startAction);
    setFishAni(false);
    updateGauge();
    runGaugeAnimation();
}

FightTerms TsuriSpot::termsOfFight()
{
    const TsuriFactors& factors = TsuriMgr::factors();
    // Strength and time are at least 1, even when the data says 0, so no fight starts already
    // decided.
    FightTerms terms{.hp = std::max<float>(m_fishInfo.hp, 1),
                     .defence = static_cast<float>(m_fishInfo.defence),
                     .missHpUp = static_cast<float>(m_fishInfo.miss_hp_up),
                     .missTimeDown = static_cast<float>(m_fishInfo.miss_time_down),
                     .seconds = std::max<float>(factors.tsuriCastFishTime, 1)};
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getSelectedRod();
    const RodInfo* info = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    // Without a rod the fight still gets its terms, but those of the rod and the accessories keep
    // their defaults.
    if (!info) {
        logAssert("rod is nullptr.");
        return terms;
    }
    terms.attack = info->attackAt(rod->level);
    terms.critical = info->criticalAt(rod->level);
    terms.isWrongRodType = !checkRodType(rod->rod_id);
    terms.isWornOut = TsuriInventoryMgr::isWornOut(*rod);
    terms.wornOutShare = factors.rodDurabilityZeroAttackPercent;
    updateAccessory(*rod, terms);
    return terms;
}

void TsuriSpot::updateAccessory(const TsuriRod& rod, FightTerms& terms)
{
    // The same shadow serves for each fish, so the slowing of the last fight is taken off first.
    // Otherwise it would stay when the spot is not found and the method returns early.
    m_fish->speedDownValue = 0;
    m_fish->speedDownRate = 0;
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(EnvMgr::instance()->tsuriSpotId);
    if (!spot)
        return logAssert("spotInfo is nullptr.");
    const auto help = AccessoryHelp::of(rod, spot, &m_fishInfo);
    // Percentages become shares here, 20 becoming 0.2, while the bonuses are added as plain
    // numbers.
    terms.attackRate = static_cast<float>(help.attackPercent) * 0.01f;
    terms.attackBonus = static_cast<float>(help.attackBonus);
    m_fish->speedDownRate = static_cast<float>(help.slowPercent) * 0.01f;
    m_fish->speedDownValue = help.slowBonus;
    // Comes once for each fight, at the bite and whatever its outcome; buying more time does not
    // lead here again.
    TsuriInventoryMgr::instance()->wearAccessories(rod.instance_id);
}

void TsuriSpot::startAction()
{
    // A boss is asked for first, so its fish_type does not matter. Of the others, type 0 gets the
    // plain "hit" and the rest "hit_big".
    runAnimation(m_fishInfo.isBoss()         ? "hit_boss"
                 : m_fishInfo.fish_type == 0 ? "hit"
                                             : "hit_big",
                 &TsuriSpot::showStartMsg);
}

void TsuriSpot::showStartMsg()
{
    runAnimation("start", &TsuriSpot::onStartAction);
    m_fight->showStart();
    // The timer starts along with the "start" animation, so the fish already swims while taps are
    // still off; onStartAction() lets the player in at its end.
    schedule("updateTime", everyFrame(), [this](float seconds) { updateTime(seconds); });
}

// --- The fight ---------------------------------------------------------------------------------------------

void TsuriSpot::onStartAction()
{
    m_state = FIGHTING;
    m_fight->begin();
    setFishAni(true);
    m_atkBtn->setEnabled(true);
    runGaugeAnimation();
}

void TsuriSpot::setFishAni(bool shakes)
{
    m_fish->setAni(m_fishInfo.shadow_id + (shakes ? "_shake" : ""));
}

void TsuriSpot::runGaugeAnimation()
{
    Player::of(m_fishColorNode)->run(std::to_string(m_fishInfo.color_id));
    Player::of(m_clockIconNode)->run("effect");
    Player::of(m_fishballNode)->run("repeat");
}

void TsuriSpot::updateTime(float seconds)
{
    // The fight goes first, then the fish, then the gauges, so all of them show the same moment.
    m_fight->pass(seconds);
    m_fish->update(seconds);
    updateGauge();
    if (!m_fight->isTimeUp())
        return;
    // Set before the popup opens, because answerRetry() listens in this state only. The timer is
    // stopped as well, or it would open another popup in the next frame; goOn() starts it again.
    m_state = TIME_OUT;
    unschedule("updateTime");
    m_atkBtn->setEnabled(false);
    m_fish->reset();
    setFishAni(false);
    SoundMgr::instance()->setBgmVolumeLow();
    openContinuePopup();
}

void TsuriSpot::updateGauge()
{
    // Both gauges are 150 wide when full; with half the time left, the clock's is 75.
    m_gaugeTime->setWidth(kGaugeWidth * m_fight->timeShare());
    m_gaugeHp->setWidth(kGaugeWidth * m_fight->hpShare());
}

void TsuriSpot::updateWire()
{
    const Size screen = View::designSize();
    // Used when no background gives the tip of the rod: on a screen of 1000 by 600 it lies at 600,
    // 660, just outside the picture.
    Point tip{screen.width * 0.6f, screen.height * 1.1f};
    if (m_spotBg)
        m_spotBg->findRodTip(tip);
    // The line leads to the float until the timer of the fight runs, then to the fish. The timer
    // is asked because the state is still BITING during the "start" animation. States are compared
    // by their order, so the enum must keep it.
    m_wire->setEnds(tip, isScheduled("updateTime") || m_state >= FIGHTING ? m_fish->getFrontPos()
                                                                          : m_float->toWorld({}));
}

void TsuriSpot::onAttack()
{
    const FightRules::Tap tap = m_fight->tap();
    updateGauge();
    showDamage(m_fish->shown().at, tap);
    showEllipseFx(tap.outcome);
    // The icon comes when half the strength or less is left, provided there are drops. Being
    // visible, it is not started again by later taps, until setDropInfo() hides it.
    if (!m_drops.empty() && m_fight->hpShare() <= kDropIconHpShare && !m_fishballNode->isVisible())
        showDropIcon();
    if (m_fight->isLanded())
        land();
}

void TsuriSpot::showDamage(Point at, const FightRules::Tap& tap)
{
    const Ref<Layer> effect = StageInterface::getAnimationLayerFromUIFile(kDamageEffects[tap.outcome]);
    if (!effect)
        return;
    if (tap.outcome != FightRules::MISS) {
        const Node* body = effect->childByTag(1);
        auto* text = dynamic_cast<Label*>(body ? body->childByTag(2) : nullptr);
        // Without the label the effect is given up before it is added to the screen, so no blank
        // number appears.
        if (!text)
            return static_cast<void>(
                ScreenLog::instance()->log(kLogTrace, "text is NULL in %s.", "showDamage"));
        // Damage is shown as a loss and negative damage as a gain: 12.7 becomes "-12", and -5
        // becomes "+5".
        const int value = static_cast<int>(tap.damage);
        text->setString((value > 0 ? "-" : "+") + std::to_string(std::abs(value)));
    }
    // The place of the fish is relative to the parent of its node, but the effect is a child of
    // the screen, so it is converted first.
    effect->setPosition(m_fishNode->parent()->toWorld(at) + kDamageOffset);
    addChild(effect, kDamageZ);
    Player::of(effect)->run("seed");
    Player::of(effect)->removeAtEnd(effect);
}

void TsuriSpot::showEllipseFx(FightRules::Outcome outcome)
{
    if (outcome != FightRules::MISS)
        Player::of(outcome == FightRules::CRITICAL ? m_ellipseCritical : m_ellipseHit)->run("hit");
}

void TsuriSpot::showDropIcon()
{
    m_fishballNode->setVisible(true);
    // getFrontPos() answers in world coordinates, so the place is brought into those of the icon's
    // parent. The icon starts at the fish's head, plays "drop", flies to its own place and opens
    // there.
    m_fishballNode->setPosition(m_fishballNode->parent()->toLocal(m_fish->getFrontPos()));
    Player* player = Player::of(m_fishballNode);
    player->run("drop");
    player->onEnd([this] {
        m_fishballNode->run(sequence({BezierUtil::accelBezierTo(m_fishballNode, kDropIconSeconds, {}, 1.5f),
                                      call([this] { onArriveDropIcon(); })}));
    });
}

void TsuriSpot::onArriveDropIcon()
{
    Player::of(m_fishballNode)->run("open");
}

// --- More time ---------------------------------------------------------------------------------------------

void TsuriSpot::openContinuePopup()
{
    const Ref<MsgBox> box = MsgBox::createWithFormat(STR::get("TSURI_LOSE"), MsgBox::TSURI_CONTINUE);
    // When the question cannot be shown, the round goes straight to its failure, or the player
    // would be left with a stopped clock and no button.
    if (!box)
        return openFailedPopup();
    box->setCurrency(CURRENCY_GEM, TsuriMgr::factors().tsuriRetryFishGem,
                     TsuriInventoryMgr::instance()->getCurrency(CURRENCY_GEM), false);
    box->setCutSceneMsg(STR::get("TSURI_MISS"));
    box->setSelector([this] { onRetry(); }, [this] { openFailedPopup(); });
    addChild(box, kPopupZ, kContinueBoxTag);
    // The box stays registered until closeContinuePopup() finds it by its tag and takes it out.
    StageTsuri::g_stageTsuri->addRefreshGemListener(box);
}

void TsuriSpot::closeContinuePopup()
{
    if (auto* box = dynamic_cast<MsgBox*>(childByTag(kContinueBoxTag)))
        StageTsuri::g_stageTsuri->removeRefreshGemListener(box);
}

void TsuriSpot::onRetry()
{
    closeContinuePopup();
    const int price = TsuriMgr::factors().tsuriRetryFishGem;
    if (TsuriInventoryMgr::instance()->getCurrency(CURRENCY_GEM) < price) {
        // With too few gems nothing is sent. The question is opened again, so the choice is still
        // there after the notice about the gems.
        openContinuePopup();
        return StageTsuri::g_stageTsuri->openInsufficientDiaUI();
    }
    // The countdown and the server's answer run side by side and may end in either order. Both
    // marks are cleared before the request goes out, and goOn() acts when the second one is set.
    m_isCountedDown = m_isRetryPaid = false;
    m_fight->goOn();
    updateGauge();
    Comm::instance()->tsuriFishRetryCost();
    SoundMgr::instance()->setBgmVolumeNormal();
    runAnimation("count", &TsuriSpot::onRetryAniEnd);
}

void TsuriSpot::onRetryAniEnd()
{
    m_isCountedDown = true;
    goOn();
}

void TsuriSpot::answerRetry(bool granted)
{
    // An answer that comes when the clock is no longer stopped has nothing to decide and is
    // dropped.
    if (m_state != TIME_OUT)
        return;
    m_isRetryPaid = granted;
    if (granted)
        return goOn();
    // Takes away the step after the countdown, which may still be playing, so that it does not
    // call onRetryAniEnd() behind the reopened question.
    Player::of(this)->onEnd({});
    SoundMgr::instance()->setBgmVolumeLow();
    openContinuePopup();
}

/// Once it is paid for and counted down.
void TsuriSpot::goOn()
{
    // Called from both sides, by the countdown and by the answer. The first call ends here, the
    // second lets the fight go on.
    if (!m_isCountedDown || !m_isRetryPaid)
        return;
    m_state = FIGHTING;
    setFishAni(true);
    m_atkBtn->setEnabled(true);
    schedule("updateTime", everyFrame(), [this](float seconds) { updateTime(seconds); });
}

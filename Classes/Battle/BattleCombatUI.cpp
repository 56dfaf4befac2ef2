/*
 * Runs one battle on the screen: input and time go into BattleRules, and what comes back is drawn.
 * open() copies the raid and seats the party, and the clock starts when the opening sequence ends.
 * Taps, the skill and update() then drive the rules until the robot is down or time is up. Either
 * way report() books and sends the outcome before endWith() plays the last sequence, after which
 * onEnd() opens the result or closes with a notice. Actors may be null when their file or resident
 * is lacking, so they are checked before use.
 */
#include "Battle/BattleCombatUI.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Battle/BattleCombatActor.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Battle/BattleCombatRewardShowUI.h"
#include "Battle/battleEffects.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Toolkit/GeometryUtil.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr const char* kKeyManFile = "raid_chr_0001";
constexpr int kKeyMan = 0;
constexpr int kSupporter = 1;
constexpr int kFirstAttacker = 2;
constexpr int kKeyManAttacks = 2;

constexpr Size kLargestRobot{140, 84}; ///< leaves room for the numbers above it

constexpr int kHitEffects = 4;
constexpr std::uint32_t kDamageSpread = 10;
constexpr int kNumberTag = 1;
constexpr int kNumberLabelTag = 2;

constexpr float kDropSeconds = 0.5f;
constexpr float kDropRate = 1.5f;

constexpr float kShakeStep = 0.03f;

/// Seconds after the end of the raid. The server takes two minutes, but the report has to get there.
constexpr std::int64_t kLastReport = 100;

struct Shake
{
    float points;
    int times;
};
constexpr Shake kTapShake{2.5f, 2};
constexpr Shake kSkillShake{11, 12};

/// His next attack. It goes on from battle to battle.
int s_attacks = 0;

// The difference of two draws from 0 to 9 lies between -9 and 9, and small offsets come up more
// often than large ones.
float randomOffset()
{
    const auto part = [] { return static_cast<float>(Random::below(kDamageSpread)); };
    const float first = part();
    return first - part();
}

// An empty gauge is hidden instead of drawn with no width. The share has no upper bound here, so
// callers keep it at 1 or below.
void showShare(Panel& gauge, float fullWidth, float share)
{
    gauge.setVisible(share > 0);
    gauge.setWidth(fullWidth * share);
}

Ref<BattleCombatActor> enter(Node* place, const std::string& file)
{
    const auto actor = Actor::load<BattleCombatActor>(file);
    if (actor)
        place->addChild(actor);
    return actor;
}

/// Nothing flies yet. A resident comes by mail.
void book(Reward reward, const char* reason)
{
    // The reward is a copy, so the new type does not reach the raid's record.
    if (reward.type == "RESIDENT")
        reward.type = "RESIDENT_MAIL";
    award(reward, {.reason = PlumvexCaller::MONEY_G_EVENT_REWARD_EventReward,
                   .detail = reason,
                   .limit = payment::Limit::Rises});
}

} // namespace

// --- The skill's button ------------------------------------------------------------------------------------

void BattleCombatSkillIcon::onUILoaded()
{
    m_fullWidth = m_gauge->size().width;
    on("on_use", [this] { onUse(); });
}

// Called after every change of the charge. m_isReady lets the ready animation start once per
// filling, and a max of 0 gives an empty bar instead of a division by zero.
void BattleCombatSkillIcon::setGauge(int count, int max)
{
    showShare(*m_gauge, m_fullWidth, max > 0 ? static_cast<float>(count) / static_cast<float>(max) : 0);
    if (count < max || m_isReady)
        return;
    m_isReady = true;
    Player::of(this)->run("skill_active");
}

void BattleCombatSkillIcon::onUse()
{
    // On success useSkill() has already redrawn this gauge. m_isReady was still true then, so that
    // call could not start the ready animation anew; the flag may fall only afterwards.
    if (!m_isReady || !BattleCombatMgr::instance()->useSkill())
        return;
    m_isReady = false;
    m_gauge->setVisible(false);
    Player::of(this)->run("skill_active_stop");
}

// --- Before the battle -------------------------------------------------------------------------------------

Ref<BattleCombatUI> BattleCombatUI::createFromUIFile()
{
    return readUI<BattleCombatUI>("raid_battle_ui",
                                  ClassTable().add<BattleCombatSkillIcon>("BattleCombatSkillIcon"));
}

void BattleCombatUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    // The full widths and the arena's place are kept here because gauges and shaking overwrite
    // them later.
    m_timeWidth = m_timeGauge->size().width;
    m_hpWidth = m_hpGauge->size().width;
    m_arenaPlace = m_arena->position();
    m_reward->setVisible(false);
}

BattleCombatEvent* BattleCombatUI::raid() const
{
    // The event id tells this raid from a following one, whose record must not receive this
    // battle's outcome.
    BattleCombatEvent* running = EventMgr::instance()->getValidBattleCombatEvent();
    return running && running->eventId == m_record.eventId ? running : nullptr;
}

bool BattleCombatUI::open()
{
    const BattleCombatEvent* raid = EventMgr::instance()->getValidBattleCombatEvent();
    // isOpen() is asked before setUp(), which would otherwise put a second set of actors on the
    // screen.
    if (!raid || isOpen() || !setUp(*raid) || !UILayerModal::open())
        return false;
    player()->run("start");
    player()->onEnd([this] { onStart(); });
    SoundMgr::instance()->setBattleBgm();
    return true;
}

bool BattleCombatUI::close()
{
    unscheduleUpdate();
    if (!UILayerModal::close())
        return false;
    SoundMgr::instance()->resumeBgm();
    return true;
}

bool BattleCombatUI::setUp(const BattleCombatEvent& raid)
{
    const RobotInfo* robot = raid.getRobotInfo(raid.appearance.appearRobotId);
    if (!robot)
        return false;
    // Both are copied, since the robot found above belongs to the raid's record and that can
    // change during the battle.
    m_record = raid;
    m_robotInfo = *robot;

    m_robot = enter(m_robotPlace, robot->uiFile);
    if (m_robot) {
        m_robot->fitInto(kLargestRobot);
        m_robot->turnReverse(); // robots look to the left, and the party is on the right
        m_robot->open();
    }
    m_party[kKeyMan] = enter(m_keyManPlace, kKeyManFile);
    if (m_party[kKeyMan])
        m_party[kKeyMan]->open();
    // The key man has no entry in the party's slots, so the loop runs from 1 to 4. A slot without
    // a known resident leaves its actor null.
    for (int slot = kSupporter; slot < kPartySize; ++slot)
        if (const ResidentInfo* resident = DataMgr::instance()->getResidentInfo(raid.partySlots[slot]))
            seat(slot, *resident);
    m_supporterPlace->setVisible(m_party[kSupporter]); // it has a cloud of its own

    const int tapDamage = powerOfParty(raid);
    // The robot starts with the hp that its appearance still has, which bookOutcome() may have
    // lowered in an earlier battle. The skill's charge is carried over in the same way.
    m_rules = BattleRules(
        {.tapDamage = tapDamage,
         .skillDamage = BattleRules::skillDamageOf(tapDamage, raid.skillDamageRatio, raid.skillDamageCount),
         .robotHp = raid.appearance.appearRobotHp,
         .charge = raid.skillCharge,
         .fullCharge = raid.skillActivateCount,
         .seconds = static_cast<float>(raid.battleTime),
         .hasDrop = raid.appearance.randomReward.id != 0});
    showState();
    return true;
}

void BattleCombatUI::seat(int slot, const ResidentInfo& resident)
{
    // Slots 2 to 4 become places 0 to 2 of the attackers.
    Node* place = slot == kSupporter ? m_supporterPlace.get() : m_attackerPlaces[slot - kFirstAttacker];
    m_party[slot] = enter(place, resident.uiFile);
    BattleCombatActor* actor = m_party[slot];
    if (!actor)
        return;
    actor->turnReverse();
    if (slot == kSupporter)
        return actor->ufo();
    actor->m_buffAttribute = resident.attributeType;
    actor->open();
}

int BattleCombatUI::powerOfParty(const BattleCombatEvent& raid)
{
    int power = raid.keyManAttackPower;
    for (int slot = kFirstAttacker; slot < kPartySize; ++slot)
        power += BattleCombatResidentMgr::instance()->getAttackPower(
            DataMgr::instance()->getResidentInfo(raid.partySlots[slot]));
    // The supporter adds no power of his own. His rate applies to the finished sum, so the
    // attackers have to be added first.
    const SupportResident* supporter = raid.getSupportResident(raid.partySlots[kSupporter]);
    return supporter ? BattleRules::withSupport(power, supporter->attackPlusRate) : power;
}

void BattleCombatUI::onStart()
{
    // The raid can end during the opening sequence. Nothing has been booked or sent yet, so the
    // screen may simply close.
    if (!raid())
        return closeWithNotice(this);
    m_rules.start();
    Comm::instance()->battleCombatStart();
    scheduleUpdate();
}

// --- While it runs -----------------------------------------------------------------------------------------

bool BattleCombatUI::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (!UILayerModal::onTouchBegan(touch, event))
        return false;
    onAttack();
    return true;
}

void BattleCombatUI::update(float seconds)
{
    // Time passes before anything is drawn. When it runs out, timeUp() stops the updates and
    // neither the gauge nor a drop is handled any more.
    m_rules.pass(seconds);
    if (m_rules.phase() == BattleRules::Phase::TimeUp)
        return timeUp();
    showShare(*m_timeGauge, m_timeWidth, m_rules.shareOfTimeLeft());
    if (m_rules.takeDrop())
        drop();
}

void BattleCombatUI::onAttack()
{
    // Touches arrive in all phases, also during the opening. The rules decide whether one counts,
    // and an empty answer leaves the screen as it is.
    const auto dealt = m_rules.tap();
    if (!dealt)
        return;
    if (m_robot)
        m_robot->hit();
    if (BattleCombatActor* keyMan = m_party[kKeyMan]) {
        // s_attacks is 0 or 1: 0 plays "atk_1" and 1 plays "atk_2", then it returns to 0.
        keyMan->animateSeq("atk_" + std::to_string(s_attacks + 1));
        s_attacks = (s_attacks + 1) % kKeyManAttacks;
    }
    showDamage(*dealt, false);
    showHit();
    shake(kTapShake.points, kTapShake.times);
    showState();
    cheer();
    if (m_rules.phase() == BattleRules::Phase::Won) {
        report();
        killRobot();
    }
}

void BattleCombatUI::cheer()
{
    if (m_party[kSupporter])
        m_party[kSupporter]->insertUfoEffect();
    for (int slot = kFirstAttacker; slot < kPartySize; ++slot)
        if (m_party[slot])
            m_party[slot]->jump();
}

void BattleCombatUI::showDamage(int dealt, bool fromSkill)
{
    const Ref<Node> number = getAnimationLayerFromUIFile("raid_battle_damage");
    // The label sits two levels down, found by tag 1 and then tag 2. If either is lacking, the
    // number is traced and dropped, and the battle goes on.
    Node* holder = number ? number->childByTag(kNumberTag) : nullptr;
    auto* label = holder ? dynamic_cast<Label*>(holder->childByTag(kNumberLabelTag)) : nullptr;
    if (!label) {
        ScreenLog::instance()->trace("text is NULL in %s.", "showDamage");
        return;
    }
    // 25 is shown as "-25", but 0 stays "0".
    label->setString((dealt > 0 ? "-" : "") + std::to_string(dealt));
    if (fromSkill) {
        m_damageNode->addChild(number);
    } else if (m_robot) {
        // Quick taps would otherwise lay their numbers exactly over one another.
        number->setPosition(randomOffset(), randomOffset());
        m_robot->attachDamage(number);
    }
    playOnce(number, fromSkill ? "skill" : "seed");
}

void BattleCombatUI::showHit()
{
    const auto kind = static_cast<int>(Random::below(kHitEffects)) + 1;
    const Ref<Node> effect = getAnimationLayerFromUIFile("raid_battle_fx_attack_0" + std::to_string(kind));
    if (!effect || !m_robot)
        return;
    m_robot->attachHit(effect);
    playOnce(effect, "seed");
}

void BattleCombatUI::showState()
{
    const int hp = m_rules.robotHp();
    m_hp->setString(std::to_string(hp) + "/" + std::to_string(m_robotInfo.hp));
    // The hp left comes from the rules and the full hp from the robot's data, so the share is held
    // to 1 in case they disagree. 150 of 600 gives 0.25, and a full hp of 0 is divided as 1.
    const float share = static_cast<float>(hp) / static_cast<float>(std::max(1, m_robotInfo.hp));
    showShare(*m_hpGauge, m_hpWidth, std::min(share, 1.f));
    m_skill->setGauge(m_rules.charge(), m_rules.fullCharge());
}

/// The arena swings to both sides, less each time, and comes to rest where it was.
void BattleCombatUI::shake(float points, int times)
{
    // A new tap may interrupt a running shake. The steps are measured from m_arenaPlace and not
    // from the current position, so interrupted shakes cannot make the arena drift.
    m_arena->stopActions();
    std::vector<Action> steps;
    for (int left = times; left > 0; --left) {
        // A tap's shake of 2.5 points and 2 times goes to x +2.5, then -1.25, then home: three
        // steps of 0.03 seconds.
        const float way = points * static_cast<float>(left) / static_cast<float>(times);
        const Point off = left % 2 ? Point{-way, way / 3} : Point{way, -way / 3};
        steps.push_back(moveTo(kShakeStep, m_arenaPlace + off));
    }
    steps.push_back(moveTo(kShakeStep, m_arenaPlace));
    m_arena->run(sequence(steps));
}

/// It came with the robot, and is paid with it: here it is only seen.
void BattleCombatUI::drop()
{
    m_reward->setVisible(true);
    Player* reward = Player::of(m_reward);
    reward->run("drop");
    // The steps are chained: the drop plays out, then the reward flies to its target, and there it
    // opens.
    reward->onEnd([this, reward] {
        const Action flight =
            BezierUtil::accelBezierTo(m_reward, kDropSeconds, m_rewardTarget->position(), kDropRate);
        m_reward->run(sequence({flight, call([reward] { reward->run("open"); })}));
    });
}

// --- The skill ---------------------------------------------------------------------------------------------

bool BattleCombatUI::useSkill()
{
    // A refusal changes nothing, and the button stays ready because onUse() sees false.
    if (!m_rules.beginSkill())
        return false;
    showState();
    // Without the scene its end would never be signalled, so the strike follows at once and the
    // skill cannot hang half done. The explosion below is treated alike.
    if (Node* scene = playEffect(this, "raid_battle_ui_cut_scene", "skill_cut_scene"))
        Player::of(scene)->onEnd([this] { onSkillCutsceneEnd(); });
    else
        onSkillCutsceneEnd();
    return true;
}

void BattleCombatUI::onSkillCutsceneEnd()
{
    const int dealt = m_rules.strikeWithSkill();
    Node* explosion = playEffect(m_effectNode, "raid_battle_fx_explode_01", "fire");
    if (m_robot)
        m_robot->hit();
    showDamage(dealt, true);
    shake(kSkillShake.points, kSkillShake.times);
    showState();
    // The hp is asked here and not the phase, so a fallen robot is reported while the explosion
    // still plays. Its fall is shown in onSkillBombEnd(), after endSkill() has let the phase be
    // read.
    if (m_rules.robotHp() == 0)
        report();
    if (explosion)
        Player::of(explosion)->onEnd([this] { onSkillBombEnd(); });
    else
        onSkillBombEnd();
}

void BattleCombatUI::onSkillBombEnd()
{
    m_rules.endSkill();
    if (m_rules.phase() == BattleRules::Phase::Won)
        killRobot();
}

// --- After the battle --------------------------------------------------------------------------------------

void BattleCombatUI::timeUp()
{
    // Before endWith(), since onEnd() goes by m_isReported.
    report();
    m_timeGauge->setVisible(false);
    if (m_party[kSupporter])
        m_party[kSupporter]->removeUfoEffect();
    endWith("time_up");
}

void BattleCombatUI::killRobot()
{
    if (m_robot)
        m_robot->down();
    if (m_party[kKeyMan])
        m_party[kKeyMan]->win();
    if (m_party[kSupporter]) {
        m_party[kSupporter]->removeUfoEffect();
        m_party[kSupporter]->win();
    }
    for (int slot = kFirstAttacker; slot < kPartySize; ++slot)
        if (m_party[slot])
            m_party[slot]->animateJump();
    endWith("win");
}

void BattleCombatUI::endWith(const char* sequence)
{
    // Updates stop first, so time cannot run out during the closing sequence and end the battle
    // twice.
    unscheduleUpdate();
    player()->run(sequence);
    player()->onEnd([this] { onEnd(); });
}

/// At once: the next robot may come during the show that follows.
void BattleCombatUI::report()
{
    // Exactly 100 seconds after the end still counts. Later, m_isReported stays false, nothing is
    // booked or sent, and onEnd() closes with a notice instead of a result.
    if (EnvMgr::instance()->serverNow() > m_record.endTime + kLastReport)
        return;
    m_isReported = true;
    // While the raid runs, its shared record is changed and then copied back, so the result shows
    // the same counts as the other screens. Once it is over, the copy alone is changed.
    if (BattleCombatEvent* running = raid()) {
        bookOutcome(*running);
        m_record = *running;
    } else {
        bookOutcome(m_record);
    }
    BattleCombatMgr::instance()->sendBattleCombatEnd(m_record, m_rules.playTime(), m_rules.damage(),
                                                     m_rules.taps(), m_rules.skills());
    InventoryMgr::instance()->addEventShareData(EVENT_SHARE_DATA_5, -1);
    bookRewards();
}

/// Into the record that all screens of the raid read, until the server's own count replaces it.
void BattleCombatUI::bookOutcome(BattleCombatEvent& record)
{
    const bool isDown = m_rules.robotHp() == 0;
    // The running record may already hold the next robot, so the one that was fought is put back
    // before its hp is set.
    record.appearance = m_record.appearance;
    record.appearance.appearRobotHp = m_rules.robotHp();
    if (isDown) {
        record.appearance.disappearTime = EnvMgr::instance()->serverNow();
        ++record.destroyCounts[BattleCombatEvent::getRobotRankToInt(m_robotInfo.robotRank)];
    }
    record.skillCharge = m_rules.charge();
    record.lastBattleDamage = m_rules.damage();
    // This adds, so a battle may be booked just once: 1200 before and 300 now give a total of 1500
    // and a last damage of 300.
    record.totalDamage += m_rules.damage();
    if (isDown)
        BattleCombatMgr::instance()->removeBattleCombatObject();
}

/// The server pays them with the battle, whatever becomes of the show.
void BattleCombatUI::bookRewards() const
{
    const bool isDown = m_rules.robotHp() == 0;
    for (const auto& box : BattleCombatRewardShowUI::boxesOf(m_record.appearance, isDown))
        book(box.reward, "BattleCombatReward");
    // This relies on the count that bookOutcome() has already raised. The result popup asks the
    // same of a copy of this record, so what it shows agrees with what is booked here.
    if (isDown && m_record.isLastOfRank(m_robotInfo))
        book(m_robotInfo.destroyReward, "BattleCombatAllKillReward");
}

void BattleCombatUI::onEnd()
{
    if (m_isReported)
        BattleCombatMgr::instance()->openBattleCombatResultUI(&m_record);
    else
        closeWithNotice(this);
}

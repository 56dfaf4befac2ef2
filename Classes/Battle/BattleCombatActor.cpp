/*
 * Drives a battle figure on two levels. Calls such as hit() replace its queue of steps, and the
 * steps name actions that either play a sequence or call one of those methods again.
 * initWithTopNode() registers both sorts by name, so it has to run before the first perform().
 * Effects are separate from the queue and hang on nodes of the figure.
 */
#include "Battle/BattleCombatActor.h"

#include "Base/ScreenLog.h"
#include "Battle/battleEffects.h"
#include "engine/Clock.h"

#include <cctype>

namespace {

constexpr Point kBuffPlace{0, 80};
constexpr Point kBlastPlace{0, 30};
constexpr float kAfterHit = 1;

/// The figures of a party move on one by one, not in step.
float nextPause()
{
    // With 0 to 4 drawn, the wait is 3 to 7 seconds.
    return 3 + static_cast<float>(Random::below(5));
}

std::string lowerCase(std::string text)
{
    // The letter is taken as unsigned char because std::tolower is undefined for negative values
    // other than EOF.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

} // namespace

bool BattleCombatActor::initWithTopNode(Node* top)
{
    if (!Actor::initWithTopNode(top))
        return false;
    // The strings in the steps below must match these names.
    const std::pair<const char*, void (BattleCombatActor::*)()> actions[] = {
        {"animateOpen", &BattleCombatActor::animateOpen},
        {"animateIdle", &BattleCombatActor::animateIdle},
        {"animateJump", &BattleCombatActor::animateJump},
        {"animateUFO", &BattleCombatActor::animateUFO},
        {"animateHit", &BattleCombatActor::animateHit},
        {"animateWin", &BattleCombatActor::animateWin},
        {"animateDown", &BattleCombatActor::animateDown},
        {"open", &BattleCombatActor::open},
        {"ufo", &BattleCombatActor::ufo},
        {"hit", &BattleCombatActor::hit},
        {"idle", &BattleCombatActor::idle},
        {"jump", &BattleCombatActor::jump},
        {"win", &BattleCombatActor::win},
        {"down", &BattleCombatActor::down}};
    for (const auto& [name, action] : actions)
        insertAction(name, call(this, action));
    return true;
}

// --- Steps -------------------------------------------------------------------------------------------------

void BattleCombatActor::perform(std::initializer_list<Step> steps)
{
    // Drops what is still queued, so a hit during the wait after a jump also cancels that jump's
    // return to idle.
    removeAllPath();
    // The target is the present position, so the path plays actions without moving the figure.
    for (const Step& step : steps)
        insertPath({.m_actionName = step.action, .m_targetPos = position(), .m_delay = step.wait});
    startPath();
}

void BattleCombatActor::open()
{
    perform({{"animateOpen"}, {"idle", nextPause()}});
}

void BattleCombatActor::jump()
{
    perform({{"animateJump"}, {"idle", nextPause()}});
}

void BattleCombatActor::hit()
{
    perform({{"animateHit"}, {"idle", kAfterHit}});
}

void BattleCombatActor::ufo()
{
    perform({{"animateUFO"}});
}

void BattleCombatActor::idle()
{
    perform({{"animateIdle"}});
}

void BattleCombatActor::win()
{
    perform({{"animateWin"}});
}

void BattleCombatActor::down()
{
    perform({{"animateDown"}});
}

// --- Looks -------------------------------------------------------------------------------------------------

void BattleCombatActor::animateSeq(const std::string& name)
{
    if (m_player)
        m_player->run(checkSeq(name));
}

void BattleCombatActor::animateJump()
{
    // Returning before the burst keeps quick taps from piling up effects while the jump still
    // plays.
    if (m_player && m_player->running() == checkSeq("jump"))
        return;
    if (!m_buffAttribute.empty())
        playEffect(effectHolder(), "raid_battle_fx_buff_" + lowerCase(m_buffAttribute), "seed", kBuffPlace);
    animateSeq("jump");
}

void BattleCombatActor::animateDown()
{
    playEffect(this, "raid_battle_fx_explode_01", "fire", kBlastPlace);
    animateSeq("down");
}

void BattleCombatActor::turnReverse()
{
    // An answer of "idle_r" means the file has its own sequences for this side; mirroring those
    // would turn the figure the wrong way.
    if (checkSeq("idle") != "idle_r")
        reverseScaleToLeft();
}

void BattleCombatActor::fitInto(Size most)
{
    const Size own = m_bound ? m_bound->size() : Size{};
    // The 1 in the list keeps small figures from growing. A 200 by 100 picture fitted into 100 by
    // 100 gets min(1, 0.5, 1) = 0.5. Without a measurable size the scale stays, and nothing is
    // divided by zero.
    if (own.width > 0 && own.height > 0)
        setScale(std::min({1.f, most.width / own.width, most.height / own.height}));
}

// --- Effects -----------------------------------------------------------------------------------------------

Node* BattleCombatActor::effectHolder()
{
    return m_topNode ? m_topNode.get() : this;
}

void BattleCombatActor::insertUfoEffect()
{
    // The flag is set before loading and is not cleared by removeUfoEffect(), so neither a removal
    // nor a failed load leads to a second try.
    if (std::exchange(m_hasShownBuff, true))
        return;
    m_buff = getAnimationLayerFromUIFile("raid_battle_fx_buff");
    if (!m_buff)
        return;
    m_buff->setPosition(kBuffPlace);
    effectHolder()->addChild(m_buff);
    Player::of(m_buff)->run("seed");
}

void BattleCombatActor::removeUfoEffect()
{
    if (m_buff)
        m_buff->removeFromParent();
    m_buff = nullptr;
}

void BattleCombatActor::attachDamage(Node* number)
{
    if (!m_damage)
        return;
    m_damage->addChild(number);
    ScreenLog::instance()->trace("attach damage");
}

void BattleCombatActor::attachHit(Node* effect)
{
    // The spots are optional in the UI file; when the one drawn is absent, the effect is not
    // attached.
    Node* spot = m_hitSpots[Random::below(Numbered<Node, 5>::size())];
    if (!spot)
        return;
    spot->addChild(effect);
    ScreenLog::instance()->trace("attach hit effect");
}

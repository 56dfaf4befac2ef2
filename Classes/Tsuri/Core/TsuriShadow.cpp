/*
 * Carries the swimming of a fish over to the screen. setPatternId() gives the shadow its pattern
 * and its starting place, and update() then moves the parent node, not the shadow itself, and
 * turns counted ripples and splashes into effects. setPatternId() must have succeeded before the
 * swimming means anything.
 */
#include "Tsuri/Core/TsuriShadow.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Modes/StageInterface.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "engine/Clock.h"
#include "engine/Player.h"

#include <utility>

namespace {
constexpr int kRippleSequences = 6;
constexpr int kBelowFish = -1;
} // namespace

bool TsuriShadow::setPatternId(int patternId)
{
    const FishMovePattern* pattern = TsuriMgr::instance()->getFishMovePattern(patternId);
    if (!pattern) {
        logAssert("Invalid fish move pattern");
        return false;
    }
    movePattern = *pattern;
    chance = FightChance(Random::next());
    setPlace({parent()->position(), parent()->rotation()});
    return true;
}

void TsuriShadow::update(float)
{
    parent()->setPosition(shown().at);
    parent()->setRotation(shown().heading);
    // Reading the count also sets it back to 0, so several ripples since the last frame make one
    // effect, and none is shown twice.
    if (std::exchange(ripples, 0) > 0)
        showMoveEffect();
    if (std::exchange(splashes, 0) > 0)
        showFastMoveEffect();
}

Point TsuriShadow::getFrontPos() const
{
    return m_frontNode->toWorld({});
}

void TsuriShadow::setAni(const std::string& name)
{
    Player::of(this)->run(name);
}

Ref<Layer> TsuriShadow::stirWater(const std::string& file)
{
    Ref<Layer> effect = StageInterface::getAnimationLayerFromUIFile(file);
    if (!effect)
        return nullptr;
    // The effect is placed beside the node that carries the fish, not in it, so it stays where the
    // water was stirred while the fish swims on.
    effect->setPosition(parent()->position());
    parent()->parent()->addChild(effect, kBelowFish);
    Player* player = Player::of(effect);
    player->run(make_string::format("%02d", static_cast<int>(Random::below(kRippleSequences)) + 1));
    player->removeAtEnd(effect);
    return effect;
}

void TsuriShadow::showMoveEffect()
{
    // Between 0.9 and 1.6 of the normal size, in steps of 0.1.
    if (const Ref<Layer> effect = stirWater("tsuri_spot_fx_fish_ripples"))
        effect->childByTag(1)->setScale(0.9f + 0.1f * Random::below(8));
}

void TsuriShadow::showFastMoveEffect()
{
    if (const Ref<Layer> effect = stirWater("tsuri_spot_fx_fish_drops"))
        effect->childByTag(1)->setScale(getDirection().x > 0 ? 1 : -1, 1);
}

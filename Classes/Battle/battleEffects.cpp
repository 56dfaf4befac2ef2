/*
 * Reads an effect's UI file, hangs it into the scene and lets its player remove it when the
 * sequence ends.
 */
#include "Battle/battleEffects.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"

Ref<Node> getAnimationLayerFromUIFile(const std::string& file)
{
    const Ref<Node> layer = readUI(file, nullptr);
    if (!layer)
        logAssert("Failed to load animationLayer.");
    return layer;
}

void playOnce(Node* effect, const std::string& sequence)
{
    Player* player = Player::of(effect);
    player->run(sequence);
    player->removeAtEnd(effect);
}

Node* playEffect(Node* holder, const std::string& file, const std::string& sequence, Point at)
{
    // Without a holder the file is not even read.
    const Ref<Node> effect = holder ? getAnimationLayerFromUIFile(file) : nullptr;
    if (!effect)
        return nullptr;
    effect->setPosition(at);
    // From here on the holder keeps the effect alive, so the plain pointer that is returned
    // outlasts the local Ref.
    holder->addChild(effect);
    playOnce(effect, sequence);
    return effect;
}

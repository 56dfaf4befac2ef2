/*
 * Shows a spent amount with particles at a node's place, on the current screen's layer, and
 * removes itself after its animation.
 */
#include "Toolkit/JellButtonParticle.h"

#include "Base/make_string.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

namespace {

constexpr int kZ = 16;
constexpr int kSparksZ = 10;
constexpr float kLingerSeconds = 1;

} // namespace

Ref<JellButtonParticle> JellButtonParticle::createFromUIFile()
{
    return readUI<JellButtonParticle>("jell_button_particle");
}

void JellButtonParticle::onUILoaded()
{
    auto batch = make<ParticleBatch>(m_particle->texture());
    m_particle->moveInto(batch);
    addChild(batch, kSparksZ);
}

void JellButtonParticle::play(Node* from, int amount)
{
    ScreenHost* stage = ScreenHost::current();
    if (!stage)
        return;
    // A node's position is in its parent's coordinates, so the parent converts it.
    const Point world = from->parent() ? from->parent()->toWorld(from->position()) : from->position();
    setPosition(stage->hostLayer()->toLocal(world));
    stage->hostLayer()->addChild(this, kZ);
    m_count->setString(make_string::format("-%d", amount));

    Player* player = Player::of(this);
    player->run("play");
    // An animation of 0.5 seconds leads to removal after 1.5.
    run(sequence({delay(player->length("play") + kLingerSeconds), removeSelf()}));
}

void JellButtonParticle::returnTo(JellButton* button)
{
    if (!parent())
        return;
    // Read before the move, while the old parent can still convert it. Stopping the actions
    // cancels the timed removal, so it stays with the button.
    const Point world = parent()->toWorld(position());
    stopActions();
    moveInto(button);
    setPosition(button->toLocal(world));
}

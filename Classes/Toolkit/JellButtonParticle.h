// The gems that a button has cost rise from it as "-30" with sparks.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Particles.h"

class JellButton;

class JellButtonParticle : public Layer
{
public:
    static Ref<JellButtonParticle> createFromUIFile();

    /// At the place of the node, over the stage. Removes itself.
    void play(Node* from, int amount);
    /// Moves the effect into the button, in the same place on the screen.
    void returnTo(JellButton* button);

private:
    void onUILoaded() override;
    Named<ParticleSystem> m_particle{this, "particle"};
    Named<Label> m_count{this, "count"};
};

// The gems that a button has cost rise from it as "-30" with sparks.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Particles.h"
#include "engine/UIFile.h"

class JellButton;

class JellButtonParticle : public Layer, public MemberAssigner, public LoadedListener
{
public:
    static Ref<JellButtonParticle> createFromUIFile();

    /// At the place of the node, over the stage. Removes itself.
    void play(Node* from, int amount);
    /// Moves the effect into the button, in the same place on the screen.
    void returnTo(JellButton* button);

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node* node) override;

private:
    Ref<ParticleSystem> m_particle;
    Ref<Label> m_count;
};

// What the player has just got or spent: an icon with "+5" that flies to where it is counted.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Particles.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

#include <array>
#include <string>

class OutputIcon : public Layer, public MemberAssigner, public LoadedListener
{
public:
    static Ref<OutputIcon> createFromUIFile();

    /// Only a count above 0 is shown.
    void setInfo(const std::string& image, int count);
    /// Only a count below 0 is shown.
    void setInfoMinus(const std::string& image, int count);
    void turnOff();
    void setTextColor(Color color);

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node* node) override;

private:
    void show(const std::string& image, const std::string& count);

    Ref<Picture> m_icon;
    Ref<Label> m_count;
    std::array<Ref<ParticleSystem>, 2> m_particles; // started by the effects that want them
};

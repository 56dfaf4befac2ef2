// What the player has just got or spent: an icon with "+5" that flies to where it is counted.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Particles.h"
#include "engine/Picture.h"

#include <string>

class OutputIcon : public Layer
{
public:
    static Ref<OutputIcon> createFromUIFile();

    /// Only a count above 0 is shown.
    void setInfo(const std::string& image, int count);
    /// Only a count below 0 is shown.
    void setInfoMinus(const std::string& image, int count);
    void turnOff();
    void setTextColor(Color color);

private:
    void onUILoaded() override;
    void show(const std::string& image, const std::string& count);

    Named<Picture> m_icon{this, "icon"};
    Named<Node> m_number{this, "number"};
    Named<Panel> m_ground{this, "ground"};
    Named<Label> m_count{this, "count"};
    Numbered<ParticleSystem, 2> m_particles{this, "particle{n}"}; // started by the effects that want them
};

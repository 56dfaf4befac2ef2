// Where the things of an event fly to: an icon that shows up, bounces and hides again. It counts nothing.
#pragma once

#include "Engine.h"
#include "Toolkit/JellButton.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <string>

class EventInventoryGauge : public Layer
{
public:
    static constexpr const char* kSeasonFile = "event_invetory_gauge_season";
    static constexpr const char* kLaboratoryFile = "raid_laboratory_gauge";

    /// Its owner places and hides it. Null, with an assertion, when the file cannot be read.
    static Ref<EventInventoryGauge> createFromUIFile(const std::string& file);

    using Node::run;
    /// Also while it runs: it starts over.
    void run();
    void close();
    Point getIconWorldPos() const;
    const std::string& uiFileName() const { return m_uiFileName; }

private:
    Named<JellButton> m_icon{this, "icon"};
    std::string m_uiFileName;
};

/// Those of the farm's HUD that are for one event. All else flies to the first gauge of a stage.
struct EventGauges
{
    Weak<EventInventoryGauge> puzzle;
    Weak<EventInventoryGauge> compose;
};

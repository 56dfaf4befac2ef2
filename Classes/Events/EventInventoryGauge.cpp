/*
 * Loads the gauge from a layout file and plays it: run() shows it and starts its timeline, whose
 * end calls close() to hide it again.
 */
#include "Events/EventInventoryGauge.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

Ref<EventInventoryGauge> EventInventoryGauge::createFromUIFile(const std::string& file)
{
    auto gauge = readUI<EventInventoryGauge>(file);
    if (gauge)
        gauge->m_uiFileName = file;
    else
        logAssert("EventInventoryGauge " + file + " file loading failed.");
    return gauge;
}

void EventInventoryGauge::run()
{
    setVisible(true);
    Player::of(this)->run("Default Timeline");
    Player::of(this)->onEnd([this] { close(); });
    m_icon->highlight();
}

void EventInventoryGauge::close()
{
    m_icon->stopActions();
    setVisible(false);
}

Point EventInventoryGauge::getIconWorldPos() const
{
    // The icon's position is relative to its parent, so the parent has to convert it.
    return m_icon->parent()->toWorld(m_icon->position());
}

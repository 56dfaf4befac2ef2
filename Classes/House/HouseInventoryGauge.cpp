/*
 * Plays the appearance of the house icon and hides it again when the animation ends; run() starts
 * it and registers close() as the step that ends it.
 */
#include "House/HouseInventoryGauge.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"

Ref<HouseInventoryGauge> HouseInventoryGauge::createFromUIFile()
{
    auto gauge = readUI<HouseInventoryGauge>("house_inventory_gauge");
    if (!gauge)
        logAssert("HouseInventoryGauege loading failed.");
    return gauge;
}

void HouseInventoryGauge::run()
{
    // Read before setVisible(true): afterwards it would be true on each call, and "Default
    // Timeline" would never be chosen.
    const bool isShown = isVisible();
    setVisible(true);
    Player* player = Player::of(this);
    player->run(isShown ? "stay" : "Default Timeline");
    player->onEnd([this] { close(); });
    m_icon->highlight();
}

void HouseInventoryGauge::close()
{
    m_icon->stopActions();
    // After stopActions(), so that no action still running changes the scale again.
    m_icon->revertScale();
    setVisible(false);
}

Point HouseInventoryGauge::getIconWorldPos() const
{
    return m_icon->parent()->toWorld(m_icon->position());
}

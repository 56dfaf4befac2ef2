/*
 * Popups about gear dim what they stand on, and open screens are drawn again once the gear has
 * changed. Closing one leads to refreshGear, which starts at the stage and follows the open modal
 * screens down.
 */
#include "Tsuri/Gear/TsuriGearPopup.h"

#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriSpot.h"

namespace {

constexpr int kDimOverDim = 130;

void refreshScreensOn(const Node& behind)
{
    for (const Ref<Node>& child : behind.heldChildren())
        if (auto* screen = dynamic_cast<UILayerModal*>(child.get()); screen && screen->isOpen()) {
            // The screen itself comes first, then those that stand on it, however deep.
            screen->refresh();
            refreshScreensOn(*screen);
        }
}

} // namespace

void refreshGear()
{
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    if (!stage)
        return;
    refreshScreensOn(*stage);
    if (TsuriSpot* spot = stage->getSpot())
        spot->showIconStatus();
}

bool TsuriGearPopup::open()
{
    // The contents and the sequence are set before the base opens the popup.
    refresh();
    player()->run(look());
    if (!UILayerModal::open())
        return false;
    if (!m_dimBackground->isVisible()) { // it stands on another
        m_dimBackground->setVisible(true);
        m_dimBackground->setOpacity(kDimOverDim);
    }
    return true;
}

bool TsuriGearPopup::close()
{
    if (!UILayerModal::close())
        return false;
    refreshGear();
    return true;
}

/*
 * Loads the mine's tool popup and logs when that fails.
 */
#include "Buildings/MineUI.h"

#include "Base/ScreenLog.h"

Ref<MineUI> MineUI::createFromUIFile()
{
    auto popup = read<MineUI>();
    if (!popup)
        logAssert("Failed to load mine ui.");
    return popup;
}

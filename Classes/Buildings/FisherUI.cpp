/*
 * Reads the bait popup; a failed read is logged and returned as null.
 */
#include "Buildings/FisherUI.h"

#include "Base/ScreenLog.h"

Ref<FisherUI> FisherUI::createFromUIFile()
{
    auto popup = read<FisherUI>();
    if (!popup)
        logAssert("Failed to load Fisher ui.");
    return popup;
}

/*
 * Builds the table of toolkit classes afresh at each call and returns it by value, so a screen can
 * add its own classes without changing what others get.
 */
#include "Toolkit/toolkitClasses.h"

#include "Toolkit/BypassMenu.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/PagedScrollLayer.h"

ClassTable toolkitClasses()
{
    return ClassTable()
        .add<JellButton>("JellButton")
        .add<CheckButton>("CheckButton")
        .add<BypassMenu>("BypassMenu")
        .add<NodeIndicator>("NodeIndicator")
        .add<IndicatorNode>("IndicatorNode")
        .add<ProgressIndicator>("ProgressIndicator")
        .add<PagedScrollLayer>("PagedScrollLayer");
}

/*
 * Shows the tools of the building it was opened for, and offers a dragged tool to the objects on
 * the stage until one accepts it, which closes the popup.
 */
#include "Buildings/ToolUI.h"

#include "Base/ScreenLog.h"
#include "Buildings/ToolBuilding.h"
#include "Farm/Stage.h"

void ToolUI::setPage()
{
    const auto* user = dynamic_cast<ToolBuilding*>(mapObject());
    if (user && user->object())
        showTools(user->tools());
    else
        ScreenLog::instance()->trace("%s::setPage() failure.", m_popupName);
}

bool ToolUI::pbTouchBegan(Touch* touch)
{
    // A new touch may show the limit notice once more.
    ToolBuilding::PRODUCE_LIMIT_WARN_SHOWN = false;
    return SeedUI::pbTouchBegan(touch);
}

void ToolUI::offerItem(Touch* touch, Item* tool)
{
    if (Stage::recursiveParticularDispatch(Stage::g_stage->heldChildren(), &ToolBuilding::onDragItem, touch,
                                           tool))
        close();
}

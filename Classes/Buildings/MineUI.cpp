#include "Buildings/MineUI.h"

#include "Base/ScreenLog.h"
#include "Buildings/Mine.h"
#include "Farm/Stage.h"

Ref<MineUI> MineUI::createFromUIFile()
{
    auto popup = read<MineUI>();
    if (!popup)
        logAssert("Failed to load mine ui.");
    return popup;
}

void MineUI::setPage()
{
    if (!mapObject() || !mapObject()->object()) {
        ScreenLog::instance()->trace("MineUI::setPage() failure.");
        return;
    }
    showTools(Mine::kTools);
}

bool MineUI::pbTouchBegan(Touch* touch)
{
    Mine::PRODUCE_LIMIT_WARN_SHOWN = false;
    return SeedUI::pbTouchBegan(touch);
}

void MineUI::offerItem(Touch* touch, Item* tool)
{
    if (Stage::recursiveParticularDispatch(Stage::g_stage->heldChildren(), &Mine::onDragItem, touch, tool))
        close();
}

/*
 * Gives the current stage only once it runs, has finished loading and no longer has its title
 * animation as a child.
 */
#include "host/ShownStage.h"

#include "Modes/StageInterface.h"
#include "Shell/TitleAniLayer.h"

namespace host {

StageInterface* playableStage()
{
    StageInterface* stage = StageInterface::m_instance;
    const bool isOpen =
        stage && stage->isRunning() && !stage->isLoading() && !stage->firstChild<TitleAniLayer>();
    return isOpen ? stage : nullptr;
}

} // namespace host

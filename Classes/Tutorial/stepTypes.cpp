/*
 * Turns the type word of a script into a new step. Each table row pairs a word with a function
 * that makes the step and says whether it waits for screens; makeStep searches the tables it is
 * given and passes that flag on.
 */
#include "Tutorial/stepTypes.h"

#include "Tutorial/TutSeqCamera.h"
#include "Tutorial/TutSeqCondition.h"
#include "Tutorial/TutSeqControl.h"
#include "Tutorial/TutSeqCutscene.h"
#include "Tutorial/TutSeqIndicate.h"
#include "Tutorial/TutorialPopup.h"

#include <algorithm>

namespace {

// Two words may share a class, as the first two indicate rows do. A row without a third value does
// not wait.
constexpr StepType kOfEveryMode[] = {
    {"cutscene", step<TutSeqCutscene>, kWaitsForScreens},
    {"popup", step<TutSeqPopup>, kWaitsForScreens},
    {"condition", step<TutSeqCondition>},
    {"skipblock", step<TutSeqSkipblock>},
    {"jellbutton_indicate", step<TutSeqNodeIndicate>},
    {"node_indicate", step<TutSeqNodeIndicate>},
    {"indicate", step<TutSeqIndicate>},
    {"hide_indicator", step<TutSeqHideIndicator>},
    {"setflag", step<TutSeqSetFlag>},
    {"checkflag", step<TutSeqCheckFlag>},
    {"tutorial_end", step<TutSeqTutorialEnd>},
    {"bgm", step<TutSeqBgm>},
};

constexpr StepType kOnMaps[] = {
    {"camera", step<TutSeqCamera>, kWaitsForScreens},
    {"zoom", step<TutSeqZoom>, kWaitsForScreens},
    {"ease_zoom", step<TutSeqEaseZoom>, kWaitsForScreens},
    {"animate", step<TutSeqAnimate>},
    {"plumvex", step<TutSeqPlumvex>},
};

} // namespace

constinit const StepTypes kStepsOfEveryMode = kOfEveryMode;
constinit const StepTypes kStepsOnMaps = kOnMaps;

Ref<TutSeq> makeStep(std::string_view type, std::initializer_list<StepTypes> tables)
{
    // The order of the tables counts: a word that stands in two of them is made from the earlier
    // one.
    for (const StepTypes table : tables)
        if (const auto found = std::ranges::find(table, type, &StepType::name); found != table.end()) {
            const Ref<TutSeq> made = found->make();
            made->waitForScreens = found->waitForScreens;
            return made;
        }
    return nullptr;
}

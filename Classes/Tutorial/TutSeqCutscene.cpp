#include "Tutorial/TutSeqCutscene.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Tutorial/TutorialCutscene.h"
#include "Tutorial/TutorialScript.h"

bool TutSeqCutscene::load(const Json::Value& element)
{
    TutSeq::load(element);
    shot =
        CutsceneShot::read(element, {.file = "uxf_name", .children = "uxfs", .sequences = "uxf_sequences"});
    return true;
}

bool TutSeqCutscene::execute()
{
    if (!TutSeq::execute())
        return false;
    Stage* stage = Stage::g_stage;
    auto* held = dynamic_cast<TutorialCutscene*>(manager->cutscene.get());
    if (held && held->getUxfName() == shot.uxfName) {
        held->setTutSeqCutscene(this);
        if (stage)
            stage->showMainUI(false);
        return true;
    }
    if (held)
        held->hideSoon();
    manager->cutscene = nullptr;
    if (remove) {
        complete();
        return true;
    }

    const auto screen = TutorialCutscene::createFromUIFile(shot.uxfName, this);
    if (!screen) {
        logError("TutSeqCutscene creation failture. uxfName is " + shot.uxfName + ".");
        TutSeq::complete(); // the script goes on without it
        return false;
    }
    if (stage) {
        manager->cutscene = screen.get();
        stage->addChild(screen, stageZ::kCutscene);
        stage->showMainUI(false);
    }
    return true;
}

void TutSeqCutscene::complete()
{
    TutSeq::complete();
    if (Stage::g_stage && !TutorialCutscene::isPlaying())
        Stage::g_stage->showMainUI(true);
}

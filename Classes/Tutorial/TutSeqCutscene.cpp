#include "Tutorial/TutSeqCutscene.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Tutorial/TutorialCutscene.h"
#include "Tutorial/TutorialMgr.h"

bool TutSeqCutscene::load(const Json::Value& element)
{
    TutSeq::load(element);
    shot = CutsceneShot::read(element, {.file = "uxf_name", .children = "uxfs", .sequences = "uxf_sequences"});
    return true;
}

bool TutSeqCutscene::execute()
{
    if (!TutSeq::execute())
        return false;
    Stage* stage = Stage::g_stage;
    if (TutorialCutscene* held = manager->cutscene; held && held->getUxfName() == shot.uxfName) {
        held->setTutSeqCutscene(this);
        if (stage)
            stage->showMainUI(false);
        return true;
    }
    manager->removeTutCutscene();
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
        manager->cutscene = screen;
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

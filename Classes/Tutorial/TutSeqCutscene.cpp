/*
 * Puts a cutscene screen up for its script, hands the one on show to a new step, or takes it down.
 * The manager keeps the current screen between steps, and the main UI stays hidden until
 * complete().
 */
#include "Tutorial/TutSeqCutscene.h"

#include "Base/ScreenLog.h"
#include "Tutorial/TutorialScript.h"

bool TutSeqCutscene::load(const Json::Value& element)
{
    shot = CutsceneShot::read(element, mode().dialect);
    return TutSeq::load(element);
}

bool TutSeqCutscene::execute()
{
    if (!TutSeq::execute())
        return false;
    auto* held = dynamic_cast<CutscenePlayer*>(manager->cutscene.get());
    // The same UI file means the same screen: it takes over this step's shot without being built
    // again.
    if (held && held->getUxfName() == shot.uxfName) {
        held->setTutSeqCutscene(this);
        mode().showMainUI(false);
        return true;
    }
    if (held)
        held->hideSoon();
    manager->cutscene = nullptr;
    if (remove)
        return complete(), true;
    if (!mode().stage())
        return true;

    const Ref<CutscenePlayer> screen = mode().putUpCutscene(*this);
    if (!screen) {
        logError("TutSeqCutscene creation failture. uxfName is " + shot.uxfName + ".");
        TutSeq::complete(); // the script goes on without it
        return false;
    }
    manager->cutscene = screen.get();
    mode().showMainUI(false);
    return true;
}

void TutSeqCutscene::complete()
{
    TutSeq::complete();
    if (manager)
        mode().showMainUI(true);
}

// The lessons of the fishing mode, and what is its own about them: the types of their steps, the screens that
// are in their way, and the lists at whose entries a finger can point.
//
// A screen has one category of lessons. It starts them when it opens; one that shows them again at each
// opening saves and resets them when it closes.
#pragma once

#include "Base/Singleton.h"
#include "Tutorial/TutorialMode.h"

#include <string>

class TsuriTutorialMgr : public Singleton<TsuriTutorialMgr>, public TutorialMode
{
public:
    TsuriTutorialMgr();

    // --- By category ---------------------------------------------------------------------------------------
    /// The category goes on where the player left it. The script is "rod" for "tsuri_tutorial_rod" in his
    /// language. False when there are no such lessons.
    bool startLessons(const std::string& category, const std::string& script, bool alwaysOn);
    /// The same for a script by its whole name.
    bool start(const std::string& category, const std::string& script, bool alwaysOn);

    /// Restores how far the category has come.
    void loadTutorial(const std::string& category, bool activate) { restore(category, activate); }
    /// Its steps run from the next frame on.
    void readyTutorial(const std::string& category) { ready(category); }
    /// Readies the other one when the category has finished.
    void queueTutorial(const std::string& category, const std::string& next) { queue(category, next); }
    /// It rests until it is activated again.
    void saveTutorial(const std::string& category) { saveAndRest(category); }
    /// As if no step had run; what it showed goes.
    void resetTutorial(const std::string& category) { reset(category); }
    /// Forgets all of them, for the next player.
    void globalClear() { clear(); }

    // --- What the player has been shown --------------------------------------------------------------------
    void setFlag(const std::string& name) override;
    /// Beyond the levels that the lessons lead through, every flag counts as set.
    bool isFlagSet(const std::string& name) const override;

    static Scripts& g_tutorialMap;
    /// Off for players beyond those levels.
    static inline bool& g_tutorialOn = classWide(true);

    // --- As a mode of the tutorials ------------------------------------------------------------------------
    Node* stage() const override;
    int level() const override;
    Ref<TutSeq> makeStep(const std::string& type) const override;
    const char* indicatorGuideFile() const override;
    bool isSavingCategory(const std::string& category) const override;
    bool holdsBack(const std::string&) override { return false; }
    bool countsDeedsFor(const std::string&) const override { return true; }

    bool isInTheWay(Node* child, const std::string& category) const override;
    bool isMetAlready(const TutSeqCondition& condition) const override;
    Ref<CutscenePlayer> putUpCutscene(TutSeqCutscene& step) override;
    void showMainUI(bool show) override;

    bool indicateButton(const std::string& key, bool show) override;
    std::string listNamed(const std::string& name) const override;
    void indicateRow(const TutSeqIndicate& step) override;
    void hideRowIndicator(const std::string& list) override;

    Node* ground() const override { return stage(); }
    Node* targetOf(const TutSeqPopup&) const override { return nullptr; }
};

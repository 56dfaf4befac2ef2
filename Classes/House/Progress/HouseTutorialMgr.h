// The lessons of the house, and what is its own about them: the screens that are in their way, the buttons
// and lists at which a finger can point, and the room on which their popups stand.
//
// The stage loads the scripts of all categories when the player arrives, and drops them when he leaves. A
// screen starts its own category when it opens, and saves it when it closes.
#pragma once

#include "Base/Singleton.h"
#include "Tutorial/StageCamera.h"
#include "Tutorial/TutorialMode.h"

#include <string>

class HouseTutorialMgr : public Singleton<HouseTutorialMgr>, public TutorialMode
{
public:
    HouseTutorialMgr();

    // --- By category; one that has no lessons is left alone ------------------------------------------------
    /// Restores how far the player has come.
    void loadHouseTutorial(const std::string& category, bool activate) { restore(category, activate); }
    /// Its steps run from the next frame on.
    void readyHouseTutorial(const std::string& category) { ready(category); }
    /// Readies the other one when the category has finished.
    void queueHouseTutorial(const std::string& category, const std::string& next) { queue(category, next); }
    /// It rests until it is activated again.
    void saveHouseTutorial(const std::string& category) { saveAndRest(category); }
    void activateHouseTutorial(const std::string& category, bool active);
    /// Whether the player has been through it.
    bool isHouseTutorialEnd(const std::string& category) const;
    /// Saves and drops all of them.
    void globalClear() { clear(); }

    // --- What the player does and has been shown -----------------------------------------------------------
    /// So many more things of that kind stand in the house.
    void checkTutorialConditions(int objectId, int change);
    /// He has been given a place.
    void checkTutorialConditions(int houseResidentId);
    void setFlag(const std::string& name) override;
    /// Where nothing is taught, nothing waits for a lesson.
    bool isFlagSet(const std::string& name) const override;

    static Scripts& g_tutorialMap;
    static inline bool& g_tutorialOn = classWide(true);

    // --- As a mode of the tutorials ------------------------------------------------------------------------
    Node* stage() const override;
    int level() const override;
    Ref<TutSeq> makeStep(const std::string& type) const override;
    const char* indicatorGuideFile() const override;
    bool isSavingCategory(const std::string& category) const override;
    bool holdsBack(const std::string& category) override;
    bool countsDeedsFor(const std::string& category) const override;

    bool isInTheWay(Node* child, const std::string& category) const override;
    bool isMetAlready(const TutSeqCondition& condition) const override;
    TutorialCamera* camera() override { return &m_camera; }
    Ref<CutscenePlayer> putUpCutscene(TutSeqCutscene& step) override;
    void showMainUI(bool show) override;
    void enableMenu(bool enable) override;

    bool indicateButton(const std::string& key, bool show) override;
    std::string listNamed(const std::string& name) const override;
    void indicateRow(const TutSeqIndicate& step) override;
    void hideRowIndicator(const std::string& list) override;

    MapView* map() const override;
    Node* targetOf(const TutSeqPopup& step) const override;

private:
    StageCamera m_camera{*this};
};

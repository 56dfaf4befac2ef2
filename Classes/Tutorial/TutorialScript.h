// One tutorial or cutscene: a list of steps read from a file, the loop that runs them one after another, and
// the progress that the server keeps. What differs between farm, fishing and house is left to its mode.
#pragma once

#include "Engine.h"
#include "Tutorial/TutSeq.h"
#include "Tutorial/TutorialDeed.h"
#include "Tutorial/TutorialMode.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class TutorialPopup;

class TutorialScript : public RefCounted
{
public:
    explicit TutorialScript(TutorialMode& mode);
    ~TutorialScript() override;

    /// Reads the file, whose name has "%s" for the language, and registers the category, which keeps this
    /// script alive. True also when the category was there before; nothing is read then.
    bool load(const std::string& name, const char* fileNamePattern, bool runsWhenOff);
    static bool exists(const char* fileNamePattern);
    /// Runs steps until one must be waited for.
    void doNextTutorial();
    /// Whether its steps may act now.
    bool mayRun() const { return isSwitchedOn() && active && !finished; }
    bool isSwitchedOn() const { return alwaysOn || mode.isOn; }
    /// As if no step had run. What the script shows goes, and what is saved of it holds until it runs again.
    void reset();
    /// Saves, takes down what the script shows, and drops its steps.
    void clear();

    // --- Progress ------------------------------------------------------------------------------------------
    void save();
    void saveState();
    void saveStep();
    /// All steps before the last "1" are done.
    void loadState(const std::string& state);
    void loadStep(int index) { savedIndex = index; }
    bool isSavingCategory() const { return mode.isSavingCategory(category); }
    /// The first condition that the deed meets is done, even one that the loop has not come to.
    void checkConditions(const TutorialDeed& deed);
    /// A condition is met: the steps that only lead up to it need not be shown any more.
    void skipSteps(TutSeq* step);

    // --- What it shows -------------------------------------------------------------------------------------
    void insertTutPopup(int id, TutorialPopup* popup);
    TutorialPopup* findTutPopup(int id) const;
    /// The popup stays, but serves no step any more.
    void removeTutPopup(int id);
    /// For a popup that leaves the scene.
    void eraseTutPopup(const TutorialPopup* popup);
    void removeAllTutPopupFromMap();
    void removeTutCutscene();

    /// The guide is a short script that answers a touch for which the tutorial is not ready.
    void makeIndicatorGuide();
    void runIndicatorGuide();

    TutorialMode& mode;
    std::string category;
    std::string fileName;
    std::vector<Ref<TutSeq>> steps;
    Weak<Node> cutscene;
    std::set<std::string> followUps; ///< categories that are readied at its end
    int savedIndex = 0;              ///< of the furthest save point
    bool alwaysOn = false;           ///< runs even while the mode's tutorials are switched off
    bool active = true;
    bool finished = false;
    bool isOfHome = false; ///< shows something only while the player is there

private:
    friend class TutSeq;

    bool isGuide() const;
    bool readSteps();
    /// False when a step or a level holds it.
    bool walk();
    bool isPassed(TutSeq& step);
    void finish();
    void takePopupsDown();

    std::map<int, Weak<TutorialPopup>> m_popups;
    Ref<TutorialScript> m_indicatorGuide;
    Weak<TutSeq> m_lastGateStep;
    int m_maxStartLevel = 0;
    int m_maxSkipLevel = 0;
    bool m_restartFromFirst = true; ///< the first run replays what lasts of the steps that were passed
    bool m_running = false;
    bool m_isBlank = true; ///< neither restored nor run since it was reset
    bool m_nextQueued = false;
};

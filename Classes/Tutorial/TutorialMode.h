// The tutorials of one mode of the game. Farm, fishing and house run scripts of the same shape; a mode says
// what differs between them, and keeps its scripts by category.
#pragma once

#include "Engine.h"
#include "Tutorial/TutorialDialect.h"
#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <map>
#include <string>

class CutscenePlayer;
class MapView;
class TutSeq;
class TutSeqCondition;
class TutSeqCutscene;
class TutSeqIndicate;
class TutSeqPopup;
class TutorialCamera;
class TutorialScript;
struct TutorialDeed;

class TutorialMode
{
public:
    using Scripts = std::map<std::string, Ref<TutorialScript>>;
    using States = std::map<std::string, std::string>;
    using Steps = std::map<std::string, int>;

    /// The states and steps are what the server knows of each category.
    TutorialMode(Scripts& scripts, States& states, Steps& steps, const bool& isOn,
                 const TutorialDialect& dialect = {})
        : scripts(scripts), states(states), steps(steps), isOn(isOn), dialect(dialect)
    {
    }
    virtual ~TutorialMode() = default;

    // --- By category; one that is not loaded is left alone -------------------------------------------------
    TutorialScript* find(const std::string& category) const;
    /// Reads the script, unless the category was loaded before. False when there is none.
    bool load(const std::string& category, const std::string& fileNamePattern, bool alwaysOn);
    void restore(const std::string& category, bool activate);
    void ready(const std::string& category);
    void queue(const std::string& category, const std::string& followUp);
    void saveAndRest(const std::string& category);
    /// As if no step had run; what it showed goes.
    void reset(const std::string& category);
    void runIndicatorGuide(const std::string& category);
    void report(const TutorialDeed& deed);
    /// Saves and drops all scripts.
    void clear();

    // --- What a script asks of its mode --------------------------------------------------------------------
    /// Null while the mode is not on screen.
    virtual Node* stage() const = 0;
    virtual int level() const = 0;
    /// Null for a type that the mode does not know.
    virtual Ref<TutSeq> makeStep(const std::string& type) const = 0;
    virtual const char* indicatorGuideFile() const = 0;
    virtual bool isSavingCategory(const std::string& category) const = 0;
    /// True when the script must not run now. Whatever holds it back readies it again.
    virtual bool holdsBack(const std::string& category) = 0;
    virtual void onFinished(const std::string& /*category*/) {}
    /// Whether what the player does where he is now counts for the category.
    virtual bool countsDeedsFor(const std::string& category) const = 0;

    // --- What the steps ask of it --------------------------------------------------------------------------
    /// And is not about to leave.
    virtual bool isAtHome() const { return true; }
    /// Whether this child of the stage keeps steps of the category from showing anything.
    virtual bool isInTheWay(Node* child, const std::string& category) const = 0;
    /// For a condition whose deed was done before the script came to it.
    virtual bool isMetAlready(const TutSeqCondition& condition) const = 0;
    virtual void setFlag(const std::string& name) = 0;
    virtual bool isFlagSet(const std::string& name) const = 0;

    /// Null in a mode that knows no camera steps.
    virtual TutorialCamera* camera() { return nullptr; }
    /// A screen on the stage that plays the step. Null when its file cannot be read.
    virtual Ref<CutscenePlayer> putUpCutscene(TutSeqCutscene& step) = 0;
    /// The HUD makes room for cutscenes.
    virtual void showMainUI(bool show) = 0;
    /// Its buttons rest while the map does.
    virtual void enableMenu(bool /*enable*/) {}

    /// Fingers on the mode's own buttons. False for a key that names none.
    virtual bool indicateButton(const std::string& key, bool show) = 0;
    /// The list that scripts call so, or nothing.
    virtual std::string listNamed(const std::string& name) const = 0;
    virtual void indicateRow(const TutSeqIndicate& step) = 0;
    virtual void hideRowIndicator(const std::string& list) = 0;

    /// Null in a mode without one, and while it is not loaded.
    virtual MapView* map() const { return nullptr; }
    /// Where popups stand: the map. Null while there is no such place.
    virtual Node* ground() const;
    /// What a popup is to stand at, or null.
    virtual Node* targetOf(const TutSeqPopup& step) const = 0;
    /// The z of a figure that stands there among the objects.
    int depthAt(Point onGround) const;
    void scrollGround(Point delta);

    Scripts& scripts;
    States& states;
    Steps& steps;
    const bool& isOn;
    const TutorialDialect dialect;
};

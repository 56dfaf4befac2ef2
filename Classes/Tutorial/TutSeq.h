// One step of a tutorial script: the keys that all steps share, and the gate that each passes before it acts.
// It is a node outside the scene, so that its delays and moves end with it.
//
// A type of step reads its keys in load(), acts in execute() if the base lets it, and calls complete() when
// its work is done. Its name in scripts stands in the table of its mode (FarmTutorials.cpp for the farm).
#pragma once

#include "Engine.h"
#include "engine/Node.h"

#include <json/forwards.h>

#include <string>

class TutorialMode;
class TutorialScript;

class TutSeq : public Node
{
public:
    TutSeq();
    ~TutSeq() override;

    virtual bool load(const Json::Value& element);
    /// True when the step may act now. After a delay, or when a screen is in the way, it tries again itself.
    virtual bool execute();
    /// Lets the loop go on.
    virtual void complete();
    /// In the place of execute(), for a step that was passed before, or that the player's level leaves out.
    /// Types restore here what lasts of them.
    virtual void executeAfterSkip() { completed = true; }
    virtual void executeAfterLevelSkip() { completed = true; }
    /// As if it had never run.
    virtual void reset();
    /// Its script is cleared: nothing of the step runs any more.
    virtual void abandon();

    /// The loop resumes in the next frame, never inside the caller.
    void queueNextTutorial();

    /// The loop remembers the last one of these that it came to.
    virtual bool isGate() const { return false; }
    /// A condition that is met early skips the steps before it, back to one of these.
    virtual bool beginsBlock() const { return isGate(); }

    Weak<TutorialScript> manager; ///< null once the script is cleared
    int index = 0;
    int startLevel = 1; ///< the script pauses here until the player has it
    int skipLevel = 0;  ///< from this level on, it and the steps after it are left out
    float delayTime = 0;
    bool concurrent = false; ///< the loop does not wait for it
    bool savePoint = false;  ///< after a restart the script goes on from here
    bool remove = false;     ///< it takes something away, and so is never saved as done
    bool waitForScreens = false;

    bool executed = false;
    bool completed = false;
    bool stateDone = false; ///< by the saved state, or by a condition that was met

protected:
    /// For steps whose work is over with their execute(); answers true.
    bool completeAtOnce();
    TutorialMode& mode() const;

    /// These leave the field as it is when the element lacks the key.
    static void read(const Json::Value& element, const char* key, int& field);
    static void read(const Json::Value& element, const char* key, float& field);
    static void read(const Json::Value& element, const char* key, bool& field);
    static void read(const Json::Value& element, const char* key, std::string& field);

private:
    bool isScreenInTheWay() const;
    void tryAgainAfter(float seconds);
    void executeAfterDelay();

    ActionId m_nextTry = 0;
    bool m_delayPending = false;
    bool m_delayUsed = false;
};

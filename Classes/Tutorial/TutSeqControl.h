// The small steps that steer a script, and those that show or play something without a screen of their own.
// They work in every mode.
#pragma once

#include "Tutorial/TutSeq.h"

#include <string>

/// Flags are not saved: passing the step sets its flag again.
class TutSeqSetFlag : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void executeAfterSkip() override;
    void executeAfterLevelSkip() override { executeAfterSkip(); }
    bool beginsBlock() const override { return true; }

    std::string flag;
};

/// Holds the script, and asks again at each run of the loop.
class TutSeqCheckFlag : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    bool beginsBlock() const override { return true; }

    std::string flag;
};

/// What comes before it is shown even when the next condition is met early.
class TutSeqSkipblock : public TutSeq
{
public:
    bool execute() override { return TutSeq::execute() && completeAtOnce(); }
    bool isGate() const override { return true; }
};

class TutSeqTutorialEnd : public TutSeq
{
public:
    bool execute() override;
};

/// Plays a sequence of the UI file to which a named node of the stage belongs.
class TutSeqAnimate : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    std::string docRootVar;
    std::string timelineName;
};

class TutSeqBgm : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    bool play = false;
    std::string filename;
};

/// Tells the analytics how far new players come.
class TutSeqPlumvex : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    std::string plumvexStr;
};

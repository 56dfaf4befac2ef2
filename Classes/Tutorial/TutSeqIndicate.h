// The steps that point a finger at a node, a button or the row of a list, and the one that takes it away. The
// script goes on at once after each of them.
#pragma once

#include "Tutorial/TutSeq.h"

#include <string>

class TutSeqNodeIndicate : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void reset() override;
    void stopComingBack();

    std::string docRootVar; ///< the name of a node on the stage
    bool visible = true;
    Point offset;
    std::string globalKey;
    /// For a screen that is made anew at each opening: the finger comes back. It rests while its button does.
    bool untilHidden = false;

private:
    void indicate();
    void indicateAgain();
};

class TutSeqIndicate : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    std::string category; ///< the list, as the stage calls it
    int row = 0;
    int objectId = 0; ///< for a list that finds its row by that
};

/// Hides also when it is skipped.
class TutSeqHideIndicator : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void executeAfterSkip() override;
    void executeAfterLevelSkip() override { executeAfterSkip(); }

    std::string globalKey;

private:
    void hideIndicator();
};

// The steps that only lessons of the fishing mode have.
#pragma once

#include "Tutorial/TutSeqControl.h"

#include <string>

/// Casts at the open spot. The script rests there until it is reset.
class TutSeqStartTsuri : public TutSeq
{
public:
    bool execute() override;
};

/// Leaves a mark in the game's folder, by which a screen knows that its lesson was given.
class TutSeqLocalDone : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    std::string flagname;
};

/// A lesson about a special bait does not wait for a player who has none for this spot, or who has put it on
/// already. The one about rods does not wait for him who has only one, or who has left the first one behind.
class TsuriTutSeqCheckFlag : public TutSeqCheckFlag
{
public:
    bool execute() override;

private:
    bool isSettled() const;
};

// The steps that show an effect, a message or the notices of the farm.
#pragma once

#include "Tutorial/TutSeq.h"

#include <string>

class Stage;

/// Gems, coins or an item fly from a point of the map to their counter. Nothing is credited.
class TutSeqShowEffect : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    Point destination;
    std::string effectType;
    int effectItemId = 0;
    int numberInEffect = 0;

private:
    void showItem(Stage& stage, Point from) const;
};

class TutSeqShowMessage : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    std::string msg; ///< the key of a text
};

/// The notices of the start, which new players are spared until the script comes here.
class TutSeqNotice : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void executeAfterSkip() override { showNotice(); }
    void executeAfterLevelSkip() override { showNotice(); }

    bool forceNoSkip = true;
    bool showAll = true;
    bool onIntroEnd = false;

private:
    void showNotice();
};

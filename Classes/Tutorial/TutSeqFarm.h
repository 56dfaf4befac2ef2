// The steps that hand the player over to a feature of the farm, or show one of its effects.
#pragma once

#include "Tutorial/TutSeq.h"

#include <string>

class Stage;

/// A step without keys that does one thing on the farm. The table of steps says what.
class TutSeqHandOver : public TutSeq
{
public:
    enum Then
    {
        kStays, ///< the script rests here, unless it marks the step as concurrent
        kGoesOn
    };
    using Deed = void (*)(Stage&);

    TutSeqHandOver(Deed deed, Then then) : m_deed(deed), m_then(then) {}
    bool execute() override;

    static void unlockVisitors(Stage&);
    static void openLoginEvent(Stage& stage);
    static void checkGemBonus(Stage&);

private:
    Deed m_deed;
    Then m_then;
};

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

// The player's house on the farm: the way into its rooms. Until somebody lives there it wears a badge, which
// tells when it can be opened; later a balloon tells what waits inside.
#pragma once

#include "MapObjects/MapObject.h"

class ObjectBalloon;

class House : public MapObject
{
public:
    /// The one on the farm that is shown. Null without one, and while no house can be entered at all.
    static House* onFarm();
    /// That of the home on screen.
    static bool canEnter();
    /// It opens for the player from a level on, and is built as he first enters it.
    static bool canEnterOwn();
    static void enter();

    Kind kind() const override { return Kind::House; }
    bool isTouchable() override { return true; }
    bool isMovable() override;
    void onTouched(Touch* touch) override;
    /// It looks richer the higher the level of its owner.
    void doNextAni() override;

    /// A home has come, or news of what waits in the house.
    void refresh();
    /// The level has changed.
    void refreshUnlockUI();
    /// Something waits in the house, or no longer. The badge and the new mark come first.
    void showAlarmMark(bool show);
    /// A thing for the house has been won on the farm.
    void showNewMark(bool show);
    bool isNewMark() const;

private:
    int hitAt(Point world) override;
    void openForTheFirstTime();
    ObjectBalloon* balloon(Weak<ObjectBalloon>& held, const char* file);
    void showWhatWaits();

    Weak<ObjectBalloon> m_badge;
    Weak<ObjectBalloon> m_newMark;
    Weak<ObjectBalloon> m_alarmMark;
};

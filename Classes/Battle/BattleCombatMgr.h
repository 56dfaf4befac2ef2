// The raid from the robot on the farm to the end of a battle. The robot comes and goes with its time; a tap
// on it leads through the raid's screens, of which each is open once. When a battle has ended, the server
// tells which robot comes next.
//
// It keeps no pointers to the screens: those that are open stand on the stage, and the stage tells it of each
// that closes. A screen of the raid has nothing to report by itself.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <cstdint>

class BattleCombatEvent;
class BattleCombatObject;
class UILayer;

class BattleCombatMgr : public Singleton<BattleCombatMgr>
{
public:
    // --- The robot on the player's own farm ----------------------------------------------------------------
    /// Brings it, or takes it away, and looks again when that changes. Unless it is quiet, the robot greets.
    void refreshEvent(bool quiet);
    /// Null while it is not on the map.
    BattleCombatObject* robot() const;
    /// With a balloon for who can enter a battle, or may but does not know the raid yet.
    void showBattleCombatObjectReady();
    void removeBattleCombatObject();
    void moveCamera(float seconds);
    /// The farm is left: robot and screens go.
    void clear();

    // --- Screens -------------------------------------------------------------------------------------------
    /// False when the raid or its robot is gone: the player is told, and then the screen closes.
    bool checkEvent(UILayer* screen = nullptr);
    void openBattleCombatOpenPopupUI();
    void openBattleCombatLobbyUI();
    void refreshBattleCombatLobbyUI();
    /// The residents who could take that place.
    void openBattleCombatCollectionUI(int slot);
    void openBattleCombatUI();
    /// Whether the open battle has started it.
    bool useSkill();
    /// As a kill when the robot has no hit points left. The player waits there until the next robot is known.
    void openBattleCombatResultUI(const BattleCombatEvent* record);
    void closeBattleCombatResultUI();
    /// A result takes its battle with it. The last to close after the robot's time lets it go.
    void onCloseUI(UILayer* screen);

    // --- The end of a battle -------------------------------------------------------------------------------
    /// False when nothing was sent.
    bool sendBattleCombatEnd(const BattleCombatEvent& record, std::int64_t playTime, int damage,
                             int clickCount, int skillActionCount);
    void onBattleCombatEnd();
    /// The state of the raid is new.
    void onUserEventGet();

private:
    void bringRobot(const BattleCombatEvent& raid);
    void onScreensClosed();

    Weak<BattleCombatObject> m_robot;
    std::int64_t m_nextQuestion = 0; ///< from when it may ask for the next robot, in server seconds
    bool m_isEndPending = false;
};

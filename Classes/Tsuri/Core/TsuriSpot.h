// The screen of one fishing spot: the player casts, waits for the bite and taps the fish until it is landed
// or lost. EnvMgr knows which spot it is. FightRules has the rules of the fight, and this screen shows them.
//
// The sources follow a catch: TsuriSpot.cpp has the cast and the fight, TsuriSpotStart.cpp what is checked
// and shown before a cast, TsuriSpotResult.cpp all that follows the fight.
#pragma once

#include "Data/Reward.h"
#include "Engine.h"
#include "Tsuri/Core/TsuriShadow.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <json/value.h>

#include <optional>
#include <string>
#include <vector>

class JellButton;
class TsuriSpotBg;
class TsuriWire;
struct TsuriRod;
struct TsuriSpotStatus;

class TsuriSpot : public Layer
{
public:
    /// Null when it cannot be built.
    static Ref<TsuriSpot> createFromUIFile();
    ~TsuriSpot() override;

    // --- The game server's answers -------------------------------------------------------------------------
    /// What the fish carries; comes before enableHit().
    void setDropInfo(const Json::Value& list);
    /// The cast was taken: the fish bites as soon as the float lies in the water.
    void enableHit();
    /// The cast was refused, and cost nothing: the player may cast again.
    void refuseCast();
    /// The catch was refused, and is taken back: nothing more is told of it.
    void refuseCatch() { m_isRefused = true; }
    /// More time for gems is granted, or refused: then it is offered again.
    void answerRetry(bool granted);

    // --- Buttons of the HUD, and lessons -------------------------------------------------------------------
    void onSpotQuest();
    void onCollection();
    void onClose();
    /// A lesson has the player cast.
    void startTsuri();
    /// Nothing is on the hook, and no result is shown.
    bool isAtRest() const { return m_state == IDLE; }
    /// A scene is played: the buttons are out of its way.
    void turnCutsceneMode(bool on, float wait);

    /// The rod, the bait and how near the boss is, as they are now.
    void showIconStatus();

    void onEnter() override;
    void onExit() override;

private:
    enum State
    {
        IDLE,
        CASTING, ///< until the server has answered
        BITING,  ///< until the fish is on the hook and at its start
        FIGHTING,
        TIME_OUT, ///< more time is offered, or being paid
        LANDED    ///< or lost: its results are shown
    };

    void onUILoaded() override;
    void showSpotTexts();
    void showTutorial();
    /// Whether the category has a lesson that begins now.
    static bool readyLesson(const std::string& category, const std::string& script, bool flag);
    void cachingSound(bool load);
    /// Runs a sequence of the screen, and of the scene behind it.
    void runAnimation(const std::string& name, void (TsuriSpot::*next)() = nullptr);

    // --- Before a cast: TsuriSpotStart.cpp -----------------------------------------------------------------
    /// What the player has said not to mind.
    struct Unminded
    {
        bool durability = false;
        bool rodType = false;
        bool accessories = false;
    };

    void onStart();
    void onRod();
    void onBait();
    void checkAndStart(Unminded unminded);
    bool checkRodType(int rodId) const;
    void equipDefaultBait();
    void showRodStatus();
    void showBaitStatus();
    void refreshBossMode();

    // --- The fight: TsuriSpot.cpp --------------------------------------------------------------------------
    void start();
    void setHit();
    FightTerms termsOfFight();
    void updateAccessory(const TsuriRod& rod, FightTerms& terms);
    void startAction();
    void showStartMsg();
    void onStartAction();
    void runGaugeAnimation();
    void setFishAni(bool shakes);
    void updateTime(float seconds);
    void updateGauge();
    void updateWire();
    void onAttack();
    void showDamage(Point at, const FightRules::Tap& tap);
    void showEllipseFx(FightRules::Outcome outcome);
    void showDropIcon();
    void onArriveDropIcon();
    void openContinuePopup();
    void closeContinuePopup();
    void onRetry();
    void onRetryAniEnd();
    void goOn();

    // --- After it: TsuriSpotResult.cpp ---------------------------------------------------------------------
    void land();
    void sendFinish(bool success);
    /// What every fight changes, won or lost.
    void countFight(bool success);
    void bookCatch();
    void onDrop();
    void onSucceed();
    void showFishBook();
    void openFailedPopup();
    void onFail();
    void changeToStart(bool success);
    void returnToStart();
    void showFirstTime(const std::string& kind, bool success);
    void readyResultTutorials(bool success);
    void showBossModeCutScene();

    Named<ImageButton> m_atkBtn{this, "atk_btn"};
    Named<Node> m_fishNode{this, "fish_node"};
    Named<TsuriShadow> m_fish{this, "fish"};
    Named<Panel> m_gaugeHp{this, "gauge_hp"};
    Named<Panel> m_gaugeTime{this, "gauge_time"};
    Named<Node> m_ellipseHit{this, "ellipse_hit"};
    Named<Node> m_ellipseCritical{this, "ellipse_critical"};
    Named<Node> m_wireNode{this, "wire_node"};
    Named<Node> m_float{this, "float"};
    Named<Node> m_fishColorNode{this, "fish_color_node"};
    Named<Node> m_clockIconNode{this, "clock_icon_node"};
    Named<Node> m_fishballNode{this, "fishball_node"};
    Named<Node> m_startBtn{this, "btn_tsuri_start"};
    Named<Node> m_toolBtn{this, "btn_tsuri_tool"};
    Named<Node> m_lureBtn{this, "btn_tsuri_lure"};
    Numbered<Node, 2> m_tutControlNodes{this, "tut_control_node_{n}"};

    Named<Label> m_spotName{this, "lbl_spot_name"};
    Named<Label> m_spotType{this, "lbl_spot_type"};
    Named<Label> m_spotDifficulty{this, "lbl_spot_difficulty"};
    Named<Picture> m_rodIcon{this, "spr_rod"};
    Named<Label> m_rodDurability{this, "lbl_rod_durability"};
    Named<Node> m_rodUnlimited{this, "rod_unlimit"};
    Named<Node> m_rodRepair{this, "spr_rod_repair"};
    Named<Node> m_rodWarning{this, "spr_rod_warning"};
    Named<Node> m_rodFits{this, "spr_rod_type_check"};
    Named<Picture> m_baitIcon{this, "spr_bait"};
    Named<Label> m_baitCount{this, "lbl_bait_count"};
    Named<Node> m_baitUnlimited{this, "spr_unlimit"};
    Named<Node> m_baitWarning{this, "spr_bait_warning"};
    Named<Node> m_baitFits{this, "spr_bait_type_check"};
    Named<Node> m_bossModeNode{this, "boss_mode_node"};
    Named<Label> m_bossModeMsg{this, "boss_mode_msg"};
    Named<Label> m_bossModeCnt{this, "boss_mode_cnt"};
    Named<Node> m_inBossModeNode{this, "in_boss_mode_node"};
    Named<Label> m_inBossModeMsg{this, "in_boss_mode_msg"};
    Named<Label> m_inBossModeCnt{this, "in_boss_mode_cnt"};

    Ref<TsuriWire> m_wire;
    Ref<TsuriSpotBg> m_spotBg; ///< null for a spot without a scene

    State m_state = IDLE;
    std::optional<FightRules> m_fight;
    bool m_isCountedDown = false; ///< after a break
    bool m_isRetryPaid = false;

    int m_fishId = 0;
    FishInfo m_fishInfo; ///< a copy: the data may be loaded anew in the middle of a fight
    int m_fishLength = 0;
    std::string m_timelineObsOid;
    std::vector<Reward> m_drops;
    bool m_hasFishBalls = false;
    bool m_hasAccessories = false;
    std::size_t m_dropIndex = 0;
    bool m_isRefused = false;

    int m_levelBefore = 0; ///< the catch
    bool m_isNewFish = false;
    bool m_bossModeStarted = false;
    bool m_bossModeEnded = false;
};

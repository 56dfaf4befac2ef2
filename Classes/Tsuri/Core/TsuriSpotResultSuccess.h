// The fish is landed: what it is, and what it brings. The catch is booked already; the screen only counts up
// to what the player has by now.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/UILayerModal.h"
#include "Tsuri/Core/TsuriCatchReward.h"
#include "engine/Label.h"

#include <functional>
#include <string>

// Declared only, since this header takes it by reference; code that reads its fields has to
// include the definition.
struct FishInfo;

class TsuriSpotResultSuccess : public UILayerModal
{
public:
    static Ref<TsuriSpotResultSuccess> createFromUIFile();
    // Replaces the callback set before, if there was one. The popup keeps it until then, so
    // whatever the lambda captures by reference or pointer has to live as long as the popup.
    void setSelector(std::function<void()> ok) { m_ok = std::move(ok); }
    /// Call it before the catch is booked.
    void refreshUI(int fishId, int length, bool isNewFish, bool isBestLength,
                   const std::string& timelineObjectId);

    bool open() override;
    /// It can only be left by its button.
    bool isBoardTouched(Touch*) override { return true; }

private:
    /// A level and what has been gained since.
    struct Level
    {
        // All three are 0 until they are filled in. A share of exp over need therefore has to be
        // guarded against a need of 0.
        int level = 0;
        int exp = 0;
        int need = 0;
    };

    void onUILoaded() override;
    void showFish(const FishInfo& fish, int length);
    void showPlayer();
    void offerTimeline(const FishInfo& fish, bool isBestLength);
    void runGaugeAnimation();
    void updateGauge();
    void countCoins();
    void countExp();
    void countRodExp();
    void showRodLevelUp();
    void onOk();
    void onTimeLine();

    // The string is what ties a member to its node in the UI file, and the two names often differ:
    // m_coinTotal is looked up as "reward_tsuri_coin". Renaming a node there means changing the
    // string here.
    Named<Label> m_name{this, "name"};
    Named<Picture> m_fishIcon{this, "fish_icon"};
    Named<Label> m_length{this, "length"};
    Named<Picture> m_color{this, "color"};
    Named<Node> m_rarityStar{this, "rarity_star"};
    Named<NewMark> m_newMark{this, "new_mark"};
    Named<Node> m_newRecord{this, "new_record"};

    Named<Label> m_coinTotal{this, "reward_tsuri_coin"};
    Named<Label> m_coinBase{this, "lbl_effect_fishcoin"};
    Named<Node> m_coinBonusNode{this, "node_bonus_fp"};
    Named<Label> m_coinBonus{this, "lbl_bonus_fp"};
    Named<Label> m_expTotal{this, "reward_exp"};
    Named<Label> m_expBase{this, "lbl_effect_exp"};
    Named<Node> m_expBonusNode{this, "node_bonus_exp"};
    Named<Label> m_expBonus{this, "lbl_bonus_exp"};

    // Each count begins once its mark is shown.
    Named<Node> m_coinStartMark{this, "coin_start_mark"};
    Named<Node> m_expStartMark{this, "exp_start_mark"};
    Named<Node> m_rodStartMark{this, "rod_start_mark"};
    Named<Label> m_coin{this, "tsuri_coin"};
    Named<Label> m_levelLabel{this, "tsuri_level"};
    Named<Panel> m_expGauge{this, "exp_gauge"};
    Named<Node> m_expUpArrow{this, "exp_up_arrow"};
    Named<Picture> m_rodIcon{this, "rod_icon"};
    Named<Label> m_rodLevelLabel{this, "rod_level"};
    Named<Panel> m_rodGauge{this, "rod_gauge"};
    Named<Node> m_rodUpArrow{this, "rod_exp_up_arrow"};
    Named<Label> m_rodAtkUp{this, "lbl_rod_atk_up"};
    Named<Label> m_rodCrtUp{this, "lbl_rod_crt_up"};

    Named<ImageButton> m_okBtn{this, "ok_btn"};
    Named<Node> m_timeLine{this, "timeLine"};
    Named<JellButton> m_timeLineBtn{this, "btn_timeLine"};
    Named<Picture> m_timeLineBox{this, "timeLineBox"};

    int m_fishId = 0;
    int m_rodId = 0;
    TsuriCatchReward m_reward;
    // Kept apart for coins, experience and rod experience, so that the three counts can begin at
    // different marks and run independently.
    int m_coinLeft = 0;
    int m_expLeft = 0;
    int m_rodExpLeft = 0;
    // What the screen shows at the moment, which is not what the player owns. Once the catch is
    // booked the inventory is ahead of these values, so they can't be read back from it.
    int m_shownCoin = 0;
    Level m_shownLevel;
    Level m_shownRodLevel;
    int m_recordLength = 0;
    // A copy, because refreshUI gets only a reference and the timeline button may be pressed long
    // after that call has returned.
    std::string m_timelineObjectId;
    bool m_postsToTimeline = false;
    // Empty until setSelector is called. Calling an empty std::function throws
    // std::bad_function_call, so test it first.
    std::function<void()> m_ok;
};

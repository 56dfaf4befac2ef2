// The picture of nine pieces. When it opens, it reveals each piece that the player has won since, one after
// the other; the last one completes it. It also tells how many points he has, and what the next step brings.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class PuzzleEvent;

/// How the puzzle goes.
class PuzzleEventTutorial : public UILayerModal
{
public:
    static Ref<PuzzleEventTutorial> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;
};

class PuzzleEventUI : public UILayerModal
{
public:
    static constexpr int kPieces = 9;
    static constexpr int kRewards = 3;

    static Ref<PuzzleEventUI> createFromUIFile();

    bool open() override;
    bool close() override;
    /// A piece has come: reveals it, unless another is being revealed.
    void refresh() override;
    void onBg() override {}

private:
    void onUILoaded() override;
    void onTip();
    void onPopup();
    void onClose();
    int showPieces(const PuzzleEvent& event);
    void showNextStep(const PuzzleEvent& event);
    /// The server notes which of them the player has been shown.
    void tellOfPieces(const PuzzleEvent& event);
    void closePopups();

    /// One step: a piece, the effects of the whole picture, or nothing more to reveal.
    void puzzleEffect();
    void runFinishTutorial();
    void enableButtons(bool enabled);

    Numbered<Picture, kPieces> m_pieces{this, "puzzle_{n}"};
    Numbered<Picture, kRewards> m_rewardIcons{this, "reward_{n}_icon"};
    Numbered<Label, kRewards> m_rewardCounts{this, "reward_{n}_count"};
    Named<Label> m_points{this, "point"};
    Named<Label> m_nextCount{this, "next_count"};
    Named<Node> m_nextReward{this, "next_reward"};
    Named<Node> m_partsEffect{this, "parts_effect"};
    Named<Node> m_completeEffect{this, "complete_effect"};
    Named<Label> m_timeLeft{this, "time_left"};
    Named<JellButton> m_popupBtn{this, "popup_btn"};
    Named<JellButton> m_tipBtn{this, "tip_btn"};
    Named<JellButton> m_closeBtn{this, "close_btn"};
    int m_toldPieces = -1;
    bool m_allEffectPlayed = false;
};

// The bingo card: 25 cells and the time that is left. Whenever it opens it presents the rewards that wait,
// one after the other: first those of the missions, then of the lines, then that of the whole card. Each step
// plays an effect and shows the reward in a popup, and the next one follows when the player closes that.
#pragma once

#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/BingoItem.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

/// Shows one reward. Closing it goes on with the card.
class BingoUIPopup : public UILayerModal
{
public:
    static Ref<BingoUIPopup> createFromUIFile();
    void setReward(BingoEventMgr::BINGO_REWARD_TYPE type, const Reward& reward);
    bool close() override;

private:
    void onUILoaded() override;

    Named<Label> m_count{this, "count"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_btnLabel{this, "lbl_btn"};
    Named<Picture> m_icon{this, "icon"};
    BingoEventMgr::BINGO_REWARD_TYPE m_type = BingoEventMgr::BINGO_REWARD_SLOT;
};

class BingoUI : public UILayerModal
{
public:
    static constexpr int kCells = 25;

    static Ref<BingoUI> createFromUIFile();

    bool open() override;
    /// Not while rewards are presented, unless the event is over: the server sends what is left of it then.
    bool close() override;
    void refresh() override;
    bool isBoardTouched(Touch* touch) override;
    bool pbTouchBegan(Touch* touch) override;
    void onBg() override;

    // --- The steps of the presentation ---------------------------------------------------------------------
    /// The reward of the cell that was touched or is next: its notice calls this.
    void showEffect();
    /// A line (1) or the whole card (2) is complete.
    void showCompleteEffect(int type);
    void openPopup();
    void onPopupClosed(BingoEventMgr::BINGO_REWARD_TYPE type);

private:
    void onUILoaded() override;
    void onTip();
    /// Also when another card has followed at once.
    bool isOver() const;
    void showRemainTime();
    void runWindow(const char* sequence);
    BingoItem* cellAt(Point world) const;
    /// Null for an id that is on no cell.
    BingoItem* cellOf(int missionId) const;

    void slotCompleteCheck();
    void lineCompleteCheck();
    void showLineEffect(const BingoLineList& line);
    void cardCompleteCheck();
    void bingoEffectEnd();
    const Reward* claimNext();

    Numbered<BingoItem, kCells> m_items{this, "item{n}"};
    Named<Node> m_boardNode{this, "board_node"};
    Named<Label> m_remainTime{this, "remainTime"};

    int m_eventId = 0;
    int m_missionId = 0;  ///< whose reward is being presented
    std::string m_lineId; ///< the same
    std::vector<BingoLineList> m_lineList;
    BingoEventMgr::BINGO_REWARD_TYPE m_popupType = BingoEventMgr::BINGO_REWARD_SLOT;
    bool m_isPlaying = false;
    std::string m_aniName; ///< the sequence of the window that was started last
};

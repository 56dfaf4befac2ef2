// A cell of the bingo card, and what is played over the card while its rewards are presented. Each effect
// plays once, leaves, and calls the next step of the window that it stands in.
#pragma once

#include "Toolkit/readUI.h"
#include "engine/Picture.h"

class BingoUI;

class BingoItem : public Layer
{
public:
    /// By its place on the card, from 0. The middle one stands for the whole card.
    void setItem(int index);
    /// Its reward has just been presented.
    void updateItem();
    void highlight();

    bool isHit(Point world) const { return isVisible() && m_bg->hit(world); }
    bool isCenter() const { return m_isCenter; }
    /// 0 for one without a mission.
    int missionId() const { return m_missionId; }

private:
    void showNumber(Picture& picture, const char* file) const;

    Named<Node> m_nodTop{this, "nod_top"};
    Named<Picture> m_number{this, "number"};
    Named<Picture> m_numberClear{this, "number_clear"};
    Named<Picture> m_bg{this, "bg"};
    int m_missionId = 0;
    bool m_isCenter = false;
};

class BingoEffect : public Layer
{
protected:
    using Step = void (*)(BingoUI& card);

    /// A sequence that the file lacks is over at once.
    void play(const char* sequence, Step next);
};

/// Over one cell, or from there along a line.
class BingoItemEffect : public BingoEffect
{
public:
    enum Kind
    {
        SLOT,
        LINE
    };

    static Ref<BingoItemEffect> createFromUIFile(int kind);
    void showEffect(int kind);
    /// "h…" and "v…" are rows and columns, "d1" and "d2" the diagonals.
    void showLineEffect(const std::string& lineId);
};

/// The banner for a line (1) or for the whole card (2).
class BingoCompleteEffect : public BingoEffect
{
public:
    static Ref<BingoCompleteEffect> createFromUIFile();
    void showEffect(int type);
};

class BingoAllCompleteEffect : public BingoEffect
{
public:
    static Ref<BingoAllCompleteEffect> createFromUIFile();
    void showEffect();
};

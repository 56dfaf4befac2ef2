/*
 * Fills the cells of the card from the event's list of missions, and plays the effects that lead
 * from one step of a presentation to the next. A cell chooses its picture and sequence by what the
 * event and BingoEventMgr say when it is set. An effect knows nothing of the rewards: play() runs
 * one sequence, removes the effect and calls the step it was given on the BingoUI above it. It
 * must therefore stand somewhere below that window before it is shown.
 */
#include "MiniEvents/BingoItem.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Events/EventMgr.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/BingoUI.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Player.h"

#include <cctype>

namespace {

constexpr const char* kOpenNumber = "bingo_digit_%02d.png";
constexpr const char* kClearNumber = "bingo_digit_clear_%02d.png";
constexpr int kSwings = 4;

/// Empty for an id of another kind.
const char* sequenceOfLine(const std::string& lineId)
{
    // For rows and columns only the first letter counts, in either case: "h1" and "H3" both give
    // "horizon". A diagonal needs its digit, too.
    switch (lineId.empty() ? 0 : std::toupper(static_cast<unsigned char>(lineId[0]))) {
    case 'H':
        return "horizon";
    case 'V':
        return "vertical";
    case 'D':
        return lineId.substr(1, 1) == "1" ? "cross_l" : lineId.substr(1, 1) == "2" ? "cross_r" : "";
    default:
        return "";
    }
}

} // namespace

// --- A cell ------------------------------------------------------------------------------------------------

void BingoItem::setItem(int index)
{
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    if (!card)
        return;
    // The middle cell has no mission, so the cells after it are one ahead of the list. With 8
    // missions the center is 4: cell 3 takes conditions[3], cell 5 takes conditions[4], and cell
    // 8, the last visible one, takes conditions[7].
    const int missions = static_cast<int>(card->conditions.size());
    const int center = missions / 2;
    const bool isAllComplete = BingoEventMgr::isBingoAllComplete();
    m_isCenter = index == center;
    // Cleared first, as the center and the hidden cells return before an id is set.
    m_missionId = 0;
    setVisible(index <= missions);
    if (m_isCenter) {
        Player::of(this)->run(isAllComplete ? "center_complete" : "center");
        return;
    }
    if (!isVisible())
        return;
    m_missionId = card->conditions[static_cast<std::size_t>(index < center ? index : index - 1)].mission_id;
    if (isAllComplete) {
        showNumber(*m_numberClear, kClearNumber);
        Player::of(this)->run("complete");
    } else if (BingoEventMgr::getSlotCheck(m_missionId) == 2) {
        updateItem();
    } else {
        showNumber(*m_number, kOpenNumber);
        Player::of(this)->run("normal");
    }
}

void BingoItem::updateItem()
{
    showNumber(*m_numberClear, kClearNumber);
    Player::of(this)->run("clear");
}

void BingoItem::showNumber(Picture& picture, const char* file) const
{
    // Mission 7 gives "bingo_digit_07.png" while it is open.
    picture.swapPicture(make_string::format(file, m_missionId));
}

void BingoItem::highlight()
{
    NodeUtil::highlight(m_nodTop, 1, kSwings);
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

// --- Effects -----------------------------------------------------------------------------------------------

void BingoEffect::play(const char* sequence, Step next)
{
    // The window is looked up before the removal, since the way to it leads through the parents.
    // Without a window the effect just leaves, and the chain stops there.
    const auto end = [this, next] {
        Node* ancestor = parent();
        while (ancestor && !dynamic_cast<BingoUI*>(ancestor))
            ancestor = ancestor->parent();
        removeFromParent();
        if (ancestor)
            next(static_cast<BingoUI&>(*ancestor));
    };
    // Without the sequence, the next step is called before play() returns.
    if (Player::of(this)->run(sequence))
        Player::of(this)->onEnd(end);
    else
        end();
}

Ref<BingoItemEffect> BingoItemEffect::createFromUIFile(int kind)
{
    return readUI<BingoItemEffect>(kind == SLOT ? "bingo_clear_eff" : "bingo_line_complete");
}

void BingoItemEffect::showEffect(int kind)
{
    play(
        "default", kind == SLOT ? [](BingoUI& card) { card.openPopup(); }
                                : [](BingoUI& card) { card.showCompleteEffect(1); });
}

void BingoItemEffect::showLineEffect(const std::string& lineId)
{
    play(sequenceOfLine(lineId), [](BingoUI& card) { card.showCompleteEffect(1); });
}

Ref<BingoCompleteEffect> BingoCompleteEffect::createFromUIFile()
{
    return readUI<BingoCompleteEffect>("bingo_complete_banner");
}

void BingoCompleteEffect::showEffect(int type)
{
    play(type == 1 ? "bingo_complete_1line" : "bingo_complete_all", [](BingoUI& card) { card.openPopup(); });
}

Ref<BingoAllCompleteEffect> BingoAllCompleteEffect::createFromUIFile()
{
    return readUI<BingoAllCompleteEffect>("bingo_allcomplete_eff");
}

void BingoAllCompleteEffect::showEffect()
{
    play("open", [](BingoUI& card) { card.showCompleteEffect(2); });
}

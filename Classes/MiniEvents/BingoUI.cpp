/*
 * Shows the bingo card and presents waiting rewards as a chain: first the missions, then the
 * lines, then the whole card. Each link plays its effects, opens a BingoUIPopup and goes on
 * through onPopupClosed() when that closes, until nothing more waits. m_popupType, m_missionId and
 * m_lineId tell claimNext() which reward is meant, so they are set before the effect starts.
 * m_isPlaying holds off touches on the cells and closing while the chain runs. Where a cell or an
 * effect can't be had, its step is skipped and the chain goes on.
 */
#include "MiniEvents/BingoUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/RewardLook.h"
#include "MiniEvents/BingoRewardPopup.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>
#include <utility>

namespace {

// Time from the start of the effect until the cell under it changes to its cleared look.
constexpr float kStampSeconds = 2.2f;
// Indexed by BINGO_REWARD_TYPE, so the order must match that enum: slot, line, total.
constexpr const char* kPopupLooks[] = {"open", "bingo", "bingo_complete"};

BingoEventMgr& bingo()
{
    return *BingoEventMgr::instance();
}

BingoUIPopup* shownPopup()
{
    return Stage::g_stage ? Stage::g_stage->shown<BingoUIPopup>() : nullptr;
}

} // namespace

// --- The window --------------------------------------------------------------------------------------------

Ref<BingoUI> BingoUI::createFromUIFile()
{
    return readUI<BingoUI>("bingo_popup", ClassTable().add<BingoItem>("BingoSlotItem"));
}

void BingoUI::onUILoaded()
{
    on("onTip", [this] { onTip(); });
    on("on_close_btn", [this] { close(); });
}

bool BingoUI::open()
{
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    if (!card || !UILayerModal::open())
        return false;
    // Kept so that isOver() also notices when another event has taken this one's place.
    m_eventId = card->eventId;
    refresh();
    showRemainTime();
    schedule("time", every(1), [this](float) { showRemainTime(); });
    if (BingoEventMgr::isBingoAllComplete()) {
        runWindow("after_allcomplete");
    } else {
        // Chosen before the check starts, because cardCompleteCheck() reads m_aniName at the end
        // to decide whether the window must be led back from "effect_in".
        runWindow(BingoEventMgr::isBingoCompleteCheck() ? "effect_in" : "open");
        slotCompleteCheck();
    }
    return true;
}

bool BingoUI::isOver() const
{
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    return !card || card->eventId != m_eventId;
}

bool BingoUI::close()
{
    // A presentation can't be broken off unless the event is over: then the chain stops in
    // onPopupClosed(), and m_isPlaying would stay set.
    if (m_isPlaying && !isOver())
        return false;
    if (!isOver()) {
        bingo().sendReward(BingoEventMgr::BINGO_REWARD_SLOT);
        bingo().sendReward(BingoEventMgr::BINGO_REWARD_LINE);
    } else if (BingoUIPopup* popup = shownPopup()) {
        // This calls onPopupClosed(), which returns at once as the event is over.
        popup->close();
    }
    bingo().closeNotice();
    return UILayerModal::close();
}

void BingoUI::refresh()
{
    for (int index = 0; index < kCells; ++index)
        m_items[index]->setItem(index);
}

void BingoUI::showRemainTime()
{
    const auto seconds = std::max<std::int64_t>(BingoEventMgr::getRemainTime(), 0);
    m_remainTime->setString(STR::get("EVERY_REMAIN_TIME") + " : " +
                            TimeUtil::toString(static_cast<int>(seconds)));
}

void BingoUI::runWindow(const char* sequence)
{
    m_aniName = sequence;
    player()->run(sequence);
}

void BingoUI::onTip()
{
    Stage::g_stage->presentOnTop(BingoRewardPopup::createFromUIFile(), stageZ::kDialog + 1);
    bingo().closeNotice();
}

// --- Touches -----------------------------------------------------------------------------------------------

BingoItem* BingoUI::cellAt(Point world) const
{
    for (BingoItem* cell : m_items)
        if (cell->isHit(world))
            return cell;
    return nullptr;
}

BingoItem* BingoUI::cellOf(int missionId) const
{
    // The center and the hidden cells have the id 0, which must not be taken for a mission.
    for (BingoItem* cell : m_items)
        if (missionId != 0 && cell->missionId() == missionId)
            return cell;
    return nullptr;
}

bool BingoUI::isBoardTouched(Touch* touch)
{
    return cellAt(touch->location());
}

bool BingoUI::pbTouchBegan(Touch* touch)
{
    BingoItem* cell = cellAt(touch->location());
    if (m_isPlaying || !cell)
        return false;
    cell->highlight();
    if (BingoEventMgr::isBingoAllComplete() || !EventMgr::instance()->getValidBingoEvent())
        return false;
    if (cell->isCenter()) {
        bingo().showCenterNotice();
    } else {
        // Set before the notice, since the notice of a waiting mission calls showEffect(), which
        // works on m_missionId.
        m_missionId = cell->missionId();
        bingo().showNotice(m_missionId);
    }
    return false;
}

void BingoUI::onBg()
{
    // While the chain runs, the notice is part of the presentation and stays.
    if (!m_isPlaying)
        bingo().closeNotice();
}

// --- Missions ----------------------------------------------------------------------------------------------

void BingoUI::slotCompleteCheck()
{
    // Takes one mission per call. If missions 3 and 7 wait, the first call presents one of them;
    // claimNext() lists it as claimed, and closing its popup leads here again for the other. The
    // third call finds none, sends both claims together and goes on to the lines.
    for (const BingoItem* cell : m_items) {
        if (BingoEventMgr::getSlotCheck(cell->missionId()) != 1)
            continue;
        m_missionId = cell->missionId();
        if (!bingo().showNotice(m_missionId)) // which goes on by itself
            showEffect();
        return;
    }
    bingo().sendReward(BingoEventMgr::BINGO_REWARD_SLOT);
    m_lineList = BingoEventMgr::getLineCheck();
    lineCompleteCheck();
}

void BingoUI::showEffect()
{
    m_isPlaying = true;
    m_popupType = BingoEventMgr::BINGO_REWARD_SLOT;
    BingoItem* cell = cellOf(m_missionId);
    const auto effect = cell ? BingoItemEffect::createFromUIFile(BingoItemEffect::SLOT) : nullptr;
    if (!effect)
        return openPopup();
    effect->setPosition(cell->position());
    m_boardNode->addChild(effect);
    effect->showEffect(BingoItemEffect::SLOT);
    // Run by the window and not by the effect, which removes itself when its sequence ends.
    run(sequence({delay(kStampSeconds), call([cell] { cell->updateItem(); })}));
}

// --- Lines -------------------------------------------------------------------------------------------------

void BingoUI::lineCompleteCheck()
{
    // Reached again after each line's popup, with the list one shorter, until only the card's own
    // reward is left to look at.
    if (m_lineList.empty())
        return cardCompleteCheck();
    const BingoLineList line = m_lineList.front();
    m_lineList.erase(m_lineList.begin());
    showLineEffect(line);
}

void BingoUI::showLineEffect(const BingoLineList& line)
{
    m_isPlaying = true;
    m_lineId = line.line_id;
    const BingoItem* first = line.mission_id_list.empty() ? nullptr : cellOf(line.mission_id_list.front());
    const auto effect = first ? BingoItemEffect::createFromUIFile(BingoItemEffect::LINE) : nullptr;
    if (!effect)
        return showCompleteEffect(1);
    effect->setPosition(first->position());
    m_boardNode->addChild(effect);
    effect->showLineEffect(line.line_id);
}

void BingoUI::showCompleteEffect(int type)
{
    m_popupType = type == 1 ? BingoEventMgr::BINGO_REWARD_LINE : BingoEventMgr::BINGO_REWARD_TOTAL;
    const auto banner = BingoCompleteEffect::createFromUIFile();
    if (!banner)
        return openPopup();
    addChild(banner);
    banner->showEffect(type);
}

// --- The whole card ----------------------------------------------------------------------------------------

void BingoUI::cardCompleteCheck()
{
    bingo().sendReward(BingoEventMgr::BINGO_REWARD_LINE);
    // From here the effect and the banner lead to the popup for the total, and m_isPlaying is
    // cleared only when that has closed.
    if (BingoEventMgr::isLineRewared()) {
        m_isPlaying = true;
        const auto effect = BingoAllCompleteEffect::createFromUIFile();
        if (!effect)
            return showCompleteEffect(2);
        addChild(effect);
        return effect->showEffect();
    }
    m_isPlaying = false;
    // A window that was opened without waiting rewards already has its resting look.
    if (m_aniName == "open")
        return;
    runWindow("effect_out");
    player()->onEnd([this] { bingoEffectEnd(); });
}

void BingoUI::bingoEffectEnd()
{
    runWindow("open");
}

// --- The popup ---------------------------------------------------------------------------------------------

/// Null when the event has ended meanwhile.
const Reward* BingoUI::claimNext()
{
    if (isOver())
        return nullptr;
    BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    switch (m_popupType) {
    case BingoEventMgr::BINGO_REWARD_SLOT:
        bingo().pushSlotRewardList(m_missionId);
        return &card->slotRewards[m_missionId];
    case BingoEventMgr::BINGO_REWARD_LINE:
        bingo().pushLineRewardList(m_lineId);
        return &card->lineRewards[m_lineId];
    // Nothing is listed for the card's own reward: sendReward() is told of it by the type alone.
    case BingoEventMgr::BINGO_REWARD_TOTAL:
        break;
    }
    return &card->totalReward;
}

void BingoUI::openPopup()
{
    bingo().closeNotice();
    // Checked before claimNext(), so that a further call claims nothing while a popup is open.
    if (shownPopup())
        return;
    const Reward* reward = claimNext();
    const auto popup = reward ? BingoUIPopup::createFromUIFile() : nullptr;
    // Without a popup the chain goes on as if one had been closed; the claim is already listed by
    // then.
    if (!popup)
        return onPopupClosed(m_popupType);
    popup->setReward(m_popupType, *reward);
    Stage::g_stage->presentOnTop(popup, stageZ::kDialog);
}

void BingoUI::onPopupClosed(BingoEventMgr::BINGO_REWARD_TYPE type)
{
    if (isOver())
        return; // what he has not claimed by then comes by letter
    switch (type) {
    case BingoEventMgr::BINGO_REWARD_SLOT:
        return slotCompleteCheck();
    case BingoEventMgr::BINGO_REWARD_LINE:
        return lineCompleteCheck();
    case BingoEventMgr::BINGO_REWARD_TOTAL:
        bingo().sendReward(BingoEventMgr::BINGO_REWARD_TOTAL);
        m_isPlaying = false;
        runWindow("after_allcomplete");
        refresh();
    }
}

Ref<BingoUIPopup> BingoUIPopup::createFromUIFile()
{
    return readUI<BingoUIPopup>("bingo_bonus_popup");
}

void BingoUIPopup::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_btnLabel->setString(STR::get("OK"));
}

void BingoUIPopup::setReward(BingoEventMgr::BINGO_REWARD_TYPE type, const Reward& reward)
{
    m_type = type;
    RewardLook::withFace(reward).show(m_icon, m_name, m_count);
    player()->run(kPopupLooks[type]);
}

bool BingoUIPopup::close()
{
    // The popup has to be gone first: while one is shown, openPopup() does nothing, and a next
    // step that came to it at once would end the chain.
    if (!UILayerModal::close())
        return false;
    if (auto* card = Stage::g_stage ? Stage::g_stage->shown<BingoUI>() : nullptr)
        card->onPopupClosed(m_type);
    return true;
}

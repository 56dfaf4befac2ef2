/*
 * Draws the puzzle picture and reveals new pieces through a chain of effects. open and refresh
 * start the chain at puzzleEffect; the end of each effect calls it again, and each pass picks its
 * step from the state of the event, until nothing is left and the buttons come back. The event is
 * looked up anew on each pass, since it may end while an effect plays.
 */
#include "MiniEvents/PuzzleEventUI.h"

#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/RewardLook.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/PuzzleEventSubUI.h"
#include "Tutorial/TutorialMgr.h"

#include <utility>

namespace {

constexpr const char* kFinish = "FINISH_PUZZLE";

EVENT_CURRENCY_TYPE pieceAt(int index)
{
    // Relies on the piece currencies having consecutive values, in the order of the pictures.
    return static_cast<EVENT_CURRENCY_TYPE>(EVENT_PUZZLE_1 + index);
}

PuzzleEvent* validPuzzle()
{
    return EventMgr::instance()->getValidPuzzleEvent();
}

/// An effect that the file lacks is over at once.
void play(Node& effect, const std::string& sequence, std::function<void()> next)
{
    effect.setVisible(true);
    // Without a player or the sequence no end would ever be reported, and the chain would stop
    // with the buttons still disabled.
    if (Player* player = Player::of(&effect); player && player->run(sequence))
        player->onEnd(std::move(next));
    else
        next();
}

} // namespace

// --- How it goes -------------------------------------------------------------------------------------------

Ref<PuzzleEventTutorial> PuzzleEventTutorial::createFromUIFile()
{
    return readUI<PuzzleEventTutorial>("tutor_popup_season_event");
}

void PuzzleEventTutorial::onUILoaded()
{
    for (const char* selector : {"onOk", "onBg"})
        on(selector, [this] { close(); });
}

bool PuzzleEventTutorial::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

// --- The window --------------------------------------------------------------------------------------------

Ref<PuzzleEventUI> PuzzleEventUI::createFromUIFile()
{
    return readUI<PuzzleEventUI>("event_puzzle_ui");
}

void PuzzleEventUI::onUILoaded()
{
    on("close", [this] { onClose(); });
    on("onTip", [this] { onTip(); });
    on("onPopup", [this] { onPopup(); });
    // The two effects must start out hidden: refresh takes a visible one as the sign that a chain
    // is running.
    for (Node* node : std::initializer_list<Node*>{m_nextReward, m_partsEffect, m_completeEffect})
        node->setVisible(false);
}

bool PuzzleEventUI::open()
{
    const PuzzleEvent* event = validPuzzle();
    if (!event || !UILayerModal::open())
        return false;
    showPieces(*event);
    showNextStep(*event);
    showTimeLeft(*m_timeLeft, event->getRemainTime());
    // A picture completed earlier has nothing to report or reveal, so the opening sequence that
    // leads into the chain is left out.
    if (event->allComplete)
        return true;
    tellOfPieces(*event);
    player()->run("window_open");
    player()->onEnd([this] { puzzleEffect(); });
    return true;
}

bool PuzzleEventUI::close()
{
    if (!UILayerModal::close())
        return false;
    closePopups();
    TutorialMgr::saveTutorial(kFinish);
    return true;
}

void PuzzleEventUI::refresh()
{
    const PuzzleEvent* event = validPuzzle();
    if (!event)
        return;
    const bool hasNewPiece = event->getViewCurrency() != EVENT_CURRENCY_NONE;
    if (hasNewPiece)
        tellOfPieces(*event);
    if (m_partsEffect->isVisible() || m_completeEffect->isVisible())
        return; // the next step of the effect finds what has come
    showNextStep(*event);
    if (hasNewPiece)
        puzzleEffect();
}

void PuzzleEventUI::tellOfPieces(const PuzzleEvent& event)
{
    int held = 0;
    // Counts the different pieces held, not their copies: three of the first and one of the fourth
    // make 2.
    for (int index = 0; index < kPieces; ++index)
        held += event.getCurrency(pieceAt(index)) > 0;
    // The count starts at -1, so the first call reports even when no piece is held; after that
    // only a changed count does.
    if (std::exchange(m_toldPieces, held) != held)
        Comm::instance()->eventPuzzleOpen(event.eventId);
}

/// Answers how many there are.
int PuzzleEventUI::showPieces(const PuzzleEvent& event)
{
    int shown = 0;
    for (int index = 0; index < kPieces; ++index) {
        const EVENT_CURRENCY_TYPE piece = pieceAt(index);
        // A piece that is held but not yet viewed stays hidden. In the chain its picture therefore
        // appears in the pass after its effect, not before it.
        m_pieces[index]->setVisible(event.getCurrency(piece) > 0 && event.getViewCurrency(piece));
        shown += m_pieces[index]->isVisible();
    }
    return shown;
}

void PuzzleEventUI::showNextStep(const PuzzleEvent& event)
{
    m_points->setString(make_string::formatNumber(InventoryMgr::instance()->getCurrency(CURRENCY_EVENT)));
    // An exact lookup: when the next count is no goal of the event, the whole panel is hidden and
    // its labels keep their old text.
    const auto next = event.countRewards.find(event.getNextRewardCount());
    m_nextReward->setVisible(next != event.countRewards.end());
    if (!m_nextReward->isVisible())
        return;
    m_nextCount->setString(make_string::formatNumber(next->first));
    for (int slot = 0; slot < kRewards; ++slot) {
        // Slots beyond the step's rewards are cleared, or they would keep what an earlier step
        // showed. A step with one reward blanks the second and third.
        const Reward* reward = slot < std::ssize(next->second) ? &next->second[slot] : nullptr;
        (reward ? RewardLook::withFace(*reward) : RewardLook()).show(m_rewardIcons[slot]);
        m_rewardCounts[slot]->setString(reward ? make_string::formatNumber(reward->value) : "");
    }
}

// --- Buttons -----------------------------------------------------------------------------------------------

void PuzzleEventUI::onClose()
{
    // The final effect can't be cut short by this button, because its end leads to the cutscene.
    if (!m_completeEffect->isVisible())
        close();
}

void PuzzleEventUI::onTip()
{
    if (const auto popup = PuzzleEventTutorial::createFromUIFile()) {
        addChild(popup);
        popup->open();
    }
}

void PuzzleEventUI::onPopup()
{
    Stage::g_stage->presentOnTop(PuzzleEventSubUI::createFromUIFile(), stageZ::kDialog);
}

void PuzzleEventUI::closePopups()
{
    if (auto* tip = firstChild<PuzzleEventTutorial>())
        tip->close();
    // The list of steps was put on the stage, not into this window, so it has to be looked up
    // there.
    if (auto* steps = Stage::g_stage ? Stage::g_stage->shown<PuzzleEventSubUI>() : nullptr)
        steps->close();
}

void PuzzleEventUI::enableButtons(bool enabled)
{
    for (JellButton* button : {m_popupBtn.get(), m_tipBtn.get(), m_closeBtn.get()})
        button->setEnabled(enabled);
}

// --- New pieces --------------------------------------------------------------------------------------------

void PuzzleEventUI::puzzleEffect()
{
    m_partsEffect->setVisible(false);
    PuzzleEvent* event = validPuzzle();
    // The buttons are disabled for as long as the chain runs, and given back here if the event has
    // ended in the meantime.
    enableButtons(!event);
    if (!event)
        return;
    const int shown = showPieces(*event);
    if (const EVENT_CURRENCY_TYPE piece = event->getViewCurrency(); piece != EVENT_CURRENCY_NONE) {
        // Marked before the effect plays, so that the next pass moves on; left unmarked, the same
        // piece would be found again.
        event->setViewCurrency(piece);
        closePopups();
        // The sequences are named from 1: the piece at index 3 plays "4".
        return play(*m_partsEffect, std::to_string(piece - EVENT_PUZZLE_1 + 1), [this] { puzzleEffect(); });
    }
    if (shown < kPieces || event->allComplete)
        return enableButtons(true);
    // The finale takes two passes. The first sets the flag, plays this effect and comes back; the
    // second finds the flag set and goes on below.
    if (!std::exchange(m_allEffectPlayed, true))
        return play(*m_partsEffect, "all complete", [this] { puzzleEffect(); });
    // Set before the last effect, so that a further pass stops at the check above and doesn't play
    // the finale twice.
    event->allComplete = true;
    Stage::g_stage->showMailNew(true);
    play(*m_completeEffect, "complete_all", [this] { runFinishTutorial(); });
}

void PuzzleEventUI::runFinishTutorial()
{
    TutorialMgr::playCutscene(kFinish, "event_cutscene/finish_puzzle_%s.json");
    // As long as this effect is visible, onClose does nothing and refresh starts no reveal.
    m_completeEffect->setVisible(false);
    enableButtons(true);
}

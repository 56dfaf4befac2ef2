/*
 * Drives the laboratory window from the button press to the arrival of the result. onCompos()
 * pays, credits and reports the mixing, then opens the reward show, whose letGo() sends the result
 * flying to the window's counter. Two flags span that time: m_isBusy keeps the window open, and
 * m_isLocked keeps refreshResultItem() from ending the busy state until resetLock() has been
 * called.
 */
#include "MiniEvents/ComposeUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/ComposeEventMgr.h"

namespace {

constexpr float kBeforeFlight = 0.1f;

ComposeEventMgr& laboratory()
{
    return *ComposeEventMgr::instance();
}

// Turns "a_icon.png" into "a_locked_icon.png". The name must contain "_icon", because insert()
// throws when find() has no match.
std::string lockedLook(std::string icon)
{
    return icon.insert(icon.find("_icon"), "_locked");
}

// After the manager's reset() both times are 0, which counts as started and ended, so this answers
// false.
bool isEventRunning()
{
    return laboratory().hasEventStarted(0) && !laboratory().hasEventEnded(0);
}

} // namespace

Ref<ComposeUI> ComposeUI::createFromUIFile()
{
    return readUI<ComposeUI>("raid_laboratory");
}

void ComposeUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onTip", [] { Stage::g_stage->presentOnTop(ComposeTip::createFromUIFile(), stageZ::kDialog); });
    on("onRank", [this] { onRank(); });
    on("onCompos", [this] { onCompos(); });
}

bool ComposeUI::open()
{
    if (!UILayerModal::open())
        return false;
    // Remembered so that refreshResultItem() can tell when the manager has moved to another event
    // or to none.
    m_eventId = laboratory().eventId();
    if (const EVENT_SHARE_DATA_TYPE type = laboratory().getRewardType(); type != EVENT_SHARE_DATA_NONE)
        m_resultIcon->swapPicture(IconUtil::getEventShareData(type, nullptr, false));
    refresh();
    refreshResultItem();
    player()->run("normal");
    SoundMgr::instance()->setBattleLabBgm();
    return true;
}

bool ComposeUI::close()
{
    // The busy test stands before the base call, so a refused close changes nothing.
    if (m_isBusy || !UILayerModal::close())
        return false;
    if (isEventRunning()) {
        laboratory().showNPCNotice();
        BattleCombatMgr::instance()->showBattleCombatObjectReady();
    }
    SoundMgr::instance()->resumeBgm();
    return true;
}

// --- What it shows -----------------------------------------------------------------------------------------

void ComposeUI::refresh()
{
    m_composeBtn->setEnabled(laboratory().isCompose());
    for (int slot = 0; slot < kSlots; ++slot)
        setItems(slot);
}

void ComposeUI::setItems(int slot)
{
    const auto [icon, owned, needed] = laboratory().getItemInfo(slot);
    m_counts[slot]->setString("x" + std::to_string(owned));
    // Owning 3 of 5 reads "x3" and "/5"; a need of 1 or an unused slot shows no second number.
    m_needs[slot]->setString(needed > 1 ? "/" + std::to_string(needed) : "");
    if (!icon.empty())
        m_items[slot]->swapPicture(owned < needed ? lockedLook(icon) : icon);
}

void ComposeUI::refreshResultItem()
{
    const EVENT_SHARE_DATA_TYPE type = laboratory().getRewardType();
    if (type != EVENT_SHARE_DATA_NONE) // else the event has ended under the window
        m_resultCount->setString(
            make_string::formatNumber(InventoryMgr::instance()->getEventShareData(type)));
    // The counter above is already up to date, but the window stays busy until a call that finds
    // the lock released.
    if (m_isLocked)
        return;
    m_isBusy = false;
    if (laboratory().eventId() != m_eventId)
        close(); // it was to close with its event, and had to wait for this
}

Point ComposeUI::getSummonIconPos() const
{
    return m_resultIcon->parent()->toWorld(m_resultIcon->position());
}

// --- Mixing ------------------------------------------------------------------------------------------------

void ComposeUI::onCompos()
{
    if (!isEventRunning()) {
        tellEventIsOver();
        // Resetting before close() makes isEventRunning() false there, so no notice is asked for a
        // guest who has just been removed.
        laboratory().reset();
        close();
        return;
    }
    // Nothing has been taken in this case; the refresh brings the button and slots in line with
    // what is owned now.
    if (!laboratory().usingItems())
        return refresh();
    laboratory().addRewardItem();
    // Renews the slots and the button but not the result's counter, which would otherwise show the
    // gain before it has flown in.
    refresh();
    Comm::instance()->eventShareDataCompose(laboratory().eventId());

    const auto show = ComposeRewardShowUI::createFromUIFile();
    if (!show) {
        logAssert("ComposeRewardShowUI Load Failed");
        // Without a show nothing will fly, so the counter is brought up to date at once. Neither
        // flag has been set yet, and the window can be closed.
        return refreshResultItem();
    }
    // Set before the show starts, so the window is already held when the first reward is let go.
    m_isBusy = m_isLocked = true;
    Stage::g_stage->presentOnTop(show, stageZ::kDialog);
    show->showReward();
}

void ComposeUI::onRank()
{
    if (EventMgr::instance()->getValidBattleRankingEvent())
        Stage::g_stage->openBattleRankingUI();
    else
        tellEventIsOver();
}

// --- How it works ------------------------------------------------------------------------------------------

Ref<ComposeTip> ComposeTip::createFromUIFile()
{
    return readUI<ComposeTip>("tutor_popup_raid02");
}

void ComposeTip::onUILoaded()
{
    for (const char* selector : {"onOk", "onBg"})
        on(selector, [this] { close(); });
}

// --- The result --------------------------------------------------------------------------------------------

Ref<ComposeRewardShowUI> ComposeRewardShowUI::createFromUIFile()
{
    return readUI<ComposeRewardShowUI>("raid_laboratory_reward_show");
}

void ComposeRewardShowUI::showReward()
{
    showRewards(laboratory().getRewardItemInfo());
}

// The flight starts at the middle of this show and ends at the result's icon, or at the origin if
// the window is not there. The amount only feeds the effect, since onCompos() has credited it.
void ComposeRewardShowUI::letGo(const Reward& reward, float wait)
{
    const ComposeUI* window = Stage::g_stage->shown<ComposeUI>();
    Stage::g_stage->showEventShareDataEffect(
        toWorld(Point{size().width, size().height} / 2), window ? window->getSummonIconPos() : Point(),
        static_cast<EVENT_SHARE_DATA_TYPE>(reward.id), reward.value, wait + kBeforeFlight);
}

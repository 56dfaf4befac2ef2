/*
 * Shows the book page with a newly caught fish being uncovered and, if that fills the page, a box
 * with the first reward on top of it. open plays the unlock of the item, checkComplete then either
 * opens the box or ends, and setDone lets a touch close the page. The box hands back through
 * onHide, which marks the page complete and calls setDone; until then touches on the page do
 * nothing. The fish has to be booked beforehand, since completeness is read from the inventory.
 */
#include "Tsuri/Core/TsuriSpotResultCollection.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Inventory/RewardLook.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

#include <algorithm>

namespace {

/// The first big fish and the first boss each lead on to the next lesson.
void readyNextLesson(const FishInfo& fish)
{
    TsuriTutorialMgr* lessons = TsuriTutorialMgr::instance();
    // The boss is asked first, but a boss without TSURI_BAIT_BOSS can still lead to the lesson for
    // big fish if it is big too.
    const char* next = fish.isBoss() && lessons->isFlagSet("TSURI_BAIT_BOSS") ? "TSURI_START_BOSS_GET"
                       : fish.isBig() && lessons->isFlagSet("TSURI_BAIT_BIG") ? "TSURI_START_BIG_GET"
                                                                              : nullptr;
    if (!next)
        return;
    lessons->setFlag(next);
    lessons->readyTutorial("TSURI_SPOT");
}

} // namespace

Ref<TsuriSpotResultCollection> TsuriSpotResultCollection::createFromUIFile(int fishId, bool isNew)
{
    const auto book = readUI<TsuriSpotResultCollection>("tsuri_spot_result_collection", slotClass());
    if (book) {
        book->m_fishId = fishId;
        book->m_isNew = isNew;
    }
    return book;
}

bool TsuriSpotResultCollection::open()
{
    if (!UILayerModal::open())
        return false;
    m_spotId = EnvMgr::instance()->tsuriSpotId;
    player()->run("open");
    showSpot(m_spotId);
    setSelectedFish(m_fishId);
    TsuriSpotCollectionItem* item = m_isNew ? itemOf(m_fishId) : nullptr;
    // There is nothing to uncover, as with a fish that is not new, so the page can be closed at
    // once.
    if (!item) {
        setDone();
        return true;
    }
    TsuriFishBook::showComplete(false); // that comes last
    item->showUnlock([this] { checkComplete(); });
    return true;
}

void TsuriSpotResultCollection::checkComplete()
{
    if (TsuriInventoryMgr::instance()->isSpotComplete(m_spotId))
        showComplete();
    else
        setDone();
}

void TsuriSpotResultCollection::showComplete()
{
    const auto box = TsuriSpotResultCollectionComplete::createFromUIFile();
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(m_spotId);
    // Without box or spot the page is finished here, or no one would call setDone and a touch
    // could not close it.
    if (!box || !spot) {
        markComplete();
        return setDone();
    }
    box->setInfo(spot->clear_reward);
    box->setCollection(this);
    addChild(box);
    box->open();
    TsuriHUD* hud = TsuriHUD::g_tsuriHUD;
    if (!hud)
        return;
    hud->refresh(false);
    const auto comesByMail = [](const Reward& reward) { return reward.type.starts_with("TSURI_"); };
    if (std::ranges::any_of(spot->clear_reward, comesByMail))
        hud->showMailNew(true);
}

void TsuriSpotResultCollection::setDone()
{
    m_isDone = true;
    player()->run("done");
}

void TsuriSpotResultCollection::onBg()
{
    if (m_isDone)
        close();
}

bool TsuriSpotResultCollection::close()
{
    if (!isOpen())
        return false;
    // Called while the page is still open; the isOpen test above keeps a second close from calling
    // it again.
    if (m_closed)
        m_closed();
    if (const FishInfo* fish = TsuriMgr::instance()->getFishInfo(m_fishId))
        readyNextLesson(*fish);
    return UILayerModal::close();
}

// --- The full page -----------------------------------------------------------------------------------------

Ref<TsuriSpotResultCollectionComplete> TsuriSpotResultCollectionComplete::createFromUIFile()
{
    return readUI<TsuriSpotResultCollectionComplete>("tsuri_spot_result_collection_complete");
}

void TsuriSpotResultCollectionComplete::setInfo(const std::vector<Reward>& rewards)
{
    if (rewards.empty())
        return logAssert("clearReward is empty.");
    m_item->swapPicture(RewardLook::of(rewards.front()).icon);
    m_itemCount->setString("x" + std::to_string(rewards.front().value));
}

bool TsuriSpotResultCollectionComplete::open()
{
    if (!UILayerModal::open())
        return false;
    m_isShown = true;
    player()->run("open");
    return true;
}

void TsuriSpotResultCollectionComplete::onBg()
{
    // Taken back at the first touch, so that more touches during the closing animation do not
    // start it over.
    if (!std::exchange(m_isShown, false))
        return;
    player()->run("close");
    player()->onEnd([this] { onHide(); });
}

void TsuriSpotResultCollectionComplete::onHide()
{
    // The page is held weakly and may be gone by the time the animation ends.
    if (m_collection) {
        m_collection->markComplete();
        m_collection->setDone();
    }
    close();
}

/*
 * Lists the spots of one area as items of a horizontal table, lets the player select and enter
 * them, and presents newly opened ones one at a time. setAreaId() has to come before open(), which
 * starts that presentation: setNewPosition() picks a spot and locks the list, fill() waits for the
 * item's animation to end, and onNewSpotSeen() clears the spot's flag and looks for the next. The
 * looks come from stateOf(), which reads m_newSpot and m_selectedSpot, so a change of either is
 * followed by refresh(). The items reach the list through g_tsuriSpotListUI, set on creation and
 * cleared by close().
 */
#include "Tsuri/Core/TsuriSpotListUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpotCollection.h"
#include "Tsuri/Core/TsuriSpotUnlockPopup.h"
#include "Tsuri/Progress/TsuriSpotQuestUI.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

namespace {

constexpr const char* kLessons = "TSURI_SPOTLIST";
constexpr const char* kFinger = "SPOTLIST_ITEM";
constexpr Point kFingerOnEnter{42, 33};
constexpr const char* kWholeBook = "tsuri_selectspot_button_book_complete.png";
constexpr const char* kBook = "button_book.png";

// Whatever is not a river counts as sea. A river with difficulty 3 gives the texts of
// TSURI_SPOT_TYPE_RIVER and TSURI_DIFFICULTY_3 with a bar between them.
std::string waterAndDifficulty(const SpotInfo& spot)
{
    return STR::get(spot.spot_code == TSURI_WATER_RIVER ? "TSURI_SPOT_TYPE_RIVER" : "TSURI_SPOT_TYPE_SEA") +
           " | " + STR::get(make_string::format("TSURI_DIFFICULTY_%d", spot.difficulty_code));
}

} // namespace

// --- One spot ----------------------------------------------------------------------------------------------

void TsuriSpotTableItem::onUILoaded()
{
    on("on_enter", [this] { onSpotEnter(); });
    on("on_fish_list", [this] { onFishList(); });
    on("on_quest", [this] { onQuest(); });
}

void TsuriSpotTableItem::setSpotInfo(const SpotInfo& spot, STATE state)
{
    m_spotId = spot.spot_id;
    m_view->swapPicture(make_string::format("tsuri_spot_%d_view.png", spot.spot_id));
    m_name->setString(spot.getName());
    m_description->setString(waterAndDifficulty(spot));
    m_unlockLevel->setString("Lv. " + std::to_string(spot.unlock_level));

    const std::vector<FishInfo>& fish = TsuriMgr::instance()->getSpotFishInfos(spot.spot_id);
    const auto caught = std::ranges::count_if(
        fish, [](const FishInfo& info) { return !TsuriInventoryMgr::instance()->isNewFish(info.fish_id); });
    // With 3 of 5 caught both labels read 3/5; at 5/5 m_collectionCount is hidden and the book
    // gets its other picture. A spot without fish counts as complete, 0 of 0.
    const bool hasAll = caught == std::ssize(fish);
    for (Label* count : {m_found.get(), m_collectionCount.get()})
        count->setString(std::to_string(caught) + "/" + std::to_string(fish.size()));
    m_collectionCount->setVisible(!hasAll);
    m_collection->setNormalImage(make<Picture>(hasAll ? kWholeBook : kBook));

    // Indexed by STATE, so the order here has to follow the values of the enum.
    constexpr const char* kLooks[] = {"locked", "unlock", "normal", "click"};
    Player::of(this)->run(kLooks[state]);
}

void TsuriSpotTableItem::onSpotEnter()
{
    StageTsuri::g_stageTsuri->enterSpot(m_spotId);
    // close() and not onClose(), which would set tsuriSpotId to 0 just as the player enters a
    // spot.
    if (TsuriSpotListUI* list = TsuriSpotListUI::g_tsuriSpotListUI)
        list->close();
}

void TsuriSpotTableItem::onFishList()
{
    StageTsuri::g_stageTsuri->presentOnTop(TsuriSpotCollection::createFromUIFile(m_spotId), tsuriZ::kScreen);
}

void TsuriSpotTableItem::onQuest()
{
    StageTsuri::g_stageTsuri->presentOnTop(TsuriSpotQuestUI::createFromUIFile(m_spotId), tsuriZ::kScreen);
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<TsuriSpotListUI> TsuriSpotListUI::createFromUIFile()
{
    const auto list = readUI<TsuriSpotListUI>("tsuri_spot_list_ui");
    if (list)
        g_tsuriSpotListUI = list.get();
    return list;
}

void TsuriSpotListUI::onUILoaded()
{
    on("on_close", [this] { onClose(); });
    m_spots = make<TsuriSpotTableView>(m_holder, ListLayout{.item = "tsuri_spot_item",
                                                            .direction = ScrollView::Direction::Horizontal,
                                                            .centred = true});
    m_spots->onTap([this](TsuriSpotTableItem&, int index) {
        if (index == m_spots->pointedAt())
            m_spots->stopPointing(); // the finger on its way in goes on
        // Taps select nothing while a new spot is being presented.
        if (const SpotInfo* spot = TsuriMgr::instance()->getSpotInfo(m_areaId, index); spot && m_newSpot == 0)
            onSelectSpot(spot->spot_id);
    });
    m_spots->onPress(
        [](TsuriSpotTableItem& spot, bool isDown) { spot.run(scaleTo(0.08f, isDown ? 0.97f : 1.f)); });
}

void TsuriSpotListUI::setAreaId(int areaId)
{
    m_areaId = areaId;
    m_areaTitle->setString(STR::getTsuriArea(areaId).name);
    m_spots->show(TsuriMgr::instance()->getSpotIds(areaId).size(),
                  [this](TsuriSpotTableItem& item, int index) { fill(item, index); });
}

void TsuriSpotListUI::fill(TsuriSpotTableItem& item, int index)
{
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfo(m_areaId, index);
    if (!spot)
        return;
    const TsuriSpotTableItem::STATE state = stateOf(*spot);
    item.setSpotInfo(*spot, state);
    // The end of this animation is what brings on the next new spot.
    if (state == TsuriSpotTableItem::UNLOCK)
        Player::of(&item)->onEnd([this, id = spot->spot_id] { onNewSpotSeen(id); });
}

TsuriSpotTableItem::STATE TsuriSpotListUI::stateOf(const SpotInfo& spot) const
{
    // Of several new spots only the one being presented plays its unlocking: with 7 and 9 new, 9
    // looks locked until 7 is done. The level is not asked about here.
    if (spot.is_new_unlock)
        return spot.spot_id == m_newSpot ? TsuriSpotTableItem::UNLOCK : TsuriSpotTableItem::LOCKED;
    const bool isUnlocked = spot.is_unlocked || spot.unlock_type == "NONE"; // a prize may bring the level
    // The level is needed as well: a spot for level 12 stays locked at level 11 even if
    // is_unlocked is set.
    if (!isUnlocked || TsuriInventoryMgr::instance()->getLevel() < spot.unlock_level)
        return TsuriSpotTableItem::LOCKED;
    return spot.spot_id == m_selectedSpot ? TsuriSpotTableItem::CLICK : TsuriSpotTableItem::NORMAL;
}

bool TsuriSpotListUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    if (m_areaId == 0)
        logAssert("need area id");
    setNewPosition();
    TsuriTutorialMgr::instance()->startLessons(kLessons, "spotlist", false);
    return true;
}

// --- Spots that have just opened ---------------------------------------------------------------------------

void TsuriSpotListUI::setNewPosition()
{
    const TsuriMgr* data = TsuriMgr::instance();
    const std::vector<int>& spots = data->getSpotIds(m_areaId);
    const auto next =
        std::ranges::find_if(spots, [data](int id) { return data->getSpotInfoBySpotId(id)->is_new_unlock; });
    // 0 stands for no new spot; it also unlocks the list and lets taps through again, which is how
    // the presentation ends.
    m_newSpot = next == spots.end() ? 0 : *next;
    m_spots->isLocked = m_newSpot != 0;
    if (m_newSpot == 0)
        return m_spots->refresh();

    const auto index = static_cast<int>(next - spots.begin());
    m_spots->scrollTo(std::max(index - 1, 0));
    m_spots->refresh();
    // Without an item no animation would end, and the list would stay locked; so the spot is
    // passed over as seen at once.
    if (!m_spots->item(index)) // it could not be built
        onNewSpotSeen(m_newSpot);
}

void TsuriSpotListUI::onNewSpotSeen(int spotId)
{
    // The flag has to go first, or setNewPosition() would find the same spot again.
    TsuriMgr::instance()->clearNewUnlock(spotId);
    setNewPosition();
}

void TsuriSpotListUI::onSelectSpot(int spotId)
{
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(spotId);
    if (stateOf(*spot) == TsuriSpotTableItem::LOCKED)
        return StageTsuri::g_stageTsuri->presentOnTop(TsuriSpotUnlockPopup::createFromUIFile(spotId),
                                                      tsuriZ::kScreen);
    m_selectedSpot = spotId;
    m_spots->refresh();
}

bool TsuriSpotListUI::isBoardTouched(Touch* touch)
{
    return m_spots->content()->hit(touch->location());
}

// --- The way out -------------------------------------------------------------------------------------------

bool TsuriSpotListUI::close()
{
    if (!isOpen())
        return false;
    // Spots that were not presented yet lose their flag too, so closing early gives up the rest of
    // the presentation.
    for (const int spotId : TsuriMgr::instance()->getSpotIds(m_areaId))
        TsuriMgr::instance()->clearNewUnlock(spotId);
    StageTsuri::g_stageTsuri->refreshArea();
    g_tsuriSpotListUI = nullptr;
    return UILayerModal::close();
}

void TsuriSpotListUI::onClose()
{
    if (!close())
        return;
    // Reached only when the list did close, so a second tap neither resets the spot nor plays the
    // sound again.
    EnvMgr::instance()->tsuriSpotId = 0;
    SoundMgr::instance()->playEff("ui_fishing_window_close.mp3");
}

void TsuriSpotListUI::onExit()
{
    TsuriTutorialMgr::instance()->saveTutorial(kLessons);
    TsuriTutorialMgr::instance()->resetTutorial(kLessons);
    UILayerModal::onExit();
}

// --- Lessons -----------------------------------------------------------------------------------------------

void TsuriSpotListUI::activateIndicator(int index)
{
    m_spots->pointAt(index, kFinger, nullptr);
    // The table is told to point in any case, but the button can be marked only if its item exists
    // now.
    if (const TsuriSpotTableItem* item = m_spots->item(index))
        item->enterButton().indicate(true, kFingerOnEnter);
}

void TsuriSpotListUI::deactivateIndicator()
{
    // Goes through all the items, as the index that was pointed at is not known here.
    m_spots->forEach([](TsuriSpotTableItem& item, int) { item.enterButton().indicate(false); });
    m_spots->stopPointing();
}

/*
 * Shows the fish of one spot and lets the player page through the spots of the same area. The spot
 * id is set after the UI is read, so nothing is filled in until open(), which needs it. Opening
 * and turning a page both go through setCollectionData(), which also decides which page buttons
 * work.
 */
#include "Tsuri/Core/TsuriSpotCollection.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

#include <algorithm>

namespace {

/// The spot so many pages further in its area; 0 beyond the last.
int spotBeside(int spotId, int way)
{
    const TsuriMgr* data = TsuriMgr::instance();
    const std::vector<int>& spots = data->getSpotIds(data->getAreaIdBySpotId(spotId));
    // The place is signed, so stepping back from the first spot gives -1 and not a huge number.
    // With spots 4, 5 and 6: one page on from 5 is place 2, spot 6; from 6 it is place 3, so 0.
    const auto place = std::ranges::find(spots, spotId) - spots.begin() + way;
    return place >= 0 && place < std::ssize(spots) ? spots[place] : 0;
}

} // namespace

Ref<TsuriSpotCollection> TsuriSpotCollection::createFromUIFile(int spotId)
{
    const auto book = readUI<TsuriSpotCollection>("tsuri_spot_collection", slotClass());
    if (book)
        book->m_spotId = spotId;
    return book;
}

void TsuriSpotCollection::onUILoaded()
{
    TsuriFishBook::onUILoaded();
    on("onPreviousPage", [this] { turnPage(-1); });
    on("onNextPage", [this] { turnPage(1); });
}

bool TsuriSpotCollection::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    setCollectionData();
    return true;
}

bool TsuriSpotCollection::close()
{
    if (!UILayerModal::close())
        return false;
    SoundMgr::instance()->playEff("ui_fishing_window_close.mp3");
    return true;
}

void TsuriSpotCollection::setCollectionData()
{
    showSpot(m_spotId);
    m_areaName->setString(STR::getTsuriArea(TsuriMgr::instance()->getAreaIdBySpotId(m_spotId)).name);
    m_previousPage->setEnabled(spotBeside(m_spotId, -1) != 0);
    m_nextPage->setEnabled(spotBeside(m_spotId, 1) != 0);

    const std::vector<FishInfo>& fish = TsuriMgr::instance()->getSpotFishInfos(m_spotId);
    // Nothing is selected here when no fish of the spot has been caught.
    const auto known = std::ranges::find_if(
        fish, [](const FishInfo& info) { return !TsuriInventoryMgr::instance()->isNewFish(info.fish_id); });
    if (known != fish.end())
        setSelectedFish(known->fish_id);
}

void TsuriSpotCollection::turnPage(int way)
{
    const int spotId = spotBeside(m_spotId, way);
    if (spotId == 0)
        return;
    SoundMgr::instance()->playEff("ui_fx_mapOpen.mp3");
    m_spotId = spotId;
    setCollectionData();
    player()->run(way > 0 ? "next" : "previous");
}

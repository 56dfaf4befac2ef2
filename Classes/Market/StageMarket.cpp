// The stage: the market.
#include "Farm/Stage.h"

#include "Map/MapLayer.h"
#include "Market/BillboardUI.h"
#include "Market/RoadsideShop.h"
#include "Market/RoadsideShopUI.h"

// Null without a map, or when the object under that id is not a stand, so callers have to check.
RoadsideShop* Stage::roadsideShop() const
{
    return m_mapLayer
               ? dynamic_cast<RoadsideShop*>(m_mapLayer->getMapObjectByObjectId(RoadsideShop::kObjectId))
               : nullptr;
}

void Stage::openRoadsideShopUI()
{
    if (!shown<RoadsideShopUI>())
        present(RoadsideShopUI::createFromUIFile());
}

// With loaded, the screen also ends its loading animation; otherwise it only redraws. The notice
// on the map is updated even when the screen is closed.
void Stage::refreshRoadsideShop(bool loaded)
{
    if (RoadsideShop* stand = roadsideShop())
        stand->animateNotice();
    if (auto* screen = shown<RoadsideShopUI>())
        loaded ? screen->onLoadingDone() : screen->refresh();
}

void Stage::openBillboardUI()
{
    if (!shown<BillboardUI>())
        present(BillboardUI::createFromUIFile());
}

void Stage::refreshBillboardUI(bool fromFirstPage, bool wasReset)
{
    if (wasReset)
        hidePacketLoading(); // also when the board has gone meanwhile
    auto* board = shown<BillboardUI>();
    if (!board)
        return;
    // The new entries go in before the board is told that its reset is complete.
    board->reload(fromFirstPage);
    if (wasReset)
        board->resetComplete();
}

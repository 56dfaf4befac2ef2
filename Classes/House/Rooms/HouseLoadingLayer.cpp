/*
 * Fills the loading screen of the house with a title, a tip chosen by the player's level, and a
 * resident drawn at random.
 */
#include "House/Rooms/HouseLoadingLayer.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "House/Rooms/HouseMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/readUI.h"
#include "engine/Clock.h"

namespace {

constexpr std::uint32_t kTitles = 4;

} // namespace

Ref<HouseLoadingLayer> HouseLoadingLayer::createFromUIFile()
{
    return readUI<HouseLoadingLayer>("loading_house");
}

void HouseLoadingLayer::setTitle(const std::string& text)
{
    // The texts are numbered from 1, so with kTitles at 4 the keys end in 1 to 4. A larger kTitles
    // needs further texts.
    LoadingLayer::setTitle(
        text.empty() ? STR::get(make_string::format("ROOM_LOADING_TEXT_%u", 1 + Random::below(kTitles)))
                     : text);
}

void HouseLoadingLayer::refreshTip()
{
    setTip(STR::getHouseTip(InventoryMgr::instance()->getLevel()));
}

std::string HouseLoadingLayer::drawResident() const
{
    const HouseResidentInfo* resident = HouseMgr::instance()->getRandHouseResidentInfo();
    return resident ? resident->uiFile : "";
}

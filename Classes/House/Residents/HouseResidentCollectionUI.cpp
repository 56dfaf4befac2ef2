/*
 * Fills the shared picker with the lodgers the player owns and opens the sheet of the one he taps.
 * The sheet lies over this list, which stays open underneath; the sheet reads m_slot from it to
 * learn which door is meant. Opening loads the list's lesson and closing saves it under the same
 * key.
 */
#include "House/Residents/HouseResidentCollectionUI.h"

#include "Base/ScreenLog.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResidentEditPopupUI.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"

#include <algorithm>

namespace {

constexpr const char* kTutorial = "HOUSE_RESIDENT_COLLECTION";

}

Ref<HouseResidentCollectionUI> HouseResidentCollectionUI::createFromUIFile()
{
    const auto screen = readUI<HouseResidentCollectionUI>("house_resident_collection");
    if (!screen)
        logAssert("HouseResidentCollectionUI loading failed.");
    return screen;
}

ResidentPicker::Cards HouseResidentCollectionUI::cards() const
{
    return {.classes = ClassTable().add<HouseGachaBonusUI>("ResidentBonusUI")};
}

std::vector<int> HouseResidentCollectionUI::listResidents()
{
    std::vector<int> ids = ResidentFacts::ownedInHouse();
    // Until the flag is set the list runs backwards: ids 3, 5, 9 are shown as 9, 5, 3.
    if (!HouseTutorialMgr::instance()->isFlagSet("HOUSE_RESIDENT_SHOWN"))
        std::ranges::reverse(ids); // the lesson points at the first
    return ids;
}

void HouseResidentCollectionUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident)
{
    // The unchecked cast relies on cards(), which registers HouseGachaBonusUI under the name
    // "ResidentBonusUI". Change the two together.
    static_cast<HouseGachaBonusUI&>(badge).showBonus("HOUSE_RESIDENT", resident.id);
}

void HouseResidentCollectionUI::choose(const ResidentFacts& resident)
{
    // A lodger who is not free gets the sheet in view-only mode.
    if (const auto popup = HouseResidentEditPopupUI::createFromUIFile(!resident.isFree()))
        popup->openOverList(resident.id, houseZ::kList);
}

bool HouseResidentCollectionUI::isJustWon(int id) const
{
    const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(id);
    return kind && kind->isNew;
}

void HouseResidentCollectionUI::onOpened()
{
    HouseTutorialMgr::instance()->loadHouseTutorial(kTutorial, true);
    HouseTutorialMgr::instance()->readyHouseTutorial(kTutorial);
}

void HouseResidentCollectionUI::onClosed()
{
    HouseResidentMgr::instance()->cleanNewFlag();
    HouseTutorialMgr::instance()->saveHouseTutorial(kTutorial);
}

void HouseResidentCollectionUI::showIndicatorGuide()
{
    HouseTutorialMgr::instance()->runIndicatorGuide(kTutorial);
}

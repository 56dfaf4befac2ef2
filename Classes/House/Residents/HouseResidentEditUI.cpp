/*
 * Joins the shared screen of doors to the house. The screen holds a table, and the table makes one
 * item for a door; all of them work on the same HouseResidentMgr. A tap on a door leads through
 * StageHouse either to the list of lodgers or to the sheet of the one who lives there. The code
 * here uses g_stageHouse without a test, so the stage must exist for as long as the screen is in
 * use.
 */
#include "House/Residents/HouseResidentEditUI.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentEditPopupUI.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseBuyObjectUI.h"
#include "House/Shops/HouseGachaBonusUI.h"
#include "Platform/StatisticsMgr.h"

namespace {

constexpr const char* kTutorial = "HOUSE_RESIDENT_EDIT";

HouseResidentMgr& lodgers()
{
    return *HouseResidentMgr::instance();
}

} // namespace

// --- A door ------------------------------------------------------------------------------------------------

Household& HouseResidentEditTableItem::household() const
{
    return lodgers();
}

std::optional<ResidentFacts> HouseResidentEditTableItem::occupant() const
{
    // Looked up by door, so an empty one gives no facts.
    const HouseResident* lodger = lodgers().getHouseResidentFromSlot(slot());
    return lodger ? ResidentFacts::ofHouse(lodger->residentId()) : std::nullopt;
}

void HouseResidentEditTableItem::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const
{
    // The unchecked cast holds because HouseResidentEditTable::badgeClass() registers
    // HouseGachaBonusUI for these badges.
    static_cast<HouseGachaBonusUI&>(badge).showBonus("HOUSE_RESIDENT", resident.id);
}

ObjectBalloon* HouseResidentEditTableItem::balloonOver(Node* owner) const
{
    return HouseResidentReward::over(owner);
}

void HouseResidentEditTableItem::openCollection() const
{
    StageHouse::g_stageHouse->openHouseResidentCollectionUI(slot());
}

void HouseResidentEditTableItem::openPopup(int residentId) const
{
    if (const auto popup = HouseResidentEditPopupUI::createFromUIFile(false)) {
        // Set before the sheet is presented, because its facts() looks the lodger up by this id.
        // The false above leaves the sheet's buttons in use.
        popup->m_residentId = residentId;
        StageHouse::g_stageHouse->presentOnTop(popup, houseZ::kList);
    }
}

Ref<BuyObjectUI> HouseResidentEditTableItem::makeShortfallUI() const
{
    return HouseBuyObjectUI::createFromUIFile();
}

void HouseResidentEditTableItem::reportPayment(CURRENCY_TYPE currency, int amount) const
{
    StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_ROOM_RESIDENT_SLOT_EXPAND_RoomResidentSlotExpand,
                             currency, amount);
}

void HouseResidentEditTableItem::enlarge(bool cost) const
{
    // The flag picks which of two requests goes to the server.
    cost ? Comm::instance()->houseResidentSlotUpgradeCost() : Comm::instance()->houseResidentSlotUpgrade();
    // The grade is raised here as well, since HouseResidentMgr::home() and getSlotCount() work
    // from it: at grade 3, home(0) gives the row of grade 4 from now on.
    ++HouseMgr::instance()->m_houseGrade;
}

// --- All doors ---------------------------------------------------------------------------------------------

Household& HouseResidentEditTable::household() const
{
    return lodgers();
}

const NodeLoader* HouseResidentEditTable::doorClass() const
{
    return loaderFor<HouseResidentEditTableItem>();
}

ClassTable HouseResidentEditTable::badgeClass() const
{
    return ClassTable().add<HouseGachaBonusUI>("ResidentBonusUI");
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<HouseResidentEditUI> HouseResidentEditUI::createFromUIFile()
{
    auto screen = readUI<HouseResidentEditUI>(
        "house_resident_edit", ClassTable().add<HouseResidentEditTable>("HouseResidentEditTable"));
    if (!screen)
        logAssert("HouseResidentEditUI loading failed.");
    return screen;
}

void HouseResidentEditUI::beginLesson()
{
    HouseTutorialMgr::instance()->loadHouseTutorial(kTutorial, true);
    HouseTutorialMgr::instance()->readyHouseTutorial(kTutorial);
}

void HouseResidentEditUI::onLeaving()
{
    // The marks are cleared first, so that the stage refreshes its own sign from the new state.
    lodgers().cleanNewFlag();
    StageHouse::g_stageHouse->refreshHouseResidentNew();
}

void HouseResidentEditUI::onClosed()
{
    HouseTutorialMgr::instance()->saveHouseTutorial(kTutorial);
    // The lodgers greet and the score is shown once the screen has closed; only then does the
    // stage take up its own lesson again.
    lodgers().introduceHouseResidents(true);
    StageHouse::g_stageHouse->activateTutorial("STAGE_HOUSE");
}

std::optional<std::string> HouseResidentEditUI::totalBonus() const
{
    // Without a running score event there is no value at all, which is different from "+0". The
    // cast drops the fraction, so a bonus of 12.9 is shown as "+12".
    if (!EventMgr::instance()->getValidHouseScoreBonusEvent())
        return std::nullopt;
    return "+" + std::to_string(static_cast<int>(HouseMgr::instance()->getRoomResidentBonusScore()));
}

bool HouseResidentEditUI::isIntroduced() const
{
    // Counts as introduced when no pointer is active on this screen, even if the flag has not been
    // set.
    return !isIndicatorActivated() || HouseTutorialMgr::instance()->isFlagSet("HOUSE_RESIDENT_SHOWN");
}

void HouseResidentEditUI::openBook()
{
    StageHouse::g_stageHouse->openHouseResidentBookUI();
}

void HouseResidentEditUI::openGacha()
{
    // This screen closes before the next one opens, so onClosed() belongs to the old screen and
    // not to the gacha.
    close();
    StageHouse::g_stageHouse->openGacha();
}

void HouseResidentEditUI::showIndicatorGuide()
{
    HouseTutorialMgr::instance()->runIndicatorGuide(kTutorial);
}

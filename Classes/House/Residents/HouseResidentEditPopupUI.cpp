/*
 * Shows the sheet of one lodger and carries out its buttons. m_residentId must be set before the
 * sheet is shown, since the facts, the bonus and the decoration count are looked up by it. Moving
 * in and out goes through HouseResidentMgr, while StageHouse opens and closes the screens around
 * the sheet. The lesson is loaded in show() and saved in close().
 */
#include "House/Residents/HouseResidentEditPopupUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/Currency.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentCollectionUI.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Residents/HouseResidentRewardShop.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"

#include <algorithm>

namespace {

constexpr const char* kTutorial = "HOUSE_RESIDENT_EDIT_POPUP";

HouseResidentMgr& lodgers()
{
    return *HouseResidentMgr::instance();
}

} // namespace

Ref<HouseResidentEditPopupUI> HouseResidentEditPopupUI::createFromUIFile(bool infoMode)
{
    const auto popup = readUI<HouseResidentEditPopupUI>(
        "house_resident_edit_popup",
        ClassTable().add<ResidentRewardIcon>("ResidentRewardIcon").add<HouseGachaBonusUI>("ResidentBonusUI"));
    // A file that cannot be read gives null, so callers test the result before they use it.
    if (popup)
        popup->m_isViewOnly = infoMode;
    return popup;
}

void HouseResidentEditPopupUI::onUILoaded()
{
    ResidentSheet::onUILoaded();
    on("onDecoList", [this] { onDecoList(); });
}

void HouseResidentEditPopupUI::show(const ResidentFacts& resident)
{
    ResidentSheet::show(resident);
    m_bonus->showBonus("HOUSE_RESIDENT", resident.id);
    refreshDecoCount();

    HouseTutorialMgr* lessons = HouseTutorialMgr::instance();
    lessons->loadHouseTutorial(kTutorial, true);
    lessons->readyHouseTutorial(kTutorial);
    // This comes after the lesson is readied, so that pointers on the two buttons are gone once
    // the lodger lesson has been done.
    if (lessons->isFlagSet("HOUSE_RESIDENT_SHOWN")) {
        m_select->destroyIndicator();
        m_change->destroyIndicator();
    }
}

void HouseResidentEditPopupUI::refreshDecoCount()
{
    const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(m_residentId);
    if (!kind)
        return;
    const auto& all = kind->decoList;
    // Counts the entries whose exchanged flag is set: with 3 of 8 the label reads "3/8", and an
    // empty list gives "0/0".
    const auto exchanged = std::ranges::count(all, true, &HouseResidentDeco::exchanged);
    m_decoCount->setString(std::to_string(exchanged) + "/" + std::to_string(all.size()));
    // The picture is that of the first entry, exchanged or not. It is hidden when the list is
    // empty, the entry has no reward or the object is unknown.
    const Reward* first = all.empty() || all.front().rewards.empty() ? nullptr : &all.front().rewards.front();
    const HouseObject* thing = first ? HouseMgr::instance()->getObject(static_cast<int>(first->id)) : nullptr;
    m_decoration->setVisible(thing);
    if (thing)
        m_decoration->swapPicture(thing->code + "_icon.png");
}

std::string HouseResidentEditPopupUI::pictureOf(const Reward& reward) const
{
    // The name goes without its file ending here, unlike the one in HouseResidentBookUI::iconOf().
    if (reward.type == "CURRENCY" && reward.id == CURRENCY_LEAF)
        return "resident_bonus_leaf";
    logAssert(reward.type == "CURRENCY" ? "Invalid reward targetId" : "Invalid reward type");
    return {};
}

std::string HouseResidentEditPopupUI::gradeHelp() const
{
    return STR::get("ROOM_RESIDENT_GRADE_TEXT"); // lodgers do not work
}

std::string HouseResidentEditPopupUI::timeHelp() const
{
    return STR::get("ROOM_RESIDENT_TIME_TEXT");
}

bool HouseResidentEditPopupUI::close()
{
    // The base may refuse to close; the sheet then stays and its lesson is not saved yet.
    if (!ResidentSheet::close())
        return false;
    HouseTutorialMgr::instance()->saveHouseTutorial(kTutorial);
    return true;
}

void HouseResidentEditPopupUI::onSelect()
{
    // A reply may have forgotten meanwhile which door the list was opened for.
    if (const auto* list = StageHouse::g_stageHouse->shown<HouseResidentCollectionUI>())
        lodgers().m_targetSlot = list->m_slot;
    // When the move is refused, both the list and this sheet stay open, so the player can pick
    // somebody else.
    if (!lodgers().place(m_residentId))
        return;
    StageHouse::g_stageHouse->closeHouseResidentCollectionUI();
    close();
}

void HouseResidentEditPopupUI::onRelease()
{
    // Until the lodger lesson is done the button moves nobody out: it runs the guide of the stage
    // instead, and the sheet stays open.
    if (!HouseTutorialMgr::instance()->isFlagSet("HOUSE_RESIDENT_SHOWN"))
        return HouseTutorialMgr::instance()->runIndicatorGuide("STAGE_HOUSE");
    lodgers().store(m_residentId);
    close();
}

void HouseResidentEditPopupUI::onChange()
{
    // Nobody moves yet. The list opens for this lodger's own door, and the exchange is made from
    // the sheet of whoever is picked there.
    if (const HouseResident* lodger = lodgers().getHouseResidentFromId(m_residentId))
        StageHouse::g_stageHouse->openHouseResidentCollectionUI(lodger->slot);
    close();
}

void HouseResidentEditPopupUI::onDecoList()
{
    StageHouse::g_stageHouse->presentOnTop(HouseResidentRewardShop::createFromUIFile(m_residentId),
                                           houseZ::kList);
}

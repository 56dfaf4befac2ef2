/*
 * Fills the popup of one farm resident and carries out its buttons. The base sheet draws first,
 * then come the bonus icons, the ranking badge and the tutorial. Each icon returns the words for
 * its own balloon, which join the help entries in m_helps. The buttons act through ResidentMgr and
 * Stage and then close the popup.
 */
#include "Residents/ResidentEditPopupUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr const char* kTutorial = "RESIDENT_EDIT_POPUP";
constexpr Point kBonusBalloon{22, -14};
constexpr Point kBonusIconBalloon{62, 33};

} // namespace

std::optional<ResidentBonusIcon::Words> ResidentBonusIcon::show(const Reward* reward)
{
    const DataMgr* data = DataMgr::instance();
    const int id = reward ? static_cast<int>(reward->id) : 0;
    const Item* item = reward && reward->type == "ITEM" ? data->getItem(id) : nullptr;
    const Object* object = reward && reward->type == "OBJECT" ? data->getObject(id) : nullptr;
    // The animation depends only on there being a reward, not on the player's level. A reward
    // whose id the master data lacks still plays "unlocked", but with both pictures hidden.
    Player::of(this)->run(reward ? "unlocked" : "empty");
    m_itemIcon->setVisible(item);
    m_objectIcon->setVisible(object);
    if (!item && !object)
        return std::nullopt;

    // An object without unlock conditions counts as level 0 and so is open from the start. With an
    // unlock level of 12, a player at 11 finds it locked and one at 12 does not.
    const int unlockLevel = item ? item->unlockLevel : object->unlocks.empty() ? 0 : object->unlocks[0].level;
    const bool isLocked = InventoryMgr::instance()->getLevel() < unlockLevel;
    if (item)
        m_itemIcon->swapPicture(item->code + (isLocked ? "_locked_icon.png" : "_icon.png"));
    else
        m_objectIcon->swapPicture(object->code + "_icon.png");
    Words words = item ? Words{item->getName(), item->getDescription()}
                       : Words{object->getName(), object->getDescription()};
    // The title stays; only the description gives way to the level needed. For a locked object
    // this is the sole sign, as its picture is the same either way.
    if (isLocked)
        words.text = fillText(STR::get("RESIDENT_S_BONUS_LOCKED"), {unlockLevel});
    return words;
}

Ref<ResidentEditPopupUI> ResidentEditPopupUI::createFromUIFile(bool viewOnly)
{
    return read<ResidentEditPopupUI, ResidentBonusUI>(viewOnly);
}

void ResidentEditPopupUI::show(const ResidentFacts& resident)
{
    ResidentSheet::show(resident);
    showBonusRewards(resident.level);
    m_bonus->showRankingBonus(resident.id, resident.level);
    m_bonusNote->setVisible(m_bonus->isVisible());

    TutorialMgr::loadTutorial(kTutorial, true);
    TutorialMgr::readyTutorial(kTutorial);
    if (TutorialMgr::isFlagSet("HERO_SHOWN")) {
        m_select->destroyIndicator();
        m_change->destroyIndicator();
    }
}

void ResidentEditPopupUI::showBonusRewards(int level)
{
    m_helps.push_back(
        {m_bonusHelp, kBonusBalloon, STR::get("RESIDENT_S_BONUS"), STR::getDescription("RESIDENT_S_BONUS")});
    const auto* rewards = DataMgr::instance()->getResidentInfo(m_residentId)->getBonusRewardList(level);
    // The list may be null or shorter than the row of icons. With two rewards the third icon gets
    // null, plays "empty" and adds no balloon.
    for (int i = 0; i < m_bonusIcons.size(); ++i)
        if (const auto words =
                m_bonusIcons[i]->show(rewards && i < std::ssize(*rewards) ? &(*rewards)[i] : nullptr))
            m_helps.push_back({m_bonusIcons[i], kBonusIconBalloon, words->title, words->text});
}

bool ResidentEditPopupUI::close()
{
    if (!ResidentSheet::close())
        return false;
    TutorialMgr::saveTutorial(kTutorial);
    return true;
}

void ResidentEditPopupUI::onSelect()
{
    // The rooms behind the list, or a reply, may have forgotten meanwhile which of them it was opened for.
    if (const auto* list = Stage::g_stage->shown<ResidentCollectionUI>())
        ResidentMgr::instance()->m_targetSlot = list->m_slot;
    // When the move is refused, both the list and this popup stay open.
    if (!ResidentMgr::instance()->place(m_residentId))
        return;
    Stage::g_stage->closeResidentCollectionUI();
    close();
}

void ResidentEditPopupUI::onRelease()
{
    ResidentMgr::instance()->store(m_residentId);
    close();
}

void ResidentEditPopupUI::onChange()
{
    // The list opens for the resident's own place, so that whoever is chosen there takes it over.
    if (const Resident* resident = ResidentMgr::instance()->getResidentFromId(m_residentId))
        Stage::g_stage->openResidentCollectionUI(resident->slot);
    close();
}

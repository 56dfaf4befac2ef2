/*
 * Shows the party place by place, sums up what it can do, and leads on to the resident list, the
 * edit popup or the battle. The lobby's refresh() makes sure of a running raid, then lets each
 * place look up its resident, play its sequence and set its power or support rate, and adds these
 * up. The places use the raid without asking again, so they are to be refreshed from there. Taps
 * go through the battle manager's check before they lead anywhere.
 */
#include "Battle/BattleCombatLobbyUI.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Battle/BattleCombatActor.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatResidentEditPopupUI.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Battle/BattleRules.h"
#include "Battle/RobotSheet.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/MsgBox.h"

namespace {

constexpr int kKeyManSlot = 0;
constexpr const char* kKeyMan = "raid_chr_0001";
constexpr Point kFeet{0, -30};

BattleCombatEvent* runningRaid()
{
    // Null when no raid is valid.
    return EventMgr::instance()->getValidBattleCombatEvent();
}

int entries()
{
    return InventoryMgr::instance()->getEventShareData(EVENT_SHARE_DATA_5);
}

bool hasAllAttackers()
{
    using Party = BattleCombatResidentMgr;
    // The supporter's slot is left out, so a battle can start without a supporter.
    for (int slot = Party::kFirstAttackerSlot; slot <= Party::kLastSlot; ++slot)
        if (Party::instance()->isEmptySlot(slot))
            return false;
    return true;
}

} // namespace

// --- One place ---------------------------------------------------------------------------------------------

void BattleCombatLobbyTableItem::onUILoaded()
{
    on("onOccupied", [this] { onOccupied(); });
}

void BattleCombatLobbyTableItem::refresh(int slot, int residentId)
{
    const ResidentInfo* resident = DataMgr::instance()->getResidentInfo(residentId);
    // A definition in the data is not enough. If ResidentMgr does not find the resident, the place
    // counts as empty and a tap on it opens the list.
    if (!ResidentMgr::instance()->getResidentFromId(residentId))
        resident = nullptr;
    m_slot = slot;
    m_residentId = resident ? residentId : 0;
    // Both are cleared because an attacker sets just the power and a supporter just the rate; a
    // former occupant's value would otherwise stay in the lobby's sums.
    m_power = m_supportRate = 0;
    // showFigure() adds a child, so without this a second refresh would put one figure on top of
    // another.
    m_figure->removeAllChildren();

    const bool isSupporter = slot == BattleCombatResidentMgr::kSupporterSlot;
    // Tested before the missing resident, because the key man's slot holds id 0 and would
    // otherwise show as empty.
    if (slot == kKeyManSlot)
        showKeyMan();
    else if (!resident)
        Player::of(this)->run(isSupporter ? "empty_supporter" : "empty_attacker");
    else if (isSupporter)
        showSupporter(*resident);
    else
        showAttacker(*resident);
}

void BattleCombatLobbyTableItem::showKeyMan()
{
    Player::of(this)->run("occupied_key_man");
    m_entries->setString("x" + std::to_string(entries()));
    m_power = runningRaid()->keyManAttackPower;
    m_powerText->setString(std::to_string(m_power));
    if (BattleCombatActor* figure = showFigure(kKeyMan))
        figure->animateIdle();
}

void BattleCombatLobbyTableItem::showSupporter(const ResidentInfo& resident)
{
    Player::of(this)->run("occupied_supporter");
    // A supporter gives a percentage for the whole party; his own power stays 0.
    m_supportRate = BattleCombatResidentMgr::instance()->getSupportPower(resident.residentId);
    m_rateText->setString(fillText(STR::get("ROBOT_CRASH_ATK_TOTAL_UP"), {m_supportRate}));
    if (BattleCombatActor* figure = showFigure(resident.uiFile)) {
        figure->reverseScaleToLeft();
        figure->animateUFOLobby();
    }
}

void BattleCombatLobbyTableItem::showAttacker(const ResidentInfo& resident)
{
    Player::of(this)->run("occupied_attacker");
    m_power = BattleCombatResidentMgr::instance()->getAttackPower(&resident);
    m_powerText->setString(std::to_string(m_power));
    m_attribute->swapPicture(attributeFile(resident.attributeType));
    const int result = BattleCombatEvent::getResultAttribute(resident.attributeType,
                                                             runningRaid()->appearance.robotAttributeType);
    // At −1 neither side wins and the arrow is hidden, so the "down" that is played then is not
    // seen.
    m_arrow->setVisible(result >= 0);
    Player::of(m_arrow)->run(result > 0 ? "up" : "down");
    if (BattleCombatActor* figure = showFigure(resident.uiFile)) {
        figure->turnReverse();
        figure->animateIdle();
    }
}

// The pointer is borrowed: the figure lives as a child of m_figure until the next refresh()
// removes it. Null when its file does not load.
BattleCombatActor* BattleCombatLobbyTableItem::showFigure(const std::string& file)
{
    const auto figure = Actor::load<BattleCombatActor>(file);
    if (!figure)
        return nullptr;
    figure->setPosition(kFeet);
    m_figure->addChild(figure);
    return figure;
}

void BattleCombatLobbyTableItem::onOccupied()
{
    // The key man's place is fixed, so a tap on it does nothing.
    if (m_slot == kKeyManSlot ||
        !BattleCombatMgr::instance()->checkEvent(Stage::g_stage->shown<BattleCombatLobbyUI>()))
        return;
    // An empty place opens the list for this slot; an occupied one opens the popup for its
    // resident.
    if (m_residentId == 0)
        return BattleCombatMgr::instance()->openBattleCombatCollectionUI(m_slot);
    if (const auto* resident = BattleCombatResidentMgr::instance()->getBattleCombatResident(m_residentId))
        BattleCombatResidentEditPopupUI::openFor(*resident, m_slot,
                                                 BattleCombatResidentEditPopupUI::EDIT_SLOT);
}

// --- The lobby ---------------------------------------------------------------------------------------------

Ref<BattleCombatLobbyUI> BattleCombatLobbyUI::createFromUIFile()
{
    return readUI<BattleCombatLobbyUI>(
        "raid_resident_edit", ClassTable().add<BattleCombatLobbyTableItem>("BattleCombatLobbyTableItem"));
}

void BattleCombatLobbyUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    on("onBattle", [this] { onBattle(); });
    on("onAuto", [this] {
        if (!BattleCombatMgr::instance()->checkEvent(this))
            return;
        // This changes the party behind the screen, so the places and the total have to be read
        // again.
        BattleCombatResidentMgr::instance()->setAutoSlotSetting();
        refresh();
    });
    on("onTip", [] {
        if (Stage::g_stage)
            Stage::g_stage->presentOnTop(BattleCombatTip::createFromUIFile(), stageZ::kDialog);
    });
}

bool BattleCombatLobbyUI::open()
{
    // When the base class refuses, neither the sequence nor the music starts.
    if (!UILayerModal::open())
        return false;
    player()->run("window_open");
    SoundMgr::instance()->setBattleLabBgm();
    return true;
}

bool BattleCombatLobbyUI::close()
{
    // The music resumes only after a close that took place, as the counterpart to open().
    if (!UILayerModal::close())
        return false;
    SoundMgr::instance()->resumeBgm();
    return true;
}

void BattleCombatLobbyUI::refresh()
{
    const BattleCombatEvent* raid = runningRaid();
    // Guards the places, which read the raid directly. Without a robot the screen keeps what it
    // showed last.
    if (!raid || !raid->robotEnabled())
        return;
    m_entries->setString(make_string::formatNumber(entries()));
    int power = 0;
    int supportRate = 0;
    // The order of m_places gives the slot numbers, so it has to match partySlots. at() throws if
    // there are more places than slots.
    for (int slot = 0; BattleCombatLobbyTableItem * place : m_places) {
        place->refresh(slot, raid->partySlots.at(static_cast<std::size_t>(slot)));
        power += place->power();
        supportRate += place->supportRate();
        ++slot;
    }
    // The rates are summed apart from the power, since support applies to the party's total and
    // not to a single place.
    m_totalPower->setString(make_string::formatNumber(BattleRules::withSupport(power, supportRate)));
    m_battle->setEnabled(entries() > 0 && hasAllAttackers());
}

Point BattleCombatLobbyUI::getInfoNode() const
{
    return m_infoPlace->toWorld({});
}

void BattleCombatLobbyUI::onBattle()
{
    // Asked again at the tap, because the button's state dates from the last refresh() and the
    // raid may have ended since.
    if (!BattleCombatMgr::instance()->checkEvent(this) || entries() < 1)
        return;
    if (!hasAllAttackers()) {
        MsgBox::show(STR::get("ROBOT_CRASH_"));
        return;
    }
    // Closing comes first, so that close() resumes the earlier music before the battle screen
    // opens and not after.
    close();
    BattleCombatMgr::instance()->openBattleCombatUI();
}

// --- How it is fought --------------------------------------------------------------------------------------

Ref<BattleCombatTip> BattleCombatTip::createFromUIFile()
{
    return readUI<BattleCombatTip>("tutor_popup_raid01");
}

void BattleCombatTip::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onOk", [this] { close(); });
}

bool BattleCombatTip::open()
{
    // The sequence runs only if the base class did open the popup; a refusal is passed on to the
    // caller.
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

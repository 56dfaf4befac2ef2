/*
 * Shows one rod by its instance id and starts what the player can do with it. The popup keeps the
 * id and no pointer to the rod; refresh, onEquip and onRepair look it up anew and cope with its
 * absence. refresh hands the rod on to showLevel, showWear and showSlots, and the last of these
 * fills the TsuriRodSlot children. Slots and repair open another popup over this one, whereas
 * equipping, composing and exchanging end by closing it.
 */
#include "Tsuri/Gear/TsuriToolBoxPopup.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Hud/IconUtil.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/openOver.h"
#include "Tsuri/Core/AccessoryHelp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"
#include "Tsuri/Gear/TsuriRepairPopup.h"
#include "Tsuri/Gear/TsuriRodComposeUI.h"
#include "Tsuri/Gear/TsuriRodSlotAcc.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Gear/TsuriToolBoxAccPopup.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

#include <algorithm>

namespace {

// One key for the lessons that open starts, onEquip readies again and onExit saves and resets, so
// these places must agree on it.
constexpr const char* kLessons = "TSURI_SPOT_TOOL_POPUP";
// Width of the experience bar at a share of 1; a share of 0.5 gives 43.5.
constexpr float kGaugeWidth = 87;

} // namespace

// --- A slot ------------------------------------------------------------------------------------------------

void TsuriRodSlot::onUILoaded()
{
    on("onAcc", [this] { onAcc(); });
}

// Has to run before the slot can be tapped, because onAcc takes the rod from the popup. The slot
// does not own the popup, of which it is itself a part.
void TsuriRodSlot::attach(TsuriToolBoxPopup* popup, int number)
{
    m_popup = popup;
    m_number = number;
}

void TsuriRodSlot::setSlot(const TsuriAccessoryRef& accessory, bool isLocked)
{
    // Must be set back to 0 for an empty slot: onAcc decides by it whether to show the accessory
    // or to offer a choice.
    m_clientActionId = accessory ? accessory->client_action_id : 0;
    if (accessory) {
        m_image->swapPicture(
            IconUtil::getFromType("TSURI_ACCESSORY", accessory->accessory_id, nullptr, true));
        m_repair->setVisible(isWornOut(*accessory));
    }
    m_button->setEnabled(!isLocked);
    // The lock goes before the contents, so an accessory in a slot beyond the rod's number still
    // appears locked, and its button is off.
    Player::of(this)->run(isLocked ? "lock" : accessory ? "equip" : "empty");
}

void TsuriRodSlot::onAcc()
{
    const TsuriSlot slot{m_popup->rodInstanceId(), m_number};
    if (m_clientActionId != 0)
        openOver(m_popup, TsuriToolBoxAccPopup::createFromUIFile(m_clientActionId, slot));
    else
        openOver(m_popup, TsuriRodSlotAcc::createFromUIFile(slot));
}

// --- Opening and closing -----------------------------------------------------------------------------------

Ref<TsuriToolBoxPopup> TsuriToolBoxPopup::createFromUIFile(int rodInstanceId, Aim aim)
{
    if (!TsuriInventoryMgr::instance()->getRodByInstanceId(rodInstanceId))
        return nullptr;
    // The UI file names its slots TsuriToolBoxAccSlot; the table makes the reader create a
    // TsuriRodSlot for each.
    auto popup = readUI<TsuriToolBoxPopup>("tsuri_tool_box_popup",
                                           ClassTable().add<TsuriRodSlot>("TsuriToolBoxAccSlot"));
    // Rod and aim are set only after the UI has been read, so whatever depends on them belongs in
    // refresh or look.
    if (popup) {
        popup->m_rodInstanceId = rodInstanceId;
        popup->m_aim = aim;
    }
    return popup;
}

void TsuriToolBoxPopup::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onEquip", [this] { onEquip(); });
    on("onRepair", [this] { onRepair(); });
    on("onCompose", [this] { onCompose(); });
    on("onExchange", [this] { onExchange(); });
    // Slots are numbered from 1 and the array from 0. The number must match slot_no, by which
    // showSlots finds the accessory.
    for (int i = 0; i < kMostSlots; ++i)
        m_slots[i]->attach(this, i + 1);
}

bool TsuriToolBoxPopup::open()
{
    // Lessons start only for a popup that has really opened.
    if (!TsuriGearPopup::open())
        return false;
    TsuriTutorialMgr::instance()->startLessons(kLessons, "spot_tool_popup", false);
    return true;
}

const char* TsuriToolBoxPopup::look() const
{
    switch (m_aim) {
    case Aim::OtherRod:
        return "open_exchange";
    case Aim::Slot:
        return "open_guest";
    default:
        return "open";
    }
}

void TsuriToolBoxPopup::onExit()
{
    TsuriTutorialMgr::instance()->saveTutorial(kLessons);
    TsuriTutorialMgr::instance()->resetTutorial(kLessons);
    TsuriGearPopup::onExit();
}

// --- What it shows -----------------------------------------------------------------------------------------

void TsuriToolBoxPopup::refresh()
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(m_rodInstanceId);
    const RodInfo* kind = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    // Without the rod or its kind, the popup keeps what it showed last.
    if (!kind)
        return;
    RodLook::of(*kind, rod->level)
        .show({.image = m_image,
               .backdrop = m_rarityBg,
               .grade = m_grade,
               .color = m_color,
               .name = m_name,
               .water = m_type,
               .attack = m_attack,
               .critical = m_critical});
    m_description->setString(STR::getTsuriDescription(rod->rod_id));
    m_equipButton->setEnabled(!rod->is_equipped);
    showLevel(*rod);
    showWear(*rod, *kind);
    showSlots(*rod, *kind);
}

void TsuriToolBoxPopup::showLevel(const TsuriRod& rod)
{
    const int need = TsuriInventoryMgr::instance()->getRodNeedExp(rod.instance_id);
    const bool isAtMax = RodLook::isAtMaxLevel(rod);
    m_level->setString("Lv." + std::to_string(rod.level));
    m_maxLevel->setString(
        fillText(STR::get("TSURI_ROD_MOST_LEVEL"), {TsuriMgr::instance()->getRodMaxLevelWithId(rod.rod_id)}));
    m_expGauge->setWidth(kGaugeWidth * RodLook::expShare(rod));
    // With 30 of 100 points this reads "30/100". At the highest level there is nothing to count
    // towards, so it reads "MAX", and composing is switched off below.
    m_exp->setString(isAtMax ? "MAX" : std::to_string(rod.exp) + "/" + std::to_string(need));
    m_composeButton->setEnabled(!isAtMax);
}

void TsuriToolBoxPopup::showWear(const TsuriRod& rod, const RodInfo& kind)
{
    const bool isWornOut = TsuriInventoryMgr::isWornOut(rod);
    const bool suits = RodLook::suits(kind, EnvMgr::instance()->tsuriSpotId);
    // These three exclude each other, and a sound rod that suits the spot shows none of them. The
    // spot is the current one from EnvMgr, not an argument as on the cards.
    m_wornOutAndWrong->setVisible(isWornOut && !suits);
    m_wornOut->setVisible(isWornOut && suits);
    m_wrongArea->setVisible(!isWornOut && !suits);

    // Kept from going below zero: a durability of 50 with 60 spent reads "0/50". Basic rods show
    // the infinity sign instead.
    const int left = std::max(kind.durability - rod.spend_durability, 0);
    m_durability->setString(TsuriMgr::isBasicRod(rod.rod_id)
                                ? "∞"
                                : std::to_string(left) + "/" + std::to_string(kind.durability));
    m_repairButton->setEnabled(rod.spend_durability != 0);
}

void TsuriToolBoxPopup::showSlots(const TsuriRod& rod, const RodInfo& kind)
{
    if (static_cast<int>(rod.accessories.size()) > kind.slot_num)
        logAssert("ROD SLOT OVER");
    for (int i = 0; i < kMostSlots; ++i) {
        // Searches by slot_no and not by position, because slots may be filled with gaps. If the
        // only accessory is in slot 3, it is at index 0 of the rod's list but belongs to
        // m_slots[2]. With a slot_num of 2, the indices 2 and 3 are locked.
        const auto inSlot = std::ranges::find(rod.accessories, i + 1, &TsuriAccessory::slot_no);
        m_slots[i]->setSlot(inSlot == rod.accessories.end() ? nullptr : *inSlot, i >= kind.slot_num);
    }

    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(EnvMgr::instance()->tsuriSpotId);
    // The bonus is worked out from the rod's own attack at its present level and for the current
    // spot. The label goes by whether there are accessories, so one that adds nothing here still
    // shows "+0".
    const int bonus = AccessoryHelp::of(rod, spot, nullptr).attackOn(kind.attackAt(rod.level));
    m_accessoryAttack->setVisible(!rod.accessories.empty());
    m_accessoryAttack->setString("+" + std::to_string(bonus));
}

// --- Buttons -----------------------------------------------------------------------------------------------

void TsuriToolBoxPopup::onEquip()
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(m_rodInstanceId);
    if (!rod || rod->is_equipped)
        return;
    // The request goes out and the rod is selected locally at once, without waiting for the reply.
    Comm::instance()->tsuriRodEquip(m_rodInstanceId);
    TsuriInventoryMgr::instance()->selectRod(m_rodInstanceId);
    TsuriTutorialMgr* lessons = TsuriTutorialMgr::instance();
    lessons->resetTutorial("TSURI_ROD_REPAIR"); // until another one is worn out
    // Happens only once, because the flag set inside keeps this branch shut from then on.
    if (lessons->isFlagSet("TSURI_TOOL") && !lessons->isFlagSet("TSURI_ROD_CHANGED")) {
        lessons->setFlag("TSURI_ROD_CHANGED");
        lessons->readyTutorial("TSURI_SPOT_TOOL");
        lessons->readyTutorial(kLessons);
    }
    SoundMgr::instance()->playEff("ui_pen_touch.mp3");
    close();
}

void TsuriToolBoxPopup::onRepair()
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(m_rodInstanceId);
    // The same condition by which showWear enables the button, tested again because the rod may
    // have changed since the last refresh.
    if (rod && rod->spend_durability != 0)
        openOver(this, TsuriRodRepairPopup::createFromUIFile(m_rodInstanceId));
    else
        MsgBox::show("No need to repair");
}

void TsuriToolBoxPopup::onCompose()
{
    const auto screen = TsuriRodComposeUI::createFromUIFile(m_rodInstanceId);
    // If the screen cannot be made, this popup stays open.
    if (!screen)
        return;
    StageTsuri::g_stageTsuri->presentOnTop(screen, tsuriZ::kScreen);
    close();
    // The lessons come up each time until that file exists; it is not written here. After close,
    // only singletons are used and no members of the popup.
    if (!FileMgr::instance()->isExist("", "tutorial_rod_compose_done"))
        TsuriTutorialMgr::instance()->startLessons("TSURI_ROD_COMPOSE", "rod_compose", true);
}

void TsuriToolBoxPopup::onExchange()
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    // A tool box that is already open is switched to its rods. Otherwise a new one is opened for
    // the current spot, and it is put on the stage before it is told to go to the equipped rod.
    if (TsuriToolBox* box = stage->getToolbox()) {
        box->onRod();
    } else if (const auto opened = TsuriToolBox::createFromUIFile(EnvMgr::instance()->tsuriSpotId)) {
        stage->present(opened, tsuriZ::kScreen);
        opened->setEquipedRodPosition();
    }
    close();
}

/*
 * Shows the doors of the house as a scrolling row and lets the player fill, inspect or add to
 * them. The screen reloads the table, the table gives each door its place, and the door picks one
 * of four looks from its Household: empty, occupied, locked or upgrade. A purchase runs from the
 * popup through payment to enlarge, after which the table is reloaded. Whatever belongs to the
 * farm goes through virtual methods, so the same flow serves other households. Doors share
 * g_residentMarkSlot, which a reload must reset first.
 */
#include "Residents/ResidentEditUI.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Buildings/SlotExpandPopupUI.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/BuyObjectUI.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "MapObjects/ObjectBalloon.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/Level.h"
#include "Ranking/rankPoints.h"
#include "Residents/Resident.h"
#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentBookUI.h"
#include "Residents/ResidentEditPopupUI.h"
#include "Residents/ResidentMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr const char* kTutorial = "RESIDENT_EDIT";
constexpr float kDoorWidth = 92 + 5;
constexpr float kEndGap = 10;
constexpr Point kFeet{0, -30};
// Ordered from the highest bound down, since the first match wins: 1,500,000 gets 0.8, 250,000
// gets 0.9, and anything below 100,000 keeps full size.
constexpr std::pair<int, float> kPriceScales[] = {{10'000'000, 0.7f}, {1'000'000, 0.8f}, {100'000, 0.9f}};

bool isPayable(const Price& price)
{
    return price.kind == Price::Currency || price.kind == Price::Item;
}

float scaleOfPrice(int value)
{
    for (const auto& [from, scale] : kPriceScales)
        if (value >= from)
            return scale;
    return 1;
}

} // namespace

// --- A door: what it shows ---------------------------------------------------------------------------------

void ResidentEditTableItem::onUILoaded()
{
    on("onEmpty", [this] { onEmpty(); });
    on("onOccupied", [this] { onOccupied(); });
    // Called only for its side effect of pointing at the right door again; the answer is not
    // needed, as a locked door does nothing.
    on("onLocked", [this] { takesTouch(); });
    on("onUpgrade", [this] { onUpgrade(); });
}

void ResidentEditTableItem::show(ResidentEditTable* table, int slot)
{
    m_table = table;
    m_slot = slot;
    setName("door_" + std::to_string(slot));
    refresh();
}

void ResidentEditTableItem::refresh()
{
    // A door can be shown again for another place or state, so what only some of the looks use is
    // cleared before one is chosen.
    m_bonus->setVisible(false);
    m_balloonParent->removeAllChildren();
    // home(0) is the present grade and home(1) the next. With a slotCount of 5, doors 1 to 5 are
    // in use and door 6 is locked or offers the upgrade. Without a present grade no door counts as
    // beyond the house.
    if (const HouseGradeInfo* own = household().home(0); own && m_slot > own->slotCount) {
        m_figure->removeAllChildren();
        household().isSlotExpandable() ? setUpgradeMode() : setLockedMode();
    } else if (const auto resident = occupant()) {
        setOccupiedMode(*resident);
    } else {
        setEmptyMode();
    }
}

void ResidentEditTableItem::setEmptyMode()
{
    m_doorNumber->setString(make_string::format("%02d", m_slot));
    Player::of(this)->run("empty");
    m_figure->removeAllChildren();
    refreshResidentMark();
}

void ResidentEditTableItem::setOccupiedMode(const ResidentFacts& resident)
{
    Player::of(this)->run("occupied");
    // Has to be read before showFigure fills the node. The other looks empty it, so no children
    // means that nobody was shown here until now.
    const bool wasEmpty = m_figure->children().empty();
    resident.showFigure(m_figure, kFeet);
    m_rank->showPicture(rankStarsFile(resident.rank));
    m_grade->setString("Lv." + std::to_string(resident.level));
    showBonus(*m_bonus, resident);
    // Only the door that was the target and has just been filled draws attention. Clearing the
    // target keeps a later refresh from highlighting it again.
    if (wasEmpty && household().m_targetSlot == m_slot) {
        household().m_targetSlot = Resident::kNoSlot;
        m_occupiedButton->highlight();
    }
}

void ResidentEditTableItem::setLockedMode()
{
    Player::of(this)->run("locked");
    const HouseGradeInfo* next = household().home(1);
    // At the highest grade there is no next one, and the level label is hidden.
    m_lockedLevel->setVisible(next != nullptr);
    if (next)
        m_lockedLevel->setString("Lv." + std::to_string(next->unlockLevel));
}

void ResidentEditTableItem::setUpgradeMode()
{
    const HouseGradeInfo* next = household().home(1);
    if (next && !isPayable(next->price))
        logAssert("Unknown icon for ResidentEditTableItem::setUpgradeMode.");
    // Without a next grade, or with a price of a kind that has no icon here, the door falls back
    // to the locked look and cannot be bought from.
    if (!next || !isPayable(next->price))
        return setLockedMode();
    Player::of(this)->run("upgrade");
    IconUtil::showPrice(m_priceIcon, next->price, true);
    m_priceValue->setString(std::to_string(next->price.value));
    m_priceNode->setScale(scaleOfPrice(next->price.value));

    // Measured after the text is set, because the layout below depends on its width. Icon and
    // number are centred as a pair around x = 0 with a gap of 1. For a number 60 wide and an icon
    // 30 wide, the icon goes to -30.5 and the number to -30.5 + 15 + 1 + 30 = 15.5, so the pair
    // reaches from -45.5 to 45.5.
    const float numberWidth = m_priceValue->size().width;
    const float iconX = -(numberWidth + 1) / 2;
    m_priceIcon->setPosition(iconX, m_priceIcon->position().y);
    m_priceValue->setPosition(iconX + m_priceIcon->boundingBox().size.width / 2 + 1 + numberWidth / 2,
                              m_priceValue->position().y);
    refreshResidentMark();
}

void ResidentEditTableItem::refreshResidentMark()
{
    // The first empty or upgrade door to get here after a reload claims the mark. Later doors find
    // another place's number and return, while the claiming door gets its balloon again whenever
    // it is refreshed.
    if (g_residentMarkSlot == 0 && household().hasNew())
        g_residentMarkSlot = m_slot;
    if (g_residentMarkSlot != m_slot)
        return;
    if (ObjectBalloon* balloon = balloonOver(m_balloonParent))
        balloon->playByImageName("new_mark.png");
}

// --- A door: its buttons -----------------------------------------------------------------------------------

bool ResidentEditTableItem::takesTouch() const
{
    // The home is checked first, so on someone else's farm the list is not asked and no guidance
    // starts.
    return EnvMgr::instance()->isOwnHome() && ItemListBase::admits(this);
}

void ResidentEditTableItem::onEmpty()
{
    if (!takesTouch())
        return;
    // The target has to be set before the collection opens, because placing a resident relies on
    // it, and so does the highlight in setOccupiedMode.
    household().m_targetSlot = m_slot;
    openCollection();
}

void ResidentEditTableItem::onOccupied()
{
    // The occupant is looked up at the press, not remembered from the last refresh, so a resident
    // who has left since opens no popup.
    const auto resident = occupant();
    if (!resident || !takesTouch())
        return;
    household().m_targetSlot = m_slot;
    openPopup(resident->id);
}

void ResidentEditTableItem::onUpgrade()
{
    const HouseGradeInfo* next = household().home(1);
    const auto popup = takesTouch() && next ? SlotExpandPopupUI::createFromUIFile() : nullptr;
    if (!popup)
        return;
    // Kept in a member because the confirmation, the shortfall dialog and the payment all come
    // later and must agree on one price.
    m_price = {next->price};
    // The Ref keeps the door alive for as long as the popup holds this callback, even if the table
    // drops it. The grade is copied: if 3 was offered and has been bought meanwhile, home(1) is 4
    // and the confirmation does nothing.
    const auto upgrade = [door = Ref(this), grade = next->grade] {
        const HouseGradeInfo* offered = door->household().home(1);
        if (offered && offered->grade == grade) // a second popup must not buy the grade after it
            door->houseUpgradeConfirmed();
    };
    // The popup is told how many places are gained: from 5 to 6 that is 1. Without a present grade
    // it counts from 0.
    popup->setInfo(m_price, upgrade,
                   next->slotCount - (household().home(0) ? household().home(0)->slotCount : 0));
    StageInterface* stage = StageInterface::m_instance;
    stage->presentOnTop(popup, stage->dialogZ());
}

void ResidentEditTableItem::houseUpgradeConfirmed()
{
    const bool isInGems = payment::hasGem({m_price});
    StageInterface* stage = StageInterface::m_instance;
    // Three ways on: an affordable price is paid at once, missing gems lead to the gem screen, and
    // any other shortfall opens a dialog that offers to buy the rest.
    if (payment::isAffordable({m_price})) {
        houseUpgrade(isInGems);
        SoundMgr::instance()->playEff("ui_house_slot_add.mp3");
    } else if (isInGems) {
        stage->openInsufficientDiaUI();
    } else if (const auto dialog = makeShortfallUI()) {
        // The door serves the dialog in both roles: it names what is missing through
        // getInsufficientPrices and hears of the outcome in objectPurchased.
        dialog->setBuyingInfo(this, this);
        dialog->m_closeCurUI = false;
        stage->presentOnTop(dialog, stage->dialogZ());
    }
}

PriceList ResidentEditTableItem::getInsufficientPrices(bool) const
{
    return payment::missing({m_price});
}

void ResidentEditTableItem::objectPurchased(bool paid)
{
    if (paid)
        houseUpgrade(true);
}

void ResidentEditTableItem::houseUpgrade(bool cost)
{
    // Only gems and coins are reported; items used as payment pass without a report.
    payment::payWhatIsHeld({m_price}, [this](CURRENCY_TYPE currency, int amount) {
        if (currency == CURRENCY_GEM || currency == CURRENCY_COIN)
            reportPayment(currency, amount);
    });
    // The order matters: enlarge raises the grade, and only then can the reload show the new place
    // and the next offer.
    enlarge(cost);
    StageInterface::m_instance->refreshHUD(false);
    // The table is held weakly and may be gone by the time a dialog answers. The purchase stands
    // even then; only the redraw is left out. The local Ref keeps the table alive through the
    // three calls.
    if (const Ref<ResidentEditTable> table = m_table.get()) {
        table->reload();
        table->offsetToEnd();
        table->highlightLastSlot();
    }
}

// --- A door of the farm's house ----------------------------------------------------------------------------

Household& ResidentEditTableItem::household() const
{
    return *ResidentMgr::instance();
}

std::optional<ResidentFacts> ResidentEditTableItem::occupant() const
{
    const Resident* resident = ResidentMgr::instance()->getResidentFromSlot(m_slot);
    return resident ? ResidentFacts::ofFarm(resident->residentId()) : std::nullopt;
}

void ResidentEditTableItem::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const
{
    badge.showRankingBonus(resident.id, resident.level);
}

ObjectBalloon* ResidentEditTableItem::balloonOver(Node* owner) const
{
    return ResidentReward::over(owner);
}

void ResidentEditTableItem::openCollection() const
{
    Stage::g_stage->openResidentCollectionUI(m_slot);
}

void ResidentEditTableItem::openPopup(int residentId) const
{
    if (const auto popup = ResidentEditPopupUI::createFromUIFile(false)) {
        popup->m_residentId = residentId;
        Stage::g_stage->presentOnTop(popup);
    }
}

Ref<BuyObjectUI> ResidentEditTableItem::makeShortfallUI() const
{
    return BuyObjectUI::createFromUIFile();
}

void ResidentEditTableItem::reportPayment(CURRENCY_TYPE currency, int amount) const
{
    StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_TOBBIN_HOUSE_SLOT_EXPAND_TobbinHouseSlotExpand, currency,
                             amount);
}

void ResidentEditTableItem::enlarge(bool cost) const
{
    // The request goes out and the local grade rises at once, without waiting for the reply, so
    // that the caller can redraw immediately.
    cost ? Comm::instance()->houseUpgradeCost() : Comm::instance()->houseUpgrade();
    ++EnvMgr::instance()->myHouseGrade;
}

// --- The row of doors --------------------------------------------------------------------------------------

void ResidentEditTable::onUILoaded()
{
    // Counts doors from 0, unlike the places. Each door takes 92 + 5 = 97, and the last one 97 +
    // 10 = 107, which leaves a margin at the end of the row.
    const auto lengthOf = [this](int door) {
        return kDoorWidth + (door == household().getSlotCount() - 1 ? kEndGap : 0);
    };
    // doorClass and badgeClass are asked here, so a derived table brings its own doors without
    // building the list anew.
    m_doors = make<ItemList<ResidentEditTableItem>>(this,
                                                    ListLayout{.item = "resident_edit_slot",
                                                               .classes = badgeClass(),
                                                               .rowLength = lengthOf,
                                                               .direction = ScrollView::Direction::Horizontal,
                                                               .centred = true},
                                                    doorClass());
}

Household& ResidentEditTable::household() const
{
    return *ResidentMgr::instance();
}

void ResidentEditTable::reload()
{
    // Must come before the doors are shown, or the mark would stay with the place that had it
    // last, even if that one is now occupied.
    ResidentEditTableItem::g_residentMarkSlot = 0;
    m_doors->show(static_cast<std::size_t>(household().getSlotCount()),
                  [this](ResidentEditTableItem& door, int index) { door.show(this, index + 1); });
}

void ResidentEditTable::offsetToEnd()
{
    m_doors->scrollTo(m_doors->count());
}

void ResidentEditTable::highlightLastSlot()
{
    // The door before the last one, which after an upgrade is meant to be the place just gained,
    // with the next offer behind it. With 7 doors this is index 5, place 6. A null item is passed
    // over.
    if (ResidentEditTableItem* door = m_doors->item(m_doors->count() - 2))
        door->highlight();
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<ResidentEditUI> ResidentEditUI::createFromUIFile()
{
    auto screen =
        readUI<ResidentEditUI>("resident_edit", ClassTable().add<ResidentEditTable>("ResidentEditTable"));
    // Only reports the failure; the caller still receives null and has to check for it.
    if (!screen)
        logAssert("ResidentEditUI loading failed.");
    return screen;
}

void ResidentEditUI::onUILoaded()
{
    // Wraps a button so that the lesson is checked at each press, not once at loading. Calling
    // through the member pointer still reaches the override of a derived screen.
    const auto onceIntroduced = [this](void (ResidentEditUI::*open)()) {
        return [this, open] { isIntroduced() ? (this->*open)() : showIndicatorGuide(); };
    };
    on("onClose", [this] { close(); });
    on("on_collection_btn", onceIntroduced(&ResidentEditUI::openBook));
    on("on_gacha_btn", onceIntroduced(&ResidentEditUI::openGacha));
}

bool ResidentEditUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("window_open");
    beginLesson();
    return true;
}

bool ResidentEditUI::close()
{
    if (!UILayerModal::close())
        return false;
    // Reached only once the base has agreed to close, so a refused attempt neither saves the
    // lesson nor brings residents onto the farm.
    onClosed();
    return true;
}

void ResidentEditUI::refresh()
{
    m_table->reload();
    const auto bonus = totalBonus();
    m_rankBonus->setVisible(bonus.has_value());
    m_description->setVisible(!bonus); // they share a place
    if (bonus)
        m_totalBonus->setString(*bonus);
}

// --- On the farm -------------------------------------------------------------------------------------------

void ResidentEditUI::beginLesson()
{
    TutorialMgr::loadTutorial(kTutorial, true);
    TutorialMgr::readyTutorial(kTutorial);
}

void ResidentEditUI::onClosed()
{
    TutorialMgr::saveTutorial(kTutorial);
    ResidentMgr::instance()->introduceResidents(true);
}

void ResidentEditUI::onLeaving()
{
    // The flags are cleared first, so that the mark on the house is refreshed from the new state.
    ResidentMgr::instance()->cleanNewFlag();
    Stage::g_stage->refreshHouseResidentMark();
    if (EnvMgr::instance()->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
}

std::optional<std::string> ResidentEditUI::totalBonus() const
{
    // No event gives no text, and refresh shows the description instead. A running event gives one
    // even for a bonus of nothing.
    const RankingEvent* ranking = EventMgr::instance()->getValidRankingEvent();
    if (!ranking)
        return std::nullopt;
    return "+" + std::to_string(rankPoints::bonusOfPlacedResidents(*ranking)) + "%";
}

bool ResidentEditUI::isIntroduced() const
{
    return TutorialMgr::isFlagSet("HERO_SHOWN");
}

void ResidentEditUI::openBook()
{
    Stage::g_stage->presentOnTop(ResidentBookUI::createFromUIFile(), stageZ::kDialog);
}

void ResidentEditUI::openGacha()
{
    // Without a level panel the button does nothing.
    if (Level* panel = Stage::g_stage->levelPanel())
        panel->openGachaShop();
}

void ResidentEditUI::showIndicatorGuide()
{
    TutorialMgr::runIndicatorGuide(kTutorial);
}

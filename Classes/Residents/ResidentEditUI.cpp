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
#include "Residents/ResidentFacts.h"
#include "Residents/ResidentMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr const char* kTutorial = "RESIDENT_EDIT";
constexpr float kDoorWidth = 92 + 5;
constexpr float kEndGap = 10;
constexpr Point kFeet{0, -30};
constexpr std::pair<int, float> kPriceScales[] = {{10'000'000, 0.7f}, {1'000'000, 0.8f}, {100'000, 0.9f}};

const HouseGradeInfo* nextHouse()
{
    return DataMgr::instance()->getHouseInfo(EnvMgr::instance()->myHouseGrade + 1);
}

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
    m_bonus->setVisible(false);
    m_balloonParent->removeAllChildren();
    const ResidentMgr* residents = ResidentMgr::instance();
    if (m_slot == residents->getSlotCount() &&
        !DataMgr::instance()->isMaxHouseGrade(EnvMgr::instance()->myHouseGrade)) {
        m_figure->removeAllChildren();
        residents->isSlotExpandable() ? setUpgradeMode() : setLockedMode();
    } else if (const Resident* resident = residents->getResidentFromSlot(m_slot)) {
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

void ResidentEditTableItem::setOccupiedMode(const Resident& resident)
{
    const ResidentInfo* kind = resident.info();
    if (!kind)
        return setEmptyMode();
    Player::of(this)->run("occupied");
    const bool wasEmpty = m_figure->children().empty();
    Resident::showIn(m_figure, *kind, kFeet);
    m_rank->showPicture(rankStarsFile(kind->getRankToInt()));
    m_grade->setString("Lv." + std::to_string(resident.grade));
    m_bonus->showRankingBonus(resident.residentId(), resident.grade);
    if (int& target = ResidentMgr::instance()->targetSlot; wasEmpty && target == m_slot) {
        target = Resident::kNoSlot;
        m_occupiedButton->highlight();
    }
}

void ResidentEditTableItem::setLockedMode()
{
    Player::of(this)->run("locked");
    const HouseGradeInfo* house = nextHouse();
    m_lockedLevel->setVisible(house != nullptr);
    if (house)
        m_lockedLevel->setString("Lv." + std::to_string(house->unlockLevel));
}

void ResidentEditTableItem::setUpgradeMode()
{
    const HouseGradeInfo* house = nextHouse();
    if (house && !isPayable(house->price))
        logAssert("Unknown icon for ResidentEditTableItem::setUpgradeMode.");
    if (!house || !isPayable(house->price))
        return setLockedMode();
    Player::of(this)->run("upgrade");
    IconUtil::showPrice(m_priceIcon, house->price, true);
    m_priceValue->setString(std::to_string(house->price.value));
    m_priceNode->setScale(scaleOfPrice(house->price.value));

    const float numberWidth = m_priceValue->size().width;
    const float iconX = -(numberWidth + 1) / 2;
    m_priceIcon->setPosition(iconX, m_priceIcon->position().y);
    m_priceValue->setPosition(iconX + m_priceIcon->boundingBox().size.width / 2 + 1 + numberWidth / 2,
                              m_priceValue->position().y);
    refreshResidentMark();
}

void ResidentEditTableItem::refreshResidentMark()
{
    if (g_residentMarkSlot == 0 && ResidentMgr::instance()->existNewResident())
        g_residentMarkSlot = m_slot;
    if (g_residentMarkSlot != m_slot)
        return;
    if (ResidentReward* balloon = ResidentReward::over(m_balloonParent))
        balloon->playByImageName("new_mark.png");
}

// --- A door: its buttons -----------------------------------------------------------------------------------

bool ResidentEditTableItem::takesTouch() const
{
    return EnvMgr::instance()->isOwnHome() && ItemListBase::admits(this);
}

void ResidentEditTableItem::onEmpty()
{
    if (!takesTouch())
        return;
    ResidentMgr::instance()->targetSlot = m_slot;
    Stage::g_stage->openResidentCollectionUI(m_slot);
}

void ResidentEditTableItem::onOccupied()
{
    const Resident* resident = ResidentMgr::instance()->getResidentFromSlot(m_slot);
    const auto popup = takesTouch() && resident ? ResidentEditPopupUI::createFromUIFile(false) : nullptr;
    if (!popup)
        return;
    ResidentMgr::instance()->targetSlot = m_slot;
    popup->m_residentId = resident->residentId();
    Stage::g_stage->presentOnTop(popup);
}

void ResidentEditTableItem::onUpgrade()
{
    const HouseGradeInfo* house = nextHouse();
    const auto popup = takesTouch() && house ? SlotExpandPopupUI::createFromUIFile() : nullptr;
    if (!popup)
        return;
    m_price = {house->price};
    const HouseGradeInfo* own = DataMgr::instance()->getHouseInfo(EnvMgr::instance()->myHouseGrade);
    const auto upgrade = [door = Ref(this), house = house->grade] {
        if (nextHouse() && nextHouse()->grade == house) // a second popup must not buy the grade after it
            door->houseUpgradeConfirmed();
    };
    popup->setInfo(m_price, upgrade, house->slotCount - (own ? own->slotCount : 0));
    Stage::g_stage->presentOnTop(popup);
}

void ResidentEditTableItem::houseUpgradeConfirmed()
{
    const bool isInGems = payment::hasGem({m_price});
    if (payment::isAffordable({m_price})) {
        houseUpgrade(isInGems);
        SoundMgr::instance()->playEff("ui_house_slot_add.mp3");
    } else if (isInGems) {
        Stage::g_stage->openInsufficientDiaUI();
    } else if (const auto dialog = BuyObjectUI::createFromUIFile()) {
        dialog->setBuyingInfo(this, this);
        dialog->m_closeCurUI = false;
        Stage::g_stage->presentOnTop(dialog);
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
    payment::payWhatIsHeld({m_price}, [](CURRENCY_TYPE currency, int amount) {
        if (currency == CURRENCY_GEM || currency == CURRENCY_COIN)
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_TOBBIN_HOUSE_SLOT_EXPAND_TobbinHouseSlotExpand,
                                     currency, amount);
    });
    cost ? Comm::instance()->houseUpgradeCost() : Comm::instance()->houseUpgrade();
    ++EnvMgr::instance()->myHouseGrade;
    Stage::g_stage->refreshHUD(false);
    if (const Ref<ResidentEditTable> table = m_table.get()) {
        table->reload();
        table->offsetToEnd();
        table->highlightLastSlot();
    }
}

// --- The row of doors --------------------------------------------------------------------------------------

void ResidentEditTable::onUILoaded()
{
    const auto lengthOf = [](int door) {
        return kDoorWidth + (door == ResidentMgr::instance()->getSlotCount() - 1 ? kEndGap : 0);
    };
    m_doors = make<ItemList<ResidentEditTableItem>>(
        this, ListLayout{.item = "resident_edit_slot",
                         .classes = ClassTable().add<ResidentBonusUI>("ResidentBonusUI"),
                         .rowLength = lengthOf,
                         .direction = ScrollView::Direction::Horizontal,
                         .centred = true});
}

void ResidentEditTable::reload()
{
    ResidentEditTableItem::g_residentMarkSlot = 0;
    m_doors->show(static_cast<std::size_t>(ResidentMgr::instance()->getSlotCount()),
                  [this](ResidentEditTableItem& door, int index) { door.show(this, index + 1); });
}

void ResidentEditTable::offsetToEnd()
{
    m_doors->scrollTo(m_doors->count());
}

void ResidentEditTable::highlightLastSlot()
{
    if (ResidentEditTableItem* door = m_doors->item(m_doors->count() - 2))
        door->highlight();
}

void ResidentEditTable::disabledItemTouched()
{
    ResidentEditUI::showIndicatorGuide();
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<ResidentEditUI> ResidentEditUI::createFromUIFile()
{
    auto screen =
        readUI<ResidentEditUI>("resident_edit", ClassTable().add<ResidentEditTable>("ResidentEditTable"));
    if (!screen)
        logAssert("ResidentEditUI loading failed.");
    return screen;
}

void ResidentEditUI::onUILoaded()
{
    const auto onceIntroduced = [](void (*open)(Stage&)) {
        return
            [open] { TutorialMgr::isFlagSet("HERO_SHOWN") ? open(*Stage::g_stage) : showIndicatorGuide(); };
    };
    on("onClose", [this] { close(); });
    on("on_collection_btn", onceIntroduced([](Stage& stage) {
           stage.presentOnTop(ResidentBookUI::createFromUIFile(), stageZ::kDialog);
       }));
    on("on_gacha_btn", onceIntroduced([](Stage& stage) {
           if (Level* panel = stage.levelPanel())
               panel->openGachaShop();
       }));
}

bool ResidentEditUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("window_open");
    TutorialMgr::loadTutorial(kTutorial, true);
    TutorialMgr::readyTutorial(kTutorial);
    return true;
}

bool ResidentEditUI::close()
{
    ResidentMgr::instance()->cleanNewFlag();
    if (!UILayerModal::close())
        return false;
    TutorialMgr::saveTutorial(kTutorial);
    ResidentMgr::instance()->introduceResidents(true);
    return true;
}

void ResidentEditUI::onLeaving()
{
    Stage::g_stage->refreshHouseResidentMark();
    if (EnvMgr::instance()->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
}

void ResidentEditUI::refresh()
{
    m_table->reload();
    const RankingEvent* ranking = EventMgr::instance()->getValidRankingEvent();
    m_rankBonus->setVisible(ranking != nullptr);
    m_description->setVisible(!ranking); // they share a place
    if (ranking)
        m_totalBonus->setString("+" + std::to_string(rankPoints::bonusOfPlacedResidents(*ranking)) + "%");
}

void ResidentEditUI::showIndicatorGuide()
{
    TutorialMgr::runIndicatorGuide(kTutorial);
}

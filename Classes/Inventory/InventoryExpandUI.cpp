/*
 * Shows what the next grade of a store costs, and carries out the expansion for materials or for
 * gems. refresh builds the price list, and checkExpandOk works out from it what is missing, what
 * that costs in gems and which button works. Both buttons end in inventoryExpand, which takes the
 * materials, tells the server and raises the grade here; the gem button first buys what is missing
 * into the stock. From then on m_isDone keeps the dialog from doing it twice.
 */
#include "Inventory/InventoryExpandUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Buildings/Storage.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Platform/StatisticsMgr.h"

namespace {

constexpr Color kTooFew{255, 100, 85, 255};

// The server, setInventory and the statistics get this upper-case name; setType has a lower-case
// code of its own for the animation and the building.
const char* nameOf(Item::INVENTORY_TYPE type)
{
    return type == Item::BARN ? "BARN" : "SILO";
}

} // namespace

Ref<InventoryExpandUI> InventoryExpandUI::createFromUIFile(Item::INVENTORY_TYPE type)
{
    auto dialog = readUI<InventoryExpandUI>("inventory_expand_ui");
    // The type has to be known before refresh, which reports any store but silo and barn.
    if (dialog)
        dialog->setType(type);
    return dialog;
}

void InventoryExpandUI::onUILoaded()
{
    on("onBg", [this] { close(); });
    on("onClose", [this] { close(); });
    on("onExpandOk", [this] { onExpandOkBtn(); });
    on("onExpandOkCost", [this] { onExpandOkCostBtn(); });
}

// --- What it shows -----------------------------------------------------------------------------------------

void InventoryExpandUI::setType(Item::INVENTORY_TYPE type)
{
    m_type = type;
    const char* code = type == Item::BARN ? "barn" : "silo";
    player()->run(code);
    if (const Object* building = DataMgr::instance()->getObject(code))
        m_description->setString(fillText(STR::get("INVENTORY_EXPAND_DESC"), {building->getName()}));
}

void InventoryExpandUI::refresh()
{
    // Once expanded, the store has its new grade, so a refresh would offer the following one while
    // the dialog is closing.
    if (m_isDone)
        return;
    if (m_type != Item::SILO && m_type != Item::BARN)
        logAssert("Unknown inventory type in InventoryUI's setType.");
    const InventoryExpand* next = DataMgr::instance()->getInventoryUnlockItems(m_type);
    if (!next) {
        close();
        return;
    }

    // Built anew each time, so that an index in the list is also the slot on the screen;
    // showMaterial and pbTouchBegan rely on that.
    m_materials.clear();
    for (int slot = 0; slot < kSlots && slot < std::ssize(next->unlockItems); ++slot) {
        const ItemCount& needed = next->unlockItems[static_cast<std::size_t>(slot)];
        showMaterial(slot, m_materials.emplace_back(payment::items(needed.itemId, needed.count)));
    }
    checkExpandOk();
    m_fromCount->setString(std::to_string(InventoryMgr::instance()->getStoreMaxCount(m_type)));
    m_toCount->setString(std::to_string(next->count));
}

void InventoryExpandUI::showMaterial(int slot, const Price& material)
{
    const Item* item = DataMgr::instance()->getItem(material.id);
    if (!item)
        return logAssert("Item not found in InventoryExpandUI.");
    const int held = payment::held(material);
    const bool isEnough = held >= material.value;
    Label* count = m_counts[slot];
    m_icons[slot]->swapPicture(item->iconFile());
    m_checks[slot]->setVisible(isEnough);
    count->setString(make_string::format("%d / %d", held, material.value));
    // Colours what stands before the slash: in "3 / 10" the 3 and the blank behind it. The format
    // above puts a slash in the text, which ends the loop.
    for (std::size_t i = 0; !isEnough && count->text()[i] != '/'; ++i)
        count->setCharacterColor(static_cast<int>(i), kTooFew);
}

bool InventoryExpandUI::checkExpandOk()
{
    // The gems are worked out from m_missing, so it is filled first. Of the two buttons exactly
    // one is enabled.
    m_missing = payment::missing(m_materials);
    setNecessaryGem();
    m_okButton->setEnabled(m_missing.empty());
    m_gemButton->setEnabled(!m_missing.empty());
    return m_missing.empty();
}

void InventoryExpandUI::setNecessaryGem()
{
    m_gems = payment::gemsFor(m_missing);
    m_gemCount->setString(std::to_string(m_gems));
}

bool InventoryExpandUI::pbTouchBegan(Touch* touch)
{
    for (int slot = 0; slot < std::ssize(m_materials); ++slot) {
        const int id = m_materials[static_cast<std::size_t>(slot)].id;
        if (DataMgr::instance()->getItem(id) &&
            ItemInfo::showIfTouched(this, m_icons[slot], id, touch->location()))
            break;
    }
    // The touch is taken even when it hits no icon; pbTouchEnded hides the info again.
    return true;
}

bool InventoryExpandUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(this);
    return false;
}

// --- Expanding ---------------------------------------------------------------------------------------------

void InventoryExpandUI::onExpandOkBtn()
{
    // Counts the stock again at the press, since it may have shrunk after the button was enabled.
    if (!m_isDone && checkExpandOk())
        inventoryExpand(false);
}

void InventoryExpandUI::onExpandOkCostBtn()
{
    StageInterface* stage = StageInterface::m_instance;
    if (m_isDone || !stage)
        return;
    // The stock may have changed behind the dialog: he pays no price that he has not seen.
    const std::int64_t shown = m_gems;
    // This also closes the dialog when no further grade is left, hence the test of isOpen. If 5
    // gems were shown and 8 are needed now, this press just shows the 8, and the next one can pay.
    refresh();
    if (m_gems != shown || !isOpen())
        return;

    InventoryMgr* wallet = InventoryMgr::instance();
    if (m_gems < 1) {
        close();
        return stage->showMessage("necessary dia calculation error.", 0, 0);
    }
    if (wallet->getCurrency(CURRENCY_GEM) < m_gems) {
        close();
        return stage->openInsufficientDiaUI();
    }

    // The missing items go into the stock first, so that inventoryExpand can take the whole price
    // as it does for the other button: with 3 of 10 held, 7 are added here and 10 taken there.
    for (const Price& lack : m_missing) {
        ScreenLog::instance()->log(kLogTrace, "InventoryExpandUI::onExpandOkCostBtn ITEM_ID : %d, COUNT : %d",
                                   lack.id, lack.value);
        wallet->increaseCount(lack.id, lack.value);
    }
    payment::pay({payment::currency(CURRENCY_GEM, static_cast<int>(m_gems))},
                 [this](CURRENCY_TYPE gem, int price) {
                     StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_INVENTORY_EXPAND_InventoryExpand, gem,
                                              price, nameOf(m_type));
                 });
    ScreenLog::instance()->log(kLogTrace, "Current Gem : %d", wallet->getCurrency(CURRENCY_GEM));
    stage->refreshHUD(false);
    inventoryExpand(true);
}

void InventoryExpandUI::inventoryExpand(bool paidWithGems)
{
    if (m_isDone || !isOpen())
        return;
    // Nothing is sent or raised before the materials are paid; if that fails, m_isDone stays false
    // and the dialog can be used again.
    if (!payment::pay(m_materials))
        return logAssert(paidWithGems ? "Insufficient item in InventoryExpandUI::inventoryExpand cost."
                                      : "Insufficient item in InventoryExpandUI::inventoryExpand.");
    m_isDone = true;
    SoundMgr::instance()->playEff("silo_upgrade_ok.mp3");

    InventoryMgr* wallet = InventoryMgr::instance();
    // Read before setInventory raises it: the server and the wallet get the same new grade.
    const int grade = wallet->getStoreGrade(m_type) + 1;
    if (paidWithGems)
        Comm::instance()->inventoryExpandCost(nameOf(m_type), grade);
    else
        Comm::instance()->inventoryExpand(nameOf(m_type), grade);
    // Handing in the wallet's own count satisfies the comparison in setInventory, so just the
    // grade changes.
    wallet->setInventory(nameOf(m_type), grade, wallet->getStoreCount(m_type));

    if (StageInterface* stage = StageInterface::m_instance) {
        stage->showInfoMessage(STR::getDescription("INVENTORY_EXPANDED"));
        if (auto* gauge = stage->firstChild<InventoryGauge>())
            gauge->onExpanded();
    }
    // On a visit the building on the map is not the player's, so it shows no effect.
    if (StorageBuilding* building = StorageBuilding::onMap(m_type);
        building && EnvMgr::instance()->isOwnHome()) {
        building->showExpandEffect();
        building->showCurrentStatus();
    }
    run(call([this] { close(); }));
}

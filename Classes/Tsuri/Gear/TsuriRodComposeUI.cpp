/*
 * The player picks rods to use up for the experience of another, sees the outcome beforehand and
 * pays for it. The state is m_resultRod and m_selected, both ids, and each change of the choice
 * goes through refreshSelectedMaterial, which redraws the places, the price and the preview.
 * onCompose keeps the price in m_asked and asks the player; compose checks that it still holds,
 * then pays in coins or offers a purchase that comes back through objectPurchased. Both ways end
 * in payAndCompose, which updates the inventory itself and presents the progress screen.
 */
#include "Tsuri/Gear/TsuriRodComposeUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "GemShop/BuyObjectUI.h"
#include "Inventory/Payment.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"
#include "Tsuri/Gear/TsuriRodComposeProgressUI.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"

#include <algorithm>

namespace {

constexpr float kGaugeWidth = 62;
constexpr Color kNoGain{202, 199, 198, 255};
constexpr Color kGain{255, 255, 0, 255};

std::string levelText(int level)
{
    return "Lv. " + std::to_string(level);
}

const TsuriRod* ownedRod(int instanceId)
{
    return TsuriInventoryMgr::instance()->getRodByInstanceId(instanceId);
}

// Neither the rod in use nor a basic one may be given away. The list and the check of the chosen
// rods both ask here, so they agree.
bool canBeUsedUp(const TsuriRod& rod)
{
    return !rod.is_equipped && !TsuriMgr::isBasicRod(rod.rod_id);
}

} // namespace

// --- A rod of the list -------------------------------------------------------------------------------------

void TsuriRodComposeSlot::setTsuriRod(const TsuriRod& rod, bool isSelected)
{
    const TsuriMgr* data = TsuriMgr::instance();
    const RodInfo* kind = data->getRodInfo(rod.rod_id);
    // A rod without master data has nothing to show, so its card is hidden; the next rod with data
    // makes it visible again.
    setVisible(kind);
    if (!kind)
        return;
    RodLook::of(*kind, rod.level)
        .show({.image = m_icon,
               .backdrop = m_rarityBg,
               .grade = m_rarity,
               .color = m_color,
               .water = m_type,
               .attack = m_attack,
               .critical = m_critical});
    m_level->setString(levelText(rod.level));
    m_maxLevel->setString("/" + std::to_string(data->getRodMaxLevelWithId(rod.rod_id)));
    m_selectedBg->setVisible(isSelected);
    m_selectedMark->setVisible(isSelected);
}

// --- Opening and closing -----------------------------------------------------------------------------------

Ref<TsuriRodComposeUI> TsuriRodComposeUI::createFromUIFile(int resultRodInstanceId)
{
    // This is checked before loading, because setResultRod refreshes the screen, and a refresh
    // without a result rod closes it.
    if (!ownedRod(resultRodInstanceId))
        return nullptr;
    auto screen = readUI<TsuriRodComposeUI>("tsuri_rod_compose_ui",
                                            ClassTable()
                                                .add<TsuriRodComposeTableLayer>("TsuriRodComposeTableLayer")
                                                .add<TsuriSortUI>("TsuriSortUI"));
    if (screen)
        screen->setResultRod(resultRodInstanceId, true);
    else
        logAssert("TsuriRodComposeUI loading failed.");
    return screen;
}

void TsuriRodComposeUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("on_compose", [this] { onCompose(); });
    on("on_clear", [this] { onClear(); });
    // The UI file counts the places from 1, m_selected from 0.
    on("on_select_rod{n}", [this](int place) { onSelect(place - 1); });
    on("onGemPlusBtn", [] { StageTsuri::g_stageTsuri->openGemShopUI(); });
    // The order belongs to the class, not to this screen, so the next screen starts with the same
    // filters.
    m_sortUI->attach(this, g_rodOrder);
    m_sortUI->setVisible(true);
    m_table->setCards({.item = "tsuri_rod_compose_ui_cell",
                       .perRow = 3,
                       .backdrop = "tsuri_tool_box_item_row",
                       .leastRows = 2},
                      "TSURI_ROD_COMPOSE", [this](TsuriRodComposeSlot& card, int id) {
                          // The list holds ids only, so the rod is looked up whenever a card is
                          // filled. If it is gone, the card is left as it is.
                          if (const TsuriRod* rod = ownedRod(id))
                              card.setTsuriRod(*rod, isSelectedRod(id));
                      });
    // A tap on a card switches the rod between chosen and not chosen.
    m_table->onChosen([this](int id) {
        m_sortUI->closePanel();
        if (isSelectedRod(id))
            removeFromSelectedMaterial(id);
        else
            addToSelectedMaterial(id);
    });
}

bool TsuriRodComposeUI::close()
{
    if (!UILayerModal::close())
        return false;
    // The tool box, if there is one, has its table reset, since rods may have been used up here.
    if (TsuriToolBox* box = StageTsuri::g_stageTsuri->getToolbox())
        box->resetTable();
    return true;
}

void TsuriRodComposeUI::onProgressClosed()
{
    // Only a rod at its last level brings up the notice, and answering it closes the screen, as
    // there is nothing more to gain.
    const TsuriRod* rod = result();
    if (!isOpen() || !rod || !RodLook::isAtMaxLevel(*rod))
        return;
    const auto notice = MsgBox::createWithFormat(STR::get("TSURI_ROD_LEVEL_MAX"));
    if (!notice)
        return;
    // The reference keeps the screen alive until the player has answered.
    notice->setSelector([held = Ref<TsuriRodComposeUI>(this)] { held->close(); });
    notice->showOnStage();
}

// --- What it shows -----------------------------------------------------------------------------------------

void TsuriRodComposeUI::refresh()
{
    // This has to come first: showResultRod and preview use the result rod without checking for
    // null.
    if (!result()) {
        close();
        return;
    }
    // The choice is cleaned before anything is drawn, because the cards, the price and the preview
    // all depend on it. Lost rods go, and so do those now equipped and the result rod itself.
    std::erase_if(m_selected, [this](int id) {
        const TsuriRod* rod = ownedRod(id);
        return !rod || id == m_resultRod || !canBeUsedUp(*rod);
    });
    showRods(TsuriRodComposeTableLayer::kWhereItWas);
    showResultRod();
    refreshSelectedMaterial();
    refreshHUD();
}

void TsuriRodComposeUI::refreshHUD()
{
    const auto shown = [](CURRENCY_TYPE currency) {
        return make_string::formatNumber(TsuriInventoryMgr::instance()->getCurrency(currency));
    };
    m_gem->setString(shown(CURRENCY_GEM));
    m_coin->setString(shown(CURRENCY_FISH_COIN));
}

void TsuriRodComposeUI::setResultRod(int instanceId, bool reload)
{
    m_resultRod = instanceId;
    // This also takes the new result rod out of the choice if it was there. The list stays where
    // it was, which is why reload shows it once more from the start.
    refresh();
    if (reload)
        showRods(TsuriRodComposeTableLayer::kFromStart);
}

const TsuriRod* TsuriRodComposeUI::result() const
{
    return ownedRod(m_resultRod);
}

TsuriRod TsuriRodComposeUI::preview() const
{
    // It teaches a copy, so the player's rod does not change. The result rod has to exist.
    TsuriRod rod = *result();
    TsuriInventoryMgr::teach(rod, getSelectedRodsExp());
    return rod;
}

void TsuriRodComposeUI::showRods(TsuriRodComposeTableLayer::Place place)
{
    // This is a copy of the player's rods, so taking some out does not touch the inventory.
    std::vector<TsuriRod> rods = TsuriInventoryMgr::instance()->getRodItems();
    std::erase_if(
        rods, [this](const TsuriRod& rod) { return rod.instance_id == m_resultRod || !canBeUsedUp(rod); });
    m_table->show(g_rodOrder.listed(rods), place);
    // The label follows what is left after the filters, so it also appears when the player has
    // rods but none that pass.
    m_noRods->setVisible(m_table->entries().empty());
}

void TsuriRodComposeUI::showResultRod()
{
    const TsuriRod& rod = *result();
    if (const RodInfo* kind = TsuriMgr::instance()->getRodInfo(rod.rod_id))
        RodLook::of(*kind, rod.level)
            .show({.image = m_icon,
                   .backdrop = m_rarityBg,
                   .grade = m_rarity,
                   .color = m_color,
                   .name = m_name});
    m_level->setString(levelText(rod.level));
    m_gauge->setWidth(kGaugeWidth * RodLook::expShare(rod));
}

void TsuriRodComposeUI::refreshSelectedMaterial()
{
    for (int i = 0; i < kMostMaterials; ++i) {
        // The frame of a place depends on the number chosen, its icon on whether the rod and its
        // kind are found. With two chosen, places 0 and 1 are full and the other four empty.
        const bool isFull = i < std::ssize(m_selected);
        const TsuriRod* rod = isFull ? ownedRod(m_selected[static_cast<std::size_t>(i)]) : nullptr;
        const RodInfo* kind = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
        m_slots[i]->swapPicture(isFull ? "tsuri_compose_ui_slot_full.png"
                                       : "tsuri_compose_ui_slot_empty.png");
        m_icons[i]->setVisible(kind);
        m_rarities[i]->setVisible(kind);
        if (kind)
            RodLook::of(*kind).show({.image = m_icons[i], .grade = m_rarities[i]});
    }
    // Nothing chosen means a price of 0, and the button is off.
    m_composeButton->setEnabled(!m_selected.empty());
    m_price->setString(std::to_string(getComposePriceValue()));
    refreshResultRodSim();
}

void TsuriRodComposeUI::refreshResultRodSim()
{
    // Without a gain, the preview is the rod as it is: its level is shown in grey, and the second
    // gauge is hidden.
    const bool gains = getSelectedRodsExp() > 0;
    const TsuriRod rod = preview();
    m_simLevel->setString(levelText(rod.level));
    m_simLevel->setTextColor(gains ? kGain : kNoGain);
    m_simGauge->setWidth(kGaugeWidth * RodLook::expShare(rod));
    m_simGauge->setVisible(gains);
    m_simGaugeBg->setVisible(gains);
}

// --- Sort bar ----------------------------------------------------------------------------------------------

void TsuriRodComposeUI::setSpotTypeFilter(int spotType)
{
    g_rodOrder.spotType = spotType;
    // A new filter makes a different list, so the old position in it means nothing.
    showRods(TsuriRodComposeTableLayer::kFromStart);
}

void TsuriRodComposeUI::setColorFilter(int colorId)
{
    g_rodOrder.colorId = colorId;
    showRods(TsuriRodComposeTableLayer::kFromStart);
}

void TsuriRodComposeUI::setSortType(int sortType, bool ascend)
{
    g_rodOrder.sortType = sortType;
    g_rodOrder.ascend = ascend;
    showRods(TsuriRodComposeTableLayer::kFromStart);
}

// --- The rods that he gives for it -------------------------------------------------------------------------

bool TsuriRodComposeUI::isSelectedRod(int instanceId) const
{
    return std::ranges::count(m_selected, instanceId) > 0;
}

bool TsuriRodComposeUI::addToSelectedMaterial(int instanceId)
{
    // The last condition looks at the rod as the choice so far would leave it. If it lacks 100 to
    // its last level and each rod gives 40, the third is still taken at 80, and the fourth is
    // refused. Part of the third is then wasted, but paid.
    if (isSelectedRod(instanceId) || std::ssize(m_selected) >= kMostMaterials ||
        RodLook::isAtMaxLevel(preview()))
        return false;
    m_selected.push_back(instanceId);
    refreshSelectedMaterial();
    // The cards have to be filled again to show the new mark.
    m_table->refresh();
    return true;
}

void TsuriRodComposeUI::removeFromSelectedMaterial(int instanceId)
{
    std::erase(m_selected, instanceId);
    refreshSelectedMaterial();
    m_table->refresh();
}

void TsuriRodComposeUI::onSelect(int place)
{
    // A tap on an empty place does nothing. When a rod is taken out, those after it move up by one
    // place.
    if (place < std::ssize(m_selected))
        removeFromSelectedMaterial(m_selected[static_cast<std::size_t>(place)]);
}

void TsuriRodComposeUI::onClear()
{
    m_selected.clear();
    refreshSelectedMaterial();
    m_table->refresh();
}

int TsuriRodComposeUI::getSelectedRodsExp() const
{
    const TsuriMgr* data = TsuriMgr::instance();
    int exp = 0;
    // What a rod gives depends on its rarity alone, not on its level or on the experience it has
    // gained. Rods that are gone count for nothing.
    for (const int id : m_selected)
        if (const TsuriRod* rod = ownedRod(id))
            exp += data->getRodComposeExp(data->getRodRarity(rod->rod_id));
    return exp;
}

/// In single precision and cut off, as the server works it out. What the rod can learn no more is paid, too.
int TsuriRodComposeUI::getComposePriceValue() const
{
    const int exp = getSelectedRodsExp();
    if (exp == 0)
        return 0;
    // A tenth of the factor is paid for each point. With a factor of 3, 25 points come to 7.5 and
    // cost 7, while 3 points come to 0.9, which is cut to 0 and raised to 1. Working in double
    // could give a different whole number than the server gets.
    const float perExp = static_cast<float>(TsuriMgr::factors().rodComposeDefaultPrice) * 0.1f;
    return std::max(static_cast<int>(perExp * static_cast<float>(exp)), 1);
}

// --- Composing ---------------------------------------------------------------------------------------------

void TsuriRodComposeUI::onCompose()
{
    // The price is kept because the answer comes later: the check, the payment and the purchase
    // all use what the player was told.
    m_asked = payment::currency(CURRENCY_FISH_COIN, getComposePriceValue());
    if (m_asked.value <= 0)
        return logAssert("Invalid Compose price");
    const auto question =
        MsgBox::createWithFormat(STR::get("TSURI_ENHANCE_POPUP_TEXT"), MsgBox::OK_CANCEL_CURRENCY);
    if (!question)
        return;
    question->setCurrency(CURRENCY_FISH_COIN, m_asked.value, payment::held(m_asked), false);
    // The box holds a reference, so the screen still exists when the answer arrives, even if it
    // has been closed; checkStillOnSale then stops the composition.
    question->setSelector([held = Ref<TsuriRodComposeUI>(this)] { held->compose(); });
    question->showOnStage();
}

/// An answer of the server may have changed the rods since the player was asked.
bool TsuriRodComposeUI::checkStillOnSale()
{
    return isOpen() && !m_selected.empty() && getComposePriceValue() == m_asked.value;
}

void TsuriRodComposeUI::compose()
{
    if (!checkStillOnSale())
        return;
    if (payment::isAffordable({m_asked}))
        return payAndCompose(false);
    // The coins do not suffice. Nothing is taken yet: the composition waits for objectPurchased,
    // and the choice stays as it is meanwhile.
    if (const auto dialog = BuyObjectUI::createFromUIFile()) {
        dialog->setBuyingInfo(this, this);
        dialog->m_closeCurUI = false;
        StageTsuri::g_stageTsuri->presentOnTop(dialog, tsuriZ::kScreen);
    }
}

PriceList TsuriRodComposeUI::getInsufficientPrices(bool) const
{
    // This is worked out from the price that the player was told, not from a new one.
    return payment::missing({m_asked});
}

void TsuriRodComposeUI::objectPurchased(bool paid)
{
    // If the purchase was not paid, nothing happens, and the rods remain chosen.
    if (paid)
        payAndCompose(true);
}

void TsuriRodComposeUI::payAndCompose(bool withGems)
{
    // The progress screen has to be filled before anything below changes the inventory. It copies
    // the rod as it was and looks up the icons of the rods that are about to go, and the preview
    // still needs the choice.
    const auto progress = TsuriRodComposeProgressUI::createFromUIFile();
    if (progress) {
        const TsuriRod after = preview();
        progress->setResultRod(m_resultRod);
        progress->setMaterialRod(m_selected);
        progress->setResultStatus(after.level, after.exp);
    }

    payment::payWhatIsHeld({m_asked});
    // The request needs the ids, so it goes out before the choice is emptied. The server has one
    // action for coins and another for gems.
    if (withGems)
        Comm::instance()->tsuriRodComposeCost(m_selected, m_resultRod);
    else
        Comm::instance()->tsuriRodCompose(m_selected, m_resultRod);
    TsuriInventoryMgr* gear = TsuriInventoryMgr::instance();
    // The experience is added before the rods are removed, since getSelectedRodsExp looks each of
    // them up and would count a removed one as nothing. A need of 0 afterwards means that the rod
    // has reached its last level, which counts as an achievement.
    if (gear->addRodExp(m_resultRod, getSelectedRodsExp()) && gear->getRodNeedExp(m_resultRod) == 0)
        TsuriAchieveMgr::instance()->onRodLevelMaxCount();
    // The exchange empties m_selected first, and the loop runs over the old list. No id of a
    // removed rod stays chosen.
    for (const int id : std::exchange(m_selected, {}))
        gear->removeRod(id);

    // The screen underneath is brought up to date before the progress screen covers it.
    refresh();
    StageTsuri::g_stageTsuri->refreshHUD(false);
    StageTsuri::g_stageTsuri->presentOnTop(progress, tsuriZ::kScreen);
}

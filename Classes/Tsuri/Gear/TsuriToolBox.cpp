/*
 * Runs the three tabs of the tool box and answers taps on their cards. setTableType() changes the
 * tab, fill() gives one list its ids from TsuriInventoryMgr, and the callbacks set in onUILoaded()
 * draw the cards for m_spotId. Filter and order calls from the sort bar change g_rodOrder and go
 * through showRods(), which also keeps a lesson's indicator on its rod. g_rodOrder and g_tableType
 * belong to the class and so outlast a single box. A hidden list can lag behind the inventory
 * until something fills it.
 */
#include "Tsuri/Gear/TsuriToolBox.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Toolkit/openOver.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Gear/TsuriToolBoxAccPopup.h"
#include "Tsuri/Gear/TsuriToolBoxPopup.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

namespace {

constexpr const char* kLessons = "TSURI_SPOT_TOOL";
/// Until it is known which baits they are for, big fish are no subject.
constexpr int kBigFishLevel = 3;

std::vector<int> listedBaits()
{
    // At level 2 the inventory is asked with BAIT_FISH_BIG, from level 3 on with -1. Baits without
    // a BaitInfo are left out. The result holds bait_ids, which is what equipBait() expects from a
    // tap.
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    std::vector<int> ids;
    for (const TsuriBait& bait :
         player->getBaitItems(player->getLevel() < kBigFishLevel ? BAIT_FISH_BIG : -1))
        if (TsuriMgr::instance()->getBaitInfo(bait.bait_id))
            ids.push_back(bait.bait_id);
    return ids;
}

/// For scrollToLast(): whether this flag of the player's rod or bait is set.
auto rodIs(bool TsuriRod::*flag)
{
    // The rod is looked up again for each id, so one that is no longer owned gives false and no
    // old pointer is kept.
    return [flag](int id) {
        const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(id);
        return rod && rod->*flag;
    };
}
auto baitIs(bool TsuriBait::*flag)
{
    return [flag](int id) {
        const TsuriBait* bait = TsuriInventoryMgr::instance()->getBaitByInstanceId(id);
        return bait && bait->*flag;
    };
}

} // namespace

Ref<TsuriToolBox> TsuriToolBox::createFromUIFile(int spotId)
{
    auto box = readUI<TsuriToolBox>("tsuri_tool_box",
                                    ClassTable()
                                        .add<TsuriToolBoxRodTableLayer>("TsuriToolBoxRodTableLayer")
                                        .add<TsuriToolBoxBaitTableLayer>("TsuriToolBoxBaitTableLayer")
                                        .add<TsuriToolBoxAccTableLayer>("TsuriToolBoxAccessoryTableLayer")
                                        .add<TsuriSortUI>("TsuriSortUI"));
    if (!box) {
        logAssert("TsuriToolBox loading failed.");
        return nullptr;
    }
    // Set only after loading: the card callbacks read m_spotId through this whenever they draw,
    // and would see 0 if a card were drawn earlier.
    box->m_spotId = spotId;
    return box;
}

void TsuriToolBox::onUILoaded()
{
    on("onClose", [this] { onClose(); });
    on("onRod", [this] { onRod(); });
    on("onBait", [this] { onBait(); });
    on("onAcc", [this] { onAcc(); });
    // Lets the bar show the filters and order kept from the last box, which showRods() will apply.
    m_sortUI->attach(this, g_rodOrder);

    m_rodTableLayer->setCards(
        {.item = "tsuri_tool_box_item", .perRow = 3, .backdrop = "tsuri_tool_box_item_row", .leastRows = 2},
        "TSURI_TOOL_ROD", [this](TsuriToolBoxRodItem& card, int rod) { card.setRodInfo(rod, m_spotId); });
    m_rodTableLayer->onChosen([this](int rod) { openRod(rod); });
    m_baitTableLayer->setCards({.item = "tsuri_tool_box_item_bait",
                                .perRow = 3,
                                .backdrop = "tsuri_tool_box_item_bait_row",
                                .leastRows = 2},
                               "TSURI_TOOL_BAIT", [this](TsuriToolBoxBaitItem& card, int bait) {
                                   card.setBaitInfo(bait, m_spotId);
                               });
    m_baitTableLayer->onChosen([this](int bait) { equipBait(bait); });
    setAccessoryCards(*m_accTableLayer);
    m_accTableLayer->onChosen([this](std::int64_t accessory) { openAccessory(accessory); });
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool TsuriToolBox::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    showTab();
    TsuriTutorialMgr::instance()->startLessons(kLessons, "spot_tool", false);
    return true;
}

void TsuriToolBox::onClose()
{
    // Done only for the close button. Code that calls close() directly leaves the marks for new
    // items alone.
    TsuriInventoryMgr::instance()->resetNewItem();
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showToolboxNew(false);
    close();
}

bool TsuriToolBox::close()
{
    if (!UILayerModal::close())
        return false;
    TsuriTutorialMgr* lessons = TsuriTutorialMgr::instance();
    // The flags count as a chain, and the first one missing ends it. With 1 and 3 set but not 2,
    // only "TSURITOOLBACK_1_END" is set.
    for (const std::string flag : {"TSURITOOLBACK_1", "TSURITOOLBACK_2", "TSURITOOLBACK_3"}) {
        if (!lessons->isFlagSet(flag))
            break;
        lessons->setFlag(flag + "_END");
    }
    // The stage may be gone or have no spot; then there are no icons to show again.
    if (TsuriSpot* spot = StageTsuri::g_stageTsuri ? StageTsuri::g_stageTsuri->getSpot() : nullptr)
        spot->showIconStatus();
    lessons->readyTutorial("TSURI_SPOT");
    return true;
}

void TsuriToolBox::onExit()
{
    TsuriTutorialMgr::instance()->saveTutorial(kLessons);
    TsuriTutorialMgr::instance()->resetTutorial(kLessons);
    UILayerModal::onExit();
}

// --- Tabs --------------------------------------------------------------------------------------------------

void TsuriToolBox::setTableType(TSURI_ITEM_TYPE type)
{
    // Anything but the three tabs is refused before g_tableType changes, so the kept tab is always
    // one that showTab() can show.
    if (type != TSURI_ITEM_ROD && type != TSURI_ITEM_BAIT && type != TSURI_ITEM_ACCESSORY)
        return logAssert("must have type");
    // Stores the new tab and compares the old one in a single step. Choosing the present tab again
    // ends here, without a refill, sound or lesson.
    if (std::exchange(g_tableType, type) == type)
        return;
    // The list may have missed changes while it was hidden, so it is filled before showTab()
    // reveals it.
    fill(type);
    showTab();
    SoundMgr::instance()->playEff("ui_tab_touch.mp3");
    if (type == TSURI_ITEM_ROD && !FileMgr::instance()->isExist("", "tutorial_rod_done"))
        TsuriTutorialMgr::instance()->startLessons("TSURI_ROD", "rod", true);
}

void TsuriToolBox::showTab()
{
    const struct
    {
        TSURI_ITEM_TYPE type;
        JellButton* button;
        Node* list;
    } tabs[] = {{TSURI_ITEM_ROD, m_btnRod, m_rodTableLayer},
                {TSURI_ITEM_BAIT, m_btnBait, m_baitTableLayer},
                {TSURI_ITEM_ACCESSORY, m_btnAcc, m_accTableLayer}};
    for (const auto& tab : tabs) {
        // The button of the present tab is disabled, which marks it as chosen. The sort bar is
        // closed on every change and seen only with the rods, since it orders nothing else.
        tab.button->setEnabled(tab.type != g_tableType);
        tab.list->setVisible(tab.type == g_tableType);
    }
    m_sortUI->closePanel();
    m_sortUI->setVisible(g_tableType == TSURI_ITEM_ROD);
}

void TsuriToolBox::setEquipedRodPosition()
{
    // Goes through setTableType(), so the list is filled here only if another tab was showing;
    // otherwise its present entries are searched.
    onRod();
    m_rodTableLayer->scrollToLast(rodIs(&TsuriRod::is_equipped));
}

void TsuriToolBox::setEquipedBaitPosition()
{
    onBait();
    m_baitTableLayer->scrollToLast(baitIs(&TsuriBait::is_equipped));
}

void TsuriToolBox::setNewItemPosition()
{
    // Fills only the tab it changes to, and nothing if that tab is already showing. Both lists are
    // therefore filled below before they scroll, and the hidden one is in place when its tab is
    // opened.
    setTableType(TsuriInventoryMgr::instance()->newItemType);
    fill(TSURI_ITEM_ROD);
    fill(TSURI_ITEM_BAIT);
    m_rodTableLayer->scrollToLast(rodIs(&TsuriRod::is_new));
    m_baitTableLayer->scrollToLast(baitIs(&TsuriBait::is_new));
}

// --- Lists -------------------------------------------------------------------------------------------------

void TsuriToolBox::refresh()
{
    fill(g_tableType);
}

/// Only what is seen: the other lists follow with their tabs.
void TsuriToolBox::fill(TSURI_ITEM_TYPE type)
{
    if (type == TSURI_ITEM_ROD)
        showRods(TsuriToolBoxRodTableLayer::kWhereItWas);
    else if (type == TSURI_ITEM_BAIT)
        m_baitTableLayer->show(listedBaits(), TsuriToolBoxBaitTableLayer::kWhereItWas);
    else {
        m_accTableLayer->show(listedAccessories(), TsuriToolBoxAccTableLayer::kWhereItWas);
        m_noAccessories->setVisible(m_accTableLayer->entries().empty());
    }
}

void TsuriToolBox::resetTable()
{
    // Brings the present tab up to date in place. The rods are then listed from the start even
    // when their tab is hidden.
    refresh();
    showRods(TsuriToolBoxRodTableLayer::kFromStart);
}

void TsuriToolBox::showRods(TsuriToolBoxRodTableLayer::Place place)
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    m_rodTableLayer->show(g_rodOrder.listed(player->getRodItems()), place);
    // 0 means that no lesson follows a rod, and the indicator is left as it is.
    if (m_indicatedRod == 0)
        return;
    const std::vector<int>& rods = m_rodTableLayer->entries();
    // Searches by kind, while the entries are instance ids. If entries 12, 7 and 9 are of kinds
    // 101, 205 and 205, an indicated 205 gives index 1, the first match. The lookup is not
    // checked, so each entry must still be a rod the player owns.
    const auto found = std::ranges::find(rods, m_indicatedRod,
                                         [player](int id) { return player->getRodByInstanceId(id)->rod_id; });
    // A filter can hide the rod; the indicator then gets kNoRow. Filtering or sorting can also
    // move it, which is why the index is worked out after every listing.
    const int index = found != rods.end() ? static_cast<int>(found - rods.begin()) : kNoRow;
    // An indicator that already points at the right card is not activated again.
    if (index != m_rodTableLayer->pointedAt())
        m_rodTableLayer->activateIndicator(index);
}

void TsuriToolBox::setSpotTypeFilter(int spotType)
{
    g_rodOrder.spotType = spotType;
    // A filter changes which rods are listed, so the old place means little and the list starts
    // over. setSortType() keeps the place.
    showRods(TsuriToolBoxRodTableLayer::kFromStart);
}

void TsuriToolBox::setColorFilter(int colorId)
{
    g_rodOrder.colorId = colorId;
    showRods(TsuriToolBoxRodTableLayer::kFromStart);
}

void TsuriToolBox::setSortType(int sortType, bool ascend)
{
    g_rodOrder.sortType = sortType;
    g_rodOrder.ascend = ascend;
    showRods(TsuriToolBoxRodTableLayer::kWhereItWas);
}

void TsuriToolBox::indicateRod(int rodId)
{
    // Remembered, not just pointed at once, so that later listings can find the rod again.
    m_indicatedRod = rodId;
    showRods(TsuriToolBoxRodTableLayer::kWhereItWas);
}

void TsuriToolBox::activateIndicator(TSURI_ITEM_TYPE type, int index)
{
    // The index counts cards, so the list has to hold the present entries before the indicator is
    // placed. Types other than rod and bait go to the accessories.
    fill(type);
    type == TSURI_ITEM_ROD    ? m_rodTableLayer->activateIndicator(index)
    : type == TSURI_ITEM_BAIT ? m_baitTableLayer->activateIndicator(index)
                              : m_accTableLayer->activateIndicator(index);
}

void TsuriToolBox::deactivateIndicator(TSURI_ITEM_TYPE type)
{
    // Cleared for every type, and needed for rods: the next showRods() would otherwise bring the
    // indicator back.
    m_indicatedRod = 0;
    type == TSURI_ITEM_ROD    ? m_rodTableLayer->deactivateIndicator()
    : type == TSURI_ITEM_BAIT ? m_baitTableLayer->deactivateIndicator()
                              : m_accTableLayer->deactivateIndicator();
}

// --- What a tap does ---------------------------------------------------------------------------------------

void TsuriToolBox::openRod(int instanceId)
{
    m_sortUI->closePanel();
    openOver(this, TsuriToolBoxPopup::createFromUIFile(instanceId));
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

void TsuriToolBox::openAccessory(std::int64_t clientActionId)
{
    openOver(this, TsuriToolBoxAccPopup::createFromUIFile(clientActionId));
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

void TsuriToolBox::equipBait(int baitId)
{
    const BaitInfo* bait = TsuriMgr::instance()->getBaitInfo(baitId);
    // A bait that does not suit the spot, or has no BaitInfo, is neither sent nor selected.
    if (!bait || TsuriToolBoxBaitItem::useOf(*bait, m_spotId) != TsuriToolBoxBaitItem::FITS)
        return; // its card says why
    Comm::instance()->tsuriBaitEquip(baitId);
    // The inventory is changed right after the request, without looking at an answer, so that
    // refresh() can show the new choice at once.
    TsuriInventoryMgr::instance()->selectBait(baitId);
    SoundMgr::instance()->playEff("ui_fishing_selectBait.mp3");
    refresh();

    TsuriTutorialMgr* lessons = TsuriTutorialMgr::instance();
    const std::string lesson = bait->use_fish_type == BAIT_FISH_BOSS  ? "TSURI_BAIT_BOSS"
                               : bait->use_fish_type == BAIT_FISH_BIG ? "TSURI_BAIT_BIG"
                                                                      : "";
    // Goes on once per lesson. For a boss bait, "TSURI_BAIT_BOSS" must be set and
    // "TSURI_BAIT_BOSS_CHANGED" not yet; the second flag is then set and the tool lesson made
    // ready. Other baits have no lesson.
    if (lesson.empty() || !lessons->isFlagSet(lesson) || lessons->isFlagSet(lesson + "_CHANGED"))
        return;
    lessons->setFlag(lesson + "_CHANGED");
    lessons->readyTutorial(kLessons);
}

/*
 * Lists what a level brings, holds the notice back until the farm is free, and applies the level
 * when the notice closes. createFromUIFile() fills the rows at once; open() may then hide the
 * notice and try again several times. From the first try until the close g_levelUpNoticed is
 * false, and tutorials gather in g_queuedTutorials. The button refreshes the HUD and calls
 * close(), which first lifts that hold and then starts scripts, releases the tutorials and opens
 * the level's features.
 */
#include "Progress/LevelUpNotice.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/Fisher.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/GachaInfo.h"
#include "Data/Object.h"
#include "EventBuilding/EventBuilding.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Map/EditBar.h"
#include "Map/MapLayer.h"
#include "MapObjects/UnlockIcon.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Orders/orderRequests.h"
#include "Progress/AchieveNotice.h"
#include "Progress/Level.h"
#include "Progress/PendingLevelUp.h"
#include "Progress/newLevels.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/ContributionMgr.h"
#include "Retention/ReviewEvent.h"
#include "Retention/ReviewEventUI.h"
#include "Shops/Shop.h"
#include "Social/SocialList.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/isAnyOf.h"
#include "Tutorial/TutorialCutscene.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Files.h"

#include <algorithm>
#include <span>
#include <utility>

namespace {

constexpr float kRetrySeconds = 0.66f;
constexpr int kPerRow = 4;
constexpr int kRowsInView = 2;
// These two heights apply when the list is long enough to scroll; shorter lists divide the view
// instead.
constexpr float kRowHeight = 69;
constexpr float kFirstRowHeight = 76;

constexpr int kMasteryLevel = 10;
constexpr int kReviewLevel = 11;
constexpr int kHouseLevel = 14;
constexpr int kFisherLevel = 22;
constexpr int kFishingLevel = 30;
constexpr int kRouletteId = 520051;

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

class LevelUpNoticeCell : public Layer
{
public:
    /// A list of fewer than four stands in the middle.
    void setTableCell(std::size_t listed)
    {
        // Takes the length of the whole list, not of this row. With six entries both rows run "4
        // items", so the last row keeps its icons in line with the one above; a single entry runs
        // "1 item".
        const std::size_t count = std::min<std::size_t>(listed, kPerRow);
        Player::of(this)->run(std::to_string(count) + (count == 1 ? " item" : " items"));
    }

    /// The first four of them.
    void show(std::span<const UnlockIconInfo> entries)
    {
        for (int i = 0; i < kPerRow; ++i) {
            // The span reaches to the end of the list, so it can hold more than four entries, or
            // fewer in the last row. Unused icons are hidden, which also keeps iconAt() from
            // finding them.
            m_icons[i]->setVisible(i < std::ssize(entries));
            if (m_icons[i]->isVisible())
                show(*m_icons[i], entries[static_cast<std::size_t>(i)]);
        }
    }

    UnlockIcon* iconAt(Point world) const
    {
        for (int i = 0; i < kPerRow; ++i)
            if (m_icons[i]->isVisible() && m_icons[i]->isSelected(world))
                return m_icons[i];
        return nullptr;
    }

private:
    static void show(UnlockIcon& icon, const UnlockIconInfo& entry)
    {
        std::string picture = IconUtil::getFromType(entry.kind, entry.id, nullptr, false);
        // An entry without a picture keeps its place with a blank one, so it can still be tapped
        // for its description.
        if (picture.empty() || !Files::exists(picture)) {
            logAssert("Falied loading texture");
            picture = "dummy_blank.png";
        }
        // Only a gift shows a number: a value of 5 reads "+5", and 0 leaves the text empty. The
        // count of an unlocked object is not drawn.
        icon.setInfo(entry.kind, entry.id, picture, entry.value > 0 ? "+" + std::to_string(entry.value) : "");
        icon.setNew(entry.unlocked);
    }

    Numbered<UnlockIcon, kPerRow> m_icons{this, "item{n}"};
};

// --- The list ----------------------------------------------------------------------------------------------

Ref<LevelUpNotice> LevelUpNotice::createFromUIFile(int level)
{
    auto notice = readUI<LevelUpNotice>("level_up_notice_hj");
    if (notice)
        notice->setLevel(level);
    else
        logAssert("LevelUpNotice loading failed.");
    return notice;
}

LevelUpNotice::~LevelUpNotice()
{
    // Covers a notice that is destroyed while it waits or is open, for instance together with its
    // farm. Without this the flag would stay false and tutorials would go on gathering.
    if (m_holdsBack) // one that has closed may have a successor by now
        g_levelUpNoticed = true;
}

void LevelUpNotice::onUILoaded()
{
    on("ok", [this] { onOk(); });
    on("cheer", [this] { cheer(); });
    // The counterpart to open(), which turns the button off. A layout that does not fire this
    // callback leaves the button dead.
    on("enable_ok_btn", [this] { m_okBtn->setEnabled(true); });
}

void LevelUpNotice::setLevel(int level)
{
    // Kept for close(), which decides by it what the level sets off.
    m_level = level;
    m_levelLabel->setString(std::to_string(level));
    showList(getUnlockedInfo(level));
}

std::vector<UnlockIconInfo> LevelUpNotice::getUnlockedInfo(int level)
{
    const DataMgr* data = DataMgr::instance();
    const std::vector<const Reward*> rewards = data->getLevelRewards(level);
    std::vector<UnlockIconInfo> entries;
    const auto addGift = [&entries](const Reward& gift) {
        const auto same = std::ranges::find_if(entries, [&](const UnlockIconInfo& entry) {
            // Currencies are kept out of the match, so each such gift gets an entry of its own
            // even where the ids agree.
            return entry.kind == gift.type && entry.id == gift.id && gift.type != "CURRENCY";
        });
        // If object 7 is unlocked with a count of 2 and three of it are given, one entry results,
        // with count 2 and value 3, still marked as unlocked.
        if (same != entries.end())
            same->value = gift.value;
        else
            entries.push_back({.kind = gift.type, .id = static_cast<int>(gift.id), .value = gift.value});
    };

    // The order matters twice: it is the order on screen, and a gift can join an unlocked entry
    // only if that entry is already in the list. So objects come before gifts of objects, and
    // items before gifts of items.
    for (const auto& [object, count] : data->getUnlockedObjects(level))
        entries.push_back({.kind = "OBJECT", .id = object->id, .count = count, .unlocked = true});
    for (const Reward* gift : rewards)
        if (gift->type == "OBJECT")
            addGift(*gift);
    for (const Item* item : data->getUnlockedItems(level))
        entries.push_back({.kind = "ITEM", .id = item->id, .unlocked = true});
    // Currencies and items keep the order of the reward table. Rewards of other types than these
    // and objects get no entry.
    for (const Reward* gift : rewards)
        if (gift->type == "CURRENCY" || gift->type == "ITEM")
            addGift(*gift);
    return entries;
}

void LevelUpNotice::showList(std::vector<UnlockIconInfo> entries)
{
    // Rounds up: 8 entries give 11 / 4 = 2 rows, 9 give 12 / 4 = 3.
    const std::size_t rows = (entries.size() + kPerRow - 1) / kPerRow;
    // One row takes the full height of the view and two take half each, so a short list fills it
    // without scrolling.
    const auto rowHeight = [rows, view = m_tableLayer->size().height](int row) {
        if (rows <= kRowsInView)
            return view / static_cast<float>(rows);
        return row == 0 ? kFirstRowHeight : kRowHeight;
    };
    m_rows = make<ItemList<LevelUpNoticeCell>>(
        m_tableLayer, ListLayout{.item = "level_up_notice_unlock_row",
                                 .classes = ClassTable().add<UnlockIcon>("unlock_icon"),
                                 .rowLength = rowHeight});
    // The balloon belongs to the notice, not to the row, so it would stay behind when the icon
    // scrolls away.
    m_rows->onScroll([this] { hideBalloon(); });
    // The entries move into the callback, which has to keep them after this method returns; rows
    // was counted before that. Row 1 begins at entry 4, row 2 at entry 8.
    m_rows->show(rows, [entries = std::move(entries)](LevelUpNoticeCell& cell, int row) {
        cell.setTableCell(entries.size());
        cell.show(std::span(entries).subspan(static_cast<std::size_t>(row) * kPerRow));
    });
}

bool LevelUpNotice::pbTouchBegan(Touch* touch)
{
    const LevelUpNoticeCell* row = m_rows->itemAt(touch->location());
    const UnlockIcon* icon = row ? row->iconAt(touch->location()) : nullptr;
    if (!icon)
        return true;
    ItemInfo::showIfTouched(this, icon, icon->id(), touch->location());
    // Here it does not matter yet how long it takes to build.
    const Object* object = icon->kind() == "OBJECT" ? DataMgr::instance()->getObject(icon->id()) : nullptr;
    // An object's name and description are put into the balloon here, if showIfTouched() has left
    // one. For items and currencies it stays as it was built.
    if (ItemInfo* balloon = firstChild<ItemInfo>(); balloon && object)
        balloon->refresh(object->getName(), object->getDescription());
    return true;
}

void LevelUpNotice::hideBalloon()
{
    ItemInfo::hide(this);
}

// --- Opening -----------------------------------------------------------------------------------------------

bool LevelUpNotice::mustWait() const
{
    // The notice is a modal layer itself, so without the first test it would wait for itself for
    // ever. Hidden nodes do not count either, and so two notices that both wait unseen do not
    // block each other.
    const auto isInTheWay = [this](const Ref<Node>& child) {
        if (child.get() == this || !child->isVisible() || isAnyOf<SocialList>(child))
            return false;
        // With a thing in hand he is shown nothing either: the scene of the level would take it away.
        return isAnyOf<UILayerModal, MsgBox, TutorialCutscene, AchieveNotice, EditBar>(child);
    };
    Stage* stage = Stage::g_stage;
    return (stage && (stage->isLoading() || std::ranges::any_of(stage->children(), isInTheWay))) ||
           !Building::isOpenCutsceneDone();
}

bool LevelUpNotice::open()
{
    // Set before the test below, so tutorials are held back from the first try on, not just once
    // the notice is visible.
    g_levelUpNoticed = false;
    m_holdsBack = true;
    if (mustWait()) {
        // Drops a retry that is still pending. If open() is called again from outside, there is
        // still one chain of retries, not two.
        stopActions();
        setVisible(false);
        run(sequence({delay(kRetrySeconds), call([this] { open(); })}));
        return false;
    }
    if (!UILayerModal::open())
        return false;
    if (Stage* stage = Stage::g_stage) {
        stage->closeModaless(); // seeds and tools would take the taps on the notice
        stage->hidePacketLoading();
    }
    m_okBtn->setEnabled(false); // a finger that is still tapping the farm must not close it
    player()->run("default");
    return true;
}

/// Not in the notice's own file, where it would be over before a notice that waits is seen.
void LevelUpNotice::cheer()
{
    // Order -1 puts the confetti behind the notice's other children. If its file cannot be read,
    // the notice does without.
    if (const auto confetti = Stage::getAnimationLayerFromUIFile("train_effect_full"))
        addChild(confetti, -1);
}

// --- Closing -----------------------------------------------------------------------------------------------

namespace {

std::string unlockScriptOf(int level)
{
    // Level 10 gives "unlock_cutscene/unlock_mastery_%s.json". Levels without a word of their own
    // use their number, and the "%s" is left for the language.
    const std::string subject = level == kMasteryLevel ? "mastery"
                                : level == kTrainLevel ? "train"
                                                       : std::to_string(level);
    return "unlock_cutscene/unlock_" + subject + "_%s.json";
}

void playUnlockCutscene(const MapLayer* map, int level)
{
    // Scripts play on the player's own farm; on a visit they are queued for his return. At the
    // fisher's level the building shows its own opening scene or supplies the path to queue, and
    // if the map has no Fisher, nothing is played.
    const bool isAtHome = EnvMgr::instance()->isOwnHome();
    if (level == kFisherLevel && map) {
        auto* fisher = dynamic_cast<Fisher*>(map->m_fisher);
        if (fisher && isAtHome)
            fisher->showOpenCutscene();
        else if (fisher)
            LevelUpNotice::queueLevelUpCutscene(level, fisher->getOpenCutscenePath());
    } else if (!isAtHome) {
        LevelUpNotice::queueLevelUpCutscene(level, unlockScriptOf(level));
    } else {
        TutorialMgr::playCutsceneIfAny(TutorialMgr::getCategoryForLevel(level), unlockScriptOf(level));
    }
}

bool unlocksGacha(int level)
{
    const DataMgr* data = DataMgr::instance();
    // The table can yield null entries, hence the test before the level is compared.
    for (int i = 0; i < data->getGachaInfoSize(); ++i)
        if (const GachaInfo* gacha = data->getGachaInfo(i); gacha && gacha->unlockLevel == level)
            return true;
    return false;
}

void askForReview(Stage& stage, int level)
{
    const ReviewEvent* event = EventMgr::instance()->getValidReviewEvent();
    // A threshold, not a single level: the question returns at later levels too, as long as the
    // event is valid and getAlready is not set.
    if (level < kReviewLevel || !event || event->getAlready)
        return;
    if (const auto screen = ReviewEventUI::createFromUIFile()) {
        screen->refresh();
        stage.present(screen, stageZ::kDialog);
    }
}

void openFeatures(Stage& stage, int level)
{
    // The features below are matched by equality, so each opens with the notice of exactly its
    // level and not with a later one.
    const Factors& factors = DataMgr::factors();
    if (level == factors.dailyMissionUnlockLevel && stage.mapLayer()) {
        // The roulette is already among the map's objects and merely hidden, so it has to be
        // shown, not built.
        if (MapObject* roulette = stage.mapLayer()->getMapObjectByObjectId(kRouletteId))
            roulette->setVisible(true);
        Comm::instance()->dailyMissionGet();
    }
    const EventMgr* events = EventMgr::instance();
    if (const ContributionEvent* goal = events->getValidContributionEvent();
        goal && goal->conditionLevel == level)
        ContributionMgr::instance()->set();
    if (level == EventBuilding::kUnlockLevel)
        stage.refreshEventBuildingEvent();
    if (level == kFishingLevel && factors.tsuriOpenFlagKr != 0)
        stage.addTsuriEntranceNPC(true);
    if (level == kHouseLevel && factors.houseingOpenFlagKr != 0)
        stage.showUnlockHouse();
    if (const BingoEvent* bingo = events->getValidBingoEvent(); bingo && bingo->level == level)
        BingoEventMgr::instance()->set();
}

} // namespace

void LevelUpNotice::onOk()
{
    // Done before close(), so that the HUD already has the new level when a script or another
    // screen covers the farm.
    if (Stage* stage = Stage::g_stage) {
        stage->refreshHUD(false);
        stage->refreshLevel();
        stage->showMailNew(true);
    }
    close();
}

bool LevelUpNotice::close()
{
    // One that still waits goes on holding back tutorials and gathering.
    if (!isOpen())
        return false;
    // Must be true before the tutorials are released below: while it is false, a tutorial that
    // wants to begin is put back into the queue.
    g_levelUpNoticed = true;
    m_holdsBack = false;
    // Empties the shared set and walks through a local copy, so categories that are queued during
    // the loop further down cannot disturb it.
    const std::set<std::string> heldBack = std::exchange(g_queuedTutorials, {});
    Stage* stage = Stage::g_stage;
    UILayerModal::close();
    // Without a farm the notice has closed properly, but there is nothing to apply the level to.
    if (!stage)
        return true;
    // Cleared before the scripts start, so the level no longer counts as pending while they run.
    stage->farmState<PendingLevelUp>().isSet = false;

    // The level's own script is started or queued ahead of the tutorials that were held back.
    playUnlockCutscene(stage->mapLayer(), m_level);
    if (Level* panel = stage->levelPanel(); panel && unlocksGacha(m_level))
        panel->showGachaNewMark(true);
    askForReview(*stage, m_level);
    if (Shop* shop = stage->shop())
        shop->showUnlockCutscene(m_level);
    for (const std::string& category : heldBack)
        TutorialMgr::readyTutorial(category);
    openFeatures(*stage, m_level);
    onLevelNoticeAnswered(*stage, m_level);
    return true;
}

void LevelUpNotice::queueLevelUpCutscene(int level, const std::string& scriptPattern)
{
    // Filed under the level's number, so levels 12 and 13 reached on one visit have separate
    // entries. The zero byte is stored with the text and ends it for a reader that takes it as a C
    // string.
    FileMgr::instance()->saveFile("cutsceneq", std::to_string(level), scriptPattern + '\0');
}

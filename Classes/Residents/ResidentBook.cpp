/*
 * Fills an album whose left page lists portraits and whose right page describes one resident. The
 * derived class supplies the ids, the facts, the icons and the gifts; this code decides when to
 * ask for them. A tap on a portrait goes to refreshInfo(), which stores the shown id, refills the
 * list and then the page. Portraits read that id back to mark the chosen one, so the two pages
 * stay in step.
 */
#include "Residents/ResidentBook.h"

#include "Map/Dweller.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Files.h"

#include <algorithm>

namespace {

constexpr int kPerRow = 4;
constexpr Point kFeet{0, -14};
constexpr int kDimmed = 110;

} // namespace

// --- A portrait --------------------------------------------------------------------------------------------

void ResidentBookSlot::onUILoaded()
{
    on("onLocked", [this] { onBtn(); });
    on("onUnlocked", [this] { onBtn(); });
}

void ResidentBookSlot::setResidentInfo(const ResidentFacts& facts, ResidentBook* book)
{
    m_book = book;
    m_residentId = facts.id;
    setName("book_" + facts.uiFile);
    if (facts.isOwned) {
        Player::of(this)->run("unlocked");
        m_unlockedImage->swapPicture(facts.uiFile + "_icon.png");
        m_unlockedGrade->showPicture(rankStarsFile(facts.rank));
    } else {
        Player::of(this)->run("locked");
        m_lockedImage->swapPicture(facts.uiFile + "_locked_icon.png");
        m_lockedGrade->showPicture(rankStarsFile(facts.rank, true));
    }
    m_chosen->setVisible(book->shownId() == m_residentId);
    book->showBonus(*m_bonus, m_residentId, facts.level);
}

void ResidentBookSlot::onBtn()
{
    if (m_book)
        m_book->refreshInfo(m_residentId);
}

// --- The book ----------------------------------------------------------------------------------------------

void ResidentBook::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_portraits = make<ItemList<ResidentBookSlot>>(
        m_tableLayer, ListLayout{.item = "resident_book_slot", .classes = innerClasses(), .perRow = kPerRow});
    // Stays hidden until refreshInfo() has facts to put on it.
    m_page->setVisible(false);
}

bool ResidentBook::open()
{
    if (!UILayerModal::open())
        return false;
    const std::vector<int> all = ids();
    // The list calls this again on every refresh, after open() has returned, so it keeps its own
    // copy of the ids.
    m_portraits->show(all.size(), [this, all](ResidentBookSlot& slot, int index) {
        const auto facts = factsOf(all[static_cast<std::size_t>(index)]);
        facts ? slot.setResidentInfo(*facts, this) : slot.setVisible(false);
    });
    if (!all.empty()) {
        // The search stops before the last id, so "none owned" yields the last one and never
        // end(). With ids 7, 3, 9 and only 3 owned it gives index 1; with none owned, index 2. The
        // check for an empty list above is needed because end() - 1 would be invalid there.
        const auto first = std::find_if(all.begin(), all.end() - 1, [this](int id) {
            const auto facts = factsOf(id);
            return facts && facts->isOwned;
        });
        m_portraits->scrollTo(static_cast<int>(first - all.begin()));
        refreshInfo(*first);
    }
    player()->run("open");
    return true;
}

void ResidentBook::refreshInfo(int residentId)
{
    const auto facts = factsOf(residentId);
    if (!facts)
        return;
    // Set before the portraits are refilled, because each compares its own id with shownId() to
    // show its mark.
    m_shownId = residentId;
    m_portraits->refresh();
    m_page->setVisible(true);
    m_name->setString(facts->name);
    facts->showFigure(m_figure, kFeet);
    for (const Ref<Node>& child : m_figure->children())
        if (auto* figure = dynamic_cast<Dweller*>(child.get()))
            figure->animateClickToIdle();
    m_rank->showPicture(rankStarsFile(facts->rank));

    const auto reward = facts->rewards.find(facts->level);
    m_rewardTime->setString(reward == facts->rewards.end() ? "" : TimeUtil::toString(reward->second.time));
    showGifts(*facts);
    showTimedRewards(*facts);
    showBonus(*m_bonus, residentId, facts->level);
}

void ResidentBook::showIcon(Picture& picture, const std::string& file, const std::string& fileOutOfReach,
                            bool isReached)
{
    // The out-of-reach picture is used only if its file exists; otherwise the normal one is shown
    // at opacity 110 of 255. An empty file name hides the picture.
    const bool hasOwn = !isReached && Files::exists(fileOutOfReach);
    picture.setVisible(!file.empty() && picture.swapPicture(hasOwn ? fileOutOfReach : file));
    picture.setOpacity(isReached || hasOwn ? 255 : kDimmed);
}

void ResidentBook::showTimedRewards(const ResidentFacts& facts)
{
    // Zero puts all five levels out of reach for a resident not owned. One owned at level 3 has
    // levels 1 to 3 lit, and 4 and 5 dimmed.
    const int reached = facts.isOwned ? facts.level : 0;
    for (int level = 1; level <= kLevels; ++level) {
        const auto reward = facts.rewards.find(level);
        const bool isThere = reward != facts.rewards.end() && !reward->second.type.empty();
        const std::string icon = isThere ? iconOf(reward->second) : "";
        const auto place = static_cast<std::size_t>(level - 1);
        // The dimmed name replaces the extension: "coin.png" becomes "coin_dimmed.png".
        showIcon(*m_rewardIcons[place], icon, icon.substr(0, icon.rfind('.')) + "_dimmed.png",
                 level <= reached);
        m_rewardLabels[place]->setString(isThere ? "+" + std::to_string(reward->second.value) : "");
    }
}

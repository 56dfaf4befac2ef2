/*
 * Lists the prizes of a gacha as a note, optional titles and rows of items. showContents()
 * flattens the sections into one layout entry per row, and the list takes from it the file of a
 * row and, through fill(), its content. Each item first draws the prize itself, then complete()
 * lets the mode add what it knows. The layout points into the stored sections, so both must be
 * replaced together. A press looks up the prize under the finger for the balloon.
 */
#include "Gacha/GachaContents.h"

#include "Inventory/ItemInfo.h"
#include "Inventory/RewardLook.h"
#include "Residents/ResidentFacts.h"

#include <algorithm>

namespace {

constexpr const char* kNoteRow = "gacha_contents_note";
constexpr const char* kTitleRow = "gacha_contents_title";

// The amount goes behind the name of an item and before that of a currency: a value of 3 gives
// "name x3" or "3 name". Other types show no amount.
std::string nameOf(const GachaOutputInfo& prize, const std::string& name)
{
    if (prize.type == "ITEM")
        return name + " x" + std::to_string(prize.value);
    return prize.type.starts_with("CURRENCY") ? std::to_string(prize.value) + " " + name : name;
}

/// None for what does not move in.
std::optional<ResidentFacts> residentOf(const GachaOutputInfo& prize)
{
    const int id = static_cast<int>(prize.id);
    if (prize.type == "HOUSE_RESIDENT")
        return ResidentFacts::ofHouse(id);
    // Matches by prefix, so that "RESIDENT_MAIL" counts too. "HOUSE_RESIDENT" does not begin this
    // way and needs its own test above.
    return prize.type.starts_with("RESIDENT") ? ResidentFacts::ofFarm(id) : std::nullopt;
}

} // namespace

// --- A prize -----------------------------------------------------------------------------------------------

void GachaPrizeItem::show(const GachaOutputInfo& prize)
{
    // Kept for later calls: showRarity() and the balloon read it after show() has returned.
    m_prize = prize;
    RewardLook look = RewardLook::withFace({.type = prize.type, .id = prize.id, .value = prize.value});
    look.name = nameOf(prize, look.name);
    look.show(m_icon, m_name);
    // The type is spelled out because the marks are of different classes, which a plain braced
    // list could not deduce.
    for (Node* mark : std::initializer_list<Node*>{m_rank, m_rare, m_superRare, m_bonus})
        mark->setVisible(false);
    if (const auto resident = residentOf(prize))
        showStars(rankStarsFile(resident->rank));
    m_detail->setVisible(ItemInfoDeco::canShow(prize.type));
    // Undoes "item_get", which showOwned() may have started for the prize this item showed before.
    Player::of(this)->run("item_normal");
}

void GachaPrizeItem::addToName(const std::string& text)
{
    m_name->setString(m_name->text() + text);
}

void GachaPrizeItem::showRarity()
{
    // 1 is rare and 2 super rare; any other value hides both marks.
    m_rare->setVisible(m_prize.rare == 1);
    m_superRare->setVisible(m_prize.rare == 2);
}

void GachaPrizeItem::showOwned(bool isOwned)
{
    Player::of(this)->run(isOwned ? "item_get" : "item_normal");
}

// --- The list ----------------------------------------------------------------------------------------------

void GachaContents::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    m_rows = make<ItemList<GachaContentsRow>>(
        m_tableLayer,
        ListLayout{.itemAt = [this](int row) { return m_layout[static_cast<std::size_t>(row)].file; },
                   .classes = rowClasses()});
    m_rows->onPress([this](GachaContentsRow&, bool isDown) { isDown ? showBalloon() : hideBalloon(); });
}

ClassTable GachaContents::rowClasses() const
{
    return ClassTable().add<GachaPrizeItem>("GachaPrizeItem").add<ResidentBonusUI>("ResidentBonusUI");
}

void GachaContents::showContents(Note note, std::vector<Section> sections)
{
    m_note = std::move(note);
    // Must come before the layout is built: its entries point to the sections in this member, not
    // to those of the parameter.
    m_sections = std::move(sections);
    // The note's row has no section, and by that null fill() tells it from a title.
    m_layout = {{kNoteRow}};
    for (const Section& section : m_sections) {
        if (!section.title.empty())
            m_layout.push_back({kTitleRow, &section});
        // Ten prizes at four in a row give rows that begin at 0, 4 and 8. inRow must not be 0, or
        // the loop would never end.
        for (std::size_t first = 0; first < section.prizes.size(); first += section.inRow)
            m_layout.push_back({section.rowFile, &section, first});
    }
    m_rows->show(m_layout.size(), [this](GachaContentsRow& row, int index) {
        fill(row, m_layout[static_cast<std::size_t>(index)]);
    });
}

void GachaContents::fill(GachaContentsRow& row, const Row& shown) const
{
    if (row.icon)
        row.icon->showPicture(m_note.icon);
    if (row.text)
        row.text->setString(shown.section ? shown.section->title : m_note.text);
    std::size_t place = shown.first;
    for (GachaPrizeItem* item : row.items) {
        if (!item)
            continue;
        // Items beyond the last prize are hidden: in the row that begins at 8 of 10, places 8 and
        // 9 are filled, 10 and 11 are not. A row whose file has items needs a section, since it is
        // read here untested.
        item->setVisible(place < shown.section->prizes.size());
        if (item->isVisible()) {
            item->show(shown.section->prizes[place]);
            // Must follow show(), which hides the marks that are set here.
            complete(*item, *shown.section);
        }
        ++place;
    }
}

// --- The balloon -------------------------------------------------------------------------------------------

void GachaContents::showBalloon()
{
    // Removes the balloon of an earlier press first, so that none is left if this one touches no
    // prize.
    hideBalloon();
    const Point finger = m_rows->lastTouch();
    const GachaPrizeItem* touched = nullptr;
    if (const GachaContentsRow* row = m_rows->itemAt(finger))
        for (const GachaPrizeItem* item : row->items)
            if (item && item->isVisible() && item->hit(finger))
                touched = item;
    if (touched)
        ItemInfoDeco::showAbove(this, finger, touched->prize().type, static_cast<int>(touched->prize().id));
}

void GachaContents::hideBalloon()
{
    ItemInfo::hide(this);
}

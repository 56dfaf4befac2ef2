/*
 * Lays out DataMgr's shop list as rows of cards with a coloured shelf behind each row. reload()
 * hands the list view a callback that fills a card from its index, while refresh() updates the
 * states of cards already filled. Both the cards and the shelves read the shared list anew when
 * they are filled, so they check their index against its present size. Taps on available cards go
 * to the function given to onChosen().
 */
#include "Shops/ShopTableLayer.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Shops/Shop.h"

#include <algorithm>
#include <map>

namespace {

constexpr float kMoneyBarHeight = 40;
constexpr float kFirstRowHead = 20; // the awning hangs over it

struct Category
{
    const char* icon;
    const char* sequence;
};

// Keyed by the object's type. A type without an entry gets no icon, runs no sequence and raises a
// logAssert, so a new category needs its line here.
const std::map<std::string, Category> kCategories = {
    {"FIELD", {"shop_item_category_01.png", "01"}},
    {"PEN", {"shop_item_category_02.png", "02"}},
    {"ANIMAL", {"shop_item_category_02.png", "02"}},
    {"BUILDING", {"shop_item_category_03.png", "03"}},
    {"TREE", {"shop_item_category_04.png", "04"}},
    {"DECORATION", {"shop_item_category_05.png", "05"}},
    {"HOUSE_EXTERIOR", {"shop_item_category_06.png", "06"}},
    {"SIGN_DECORATION", {"shop_item_category_07.png", "06"}},
};

const std::vector<Object*>& shopList()
{
    return DataMgr::instance()->m_shopList;
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

void ShopTableCell::showCategory(int row)
{
    const std::size_t first = static_cast<std::size_t>(row) * kItems;
    if (first >= shopList().size()) // the list may have become shorter since the rows were counted
        return logError(make_string::format("objectList index fault, idx = %d.", row));
    const std::string& type = shopList()[first]->type;
    // The icon marks the first row of a category. Row 2 starts at item 8 and begins one if its
    // type differs both from item 4, which starts the row above, and from item 7, the one just
    // before.
    const bool begins =
        first == 0 || (type != shopList()[first - kItems]->type && type != shopList()[first - 1]->type);
    const auto category = kCategories.find(type);
    if (category == kCategories.end()) {
        m_categoryIcon->setVisible(false);
        return logAssert("Unknown category reached.");
    }
    // On a row that goes on with its category, swapPicture() is not even called and the icon is
    // hidden. The sequence below still runs, so that row gets its colours too.
    m_categoryIcon->setVisible(begins && m_categoryIcon->swapPicture(category->second.icon));
    Player::of(this)->run(category->second.sequence);
}

// --- The list ----------------------------------------------------------------------------------------------

void ShopTableLayer::onUILoaded()
{
    // The static_cast in fillBackdrop is unchecked: the backdrop has to be a ShopTableCell, which
    // is why that class is entered in the table.
    m_tableView = make<ShopTableView>(
        this,
        ListLayout{.item = "shop_item",
                   .classes = ClassTable().add<ShopTableCell>("ShopTableCell"),
                   .perRow = ShopTableCell::kItems,
                   .margin = 8,
                   .indent = 40,
                   .backdrop = "shop_item_row",
                   .fillBackdrop = [](Node& shelf,
                                      int row) { static_cast<ShopTableCell&>(shelf).showCategory(row); },
                   .head = kFirstRowHead});
    m_tableView->setSize({size().width, size().height - kMoneyBarHeight});
    m_tableView->onPress([](ShopTableItem& item, bool isDown) { item.showPressed(isDown); });
    m_tableView->onTap([this](ShopTableItem& item, int) {
        // onChosen() has to come before the first tap on an available card, as calling an empty
        // std::function throws.
        if (item.isAvailable())
            m_chosen(item);
    });
}

void ShopTableLayer::reload()
{
    m_tableView->show(shopList().size(), [this](ShopTableItem& item, int index) {
        // An index past the end empties its slot. An entry with id 0 equals a bounce id of 0, but
        // setObject() hides such a card anyway.
        const Object* object = index < std::ssize(shopList()) ? shopList()[index] : nullptr;
        item.setObject(object, object && object->id == m_bounceObjectId);
    });
}

void ShopTableLayer::refresh()
{
    m_tableView->forEach([](ShopTableItem& item, int) { item.refreshStatus(); });
}

void ShopTableLayer::scrollToNewObject()
{
    // Entries with id 0 are passed over, since their cards are empty. The position found is an
    // item index, which is what scrollTo() takes, not a row.
    const auto found = std::ranges::find_if(
        shopList(), [](const Object* object) { return object->id != 0 && object->isNewOnShop; });
    if (found != shopList().end())
        m_tableView->scrollTo(static_cast<int>(found - shopList().begin()));
}

void ShopTableLayer::bounceCellObject(int objectId)
{
    // Stored before the refresh, because the callback from reload() compares against it when it
    // fills a card.
    m_bounceObjectId = objectId;
    m_tableView->refresh();
}

void ShopTableLayer::disabledItemTouched()
{
    for (Node* node = parent(); node; node = node->parent())
        if (auto* shop = dynamic_cast<Shop*>(node))
            return shop->showIndicatorGuide();
}

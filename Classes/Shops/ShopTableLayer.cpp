#include "Shops/ShopTableLayer.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Shops/Shop.h"
#include "engine/Touch.h"

#include <algorithm>
#include <map>

namespace {

constexpr float kRowHeight = 152;
constexpr float kFirstRowHeight = 172;
constexpr float kMoneyBarHeight = 40;

struct Category
{
    const char* icon;
    const char* sequence;
};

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

void ShopTableCell::setObject(int first, std::optional<int> indicatedIndex, int bounceObjectId)
{
    // The list may have become shorter since the rows were counted.
    if (first + kItems > std::ssize(shopList())) {
        setVisible(false);
        return logError(make_string::format("objectList index fault, idx = %d.", first / kItems));
    }
    using Guide = ShopTableItem::Guide;
    int index = first;
    for (ShopTableItem* item : m_items) {
        const Object* object = shopList()[static_cast<std::size_t>(index)];
        const Guide guide = !indicatedIndex            ? Guide::Nowhere
                            : index == *indicatedIndex ? Guide::Here
                                                       : Guide::Elsewhere;
        item->setObject(object, guide, object && object->id == bounceObjectId);
        ++index;
    }
    showCategory(static_cast<std::size_t>(first));
}

void ShopTableCell::showCategory(std::size_t first)
{
    const std::string& type = shopList()[first]->type;
    const bool begins =
        first == 0 || (type != shopList()[first - kItems]->type && type != shopList()[first - 1]->type);
    const auto category = kCategories.find(type);
    if (category == kCategories.end()) {
        m_categoryIcon->setVisible(false);
        return logAssert("Unknown category reached.");
    }
    m_categoryIcon->setVisible(begins && m_categoryIcon->swapPicture(category->second.icon));
    Player::of(this)->run(category->second.sequence);
}

void ShopTableCell::refreshStatus() const
{
    for (ShopTableItem* item : m_items)
        item->refreshStatus();
}

ShopTableItem* ShopTableCell::getSelectedItem(const Touch* touch) const
{
    for (ShopTableItem* item : m_items)
        if (item->isShown() && item->isAvailable() && item->isSelected(touch->location()))
            return item;
    return nullptr;
}

// --- The list ----------------------------------------------------------------------------------------------

void ShopTableLayer::onUILoaded()
{
    m_tableView = make<ShopTableView>(
        this, ListLayout{.item = "shop_item_row",
                         .classes = ClassTable().add<ShopTableItem>("ShopTableItem"),
                         .rowLength = [](int row) { return row == 0 ? kFirstRowHeight : kRowHeight; }});
    m_tableView->setSize({size().width, size().height - kMoneyBarHeight});
}

void ShopTableLayer::reload()
{
    m_tableView->show(shopList().size() / ShopTableCell::kItems, [this](ShopTableCell& cell, int row) {
        cell.setPosition(0, 0); // what the first row has more stays above it
        cell.setObject(row * ShopTableCell::kItems, m_indicatedIndex, m_bounceObjectId);
    });
}

void ShopTableLayer::refresh()
{
    m_tableView->forEach([](ShopTableCell& cell, int) { cell.refreshStatus(); });
}

void ShopTableLayer::setCellPositionOnTop(int row)
{
    m_tableView->stopScrolling();
    m_tableView->setOffset(
        {0, std::min(0.f, kRowHeight * static_cast<float>(row) + m_tableView->minOffset().y)});
}

void ShopTableLayer::scrollToNewObject()
{
    const auto found = std::ranges::find_if(
        shopList(), [](const Object* object) { return object->id != 0 && object->isNewOnShop; });
    if (found != shopList().end())
        setCellPositionOnTop(static_cast<int>(found - shopList().begin()) / ShopTableCell::kItems);
}

void ShopTableLayer::bounceCellObject(int objectId)
{
    m_bounceObjectId = objectId;
    m_tableView->refresh();
}

ShopTableItem* ShopTableLayer::getSelectedItem(const Touch* touch) const
{
    const ShopTableCell* cell = m_tableView->item(m_tableView->touchedRow());
    return cell ? cell->getSelectedItem(touch) : nullptr;
}

void ShopTableLayer::clearTouches()
{
    m_tableView->touches().clear();
}

// --- The tutorial ------------------------------------------------------------------------------------------

void ShopTableLayer::activateIndicator(int index)
{
    m_indicatedIndex = index;
    reload();
    setCellPositionOnTop(index / ShopTableCell::kItems);
}

void ShopTableLayer::deactivateIndicator()
{
    m_indicatedIndex.reset();
    m_tableView->stopScrolling();
    m_tableView->clearCells(); // the finger may be on one that is out of view
    reload();
}

void ShopTableLayer::disabledItemTouched()
{
    for (Node* node = parent(); node; node = node->parent())
        if (auto* shop = dynamic_cast<Shop*>(node))
            return shop->showIndicatorGuide();
}

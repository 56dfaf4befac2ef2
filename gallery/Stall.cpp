// A stall where the harvest is sold: a long list with a button in each row. A sale shows a popup that closes
// itself, and its coins fly to the purse.
#include "Toolkit/ItemList.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "gallery/Page.h"
#include "gallery/Purse.h"

#include <array>

namespace gallery {

using namespace engine;

namespace {

// One kind of goods. The icon is the stem of a file name, "egg" for "egg_icon.png", and the stock
// is only what a new stall starts with.
struct Harvest
{
    const char* icon;
    const char* name;
    const char* remark;
    int price;
    int stock;
};

constexpr Harvest kHarvest[] = {
    {"wheat", "Wheat", "Golden ears from the south field", 12, 24},
    {"carrot", "Carrots", "Pulled this morning", 18, 16},
    {"tomato", "Tomatoes", "Red as the barn", 24, 9},
    {"corn", "Corn", "The crows left some", 20, 12},
    {"strawberry", "Strawberries", "Mind the little ones", 45, 6},
    {"apple", "Apples", "From the old tree", 30, 20},
    {"pumpkin", "Pumpkin", "Takes two to carry", 80, 3},
    {"egg", "Eggs", "Still warm", 15, 12},
    {"milk", "Milk", "With a good word from the cow", 35, 8},
    {"cheese", "Cheese", "Ripened in the cool cellar", 95, 4},
    {"honey", "Honey", "The bees say hello", 120, 2},
    {"bread", "Bread", "Crusty and soft", 55, 7},
};

std::string pictureOf(const Harvest& harvest)
{
    return std::string(harvest.icon) + "_icon.png";
}

// A row of the list. It keeps neither its index nor the stock; a press hands the row itself to the
// callback from show(), and the stall does the counting.
class HarvestRow : public Node
{
public:
    void show(int index, int stock, std::function<void(HarvestRow*)> sell)
    {
        const Harvest& harvest = kHarvest[index];
        m_sell = std::move(sell);
        m_icon->swapPicture(pictureOf(harvest));
        m_title->setString(harvest.name);
        m_remark->setString(harvest.remark);
        m_price->setString(std::to_string(harvest.price));
        showStock(stock);
    }
    void showStock(int stock)
    {
        m_stock->setString("x" + std::to_string(stock));
        // This is what keeps the stock from falling below zero, as Stall::sell() takes one off
        // without a check.
        m_button->setEnabled(stock > 0);
    }
    // In world coordinates, because the purse puts its flying icons on the scene and not into this
    // page.
    Point coinPlace() const
    {
        return m_button->toWorld({m_button->size().width / 2, m_button->size().height / 2});
    }

    void onUILoaded() override
    {
        on("sell", [this] { onSell(); });
    }

private:
    void onSell() { m_sell(this); }

    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_title{this, "title"};
    Named<Label> m_remark{this, "remark"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_stock{this, "stock"};
    Named<ImageButton> m_button{this, "sell"};
    std::function<void(HarvestRow*)> m_sell;
};

/// Says something for a moment and goes.
class Notice : public Node
{
public:
    static void show(Node* above, const std::string& icon, const std::string& text)
    {
        const auto notice = readUI<Notice>("notice");
        if (!notice)
            return;
        notice->m_icon->swapPicture(icon);
        notice->m_text->setString(text);
        // From here the parent holds the notice, which outlives the local Ref and goes when its
        // "show" sequence ends.
        above->addChild(notice);
        Player* player = Player::of(notice);
        player->run("show");
        player->removeAtEnd(notice);
    }

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_text{this, "text"};
};

class Stall : public Page
{
public:
    Stall()
    {
        // m_stock takes its size from kHarvest, so one index serves both arrays.
        for (std::size_t i = 0; i < m_stock.size(); ++i)
            m_stock[i] = kHarvest[i].stock;
    }

    void onUILoaded() override
    {
        Page::onUILoaded();
        const auto list = make<ItemList<HarvestRow>>(m_place, ListLayout{.item = "harvest_row"});
        // The list asks for a row by index. The row's callback keeps that index, so a press finds
        // the right goods, and the current amount is read whenever a row is shown.
        list->show(m_stock.size(), [this](HarvestRow& row, int index) {
            row.show(index, m_stock[index], [this, index](HarvestRow* sold) { sell(index, sold); });
        });
    }

private:
    void sell(int index, HarvestRow* row)
    {
        const Harvest& harvest = kHarvest[index];
        // Counts down first, then shows the result. For honey, 2 becomes "x1" and 120 coins set
        // off on 6 icons; the next sale shows "x0" and disables the button.
        row->showStock(--m_stock[index]);
        Purse::current()->earn(harvest.price, row->coinPlace());
        Notice::show(this, pictureOf(harvest), std::string(harvest.name) + " sold!");
    }

    // Belongs to this page, so a stall that is opened anew is fully stocked again. The constructor
    // fills it, before the list can ask.
    std::array<int, std::size(kHarvest)> m_stock;
    Named<Node> m_place{this, "list"};
};

} // namespace

void addStall(ClassTable& classes)
{
    classes.add<Stall>("Stall");
}

} // namespace gallery

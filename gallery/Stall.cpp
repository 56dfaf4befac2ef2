// A stall where the harvest is sold: a long list with a button in each row. A sale shows a popup that closes
// itself, and its coins fly to the purse.
#include "Toolkit/toolkitClasses.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "gallery/Page.h"
#include "gallery/Purse.h"

#include <array>

namespace gallery {

using namespace engine;

namespace {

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

class HarvestRow : public ListCell, public MemberAssigner, public SelectorResolver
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
        m_button->setEnabled(stock > 0);
    }
    Point coinPlace() const
    {
        return m_button->toWorld({m_button->size().width / 2, m_button->size().height / 2});
    }

    bool onAssignUIFileMember(Node*, const std::string& name, Node* node) override
    {
        return assignMember(name, node,
                            {{"icon", m_icon},
                             {"title", m_title},
                             {"remark", m_remark},
                             {"price", m_price},
                             {"stock", m_stock},
                             {"sell", m_button}});
    }
    PressHandler onResolveUIFileSelector(Node*, const std::string& name) override
    {
        return findSelector(name, this, {{"sell", &HarvestRow::onSell}});
    }

private:
    void onSell() { m_sell(this); }

    Ref<Picture> m_icon;
    Ref<Label> m_title;
    Ref<Label> m_remark;
    Ref<Label> m_price;
    Ref<Label> m_stock;
    Ref<ImageButton> m_button;
    std::function<void(HarvestRow*)> m_sell;
};

/// Says something for a moment and goes.
class Notice : public Node, public MemberAssigner
{
public:
    static void show(Node* above, const std::string& icon, const std::string& text)
    {
        const auto notice = UIFile::readAs<Notice>("notice", ClassTable().add<Notice>("Notice"));
        if (!notice)
            return;
        notice->m_icon->swapPicture(icon);
        notice->m_text->setString(text);
        above->addChild(notice);
        Player* player = Player::of(notice);
        player->run("show");
        player->removeAtEnd(notice);
    }
    bool onAssignUIFileMember(Node*, const std::string& name, Node* node) override
    {
        return assignMember(name, node, {{"icon", m_icon}, {"text", m_text}});
    }

private:
    Ref<Picture> m_icon;
    Ref<Label> m_text;
};

class Stall : public Page, public ListSource, public LoadedListener
{
public:
    Stall()
    {
        for (std::size_t i = 0; i < m_stock.size(); ++i)
            m_stock[i] = kHarvest[i].stock;
    }

    void onUIFileLoaded(Node*) override
    {
        const auto list = make<ListView>(m_place->size(), this);
        m_place->addChild(list);
        list->reloadData();
    }

    int numberOfCells(ListView*) override { return static_cast<int>(m_stock.size()); }
    Size cellSize(ListView* list) override { return {list->size().width, kRowHeight}; }
    Ref<ListCell> cellAt(ListView* list, int index) override
    {
        Ref<HarvestRow> row = dynamic_cast<HarvestRow*>(list->freeCell().get());
        if (!row)
            row = UIFile::readAs<HarvestRow>("harvest_row", toolkitClasses().add<HarvestRow>("HarvestRow"));
        if (row)
            row->show(index, m_stock[index], [this, index](HarvestRow* sold) { sell(index, sold); });
        return row;
    }

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override
    {
        return Page::onAssignUIFileMember(target, name, node) ||
               assignMember(name, node, {{"list", m_place}});
    }

private:
    static constexpr float kRowHeight = 60;

    void sell(int index, HarvestRow* row)
    {
        const Harvest& harvest = kHarvest[index];
        row->showStock(--m_stock[index]);
        Purse::current()->earn(harvest.price, row->coinPlace());
        Notice::show(this, pictureOf(harvest), std::string(harvest.name) + " sold!");
    }

    std::array<int, std::size(kHarvest)> m_stock;
    Ref<Node> m_place;
};

} // namespace

void addStall(ClassTable& classes)
{
    classes.add<Stall>("Stall");
}

} // namespace gallery

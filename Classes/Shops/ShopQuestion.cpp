/*
 * Fills and shows a popup that asks about one tapped thing. ask() sets the texts and icon and
 * picks between price and stored amount; open() and showAtRest() set no content and differ in the
 * sequence they run. A tap on buy ends in the subclass's onBuy().
 */
#include "Shops/ShopQuestion.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Data/ObjectKind.h"
#include "Shops/productLook.h"

namespace {

constexpr float kPriceMiddle = 24;

} // namespace

void ShopQuestion::onUILoaded()
{
    m_keepTextures = true; // the shelves behind it scroll on afterwards
    on("buy", [this] { onBuy(); });
    on("cancel", [this] { close(); });
    on("close", [this] { close(); });
}

void ShopQuestion::ask(const ObjectKind& kind, const std::string& name, int stored)
{
    m_name->setString(name);
    m_icon->setVisible(m_icon->swapPicture(kind.code + "_icon.png"));
    m_title->setString(STR::get(stored > 0 ? "SHOP_BUY_POPUP_TITLE_STOCKED" : "SHOP_BUY_POPUP_TITLE"));
    m_buy->setString(STR::get(stored > 0 ? "PLACE" : "BUY"));
    if (stored > 0)
        showStock(stored);
    else
        showPriceTag(kind.getNextObjectPrices(false), m_priceIcon, m_price);

    // The last closing has cut their swing short.
    for (JellButton* button : {m_buyBtn.get(), m_cancelBtn.get()}) {
        button->stopActions();
        button->setScale(1);
    }
}

void ShopQuestion::showStock(int count)
{
    m_priceIcon->setVisible(false);
    m_price->setString(make_string::format("x%d", count));
    // Centres the amount on x = 24: a label 10 wide starts at 24 - 5 = 19. Its width counts only
    // once the new text is set.
    m_price->setPosition(kPriceMiddle - m_price->size().width / 2, m_price->position().y);
}

bool ShopQuestion::open()
{
    player()->run("open");
    return UILayerModal::open();
}

void ShopQuestion::showAtRest()
{
    player()->run("rest");
    setVisible(true);
}

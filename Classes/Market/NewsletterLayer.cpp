/*
 * Rows show entries of RoadsideShopMgr::adverts, tied to them by index and seller instead of by
 * pointer, because setBillboard() empties and refills that list. A row reaches its entry through
 * advert(), which gives null once the two no longer match. The page hands out indices in
 * refresh(), and a tap on a row marks the advert and asks for the farm of its seller.
 */
#include "Market/NewsletterLayer.h"

#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/RoadsideShopUI.h"
#include "Social/PortraitMgr.h"

namespace {
constexpr int kWidthOfName = 110;
constexpr int kWidthOfItemName = 84;
} // namespace

// --- An advert ---------------------------------------------------------------------------------------------

void NewsletterItem::onUILoaded()
{
    on("onNewsSelected", [this] { onNewsSelected(); });
}

NItem* NewsletterItem::advert() const
{
    std::vector<NItem>& adverts = RoadsideShopMgr::instance()->adverts;
    // The index alone could hit another seller's advert after the list has changed. A user id of 0
    // marks a blank row.
    return m_userId != 0 && m_index < adverts.size() && adverts[m_index].userId == m_userId
               ? &adverts[m_index]
               : nullptr;
}

void NewsletterItem::show(std::size_t index)
{
    const std::vector<NItem>& adverts = RoadsideShopMgr::instance()->adverts;
    m_index = index;
    m_userId = index < adverts.size() ? adverts[index].userId : 0;
    const NItem* shown = advert();
    // A blank row keeps its old texts and pictures; only the animation changes.
    Player::of(this)->run(shown ? "normal" : "blank");
    if (!shown)
        return;
    const Item* item = DataMgr::instance()->getItem(shown->itemId);
    make_string::trunc(m_name, shown->nickname, kWidthOfName);
    // An item id that DataMgr doesn't know gives an empty name here and the blank picture below.
    make_string::trunc(m_itemName, item ? item->getName() : "", kWidthOfItemName);
    m_icon->swapPicture(item ? item->iconFile() : "dummy_blank.png");
    m_count->setString(make_string::format("x%d", shown->itemCount));
    m_price->setString(std::to_string(shown->itemPrice));
    m_needHelp->setVisible(shown->isHelp);
    m_visited->setVisible(shown->visited);
    refreshPortrait();
    restoreScale();
}

void NewsletterItem::refreshPortrait()
{
    if (const NItem* shown = advert())
        PortraitMgr::instance()->show(m_portrait, shown->imgUrl, shown->userId);
}

void NewsletterItem::runAnimation(const std::string& name)
{
    if (advert())
        Player::of(this)->run(name);
}

void NewsletterItem::onNewsSelected()
{
    NItem* chosen = advert();
    if (!chosen || Stage::g_stage->isLoading())
        return;
    RoadsideShopUI::g_openAfterGetUserHome = true;
    // The mark is kept in the list itself, so it is lost when the next billboard arrives. The row
    // shows it at its next show().
    chosen->visited = true;
    Stage::g_stage->closeCurUI();
    Comm::instance()->getUserHome(m_userId, false);
}

// --- The page ----------------------------------------------------------------------------------------------

Ref<NewsletterLayer> NewsletterLayer::createFromUIFile()
{
    return readUI<NewsletterLayer>("newsletter_layer", ClassTable().add<NewsletterItem>("NewsletterItem"));
}

void NewsletterLayer::refresh()
{
    // Before a page is set, page - 1 would wrap round to a huge unsigned index.
    if (page < 1)
        return;
    // Page 2 takes the indices 6 to 11; with 8 adverts in the list, its last four rows go blank.
    for (std::size_t row = 0; row < kRows; ++row)
        m_items[row]->show(kRows * static_cast<std::size_t>(page - 1) + row);
}

void NewsletterLayer::refreshPortrait()
{
    for (NewsletterItem* item : m_items)
        item->refreshPortrait();
}

void NewsletterLayer::runAnimaition(const std::string& name)
{
    for (NewsletterItem* item : m_items)
        item->runAnimation(name);
}

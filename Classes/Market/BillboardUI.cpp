/*
 * Runs the screen with the pages of adverts. open() starts it in a loading state and reload()
 * builds the pages; until then shownPage() gives null and its callers do nothing. Turning to a
 * page fills that page and stores its number class-wide, so a later screen can come back to it. A
 * new edition is paid for in onReset() and shown by resetComplete().
 */
#include "Market/BillboardUI.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/oneTapDeals.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/dealing.h"
#include "Social/PortraitMgr.h"

#include <utility>

namespace {
constexpr int kPages = 6;
}

Ref<BillboardUI> BillboardUI::createFromUIFile()
{
    auto board = readUI<BillboardUI>("newsletter_hj", ClassTable().add<PagedScrollLayer>("PagedScrollLayer"));
    if (!board)
        logAssert("BillboardUI loading failed.");
    return board;
}

void BillboardUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onReset", [this] { onReset(); });
    showPrice();
}

bool BillboardUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("loading");
    schedule("checkPortrait", every(1), [this](float) {
        // The flag is read and cleared in one step, so one arrival of portraits causes one
        // refresh.
        if (std::exchange(Stage::g_portraitSection[PORTRAIT_BILLBOARD], false) && shownPage())
            shownPage()->refreshPortrait();
    });
    schedule("checkNewDay", everyFrame(), [this](float) {
        // Once the time has run out, the count of resets starts over, and the price that follows
        // from it is shown again.
        if (RoadsideShopMgr::instance()->getResetRemainingTime() > 0)
            return;
        RoadsideShopMgr::instance()->resetCountReset();
        showPrice();
    });
    return true;
}

// --- The pages ---------------------------------------------------------------------------------------------

void BillboardUI::reload(bool fromFirstPage)
{
    const int wanted = fromFirstPage ? 0 : s_lastPage;
    s_lastPage = wanted;
    m_pages.clear();
    for (int number = 1; number <= kPages; ++number) {
        const auto page = NewsletterLayer::createFromUIFile();
        // One page that fails to load drops them all, so shownPage() finds none instead of an
        // incomplete set.
        if (!page)
            return m_pages.clear();
        page->page = number; // its rows are blank until it is turned to
        m_pages.push_back(page);
    }
    m_scroll->initWithLayers({m_pages.begin(), m_pages.end()}, this);
    m_scroll->setTouchArea(m_board);
    // The stored number counts from 0 and the scroll layer from 1: a stored 2 opens page 3.
    if (!fromFirstPage)
        m_scroll->setCurrentPage(wanted + 1);
    showPrice();
    showPageMark();
}

NewsletterLayer* BillboardUI::shownPage() const
{
    const int page = m_scroll->currentPage();
    return page >= 1 && page <= std::ssize(m_pages) ? m_pages[static_cast<std::size_t>(page - 1)].get()
                                                    : nullptr;
}

void BillboardUI::refresh()
{
    if (NewsletterLayer* page = shownPage())
        page->refresh();
}

void BillboardUI::scrollLayerDidScroll(PagedScrollLayer*)
{
    // While a paid edition is on its way, a swipe neither refills a page nor changes the stored
    // number.
    if (m_isResetting || !shownPage())
        return;
    refresh();
    s_lastPage = m_scroll->currentPage() - 1;
    showPageMark();
}

void BillboardUI::showPageMark()
{
    player()->run("page" + std::to_string(m_scroll->currentPage()));
}

// --- A new edition -----------------------------------------------------------------------------------------

void BillboardUI::showPrice()
{
    m_resetPrice->setString(make_string::formatNumber(RoadsideShopMgr::instance()->getResetGem()));
}

void BillboardUI::onReset()
{
    const int price = RoadsideShopMgr::instance()->getResetGem();
    // The flag stays set until resetComplete(), so a second tap can't pay twice for one edition.
    if (m_isResetting || oneTapDeals::areResting())
        return;
    if (!dealing::hasGems(price))
        return Stage::g_stage->openInsufficientDiaUI();
    // Looked up before the gems are spent, so nothing is paid while there is no page to renew.
    NewsletterLayer* page = shownPage();
    if (!page)
        return;
    page->runAnimaition("out");
    m_isResetting = true;
    dealing::spend(PlumvexCaller::MONEY_U_ROADSHOPADRESET_RoadShopAdReset, CURRENCY_GEM, price);
    Stage::g_stage->showPacketLoading();
    Comm::instance()->billboardReset();
}

void BillboardUI::resetComplete()
{
    m_isResetting = false;
    oneTapDeals::rest(); // the next edition costs more
    for (const Ref<NewsletterLayer>& page : m_pages)
        page->refresh();
    if (!m_pages.empty())
        m_pages.front()->runAnimaition("in");
}

/*
 * Lays the pages out in a row and scrolls by moving the whole layer: a page shows when the layer's
 * x equals placeOf(page). Dragging shifts the layer from the place of the current page, and when
 * the last finger lifts, the way it went chooses the next, the previous or the same page.
 * setCurrentPage() and moveToPage() both stop running actions first and then tell the delegate.
 */
#include "Toolkit/PagedScrollLayer.h"

#include "engine/View.h"

namespace {

constexpr float kMoveSeconds = 0.17f;
constexpr int kSwipeShare = 128; // of the page's width

} // namespace

Ref<PagedScrollLayer> PagedScrollLayer::layerWithLayers(const std::vector<Ref<Node>>& pages,
                                                        PagedScrollDelegate* delegate)
{
    auto layer = make<PagedScrollLayer>();
    return layer && layer->initWithLayers(pages, delegate) ? layer : nullptr;
}

bool PagedScrollLayer::init()
{
    if (!Layer::init())
        return false;
    setSize(View::designSize());
    enableTouch();
    return true;
}

bool PagedScrollLayer::initWithLayers(const std::vector<Ref<Node>>& pages, PagedScrollDelegate* delegate)
{
    removeAllChildren();
    if (!init())
        return false;
    m_delegate = delegate;
    m_pageWidth = static_cast<int>(View::designSize().width);
    m_numberOfPages = 0;
    for (const Ref<Node>& page : pages) {
        page->setAnchor({0, 0});
        // Page 1 stands one page width from the layer's origin, not at 0; m_basePosition takes
        // that width off again.
        page->setPosition(static_cast<float>(++m_numberOfPages * m_pageWidth), 0);
        addChild(page);
    }
    // Without a parent, as when layerWithLayers() makes the layer, the parent counts as one page
    // wide.
    const int parentWidth = parent() ? static_cast<int>(parent()->size().width) : m_pageWidth;
    // With parent and page both 1000 wide the base is 500 - 1000 = -500, so page 1 at x 1000 lands
    // on 500, the middle. For page 2 the layer goes to -1500, and 2000 lands on 500 again.
    m_basePosition = parentWidth / 2 - m_pageWidth;
    setCurrentPage(1);
    return true;
}

void PagedScrollLayer::setCurrentPage(int page)
{
    stopActions();
    setPosition(static_cast<float>(placeOf(page)), position().y);
    m_currentPage = page;
    tellDelegate();
}

void PagedScrollLayer::moveToPage(int page)
{
    stopActions();
    run(moveTo(kMoveSeconds, {static_cast<float>(placeOf(page)), position().y}));
    // The new page counts before the move has ended, so the delegate and a touch during the move
    // already work from it.
    m_currentPage = page;
    tellDelegate();
}

void PagedScrollLayer::tellDelegate()
{
    if (m_delegate)
        m_delegate->scrollLayerDidScroll(this);
}

void PagedScrollLayer::onExit()
{
    Layer::onExit();
    m_touchArea = nullptr;
}

// --- Swipes ------------------------------------------------------------------------------------------------

bool PagedScrollLayer::onTouchBegan(Touch* touch, TouchEvent*)
{
    // Only the first finger must hit the touch area and sets the start of the swipe; further ones
    // just join.
    if (touches().count() == 0) {
        if (m_touchArea && !m_touchArea->hit(touch->location()))
            return false;
        m_swipeStart = static_cast<int>(touch->location().x);
    }
    touches().add(touch);
    return true;
}

void PagedScrollLayer::onTouchMoved(Touch* touch, TouchEvent*)
{
    if (touch != touches().first())
        return;
    stopActions(); // the finger takes over from a page that still moves
    const float way = touch->location().x - static_cast<float>(m_swipeStart);
    setPosition(static_cast<float>(placeOf(m_currentPage)) + way, position().y);
}

void PagedScrollLayer::onTouchEnded(Touch* touch, TouchEvent*)
{
    touches().remove(touch);
    if (touches().count() > 0)
        return;
    const int way = static_cast<int>(touch->location().x) - m_swipeStart;
    const int limit = m_pageWidth / kSwipeShare;
    // With pages 1280 wide the limit is 10: a way of -11 moves on, -10 slides back. The first and
    // last page have no neighbour on one side, so they slide back too.
    if (way < -limit && m_currentPage < m_numberOfPages)
        moveToNextPage();
    else if (way > limit && m_currentPage > 1)
        moveToPreviousPage();
    else
        moveToPage(m_currentPage);
}

void PagedScrollLayer::onTouchCancelled(Touch* touch, TouchEvent*)
{
    // A cancelled touch never changes the page, however far it went.
    touches().remove(touch);
    if (touches().count() == 0)
        moveToPage(m_currentPage);
}

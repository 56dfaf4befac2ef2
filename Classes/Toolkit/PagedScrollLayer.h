// Pages side by side, each as wide as the screen. A swipe moves on by one page. What a page holds is placed
// around its origin, which comes to stand in the middle of the layer's parent.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

#include <vector>

class PagedScrollLayer;

class PagedScrollDelegate
{
public:
    virtual ~PagedScrollDelegate() = default;
    /// The page has changed, or a swipe has not been enough. The layer may still be on its way.
    virtual void scrollLayerDidScroll(PagedScrollLayer* layer) = 0;
};

class PagedScrollLayer : public Layer
{
public:
    static Ref<PagedScrollLayer> layerWithLayers(const std::vector<Ref<Node>>& pages,
                                                 PagedScrollDelegate* delegate = nullptr);
    bool init() override;
    /// Takes the place of the pages before, and shows the first.
    bool initWithLayers(const std::vector<Ref<Node>>& pages, PagedScrollDelegate* delegate = nullptr);

    /// Pages count from 1.
    int currentPage() const { return m_currentPage; }
    /// At once.
    void setCurrentPage(int page);
    void moveToPage(int page);
    void moveToNextPage() { moveToPage(m_currentPage + 1); }
    void moveToPreviousPage() { moveToPage(m_currentPage - 1); }

    /// Only there a swipe may begin. Forgotten when the layer leaves the scene.
    void setTouchArea(Node* area) { m_touchArea = area; }

    void onExit() override;
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

private:
    int placeOf(int page) const { return m_basePosition - (page - 1) * m_pageWidth; }
    void tellDelegate();

    PagedScrollDelegate* m_delegate = nullptr;
    int m_pageWidth = 0;
    int m_currentPage = 0;
    int m_numberOfPages = 0;
    int m_basePosition = 0; ///< of the layer, while it shows the first page
    int m_swipeStart = 0;
    Weak<Node> m_touchArea;
};

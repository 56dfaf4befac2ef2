// The newspaper with what other players offer, six pages to swipe through. Gems bring a new edition at once,
// and each one of a day costs more.
#pragma once

#include "Base/Singleton.h"
#include "Market/NewsletterLayer.h"
#include "Toolkit/PagedScrollLayer.h"
#include "Toolkit/UILayerModal.h"

#include <vector>

class BillboardUI : public UILayerModal, PagedScrollDelegate
{
public:
    static Ref<BillboardUI> createFromUIFile();
    BillboardUI() { m_keepTextures = true; }

    /// It waits until the first reload().
    bool open() override;
    /// Else it comes back to the page that was read last.
    void reload(bool fromFirstPage);
    /// The edition that was paid for has come.
    void resetComplete();
    void refresh() override;

private:
    void onUILoaded() override;
    void scrollLayerDidScroll(PagedScrollLayer*) override;
    /// Null while it waits.
    NewsletterLayer* shownPage() const;
    void showPageMark();
    void showPrice();
    void onReset();

    static inline int& s_lastPage = classWide(0); ///< from 0

    Named<PagedScrollLayer> m_scroll{this, "layer_scroll"};
    Named<Label> m_resetPrice{this, "reset_price"};
    std::vector<Ref<NewsletterLayer>> m_pages;
    bool m_isResetting = false;
};

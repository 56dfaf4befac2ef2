/*
 * Lists the counters of HistoryMgr: create builds the list and fills it at once, and reload reads
 * the counters again, going back to the top unless the offset is to be kept.
 */
#include "Social/HistoryPage.h"

#include "Social/HistoryMgr.h"

void HistoryItem::setInfo(const HistoryInfo& info)
{
    const HistoryMgr::Row row = HistoryMgr::getIFromType(info.type, info.count);
    m_icon->setVisible(!row.icon.empty() && m_icon->swapPicture(row.icon));
    m_desc->setString(row.title);
    m_count->setString(row.text);
}

Ref<HistoryPage> HistoryPage::create(Size size)
{
    auto page = make<HistoryPage>();
    page->setSize(size);
    page->m_rows = make<ItemList<HistoryItem>>(page.get(), ListLayout{.item = "profile_history_item"});
    page->reload(false);
    return page;
}

void HistoryPage::reload(bool keepOffset)
{
    const std::vector<HistoryInfo>& history = HistoryMgr::instance()->history();
    // The lambda holds a copy of the counters, so its indices stay valid even after setHistory has
    // replaced the list.
    m_rows->show(history.size(), [history](HistoryItem& row, int index) {
        row.setInfo(history[static_cast<std::size_t>(index)]);
    });
    if (!keepOffset)
        m_rows->scrollTo(0);
}

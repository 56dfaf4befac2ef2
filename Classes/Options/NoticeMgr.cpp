/*
 * Splits the notice document into popups and banners, and keeps which popups have been dismissed.
 * initInfo() has to run before load(), because load() compares the saved version with m_version
 * and finds the popups by id. Popups are walked by m_position, one per call of nextDue(), while
 * banners are looked up by index or link whether due or not.
 */
#include "Options/NoticeMgr.h"

#include "Data/FileMgr.h"
#include "Events/EventFields.h"

namespace {

constexpr const char* kFile = "notice_option";
constexpr std::string_view kGemBanner = "ui_gem_store";

} // namespace

bool NoticeMgr::initInfo(const Json::Value& document)
{
    traceJson("NOTICE_INFO", document);
    m_version = json::number(document, "noticeinfo_version");
    m_notices.clear();
    m_banners.clear();
    for (const Json::Value& element : json::list(document, "noticeinfo")) {
        NoticeInfo notice;
        notice.init(element);
        (notice.noticeType == "BANNER" ? m_banners : m_notices).push_back(std::move(notice));
    }
    // Stable, so notices with an equal order stay in the sequence of the document.
    std::ranges::stable_sort(m_notices, {}, &NoticeInfo::order);
    std::ranges::stable_sort(m_banners, {}, &NoticeInfo::order);
    return true;
}

void NoticeMgr::load()
{
    const std::string text = FileMgr::instance()->loadFile(kFile);
    if (text.empty())
        return;
    Json::Value saved;
    json::parse(text, saved);
    // Pictures are filed under the id of their notice, so one from another version could belong to
    // something else. The dismissals below are still taken over, wherever an id is still known.
    if (json::number(saved, "version") != m_version)
        FileMgr::instance()->removeAllFilesInFolder(kFolder);
    for (const Json::Value& entry : json::list(saved, "list"))
        if (NoticeInfo* notice = getNoticeById(json::number(entry, "id")))
            notice->dismissedAt = readTime(entry, "time");
}

void NoticeMgr::save()
{
    Json::Value saved;
    saved["version"] = m_version;
    Json::Value& dismissed = saved["list"];
    for (const NoticeInfo& notice : m_notices) {
        if (notice.dismissedAt == 0)
            continue;
        Json::Value& entry = dismissed.append({});
        entry["id"] = notice.noticeId;
        entry["time"] = notice.dismissedAt;
    }
    FileMgr::instance()->saveFile(kFile, json::indented(saved));
}

// --- Popups ------------------------------------------------------------------------------------------------

NoticeInfo* NoticeMgr::nextDue(bool isLaunch)
{
    // The step comes before the search, so the notice returned last is not offered again: after
    // index 2 the search begins at 3, and after rewind() at 0.
    for (int index = ++m_position; index < std::ssize(m_notices); ++index) {
        NoticeInfo& notice = m_notices[index];
        if ((isLaunch || !notice.isOnlyAtLaunch) && notice.needToShow()) {
            m_position = index;
            return &notice;
        }
    }
    return nullptr;
}

NoticeInfo* NoticeMgr::getNoticeById(int id)
{
    return findEntry(m_notices, id, &NoticeInfo::noticeId);
}

// --- Banners -----------------------------------------------------------------------------------------------

const NoticeInfo* NoticeMgr::getBanner(int index) const
{
    return index >= 0 && index < std::ssize(m_banners) ? &m_banners[index] : nullptr;
}

const NoticeInfo* NoticeMgr::getBanner(std::string_view link) const
{
    return findEntry(m_banners, link, &NoticeInfo::link_url);
}

bool NoticeMgr::enabledGemBanner() const
{
    const NoticeInfo* banner = getBanner(kGemBanner);
    return banner && banner->needToShow();
}

// Without a banner this is 0, the same as for a window that has begun or ended, so 0 alone does
// not tell whether the sale is on. enabledGemBanner() answers that.
std::int64_t NoticeMgr::getGemBannerTime(bool toEnable) const
{
    const NoticeInfo* banner = getBanner(kGemBanner);
    if (!banner)
        return 0;
    return toEnable ? banner->getTimeToEnable() : banner->getTimeToDisable();
}

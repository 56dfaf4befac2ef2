// The guest book's stickers: their list, and the download of their pictures.
#include "Mail/GuestBookMgr.h"

#include "Base/plainNames.h"
#include "Modes/StageInterface.h"
#include "Net/BackgroundTask.h"
#include "Toolkit/UILayer.h"
#include "engine/Files.h"
#include "engine/Picture.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

constexpr std::size_t kLongestVersion = 10;
// The tries are pooled for the whole download, not counted for each picture.
constexpr std::size_t kTriesPerIcon = 5;
constexpr double kConnectSeconds = 10;

bool isPresent(const std::string& path)
{
    // On failure file_size returns the largest value of its type, which would pass for a size, so
    // the error code must be checked as well. An empty file counts as missing and is fetched
    // again.
    std::error_code fault;
    return fs::file_size(path, fault) > 0 && !fault;
}

/// On the worker's thread.
bool downloadIcon(zunoCurl& client, const std::string& url, const std::string& path)
{
    std::error_code fault;
    fs::create_directories(fs::path(path).parent_path(), fault); // without it the transfer fails
    ScreenLog::instance()->trace("guest book icon url : %s", url.c_str());
    return client.performDownload(url, path, ".tmp");
}

} // namespace

// Takes the last folder before the file name: "/icons/v12/cat.png" gives "v12". Without a slash
// rfind returns npos, npos + 1 is 0, and the start of the whole text is taken.
std::string GuestBookIconInfo::getVersionName() const
{
    const std::string folders = img_cdn_url.substr(0, img_cdn_url.rfind('/'));
    return folders.substr(folders.rfind('/') + 1, kLongestVersion);
}

std::string GuestBookIconInfo::getFileName() const
{
    return img_cdn_url.substr(img_cdn_url.rfind('/') + 1);
}

// The version is part of the path, so a sticker whose version changes is not found on disk and is
// downloaded anew.
std::string GuestBookIconInfo::path() const
{
    const std::string version = getVersionName(), file = getFileName();
    if (!isPlainFileName(version) || !isPlainFileName(file))
        return {};
    return Files::writablePath() + "guest_book/" + version + "/" + file;
}

// Defined here, where BackgroundTask is complete: the header only declares it, and unique_ptr
// needs the whole type to delete it.
GuestBookMgr::GuestBookMgr() = default;
GuestBookMgr::~GuestBookMgr() = default;

void GuestBookMgr::setGuestBookIconInfo(const Json::Value& list)
{
    m_stickers.clear();
    for (const Json::Value& row : list)
        m_stickers.push_back({json::number(row, "sticker_id"), json::number(row, "order_seq"),
                              json::text(row, "img_cdn_url")});
    // Notes refer to places in this sorted list, so its order decides which picture they show. The
    // stable sort leaves rows of equal order_seq as they were sent.
    std::ranges::stable_sort(m_stickers, {}, &GuestBookIconInfo::order_seq);
}

// The pointer leads into m_stickers and holds only until the list is set again.
const GuestBookIconInfo* GuestBookMgr::getGuestBookIconInfo(std::int64_t index) const
{
    return index >= 0 && index < std::ssize(m_stickers) ? m_stickers.data() + index : nullptr;
}

void GuestBookMgr::showSticker(Picture* picture, std::int64_t index) const
{
    const GuestBookIconInfo* sticker = getGuestBookIconInfo(index);
    picture->setVisible(sticker && isPresent(sticker->path()) && picture->swapPicture(sticker->path()));
}

// Has to run before downloadIcons, as it fills the pending list and clears an earlier failure. A
// sticker without a usable path is left out, so it cannot hold up the loading.
bool GuestBookMgr::checkIconFiles()
{
    m_download.reset(); // of a login that was broken off
    m_hasFailed = false;
    m_pendingIcons.clear();
    for (const GuestBookIconInfo& sticker : m_stickers) {
        if (sticker.path().empty())
            logError("A sticker has no usable name.");
        else if (!isPresent(sticker.path()))
            m_pendingIcons.push_back(sticker);
    }
    return m_pendingIcons.empty();
}

// The first poll with pending pictures starts the task, later ones wait, and the one that finds it
// finished collects the outcome. After a failure the result stays false until checkIconFiles runs
// again.
bool GuestBookMgr::downloadIcons()
{
    if (m_hasFailed)
        return false;
    if (!m_pendingIcons.empty()) {
        std::vector<std::pair<std::string, std::string>> wanted;
        // Taking the list also empties it, so the next poll does not start a second download.
        for (const GuestBookIconInfo& sticker : std::exchange(m_pendingIcons, {}))
            wanted.emplace_back(EnvMgr::instance()->cdnUrl + sticker.img_cdn_url, sticker.path());
        const std::chrono::duration<double> patience(std::min(kConnectSeconds, g_mostStillSeconds));

        m_download = std::make_unique<BackgroundTask<Outcome>>();
        m_download->start([wanted, patience](zunoCurl& client, std::stop_token stop) {
            auto next = wanted.begin();
            // For 3 pictures the loop allows 16 tries in all. A picture that fails is tried again
            // at once, unless the failed try lasted as long as the patience.
            for (std::size_t tries = 0; tries <= kTriesPerIcon * wanted.size() && !stop.stop_requested();
                 ++tries) {
                const auto start = std::chrono::steady_clock::now();
                if (downloadIcon(client, next->first, next->second)) {
                    if (++next == wanted.end())
                        return Outcome::Done;
                } else if (std::chrono::steady_clock::now() - start >= patience) {
                    return Outcome::StoodStill;
                }
            }
            return Outcome::Failed;
        });
    }
    if (!m_download)
        return true;
    if (m_download->isRunning())
        return false;
    // The task is taken out first, so that after a success or a standstill the next poll finds
    // none and returns true.
    m_hasFailed = std::exchange(m_download, nullptr)->take() == Outcome::Failed;
    if (m_hasFailed && StageInterface::m_instance)
        StageInterface::m_instance->logAndRestart("Can't connect to CDN", "");
    return !m_hasFailed;
}

/*
 * Brings the resource packs in the "ddr" folder in line with the lists that the server gives out.
 * A background fetch checks installed files and loads the lists; initialize() turns its findings
 * into m_packs, the queue of packs to fetch. downloadDdrs() and extractDdrs() are then polled: a
 * call takes the outcome of the finished task, moves that pack's stage and starts the next one. A
 * failure sets the pack back to MISSING, so extraction falls back to downloading. m_current points
 * into m_packs, which is rebuilt only while m_task is idle.
 */
#include "Data/DdrMgr.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/plainNames.h"
#include "Data/FileMgr.h"
#include "Net/zunoDefaults.h"
#include "Platform/PlumvexCaller.h"
#include "Toolkit/MsgBox.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <ranges>
#include <set>
#include <utility>

namespace fs = std::filesystem;

namespace {

constexpr const char* kFolder = "ddr";
constexpr const char* kPictureFolders[] = {"resources-iphone/", "resources-iphonehd/"};
// brushDdrs() deletes it and firstIncomplete() overlooks its absence; both need the same name, or
// the deletion would make its pack count as damaged.
constexpr const char* kOutdatedSprite = "deco_obj_p_004";
constexpr int kMostListTries = 3;
constexpr double kLongestList = 20; // seconds
constexpr int kMostPackTries = 4;
constexpr std::int64_t kLargestPack = std::int64_t{1} << 40;

std::string pathOf(const std::string& name)
{
    return Files::writablePath() + kFolder + "/" + name;
}

/// For its archive and what comes out of it.
std::int64_t roomFor(const DdrInfo& pack)
{
    // The cap keeps the doubling in range: a listed size of 2^62 would overflow, while with the
    // cap the result is at most 2^41.
    return 2 * std::min(pack.size, kLargestPack);
}

/// Of a file that several packs bring, the content of the last one counts.
std::set<std::string> findSpoiled(const std::stop_token& stop)
{
    std::map<std::string, ZipExtract::File> files;
    std::set<std::string> marks;
    std::error_code fault;
    for (const fs::directory_entry& entry : fs::directory_iterator(pathOf(""), fault))
        if (entry.is_regular_file(fault))
            marks.insert(entry.path());
    // The set puts the marks in the order of their names, which a directory walk does not promise;
    // if marks a and b both list x.png, the entry of b stays.
    for (const std::string& mark : marks)
        if (const auto installed = ZipExtract::installedFiles(mark))
            for (const auto& [name, file] : *installed)
                files.insert_or_assign(name, file);

    std::set<std::string> spoiled;
    for (const auto& [name, file] : files) {
        if (stop.stop_requested())
            break;
        // A missing file or one of the wrong size is left to firstIncomplete(), which compares
        // sizes itself; the checksum is worked out only when the size fits.
        if (file.checksum && fs::file_size(pathOf(name), fault) == file.size &&
            ZipExtract::checksumOf(pathOf(name)) != *file.checksum)
            spoiled.insert(name);
    }
    return spoiled;
}

/// The key of the first pack that is missing or has a damaged file; empty when all are whole.
std::string firstIncomplete(const std::map<std::string, DdrInfo>& packs, const std::set<std::string>& spoiled)
{
    std::string first;
    std::set<std::string> replaced; // by later packs
    // Walks from the last key to the first and overwrites the result at each find, so the lowest
    // incomplete key remains: with a and c incomplete it becomes c, then a.
    for (const std::string& key : packs | std::views::keys | std::views::reverse) {
        const auto files = ZipExtract::installedFiles(pathOf(key));
        if (!files) {
            first = key;
            continue;
        }
        for (const auto& [name, file] : *files) {
            std::error_code fault;
            // insert() answers false when a later pack brings the same file, whose size may then
            // differ from what this pack lists. It comes first so that the exempt sprite is noted
            // too.
            const bool counts = replaced.insert(name).second && fs::path(name).stem() != kOutdatedSprite;
            if (counts && (fs::file_size(pathOf(name), fault) != file.size || spoiled.contains(name)))
                first = key;
        }
    }
    return first;
}

/// Of two packs with the same key, the first one counts.
bool addPacks(const std::string& text, std::map<std::string, DdrInfo>& packs)
{
    Json::Value list;
    if (!json::parse(text, list)) {
        logError(text.empty() ? "ddrinfo none." : "ddrinfo parse error.");
        return false;
    }
    if (!json::flag(list, "result") && json::text(list, "result") != "true") {
        logError("ddrinfo error.");
        return false;
    }
    for (const Json::Value& entry : json::list(list, "ddrinfo")) {
        DdrInfo pack{json::text(entry, "key"), json::text(entry, "cdn_url"),
                     json::integer(entry, "file_size")};
        // The key becomes a file name in the folder, alone and with ".zip"; a bad one costs its
        // entry, not the whole list.
        if (!isPlainFileName(pack.key)) {
            logError("ddrinfo error: a pack cannot be called \"" + pack.key + "\"");
            continue;
        }
        if (!pack.url.starts_with("http"))
            pack.url = EnvMgr::instance()->cdnUrl + pack.url;
        packs.try_emplace(pack.key, pack);
    }
    return true;
}

void giveUp(const std::string& fault, const std::string& message)
{
    logError(fault);
    MsgBox::show(message, MsgBox::OK, [] { Engine::end(); });
}

} // namespace

void DdrMgr::resetFlag()
{
    m_lists.stop();
    m_task.stop();
    m_listTries = 0;
    m_isDownloadTold = false;
}

// --- What is missing ---------------------------------------------------------------------------------------

bool DdrMgr::initialize()
{
    m_task.stop(); // an earlier session may have left it
    if (m_task.isRunning() || m_lists.isRunning())
        return false;
    const auto found = m_lists.take();
    if (found && readLists(*found)) {
        m_listTries = 0;
        return true;
    }
    // Counts 0, 1 and 2 start a fetch; at 3 it gives up and the count becomes 4, where canRetry()
    // turns false.
    if (m_listTries++ < kMostListTries)
        fetchLists();
    else
        giveUp("ddrinfo fault. try count = " + std::to_string(m_listTries), STR::get("CDN_UNAVAILABLE"));
    return false;
}

bool DdrMgr::canRetry() const
{
    return m_listTries <= kMostListTries;
}

void DdrMgr::fetchLists()
{
    const std::string api = zunoDefaults::ZUNOCURL_BASE_URL() + "/farm_vlumo/api/getDdrInfo/2/android/";
    const std::string pictures = EnvMgr::isHd() ? "/hd" : "/sd";
    std::vector<std::string> urls{api + STR::g_locale + pictures};
    if (SoundMgr::g_voice != STR::g_locale)
        urls.push_back(api + SoundMgr::g_voice + pictures);

    m_lists.start([urls](zunoCurl& client, const std::stop_token& stop) {
        Findings found{{}, findSpoiled(stop)};
        // A failed fetch leaves an empty text, so that readLists() refuses the findings as a whole
        // and initialize() uses up another try.
        for (const std::string& url : urls)
            found.lists.push_back(client.performFetch(url, kLongestList) ? client.getLastWebResponse() : "");
        return found;
    });
}

bool DdrMgr::readLists(const Findings& found)
{
    // Filled aside, so that a list that cannot be read leaves m_packs and the phase untouched. The
    // list for the text language comes first and wins for a key in both.
    std::map<std::string, DdrInfo> packs;
    for (const std::string& list : found.lists)
        if (!addPacks(list, packs))
            return false;

    m_phase = IDLE;
    m_packs.clear();
    const std::string first = firstIncomplete(packs, found.spoiled);
    for (const auto& [key, pack] : packs) {
        // Packs may replace files of earlier ones, so all that follow a missing one come after it again.
        if (!m_packs.empty() || key == first)
            m_packs.push_back(pack);
    }
    return true;
}

std::int64_t DdrMgr::getTotalDownloadSize() const
{
    std::int64_t sum = 0;
    for (const DdrInfo& pack : m_packs)
        if (pack.stage == DdrInfo::MISSING)
            sum += pack.size;
    return sum;
}

// --- Fetching it -------------------------------------------------------------------------------------------

DdrInfo* DdrMgr::firstBelow(DdrInfo::Stage stage)
{
    // Relies on the order of the stages and on m_packs being sorted by key, so packs are also
    // unpacked in that order. The pointer lasts until readLists() rebuilds the queue.
    const auto pack = std::find_if(m_packs.begin(), m_packs.end(),
                                   [stage](const DdrInfo& pack) { return pack.stage < stage; });
    return pack == m_packs.end() ? nullptr : &*pack;
}

bool DdrMgr::downloadDdrs()
{
    if (m_task.isRunning())
        return false;
    // The task may have been a download or an extraction; either way m_current is still the pack
    // it was started for.
    if (const auto stage = m_task.take())
        m_current->stage = *stage;

    const bool wasExtracting = std::exchange(m_phase, DOWNLOADING) == EXTRACTING;
    m_current = firstBelow(DdrInfo::DOWNLOADED);
    if (!m_current)
        return true;
    // Counts 0 to 3 start four downloads; at 4 the box is shown, and from 5 on this just answers
    // false, so it appears once. Failed extractions use up the same tries, as each leads to a new
    // download.
    const int tries = m_current->tryCount++;
    if (tries < kMostPackTries)
        startDownload();
    else if (tries == kMostPackTries)
        giveUp(wasExtracting ? "ddr extract error." : "ddr download error.",
               FileMgr::instance()->explainFailedDownload("CDN_UNAVAILABLE", roomFor(*m_current), kFolder));
    return false;
}

void DdrMgr::startDownload()
{
    if (!std::exchange(m_isDownloadTold, true))
        PlumvexCaller::getInstance()->INFLOW_TRACE("CDN_DOWNLOAD_S");
    FileMgr::instance()->makeDir(kFolder);
    const std::string archive = pathOf(m_current->key + ".zip");
    m_task.start([url = m_current->url, archive](zunoCurl& client, const std::stop_token&) {
        return client.performDownload(url, archive) ? DdrInfo::DOWNLOADED : DdrInfo::MISSING;
    });
}

bool DdrMgr::extractDdrs()
{
    // Also takes the outcome of the last extraction; after a failed one this answers false until
    // the pack is downloaded again.
    if (!downloadDdrs())
        return false;
    m_phase = EXTRACTING;
    m_current = firstBelow(DdrInfo::INSTALLED);
    if (!m_current)
        return true;
    startExtraction();
    return false;
}

void DdrMgr::startExtraction()
{
    if (std::exchange(m_isDownloadTold, false))
        PlumvexCaller::getInstance()->INFLOW_TRACE("CDN_DOWNLOAD_E");
    const std::string archive = pathOf(m_current->key + ".zip");
    m_task.start([this, archive](zunoCurl&, const std::stop_token& stop) {
        const bool isDone = m_extract.doExtract(archive, stop);
        std::error_code fault;
        // Goes in both cases: a broken archive must not lie in the way of its new download.
        fs::remove(archive, fault);
        return isDone ? DdrInfo::INSTALLED : DdrInfo::MISSING;
    });
}

DdrMgr::UpdateStatus DdrMgr::getUpdateStatus() const
{
    if (m_phase == IDLE)
        return {};
    const DdrInfo::Stage goal = m_phase == EXTRACTING ? DdrInfo::INSTALLED : DdrInfo::DOWNLOADED;
    const int packCount = static_cast<int>(m_packs.size());
    const auto done = std::count_if(m_packs.begin(), m_packs.end(),
                                    [goal](const DdrInfo& pack) { return pack.stage >= goal; });
    // With 2 of 5 packs done this is pack 3 of 5; with all 5 done the minimum keeps it at 5
    // instead of 6.
    UpdateStatus status{m_phase, 0, 0, std::min(static_cast<int>(done) + 1, packCount), packCount};
    if (m_phase == EXTRACTING) {
        status.current = m_extract.getStatus().doneCount;
        status.total = m_extract.getStatus().entryCount;
    } else if (m_current) {
        // An archive larger than listed cannot push progress past the total. Without a current
        // pack both numbers stay 0, so a caller must check before dividing.
        status.current = std::min(m_task.received(), m_current->size);
        status.total = m_current->size;
    }
    return status;
}

// --- Taking it away ----------------------------------------------------------------------------------------

void DdrMgr::deleteDdrFile(const std::string& name)
{
    // Resolving ".." first makes a name such as "../option" fail the prefix test. The "/" that
    // ends the folder also shuts out a neighbour like "ddr2".
    const std::string folder = fs::path(pathOf("")).lexically_normal();
    const std::string file = fs::path(pathOf(name)).lexically_normal();
    std::error_code fault;
    if (!file.starts_with(folder) || !fs::is_regular_file(file, fault) || !fs::remove(file, fault))
        return;
    Files::forgetLookups();
    Log::write(file + " deleted from ddr.");
}

void DdrMgr::deleteDdrSprite(const std::string& name, bool alsoPlist)
{
    for (const std::string folder : kPictureFolders) {
        deleteDdrFile(folder + name + ".png");
        if (alsoPlist)
            deleteDdrFile(folder + name + ".plist");
    }
}

void DdrMgr::brushDdrs()
{
    deleteDdrSprite(kOutdatedSprite, true);
}

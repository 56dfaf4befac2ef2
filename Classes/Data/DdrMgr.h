// Resource packs: pictures and voices that come after the game is installed. Each step is called again and
// again until it answers true; the work goes on in the background meanwhile. A pack that fails is fetched
// anew, a few times; then a box tells the player and ends the game.
#pragma once

#include "Base/Singleton.h"
#include "Data/ZipExtract.h"
#include "Engine.h"
#include "Net/BackgroundTask.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

struct DdrInfo
{
    enum Stage
    {
        MISSING,
        DOWNLOADED,
        INSTALLED
    };

    std::string key;
    std::string url;
    std::int64_t size = 0; ///< of the archive
    Stage stage = MISSING;
    int tryCount = 0;
};

class DdrMgr : public Singleton<DdrMgr>
{
public:
    /// Finds out which packs are missing.
    bool initialize();
    /// Whether it makes sense to call initialize() again.
    bool canRetry() const;
    std::int64_t getTotalDownloadSize() const;

    bool downloadDdrs();
    /// A pack whose archive is broken is downloaded again.
    bool extractDdrs();

    enum STATE
    {
        IDLE,
        DOWNLOADING, ///< counts the bytes of a pack
        EXTRACTING   ///< counts its files
    };
    struct UpdateStatus
    {
        STATE phase = IDLE;
        std::int64_t current = 100;
        std::int64_t total = 100;
        int pack = 1;
        int packCount = 1;
    };
    UpdateStatus getUpdateStatus() const;

    // What packs have brought can be taken away again. Names are relative to the folder of the packs.
    void deleteDdrFile(const std::string& name);
    /// In both resolutions.
    void deleteDdrSprite(const std::string& name, bool alsoPlist);
    /// Pictures that the game no longer wants from a pack.
    void brushDdrs();

    /// The session is over: what runs is given up, and initialize() may try as often as at first.
    void resetFlag();

private:
    struct Findings
    {
        std::vector<std::string> lists;
        std::set<std::string> spoiled; ///< installed files whose content is no longer that of their pack
    };

    void fetchLists();
    bool readLists(const Findings& found);
    DdrInfo* firstBelow(DdrInfo::Stage stage);
    void startDownload();
    void startExtraction();

    std::vector<DdrInfo> m_packs; ///< in the order of their keys
    DdrInfo* m_current = nullptr; ///< whose task runs
    STATE m_phase = IDLE;
    int m_listTries = 0;
    bool m_isDownloadTold = false; ///< to the analytics, once for all packs

    ZipExtract m_extract;
    BackgroundTask<Findings> m_lists;
    BackgroundTask<DdrInfo::Stage> m_task;
};

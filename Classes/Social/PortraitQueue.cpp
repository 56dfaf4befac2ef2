/*
 * Downloads pictures on up to six background threads that share one locked list. add() appends an
 * address and wakes an idle place among the workers; a worker takes the next entry, transfers it
 * with the lock released, then erases it or moves it to the back for a second try. Entries stay
 * listed while they are fetched, so duplicates can be found and slow transfers counted. A worker
 * ends when there is nothing it may take.
 */
#include "Social/PortraitQueue.h"

#include "Base/ScreenLog.h"
#include "Modes/StageInterface.h"
#include "Net/BackgroundTask.h"
#include "engine/Files.h"
#include "engine/Texture.h"

#include <algorithm>
#include <chrono>

namespace {

constexpr double kMostSeconds = 30;
constexpr std::chrono::milliseconds kPatience{900};
constexpr std::size_t kMostBytes = 2 << 20;
constexpr int kLongestSide = 2048;

bool isPortrait(const std::string& bytes)
{
    const Image image = Image::decode(bytes);
    return !image.isEmpty() && std::max(image.width, image.height) <= kLongestSide;
}

} // namespace

// The workers are destroyed before the list and the lock, so their threads are joined while both
// still exist.
PortraitQueue::~PortraitQueue()
{
    for (Worker& each : m_workers)
        each.thread.request_stop(); // all at once: each needs a moment to notice
}

void PortraitQueue::add(const std::string& url, const std::string& path)
{
    const std::scoped_lock lock(m_queueLock);
    if (std::ranges::find(m_fetches, url, &Fetch::url) != m_fetches.end())
        return;
    m_fetches.push_back({url, path, EnvMgr::instance()->authorities, g_mostStillSeconds});
    startWorker();
}

void PortraitQueue::dropWaiting()
{
    // A taken entry must stay, because its worker goes on using it without the lock.
    const std::scoped_lock lock(m_queueLock);
    std::erase_if(m_fetches, [](const Fetch& fetch) { return !fetch.isTaken; });
}

void PortraitQueue::signalReady()
{
    StageInterface::g_refreshPortraitFlag.store(true, std::memory_order_release);
}

/// Under the lock. A worker that has stopped running needs it no more, so its thread can be joined here.
void PortraitQueue::startWorker()
{
    const auto idle = std::ranges::find(m_workers, false, &Worker::isRunning);
    if (idle == m_workers.end())
        return;
    try {
        idle->thread = std::jthread([this, self = &*idle, errand = std::make_unique<Errand>()](
                                        std::stop_token stop) { worker(*self, std::move(stop)); });
        // Set only after the thread exists, so a failed start leaves the place idle. The new
        // worker cannot overtake this line: it first waits for the lock held here.
        idle->isRunning = true;
    } catch (const std::system_error&) {
        ScreenLog::instance()->trace("pthread_create failure."); // the next address tries again
    }
}

/// Under the lock. Those that were slow before get half of the workers at most.
std::list<PortraitQueue::Fetch>::iterator PortraitQueue::nextFetch()
{
    // Six workers allow three slow transfers. A fourth slow entry is left waiting, and one of
    // those three finds it after its own transfer.
    const auto slow =
        std::ranges::count_if(m_fetches, [](const Fetch& one) { return one.isTaken && one.hasGivenWay; });
    return std::ranges::find_if(m_fetches, [&](const Fetch& one) {
        return !one.isTaken && (!one.hasGivenWay || slow < std::ssize(m_workers) / 2);
    });
}

bool PortraitQueue::isAnybodyKeptWaiting()
{
    const std::scoped_lock lock(m_queueLock);
    return std::ranges::count(m_fetches, true, &Fetch::isTaken) == std::ssize(m_workers) &&
           std::ranges::any_of(m_fetches, [](const Fetch& one) { return !one.isTaken && !one.hasGivenWay; });
}

void PortraitQueue::worker(Worker& self, std::stop_token stop)
{
    std::unique_lock lock(m_queueLock);
    while (!stop.stop_requested()) {
        const auto fetch = nextFetch();
        if (fetch == m_fetches.end())
            break;
        fetch->isTaken = true;
        lock.unlock();

        const auto slowFrom = std::chrono::steady_clock::now() + kPatience;
        bool givesWay = false;
        const bool hasCome = download(*fetch, [&] {
            // Past 900 ms a first try gives way if all six workers are busy and a fresh address
            // waits; with five busy it goes on. The clock is asked before the list, which spares
            // the lock until then.
            givesWay = givesWay || (!fetch->hasGivenWay && std::chrono::steady_clock::now() >= slowFrom &&
                                    isAnybodyKeptWaiting());
            return givesWay || stop.stop_requested();
        });
        if (hasCome)
            signalReady();
        else if (!givesWay)
            ScreenLog::instance()->trace("Portrait download failed. delete %s", fetch->url.c_str());

        lock.lock();
        // A failed address is erased too, so that a later add() can ask for it again.
        if (hasCome || !givesWay) {
            m_fetches.erase(fetch);
        } else {
            fetch->isTaken = false;
            fetch->hasGivenWay = true;
            m_fetches.splice(m_fetches.end(), m_fetches, fetch);
        }
    }
    // The lock has been held since nextFetch() found nothing, so an address added now sees this
    // place as idle and is not left without a worker.
    self.isRunning = false;
}

bool PortraitQueue::download(const Fetch& fetch, const std::function<bool()>& isAbandoned)
{
    if (Files::exists(fetch.path))
        return true; // it arrived between the caller's look and his asking
    ScreenLog::instance()->trace("PortraitMgr url : %s", fetch.url.c_str());
    zunoCurl client;
    client.setAuthorities(fetch.authorities);
    client.setStillSeconds(fetch.mostStillSeconds);
    client.setAbandoned(isAbandoned);
    client.setLargestResponse(kMostBytes);
    client.followRedirects();
    // The bytes are decoded before they are written, so an error page sent in place of a picture
    // leaves no file.
    return client.performFetch(fetch.url, kMostSeconds) && isPortrait(client.getLastWebResponse()) &&
           Files::write(fetch.path, client.getLastWebResponse());
}

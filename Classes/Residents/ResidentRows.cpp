// What residents do together: they greet, walk in rows, and line up.
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "engine/View.h"

#include <algorithm>

namespace {

// Seconds between two spells of rows and seconds that a spell lasts, for when the master data sets
// neither.
constexpr int kUsualCoolTime = 15;
constexpr int kUsualKeepTime = 120;
// Counts the head too, and also caps the line of animateLine.
constexpr int kLongestRow = 5;
// Screen pixels; checkJoin divides them by the pixel factor, so a factor of 2 leaves a reach of
// 65.
constexpr float kJoinPixels = 130;
constexpr float kGapSeconds = 1.66f;
constexpr int kDirections = 8;

// Zero and negative settings count as not set: 0 gives the usual value, 1 is taken as it is.
int orUsual(int setting, int usual)
{
    return setting >= 1 ? setting : usual;
}

} // namespace

// --- The greeting ------------------------------------------------------------------------------------------

void ResidentMgr::introduceResidents(bool oneByOne)
{
    // Once set it stays set: a later greeting one by one does not take it back. trainPlayCheck
    // counts no seconds before it.
    introduced |= !oneByOne;
    sayHello(oneByOne);
}

// --- The switch --------------------------------------------------------------------------------------------

void ResidentMgr::startTrainPlayCheck()
{
    // A clock that already runs is stopped first, so that two never count the same seconds.
    // Neither the count nor the current phase is reset by a stop or a start.
    stopTrainPlayCheck();
    m_trainPlayClock = make<Node>();
    m_trainPlayClock->startAlone();
    m_trainPlayClock->schedule("train play", every(1), [this](float) { trainPlayCheck(); });
}

void ResidentMgr::stopTrainPlayCheck()
{
    if (const Ref<Node> clock = std::exchange(m_trainPlayClock, nullptr))
        clock->stopAlone();
}

void ResidentMgr::trainPlayCheck()
{
    if (!introduced)
        return;
    const Factors& factors = DataMgr::factors();
    // The limit belongs to the phase that is running now: keep time while rows are on, cool time
    // while they are off.
    const int lasts = m_trainPlayOn ? orUsual(factors.residentTrainplayKeepTime, kUsualKeepTime)
                                    : orUsual(factors.residentTrainplayCoolTime, kUsualCoolTime);
    // The count is raised before the test and must exceed the limit, so a cool time of 15 ends on
    // the 16th tick.
    if (++m_trainPlaySeconds > lasts)
        switchTrainPlay(!m_trainPlayOn);
}

// Switching off breaks up the rows at once. Switching on forms none: residents find each other in
// checkJoin.
void ResidentMgr::switchTrainPlay(bool on)
{
    ScreenLog::instance()->trace(on ? "TRAINPLAY ON" : "TRAINPLAY OFF");
    m_trainPlayOn = on;
    m_trainPlaySeconds = 0;
    if (!on)
        Resident::dismissTrainPlay();
}

// --- Rows --------------------------------------------------------------------------------------------------

void Resident::checkJoin(float seconds)
{
    // Adds up the time between calls so that the search through the others runs about once a
    // second, not at each call.
    if ((m_joinCheckTime += seconds) <= 1)
        return;
    m_joinCheckTime = 0;
    const ResidentMgr* residents = ResidentMgr::instance();
    // A row would take from one who has yet to appear the step that makes him visible.
    const auto isAbout = [](const Resident* resident) {
        return !resident->waitsForHello && resident->isVisible();
    };
    // Anyone already in a row, at its head or within, does not look for another. Rows therefore
    // grow by single residents, never by joining two rows.
    if (!residents->isTrainPlayOn() || m_leader || m_follower || !isAbout(this))
        return;
    const float reach = kJoinPixels / static_cast<float>(View::pixelFactor());
    // Takes the first one within reach, not the nearest. One who has a follower is passed over, so
    // a newcomer joins a lone resident or the end of a row.
    for (Resident* other : residents->placed())
        if (other != this && !other->m_follower && isAbout(other) &&
            other->position().distanceTo(position()) < reach)
            return joinTrainPlay(other);
}

void Resident::joinTrainPlay(Resident* ahead)
{
    if (!ResidentMgr::instance()->isTrainPlayOn() || isTalking() || ahead->m_follower || ahead->isTalking())
        return;
    Resident* head = ahead;
    // Counts the row as it stands without the newcomer, from the one ahead up to the head. If C
    // follows B and B follows A, joining C gives length 3 and head A; a row of 5 takes nobody.
    int length = 1;
    for (; head->m_leader; ++length)
        head = head->m_leader;
    // Reaching himself as the head would close the row into a ring, and walks along m_leader would
    // never end.
    if (length >= kLongestRow || head == this)
        return;
    // The link is kept on both sides, and whoever cuts it must clear both.
    m_leader = ahead;
    ahead->m_follower = this;
    // The head picks a new way, as a path is handed back to a follower only at the moment it is
    // chosen.
    head->run(call(head, &Resident::moveToRandomPos));
}

void Resident::onPathChosen(const TileList& path, float delay, float rest)
{
    if (!m_follower)
        return;
    const Point tile = getTilePosition();
    TileList behind = path;
    // The follower first walks to the tile where this one stands and then in his steps: from (4,4)
    // with a path of (5,4), (6,4) he gets (4,4), (5,4), (6,4).
    behind.insert(behind.begin(), yard::whole(tile));
    // Two on the same tile would walk as one, so the follower starts 1.66 seconds later. If he
    // stands elsewhere, the distance already keeps them apart.
    m_follower->moveTo(behind, m_follower->getTilePosition() == tile ? delay + kGapSeconds : delay, rest,
                       false);
}

// Clears only his own two pointers, so a caller must see to the neighbours. Only one who was in a
// row is sent wandering, which is why the links are tested before they are cleared.
void Resident::unlink()
{
    if (m_leader || m_follower)
        run(call(this, &Resident::moveToRandomPos));
    m_leader = m_follower = nullptr;
}

// Those ahead keep their row, while he and all behind him are set free. Cutting at B in A, B, C, D
// leaves A alone and unlinks B, C and D.
void Resident::cutTrainPlay()
{
    if (m_leader)
        m_leader->m_follower = nullptr;
    // The next one is read before unlink clears m_follower; otherwise the walk would end at the
    // first.
    for (Resident* next = this; next;)
        std::exchange(next, next->m_follower)->unlink();
}

void Resident::dismissTrainPlay()
{
    // With everyone unlinked, both sides of each link are cleared, so no row has to be cut first.
    for (Resident* resident : ResidentMgr::instance()->placed())
        resident->unlink();
}

// --- The line ----------------------------------------------------------------------------------------------

void Resident::animateLine()
{
    ResidentMgr* residents = ResidentMgr::instance();
    // His own tile opens the path and counts toward the length, so he stays where he is and the
    // others line up from him.
    TileList tiles{yard::whole(getTilePosition())};
    // If no line of the full length fits, nobody moves; a shorter one is not tried.
    if (setLinePos(std::min(residents->getResidentCount(), kLongestRow), getTilePosition(),
                   IsometricMapUtil::UP_RIGHT, tiles))
        residents->makeLine(residentId(), tiles);
}

// Searches depth first for a chain of neighbouring free tiles. `count` is the length of the whole
// path, including tiles already in it. On success the path is complete; on failure it is as it was
// handed in.
bool Resident::setLinePos(int count, Point tile, IsometricMapUtil::DIRECTION direction, TileList& path)
{
    if (count <= 0 || std::ssize(path) >= count)
        return count > 0;
    for (int turn = 0; turn < kDirections; ++turn) {
        // Starts with the direction of the last step, so the line runs straight while it can. From
        // direction 6 the order is 6, 7, 0, 1 and so on.
        const auto way = static_cast<IsometricMapUtil::DIRECTION>((direction + turn) % kDirections);
        const Point next = IsometricMapUtil::getNextTilePos(tile, way);
        // A tile already in the path is refused too, or the line would cross itself and put two
        // residents on one tile.
        if (std::ranges::count(path, yard::whole(next)) > 0 || !yard::isFree(yard::whole(next)))
            continue;
        path.push_back(yard::whole(next));
        if (setLinePos(count, next, way, path))
            return true;
        // This tile led to a dead end; it is taken back before the next direction is tried.
        path.pop_back();
    }
    return false;
}

void ResidentMgr::makeLine(int leaderId, const TileList& tiles)
{
    const Dweller* leader = find(m_placed, leaderId);
    if (!leader)
        return logAssert("a close resident not found.");
    const auto residents = placed();
    std::vector<Resident*> line(residents.begin(), residents.end());
    // The leader sorts as -1, ahead even of one who stands at distance 0 from him. Equal distances
    // keep the order of placed().
    std::ranges::stable_sort(line, {}, [&](const Resident* resident) {
        return resident == leader ? -1 : resident->position().distanceTo(leader->position());
    });
    for (std::size_t place = 0; place < line.size(); ++place) {
        // Everyone gets an index, but only as many walk as there are tiles: with 7 residents and 5
        // tiles, numbers 5 and 6 stay where they are.
        line[place]->lineIndex = static_cast<int>(place);
        if (place < tiles.size())
            line[place]->moveTo(tiles[place].first, tiles[place].second);
    }
}

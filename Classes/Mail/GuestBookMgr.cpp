/*
 * Keeps the guest book of the farm on show as one list, newest note first, into which server pages
 * are merged and to whose front the player's own notes are added. A merge sorts the list, cuts it
 * to the limit and records the last id, from which the page on screen asks for more. Two marks run
 * side by side: read_time decides what is reported to the server as read, isNew what is counted as
 * new. A small file remembers whether the room messages have been opened.
 */
#include "Mail/GuestBookMgr.h"

#include "Base/EnvMgr.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Inventory/InventoryMgr.h"

#include <algorithm>

namespace {

GuestBookInfo readEntry(const Json::Value& row)
{
    return {.book_id = json::integer(row, "book_id"),
            .user_id = json::integer(row, "user_id"),
            .guest_id = json::integer(row, "guest_id"),
            .guest_level = json::number(row, "guest_level"),
            .guest_img_url = json::text(row, "guest_img_url"),
            .guest_nickname = json::text(row, "guest_nickname"),
            .msg_id = json::text(row, "msg_id"),
            .sticker_id = json::number(row, "sticker_id"),
            .read_time = readTime(row, "read_time"),
            .write_time = readTime(row, "write_time"),
            .isNew = readTime(row, "read_time") == 0};
}

bool hasTapFile()
{
    return FileMgr::instance()->isExist("", GuestBookMgr::lastTap_openInfo);
}

// The value starts out empty, so the saved text holds a single flag under the last category's
// name, such as {"roomgreeting": false}.
void writeTapFile(bool wasOpened)
{
    Json::Value marks;
    marks[GuestBookMgr::getLastTap()] = wasOpened;
    FileMgr::instance()->saveFile(GuestBookMgr::lastTap_openInfo, json::indented(marks));
}

} // namespace

// --- The book ----------------------------------------------------------------------------------------------

void GuestBookMgr::setGuestBookInfos(const Json::Value& list)
{
    const Factors& factors = DataMgr::factors();
    // The length is taken before rows are dropped below: with a read count of 20, a page of 12
    // rows ends the book and one of 20 leaves it open. The separate test for an empty page also
    // ends it when the count is zero.
    if (list.empty() || static_cast<int>(list.size()) < factors.guestBookReadCount)
        m_endReached = true;
    if (list.empty())
        return;

    for (const Json::Value& row : list) {
        if (json::member(row, "result") == false)
            continue;
        GuestBookInfo entry = readEntry(row);
        // A note that is already known is overwritten in place and an unknown one is appended, so
        // a page that overlaps an earlier one adds no duplicates.
        const auto known = std::ranges::find(m_entries, entry.book_id, &GuestBookInfo::book_id);
        (known == m_entries.end() ? m_entries.emplace_back() : *known) = std::move(entry);
    }
    // The next page begins behind the last id, so notes of one second must stand in the order of their ids.
    std::ranges::sort(m_entries, std::greater(),
                      [](const GuestBookInfo& entry) { return std::pair(entry.write_time, entry.book_id); });
    truncateToMaxCount();
    // In a full book, older notes would be cut off again as soon as they came, so no further page
    // is needed.
    if (std::ssize(m_entries) == factors.guestBookMaxCount)
        m_endReached = true;
    if (!m_entries.empty())
        m_oldestBookId = m_entries.back().book_id;
}

void GuestBookMgr::truncateToMaxCount()
{
    // A negative limit means none. The list must stand newest first here, since the cut falls on
    // its tail: with a limit of 50, 53 notes lose the three oldest.
    if (const int most = DataMgr::factors().guestBookMaxCount; most >= 0 && std::ssize(m_entries) > most)
        m_entries.resize(static_cast<std::size_t>(most));
}

void GuestBookMgr::addGuestBookInfo(std::int64_t bookId, const std::string& msgId, int stickerId)
{
    const EnvMgr* session = EnvMgr::instance();
    // The note has just been written, so putting it in front keeps the order without a sort. isNew
    // stays false and read_time 0: it adds nothing to getNewCnt, yet getUnreadList returns its id.
    m_entries.insert(m_entries.begin(), {.book_id = bookId,
                                         .user_id = session->homeUserId,
                                         .guest_id = session->userId,
                                         .guest_level = InventoryMgr::instance()->getLevel(),
                                         .guest_img_url = session->myImageUrl,
                                         .guest_nickname = session->myNickname,
                                         .msg_id = msgId,
                                         .sticker_id = stickerId,
                                         .write_time = session->serverNow()});
    truncateToMaxCount();
}

// Searches for id 0, the mark of a note still waiting for its own; when none waits, the call
// changes nothing.
void GuestBookMgr::refreshGuestBookId(std::int64_t bookId)
{
    if (const auto found = std::ranges::find(m_entries, 0, &GuestBookInfo::book_id); found != m_entries.end())
        found->book_id = bookId;
}

void GuestBookMgr::deleteGuestBookInfo(std::int64_t bookId)
{
    if (const auto found = std::ranges::find(m_entries, bookId, &GuestBookInfo::book_id);
        found != m_entries.end())
        m_entries.erase(found);
}

void GuestBookMgr::clear()
{
    m_entries.clear();
    // Left set, this would keep the page from asking for more of the next farm's notes.
    m_endReached = false;
}

// --- Marks -------------------------------------------------------------------------------------------------

int GuestBookMgr::getNewCnt() const
{
    return static_cast<int>(std::ranges::count(m_entries, true, &GuestBookInfo::isNew));
}

void GuestBookMgr::resetNew()
{
    for (GuestBookInfo& entry : m_entries)
        entry.isNew = false;
}

std::vector<std::int64_t> GuestBookMgr::getUnreadList() const
{
    std::vector<std::int64_t> ids;
    for (const GuestBookInfo& entry : m_entries)
        if (entry.read_time == 0)
            ids.push_back(entry.book_id);
    return ids;
}

void GuestBookMgr::setReadTime()
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    for (GuestBookInfo& entry : m_entries)
        if (entry.read_time == 0)
            entry.read_time = now;
}

void GuestBookMgr::markRead()
{
    // The notes get their read time only after guestBookRead has returned true; otherwise they
    // stay in the unread list and go out with the next call.
    if (EnvMgr::instance()->isOwnHome() && Comm::instance()->guestBookRead(getUnreadList()))
        setReadTime();
}

bool GuestBookMgr::isNewTap()
{
    const EnvMgr* session = EnvMgr::instance();
    if (DataMgr::factors().houseingOpenFlagKr <= 0 || session->isOwnHome() || session->isUnclesHome())
        return false;
    // The first call that gets this far creates the file, which saveNewTap depends on: it writes
    // only where a file already exists.
    if (!hasTapFile())
        return writeTapFile(false), true;
    const std::string text = FileMgr::instance()->loadFile(lastTap_openInfo);
    Json::Value marks;
    json::parse(text, marks);
    // A file that yields no text counts as nothing new.
    return !text.empty() && !json::flag(marks, getLastTap());
}

void GuestBookMgr::saveNewTap()
{
    if (hasTapFile())
        writeTapFile(true);
}

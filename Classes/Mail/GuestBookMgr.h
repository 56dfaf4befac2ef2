// The notes that visitors have left on the farm that is shown, and the stickers for them. A note is never
// free text: it is one of the ready-made messages and one sticker. The book comes page by page; the stickers'
// pictures are fetched before the farm is entered.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Json.h"

#include <array>
#include <memory>
#include <vector>

template <class Result>
class BackgroundTask;
class UILayer;

struct GuestBookInfo
{
    std::int64_t book_id = 0;
    std::int64_t user_id = 0; ///< whose book it is
    std::int64_t guest_id = 0;
    int guest_level = 0;
    std::string guest_img_url;
    std::string guest_nickname;
    std::string msg_id;         ///< "greeting_1"
    int sticker_id = 0;         ///< a place in the list of stickers, from 1
    std::int64_t read_time = 0; ///< 0: not yet
    std::int64_t write_time = 0;
    bool isNew = false;
};

struct GuestBookIconInfo
{
    /// The folder in the address, ten characters at most.
    std::string getVersionName() const;
    std::string getFileName() const;
    /// Where its picture is kept; empty when its names would lead elsewhere.
    std::string path() const;

    int sticker_id = 0; ///< notes do not go by it
    int order_seq = 0;
    std::string img_cdn_url;
};

class GuestBookMgr : public Singleton<GuestBookMgr>
{
public:
    static constexpr std::array msg_category{"greeting", "help", "roadshop", "roomgreeting"};
    static constexpr const char* lastTap_openInfo = "guestbook_lasttap";
    static constexpr int getGuestbookSize() { return msg_category.size(); }
    static constexpr const char* getLastTap() { return msg_category.back(); }

    // --- The book ------------------------------------------------------------------------------------------
    /// Merges one page.
    void setGuestBookInfos(const Json::Value& list);
    /// The note that the player has just written.
    void addGuestBookInfo(std::int64_t bookId, const std::string& msgId, int stickerId);
    /// Gives the id to the first note without one.
    void refreshGuestBookId(std::int64_t bookId);
    void deleteGuestBookInfo(std::int64_t bookId);
    /// For the next farm.
    void clear();

    /// The newest first.
    const std::vector<GuestBookInfo>& entries() const { return m_entries; }
    bool endReached() const { return m_endReached; }
    std::int64_t oldestBookId() const { return m_oldestBookId; }

    // --- Marks ---------------------------------------------------------------------------------------------
    int getNewCnt() const;
    void resetNew();
    std::vector<std::int64_t> getUnreadList() const;
    void setReadTime();
    /// Tells the server that the player has seen the notes, if the book is his. They stay new.
    void markRead();
    /// Whether the messages about rooms are still new to the player.
    static bool isNewTap();
    static void saveNewTap();

    // --- Stickers (GuestBookStickers.cpp) ------------------------------------------------------------------
    void setGuestBookIconInfo(const Json::Value& list);
    int getGuestBookIconInfoCount() const { return static_cast<int>(m_stickers.size()); }
    /// Null outside the list.
    const GuestBookIconInfo* getGuestBookIconInfo(std::int64_t index) const;
    /// Hides the picture when there is no such sticker, or no file of it.
    void showSticker(Picture* picture, std::int64_t index) const;
    /// Whether the pictures of all stickers are there. What is missing is for downloadIcons().
    bool checkIconFiles();
    /// Polled; true when the loading may go on. Pictures that cannot be had restart the game, but a transfer
    /// that cannot start or stands still only leaves them out until the next login.
    bool downloadIcons();

    /// Screens that wait for a page. They put themselves in and take themselves out.
    std::vector<Weak<UILayer>> savedUIs;

private:
    enum class Outcome
    {
        Done,
        Failed,
        StoodStill
    };

    friend Singleton;
    GuestBookMgr();
    ~GuestBookMgr();

    void truncateToMaxCount();

    std::vector<GuestBookInfo> m_entries;
    bool m_endReached = false;
    std::int64_t m_oldestBookId = 0;

    std::vector<GuestBookIconInfo> m_stickers;
    std::vector<GuestBookIconInfo> m_pendingIcons;
    std::unique_ptr<BackgroundTask<Outcome>> m_download;
    bool m_hasFailed = false;
};

// What this session knows about the player, the farm on screen, the servers and the clock. Sign-in and the
// server's replies write it, and every feature reads it. Main thread only, but for the two atomic fields.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <json/value.h>

#include <atomic>
#include <cstdint>
#include <string>
#include <vector>

class EnvMgr : public Singleton<EnvMgr>
{
public:
    /// The server's time in whole seconds: what timers, limits and countdowns compare with.
    std::int64_t serverNow() const;
    /// Whether the home on screen is the player's own, not one that he visits.
    bool isOwnHome() const { return userId == homeUserId; }
    /// The uncle is everybody's neighbour; no player stands behind him.
    bool isUnclesHome() const { return homeUserId == kUncleId; }
    static constexpr std::int64_t kUncleId = 200;

    // --- What replies bring --------------------------------------------------------------------------------
    /// Server time, next client action id and user id of a login reply or a local save.
    void deserialize(const Json::Value& reply);
    void serialize(Json::Value& save) const;
    /// Copies a user record into the fields of the home. With takeHome its user becomes the home's owner;
    /// without, the record of anybody else changes nothing and gives false.
    bool setUserInfo(const Json::Value& user, bool takeHome);
    void setUserProfile(const Json::Value& profile);

    void setClientActionId(std::int64_t id);
    void setServerActionId(std::int64_t id);
    /// Whether the id is the next one in line; only then the line moves on.
    bool checkAndIncreaseServerActionId(std::int64_t id);

    // --- Modes and the device ------------------------------------------------------------------------------
    void setEditMode(bool on) { editMode = on; }
    /// Editing belongs to the developers' farm tool; the game itself never edits.
    bool isEditMode() const { return false; }
    bool isPacketCompressMode() const { return packetCompressMode; }
    /// Whether the screen deserves the high-resolution pictures. Any thread may ask.
    static bool isHd();
    /// The bit of this kind of device in the server's sets of devices.
    static int getDeviceType();
    /// A guest gets the contents of the resource packs for good.
    static void enableGuestDdrPermanently();
    static bool isGuestDdrEnabledPermenently();

    /// Of a developer's test account; empty when the number has none (see DeveloperSettings).
    static std::string getStaticUserName(std::int64_t account);
    /// Its unlock pattern: the numbers, 1 to 9, of the dots in their order. Nobody may log in with an empty
    /// one.
    static std::vector<int> getStaticUserPassword(std::int64_t account);

    // --- The login -----------------------------------------------------------------------------------------
    /// Until the opening zoom of the player's farm, after the last notice. A fishing trip does not bring it
    /// back.
    bool justLoggedIn = false;
    /// What is announced at the start has been shown. Newcomers see it at the end of their lessons.
    bool startupNoticesDone = false;

    // --- The player ----------------------------------------------------------------------------------------
    std::int64_t userId = 0;
    std::string mid;        ///< the platform's id of the player
    std::string providerId; ///< with whom he signed in: "GUEST", "GOOGLE" …
    std::string myNickname;
    std::string senderName; ///< the name that the platform shows; signs requests for help
    std::string myImageUrl;
    int myPortrait = 0;          ///< the number of a built-in portrait; 0 for another picture
    std::string profileImageUrl; ///< the platform's picture of the player
    std::string mySnapshot;      ///< the latest picture of the own room, as Base64 text
    std::string friendCode;
    std::string countryCode = "JP"; ///< for shops and master data
    std::string platformCountryCode;
    int myHouseGrade = 0;
    bool myHouseEnabled = false;
    int roadshopSoldCount = 0;
    std::int64_t nextAdTime = 0; ///< server seconds; the roadside shop can advertise again
    bool tsuriEnabled = false;
    bool linkMessage = false; ///< the player wants the game's messages in the messenger
    bool pushActivate = false;
    int pushOff = 0; ///< bits of the kinds of push messages that are switched off

    // --- The home on screen --------------------------------------------------------------------------------
    std::int64_t homeUserId = 0;
    std::string homeMid;
    std::string homeNickname;
    std::string homeComment;
    std::string homeImageUrl;
    std::string homeSnapshot;
    int homeHouseGrade = 0;
    bool homeHouseEnabled = false;
    int homeRoomPoint = 0;
    int homeBonusRoomPoint = 0;
    int roadshopRegCount = 0;
    int treeHelpCount = 0;
    int dailyInviteCount = 0;
    bool isLiked = false;
    bool isHelped = false;
    std::int64_t helpTime = 0; ///< server seconds
    int likeCount = 0;
    int followerCount = 0;
    int orderCountHigh = 0;
    int visitorCountHigh = 0;
    int roadshopMarginHigh = 0;
    std::int64_t pendingHomeUserId = 0; ///< the home to open once the social lists are there
    bool residentsLoaded = false;       ///< worker buildings wait for it

    // --- Fishing and house modes ---------------------------------------------------------------------------
    int tsuriSpotId = 0;
    int currentHouseId = 0;
    int currentHouseExpand = 0;

    // --- Ids -----------------------------------------------------------------------------------------------
    /// A new object takes the present value and moves it on by one; undoing it before it is sent moves it
    /// back.
    std::int64_t clientActionId = 0;
    std::int64_t tsuriClientActionId = 0;
    std::int64_t houseClientActionId = 0;
    std::int64_t serverActionId = 0;

    // --- Servers -------------------------------------------------------------------------------------------
    std::string serverDomain; ///< see zunoDefaults
    std::string cdnUrl;
    std::string authorities; ///< file with the certificate authorities to trust; empty: those of the machine
    std::string syncHost;
    int syncPort = 0;
    std::int64_t serverTimeOffset = 0; ///< seconds that the server's clock is ahead

    std::atomic<bool> packetCompressMode = false; ///< request bodies go compressed
    std::atomic<int> baseInfoVersion = 0;
    int langInfoVersion = 0;
    bool editMode = false;

private:
    void takeImage(const std::string& image);
};

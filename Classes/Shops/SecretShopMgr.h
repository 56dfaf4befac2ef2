// The secret shop: who stands on the farm for it, the missions that open it, and the purchase that is being
// placed. Nothing of the missions is sent: the server counts the same deeds, and its numbers replace these.
// Which of them the player has seen stamped, and which scenes he has seen, stands in small files.
#pragma once

#include "Base/Singleton.h"
#include "Data/ObjectPrice.h"
#include "Engine.h"

#include <cstdint>
#include <string>

class Object;
class SecretShopEvent;
class SecretShopNPC;
struct SecretShopEventMission;
struct SecretShopEventProductList;

class SecretShopMgr : public Singleton<SecretShopMgr>
{
public:
    // --- The event and its guest ---------------------------------------------------------------------------

    /// Takes over the event that runs, and lets its keeper come. False without an event or a farm.
    bool set();
    /// He leaves. What is being placed still counts as bought from him.
    void reset();
    /// Null while he is not on the map.
    SecretShopNPC* npc() const { return m_npc; }
    /// Whether it will have, so many seconds from now.
    bool hasEventStarted(std::int64_t seconds) const;
    bool hasEventEnded(std::int64_t seconds) const;
    std::string getEventIdToString() const { return std::to_string(eventId); }
    void cameraMoveDone();

    // --- Missions ------------------------------------------------------------------------------------------

    /// Adds to each open mission that counts this deed. The keyword tells what the deed is about, or "NONE".
    void updateMission(const std::string& type, int amount, const std::string& keyword);
    /// By count, stamped or not.
    bool isMissionComplete() const;
    /// Every mission is complete and stamped. Those that the screen has no row for need no stamp.
    bool shopOpenState() const;

    /// Lets the keeper call the player to a scene that he has not seen; false when there is none.
    bool showNpcNotice();
    /// The same for a mission that waits for its stamp.
    void missionComplteNotice();

    // --- Stamps --------------------------------------------------------------------------------------------

    /// Makes sure that the file is that of this event.
    void createStampFile();
    void defaultStampFile();
    void loadStampData();
    void saveStampData(bool stampAll);
    /// False once for a complete mission: it is stamped then, and the caller shows how.
    bool isStamp(int missionId);
    void showNextStamp();
    void showMissionCompleteEffect();

    // --- Scenes, each once for an event --------------------------------------------------------------------

    bool isOpeningSeen() const;
    void markOpeningSeen();
    void markStartSeen();
    /// That the shop is open now.
    void shopOpenCutscene();

    // --- Purchases -----------------------------------------------------------------------------------------

    /// The player takes an object from here into his hand. Another shop may have come before he sets it down.
    void beginPlacing(int productId);
    /// Whether the shop that it comes from is still there.
    bool isStillSelling() const;
    /// Whether the object in the player's hand comes from here. Then its product is the selected one.
    bool isSecretShopObject(int objectId);
    /// Selects the product that sells this. One that is selected already stays.
    void setItemId(int objectId);
    /// After the purchase. Pieces of a chain go on being bought here.
    void checkSecretShopBuyFlag(const Object* object);

    void setBuyItemList(int productId);
    bool isBuyItem(int productId) const;
    /// How many objects must still be bought before the resident is for sale.
    int leftBuyDeco() const;
    PriceList getObjectPrice(const SecretShopEventProductList& product) const;
    /// Whether the player has not seen yet that the resident is for sale. With record, he has now.
    bool isResidentNewMark(bool record);

    int eventId = 0;
    int productId = 0; ///< of what is being bought
    /// On while an object from this shop is being placed.
    bool buying = false;

private:
    /// From which the object in the hand comes, also when it has ended; null once the game knows it no more.
    SecretShopEvent* seller() const;
    bool hasSeen(const char* file) const;
    void markSeen(const char* file) const;
    void callPlayer();

    std::int64_t m_startTime = 0;
    std::int64_t m_endTime = 0;
    int m_sellerId = 0;
    Weak<SecretShopNPC> m_npc;
};

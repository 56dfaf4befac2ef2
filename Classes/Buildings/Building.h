// A building that makes items out of others, one after another on the server's clock. It begins as a site, is
// opened by a tap once its time is over, and grows quicker with the mastery of its kind. Mine, fisher,
// station and the buildings with workers are special forms of it.
#pragma once

#include "Base/Singleton.h"
#include "Buildings/Construction.h"
#include "Data/Currency.h"
#include "MapObjects/MapObject.h"

#include <map>

/// One entry of the price that unlocks a building.
struct UnlockValue
{
    CURRENCY_TYPE currency = CURRENCY_NONE;
    int amount = 0;
    bool isTaken = false; ///< the dialog that pays a shortfall in gems has taken it already

    bool operator==(const UnlockValue&) const = default;
};

class Building : public MapObject
{
public:
    Kind kind() const override { return Kind::Building; }

    // --- Making and gathering (Building.cpp) ---------------------------------------------------------------
    void onTouched(Touch* touch) override;
    /// Whether the dragged recipe is over the building; isDropHighlighted() remembers it.
    bool onDragItem(Touch* touch, Item* item) override;
    virtual bool onDropItem(Touch* touch, Item* item);
    bool isDropHighlighted() const { return m_isDropHighlighted; }

    /// Queues one. False when the player has been told why not, or is being asked: for the gems that buy what
    /// is missing, or with confirmRare whether the last of a crop may go.
    bool makeItem(Item* item, bool payWithGems, bool confirmRare) override;
    bool callMakeItem(Item* item, bool payWithGems) { return makeItem(item, payWithGems, false); }
    /// With now, the next entry starts at once, and the caller tells the server: see finishForGems().
    std::int64_t finishItem(bool now) override;
    /// The oldest product, if it is finished and has room.
    virtual bool gatherItem(bool showFullNotice);

    /// Of the construction while that lasts, then of the working entry.
    std::int64_t getRemainTime() override;
    int getFlashGem() override;
    int getWorkingItemCount() { return getUsingSlotCount(); }
    std::vector<Item*> getWorkingItems();
    /// False for an empty queue.
    bool isAllItemsCompleted() const;
    Point getOutputPos() override;

    int m_popupTab = 0; ///< the page of recipes that the production popup showed last

    // --- From a site to an open building (BuildingConstruction.cpp) ----------------------------------------
    void onCreated() override;
    void deserialize(const Json::Value& record) override;
    /// Tells the server. A kind that can be unlocked also starts its construction, and calls
    /// takeUnlockPrice().
    virtual void unlock(const std::vector<UnlockValue>& prices, bool payWithGems);

    bool isOpen() const { return m_isOpen; }
    /// Server seconds; 0 while no construction has begun.
    std::int64_t openableTime() const { return m_openableTime; }
    bool isConstructionDone() const;
    /// Ends the construction now. Answers the client action id.
    std::int64_t setOpenable();
    /// Puts the building in the place of its site.
    void openBuilding();

    /// False when the kind has no script.
    bool showOpenCutscene();
    /// With "%s" for the language.
    std::string getOpenCutscenePath() const;
    static bool isOpenCutsceneDone() { return s_openCutsceneCategory.empty(); }
    /// Of the opening cutscene that plays; the tutorials empty it at its end.
    static inline std::string& s_openCutsceneCategory = classWide<std::string>();

    void bounce() override;
    void setFlip(bool flipped) override;
    void startBling() override;
    /// None over a site.
    Node* getUiPosNode() override;

    // --- Mastery (BuildingMastery.cpp) ---------------------------------------------------------------------
    /// Shows the balloon that offers the next grade, when the ribbons suffice.
    bool checkEnableUpgradeMastery();
    /// For all buildings of the kind.
    bool upgradeMastery();
    void refreshMasterySign();
    void showMasteryUpgradeEffect() { showConstructEffect(); }

protected:
    void onUILoaded() override;

    /// Once a second, from startTicking() until nothing is built or made any more.
    virtual void onTick();
    void startTicking();
    void stopTicking();
    /// Brings the queue up to the clock, as each tick does: whatever decides by the queue calls it first.
    /// True when nothing works any more.
    bool catchUp();
    void gatherBeforeMaking(bool isPaid);
    /// Percent that every recipe takes more of its ingredients here.
    virtual int moreIngredients() const { return 0; }
    /// The picture of a finished product, while it waits to be gathered.
    virtual std::string productIcon(const Item& product) const;
    /// Whether the player can have it now; he is told why not, if he wants to know.
    virtual bool canHandOut(Item* product, bool showFullNotice);
    /// Gives it to him, with its experience.
    virtual void handOut(Item* product);
    /// Shows the icon of a finished entry.
    virtual void addToCompleted(const MapObjectItem& entry);
    /// Ends the queue, and whatever it has made goes with it.
    void clearQueue();
    void removeIconOf(const MapObjectItem& entry);
    /// Ends that entry, and starts the next one now or else at the end that was planned. Answers its id.
    std::int64_t finishEntry(std::vector<MapObjectItem>::iterator entry, bool now);
    /// The text of that key rises from the building.
    void sayHere(const char* textKey);
    void playWorkSound();

    /// A tap on a site: it shows the progress, or opens the building. False, and nothing happens, on an open
    /// building that stands.
    bool touchSite();
    /// Opens one that needs no construction, if the player has reached that level. Answers whether it is
    /// open.
    bool openFromLevel(int level);
    /// What the opening brings: the first slots, experience, and word to the tutorials.
    virtual void onOpened();
    /// The three keys of a building's record; that they contradict each other is asserted with this text.
    void readConstruction(const Json::Value& record, const char* mismatch);
    /// In place of the building's own picture.
    void showSite(UnderConstruction::CONSTRUCTION_TYPE type, const char* sequence);
    void runSiteSequence(const char* name);
    void showConstructEffect();
    /// Takes from the wallet each entry that is not taken yet.
    static void takeUnlockPrice(const std::vector<UnlockValue>& prices);

    bool m_isOpen = false;
    bool m_isCompleteShown = false;
    std::int64_t m_openableTime = 0;
    std::int64_t m_openedTime = 0;
    Ref<UnderConstruction> m_construction;
    EffectId m_workSound = 0;

private:
    bool hasRoomInQueue();
    void askBeforeUsingUp(const std::vector<const Item*>& crops, Item* item, bool payWithGems);
    void takeIngredients(const Item& item);
    void removeOldestIcon();

    UnderConstruction::CONSTRUCTION_TYPE siteType(const char* unknownSize) const;
    void beginOpening();
    /// False when no balloon offers one.
    bool takeOfferedGrade();
    void showMasterySign(int grade);

    std::map<std::int64_t, Ref<Node>> m_completedIcons; ///< by the id of their entry: the oldest first
    bool m_isDropHighlighted = false;
    Named<Node> m_masteryPos{this, "mastery_pos", kOptional};
    Named<Node> m_masterySignPos{this, "mastery_sign_pos", kOptional};
    Point m_masterySignPlace; ///< as the file has it
};

/// Tells the tutorials of opened buildings.
class BuildingEventMgr : public Singleton<BuildingEventMgr>
{
public:
    void checkReadyTrigger(int objectId);
};

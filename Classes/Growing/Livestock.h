// An animal in a pasture. It is hungry until it is fed, walks about while it makes its product, and smiles
// until that is collected. It takes no touch itself: its pasture and the pasture's popup find it.
#pragma once

#include "Growing/Species.h"
#include "Map/Actor.h"
#include "MapObjects/ObjectItem.h"
#include "Toolkit/MakeItemInterface.h"
#include "Toolkit/MakeObjectInterface.h"

#include <functional>

class Object;
class Pasture;

/// What is dragged out of a pasture's popup.
struct DragInfo
{
    Object* pastureKind = nullptr;
    Item* feed = nullptr;  ///< null for the tool that collects
    bool allowBuy = false; ///< feed that is missing may be offered for gems
};

using LivestockItem = ObjectItem;

class Livestock : public Actor, public MakeItemInterface, public MakeObjectInterface
{
public:
    enum STATE : int
    {
        NO_STATE,
        HUNGRY,
        WORKING,
        GIVING, ///< its product is ready
        LOSING  ///< and has just been taken
    };
    static constexpr int kNoSpot = -1;

    // --- What it is (Livestock.cpp) ------------------------------------------------------------------------
    explicit Livestock(const Species& species);
    ~Livestock() override;
    bool initWithTopNode(Node* top) override;

    const Species& species() const { return m_species; }
    /// Its kind record.
    Object* object() const { return m_object; }
    STATE state() const { return m_state; }
    /// The server knows it. A bought one is not placed until it is paid.
    bool isPlaced() const { return m_isPlaced; }
    std::int64_t clientActionId() const { return m_clientActionId; }
    std::int64_t regTime() const { return m_regTime; }
    Pasture* pasture() const { return m_pasture; }
    /// The spot of its pasture that it stands on or walks to.
    int spot() const { return m_spot; }

    void serialize(Json::Value& record) const;
    /// Moves into the pasture that the record names, or leaves the map.
    void deserialize(const Json::Value& record);

    // --- Its product ---------------------------------------------------------------------------------------
    const LivestockItem& entry() const { return m_livestockItem; }
    Item* getItem() const { return m_livestockItem.item; }
    Item* getMakingItem() override { return productIn(ObjectItem::REGISTERED); }
    Item* getCompletedItem() const { return productIn(ObjectItem::FINISHED); }
    std::int64_t getRemainTime() override;
    int getFlashGem() override;

    /// Its feed, or no item: the tool.
    bool isMyItem(const Item* item) const;
    bool onDragPastureIcon(Touch* touch, DragInfo* drag);
    bool makeItem(Item* product, bool withGems, bool) override;
    /// The product is ready at once. Answers the client action id of its entry; −1 unless it was working.
    std::int64_t finishByCost();

    // --- Its life ------------------------------------------------------------------------------------------
    /// Goes on with what its entry says.
    void doNextAction();
    void doActionOnPlaced();
    void doFirstAction();
    void doHunger();
    /// One that is selected stands still.
    void doWorker();
    void doGiver();
    void doLoser();

    bool isSelected(Point world) override;
    void onSelected();
    void onSelectedEnd();
    int calcZOrder() override { return -static_cast<int>(position().y); }

    // --- Being bought (LivestockPlace.cpp) -----------------------------------------------------------------
    /// Runs once, when a bought animal is placed or given up.
    void setActionOnPlaced(std::function<void()> action) { m_actionOnPlaced = std::move(action); }
    /// A pasture has taken the bought animal: pays for it and tells the server.
    void onPlaced();
    void objectPurchased(bool paid) override;
    void showPriceInput();

    /// One that no pasture has yet follows the finger, and is dropped into one.
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;
    void onTouchLost() override;

private:
    friend class Pasture; // gives it its home, its spot and its id

    Item* productIn(ObjectItem::ITEM_STATUS status) const;
    /// Makes the entry name this animal and its product, where it does not.
    void claimEntry();
    bool feed(DragInfo& drag);
    bool collect(const DragInfo& drag);
    void watchProduct();
    void checkProduct();
    void finishProduct();
    Point placeOnLayer() const;

    void enterState(STATE state);
    /// What it does next, without moving.
    void queueHere(const char* action, float wait = 0);
    void animate(const char* sequence);
    void animateHungry();
    void animateIdle();

    bool isCarried() const { return !m_isPlaced && !m_pasture && parent(); }
    void settleIn(bool withGems);
    void arrive(bool withGems);
    void giveUp();

    const Species& m_species;
    Object* m_object = nullptr;
    Weak<Pasture> m_pasture;
    int m_spot = kNoSpot;
    bool m_isPlaced = false;
    std::int64_t m_clientActionId = 0;
    std::int64_t m_regTime = 0;
    std::function<void()> m_actionOnPlaced;

    LivestockItem m_livestockItem;
    STATE m_state = NO_STATE;
    bool m_isSelected = false;
    int m_hungerCount = 0; ///< short complaints since the last long one
};

// clang-format off
class Chicken : public Livestock { public: Chicken() : Livestock(kChicken) {} };
class Cow : public Livestock { public: Cow() : Livestock(kCow) {} };
class Pig : public Livestock { public: Pig() : Livestock(kPig) {} };
class Sheep : public Livestock { public: Sheep() : Livestock(kSheep) {} };
// clang-format on

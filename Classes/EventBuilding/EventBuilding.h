// The building that comes and goes with its event. What it makes becomes currency of the event as it is
// gathered, its workers change times, ingredients and gains by percents that the event names, and its keeper
// leads to the shop. While no event names it, it is hidden and does nothing.
#pragma once

#include "Buildings/WorkerBuilding.h"

class BuyItemUI;
class EventBuildingEvent;
class EventBuildingShopNPC;
class ObjectBalloon;
class ResidentReward;

class EventBuilding : public WorkerBuilding
{
public:
    /// What a worker can change, as the event names it.
    static constexpr const char* kMakeTime = "MAKE_TIME";
    static constexpr const char* kNeedIngredient = "NEED_INGREDIENT";
    static constexpr const char* kGatherItem = "GATHER_ITEM";

    static constexpr int kUnlockLevel = 8;
    /// What a gain of so many percent more comes to: 100 doubles it.
    static int factorOf(int percent) { return percent / 100 + 1; }

    EventBuilding();
    ~EventBuilding() override;
    Kind kind() const override { return Kind::EventBuilding; }

    /// Told whenever the stage looks at its event. At the end all workers, products and bought places go.
    void beginEnd(bool begins);
    /// Not after the event that it was shown for, even when another has followed at once.
    bool isAtWork() const { return event(); }
    bool isUnlocked() const;
    /// Shows it to a player who has not seen it yet.
    void moveCamera(float seconds);

    /// In percent, of all who work here.
    int ability(const char* effectType) const;

    void onTouched(Touch* touch) override;
    void playTouchSound() override;
    bool isMovable() override;

    bool makeItem(Item* item, bool payWithGems, bool confirmRare) override;
    bool gatherItem(bool showFullNotice) override;
    void removeWorker(Resident* resident) override;
    void calcTimeDecreaseRate() override;

private:
    int moreIngredients() const override { return ability(kNeedIngredient); }
    std::string productIcon(const Item& product) const override;
    bool canHandOut(Item* product, bool showFullNotice) override;
    void handOut(Item* product) override;
    void sendWorker(int residentId, bool comes) override;
    void showAtWork(Resident& resident) override;

    /// The one that it was shown for; null when that is over.
    EventBuildingEvent* event() const;
    void showKeeper();
    void showNotice(const EventBuildingEvent& event);
    /// Takes away all that belongs to the event, and tells the server.
    void endWork();
    /// False when the player has seen it, or there is none.
    bool playOpening(EventBuildingEvent& event);
    void onHeadTouched(Point world);
    /// Of the worker who came last.
    void showHead();

    int m_eventId = 0;                   ///< of the event that has shown it
    Weak<EventBuildingShopNPC> m_keeper; // on the map
    Weak<ResidentReward> m_notice;
    Weak<ObjectBalloon> m_head;
    Weak<BuyItemUI> m_shortfall; ///< what an order lacks can be paid for as long as its event runs
    Named<Node> m_talkPos{this, "talk_pos"};
    Named<Node> m_noticePos{this, "notice_pos"};
};

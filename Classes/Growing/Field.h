// A field, on which one crop at a time is sown, grows and is harvested. A seed or the sickle is dragged over
// any number of them; what one drag has done is told to the server in one action, when the finger lifts.
#pragma once

#include "MapObjects/MapObject.h"

class Field : public MapObject
{
public:
    enum STATE : int
    {
        EMPTY,
        GROWING,
        RIPE,
        HARVESTING ///< the crop is gathered, and its picture is still leaving
    };

    Field();
    ~Field() override;
    Kind kind() const override { return Kind::Field; }
    void deserialize(const Json::Value& record) override;

    STATE state() const { return m_state; }
    /// 0 before the crop shows, 1 to 4 while it grows, 5 once it is harvested.
    int shownStep() const { return m_shownStep; }

    // --- Touches -------------------------------------------------------------------------------------------
    void onTouched(Touch* touch) override;
    void bounce() override;
    /// It glows while a popup is about it.
    void setSelectedMark(bool selected);
    /// The same for any object, if it is a field.
    static void mark(MapObject* object, bool selected);

    // --- Sowing --------------------------------------------------------------------------------------------
    /// Offers the seed to all fields. True when one has taken it.
    static bool sowAt(Touch* touch, Item* seed);
    bool onDragItem(Touch* touch, Item* seed) override;
    bool makeItem(Item* seed, bool payWithGems, bool) override;
    void sendItemMake(Item* seed, bool payWithGems) override;
    /// Sends what has been sown.
    static void onDragEndMake();

    // --- Growing -------------------------------------------------------------------------------------------
    void animateStep(int step);
    std::int64_t finishItem(bool) override;

    // --- Harvesting ----------------------------------------------------------------------------------------
    bool onDragHarvest(Touch* touch, Node* popup) override;
    void sendItemGather(float delay) override;
    /// Send what has been harvested. False when that is nothing.
    static bool harvestAll();
    static bool onDragEndHarvest() { return harvestAll(); }
    /// Forgets what a drag has not sent yet.
    static void clearStackedItems();

private:
    int hitAt(Point world) override;
    void startGrowing();
    void checkGrowth();
    void playStep(int step);
    void harvest(Item& crop);
    void onHarvestAniEnd();

    STATE m_state = EMPTY;
    int m_shownStep = 0;
    Weak<Node> m_statusAniLayer; ///< the crop's picture
    ActionId m_swaying = 0;
    Named<Picture> m_ground;
};

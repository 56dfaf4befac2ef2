// A fenced meadow for the animals of one kind. It holds them and deals out the eight spots on which they
// stand. A tap opens its popup; on an empty one it offers to buy an animal.
#pragma once

#include "Growing/Species.h"
#include "MapObjects/MapObject.h"

#include <optional>

class Livestock;

class Pasture : public MapObject
{
public:
    explicit Pasture(const Species& species);
    ~Pasture() override;
    Kind kind() const override { return Kind::Pasture; }
    const Species& species() const { return m_species; }

    // --- As a map object -----------------------------------------------------------------------------------
    bool isTouchable() override { return true; }
    bool isFlippable() override { return false; }
    bool pbTouchBegan(Touch* touch) override;
    void onTouched(Touch* touch) override;
    void playTouchSound() override;
    void onPlaced() override;

    // --- Animals come and go -------------------------------------------------------------------------------
    /// Takes a bought animal of its kind onto a free spot. False when it does not.
    bool addLivestock(Livestock* animal);
    /// Whatever its kind, and however many there are.
    void addLivestock(Livestock* animal, Point at);
    void removeLivestock(Livestock* animal);
    /// Whether a new animal would be welcome under the finger.
    bool onDragLivestock(Touch* touch, Livestock* animal);
    /// True when the drop was meant for this pasture. If that is full, the animal leaves the map.
    bool onDropLivestock(Touch* touch, Livestock* animal);

    /// The animal holds a free spot from now on, in place of its last. With none free it stays where it is.
    Point getRandomPos(Livestock* animal);
    /// The same, but only to the left or right of where it stands.
    std::optional<Point> takeSpotToWalkTo(Livestock* animal);

    // --- Its animals ---------------------------------------------------------------------------------------
    /// In the order of their arrival.
    const std::vector<Ref<Livestock>>& animals() const { return m_livestocks; }
    bool hasAnimals() const { return !m_livestocks.empty(); }
    bool isFull() const;
    /// One of them has its product ready.
    bool isHarvestable() const;
    /// The nearest other one that is still producing, or null.
    Livestock* getWorkingLivestock(const Livestock* beside) const;
    /// The one under the finger, which is selected by this; or null.
    Livestock* getSelectedLivestock(Touch* touch);
    /// The first of that kind that is in this ObjectItem::ITEM_STATUS, or null. Its place counts from the
    /// pasture's.
    Node* findAnimal(int objectId, int status) const;

private:
    int hitAt(Point world) override;
    void offerToBuyAnimal(Point tap);
    Livestock* animalAt(Point world) const;
    bool isForThis(const Livestock* animal) const;
    /// Well inside the fence, and not in the shelter at the top corner.
    bool isLivestockPos(Point world) const;
    void takeNew(Livestock* animal, Point at);

    Point halfTile() const;
    Point pointOfSpot(int spot) const;
    std::vector<int> freeSpots() const;
    Point giveOneOf(const std::vector<int>& spots, Livestock* animal) const;

    const Species& m_species;
    std::vector<Ref<Livestock>> m_livestocks;
    Named<Node> m_placeNode{this, "_place", kOptional};
};

// clang-format off
class ChickenCoop : public Pasture { public: ChickenCoop() : Pasture(kChicken) {} };
class CowPasture : public Pasture { public: CowPasture() : Pasture(kCow) {} };
class PigPen : public Pasture { public: PigPen() : Pasture(kPig) {} };
class SheepCoop : public Pasture { public: SheepCoop() : Pasture(kSheep) {} };
// clang-format on

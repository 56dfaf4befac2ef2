// Something that stands, lies or hangs in a room of the house. Beyond what all placed things can do, it may
// show its back, and it belongs to a layer: things of different layers, such as a chair and a rug, share
// their tiles. What its room asks of it stands first; how it is moved, bought and stored has a source of its
// own.
#pragma once

#include "Map/PlacedObject.h"
#include "Toolkit/MakeObjectInterface.h"

#include <functional>
#include <string_view>

class HouseMapLayer;
class HouseObject;

class HouseMapObject : public PlacedObject, public MakeObjectInterface
{
public:
    HouseMapObject();
    ~HouseMapObject() override;

    // --- What it is, and where: HouseMapObject.cpp ---------------------------------------------------------
    void setObject(const HouseObject* kind);
    /// Its kind; null until it has one.
    const HouseObject* object() const { return m_object; }
    int objectId() const override;
    bool isOfType(std::string_view type) const;
    bool codeContains(std::string_view part) const;

    void setHouseMapLayer(HouseMapLayer* room);
    /// Null until it is in one.
    HouseMapLayer* houseMapLayer() const { return m_room; }
    MapView* mapView() const override;
    int layerSeq() const { return m_layerSeq; }

    using PlacedObject::setFlip;
    void setFlip(bool flipped, bool showsBack);
    /// Some things look the same from behind, or have no back at all.
    bool hasBackSide() const;
    bool showsBack() const { return m_place.showsBack; }

    /// In the layer's space: where popups about it point to, and gains come from.
    Point getInputPos() const;
    Point getOutputPos() const { return getInputPos(); }

    // --- Towards the server: HouseMapObject.cpp ------------------------------------------------------------
    void serialize(Json::Value& record, bool forPurchase) const;
    /// False for a record without id or time. Such a thing does not belong in the room.
    virtual bool deserialize(const Json::Value& record);

    // --- Moving, buying and storing: HouseMapObjectMove.cpp ------------------------------------------------
    static constexpr int kLevelForMoving = 8;
    bool isTouchable() override;
    bool isMovable() override;
    /// Runs when a new thing has been set down.
    void setActionAfterMove(std::function<void(HouseMapObject*)> action)
    {
        m_actionAfterMove = std::move(action);
    }
    void onPlaced() override;
    void objectPurchased(bool paid) override;
    /// It has been bought, or taken from the store, and stands there for the first time.
    virtual void onCreated() {}
    void showPriceInput();

    void playTouchSound() override;

protected:
    void payOrLeave();
    void takeFromStore();
    void announcePurchase(bool gemsMadeUp);
    void count(int mapped, int mappable, int max);
    void finishPlacement();

    bool fits() override;
    bool isAloneOn(int x, int y) override;
    void sendMove() override;

    const HouseObject* m_object = nullptr;
    Weak<HouseMapLayer> m_room; ///< the room holds its things
    int m_layerSeq = 0;
    int m_houseId = 0;
    std::function<void(HouseMapObject*)> m_actionAfterMove;
};

// Anything that stands on the farm's tiles: a building, field, tree, decoration, obstacle or plot of land. It
// ties a kind record to a place on the map, is known to the server by its client action id, and holds what it
// is making. Each section below has a source of its own; place, touches, move mode and glow are those of all
// placed things.
#pragma once

#include "Map/PlacedObject.h"
#include "MapObjects/MapObjectKind.h"
#include "MapObjects/ObjectItem.h"
#include "Toolkit/MakeItemInterface.h"
#include "Toolkit/MakeObjectInterface.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class MapLayer;
class MapObjectSign;
class Object;

class MapObject : public PlacedObject, public MakeItemInterface, public MakeObjectInterface
{
public:
    using Kind = MapObjectKind;

    // --- Coming and going (MapObject.cpp) ------------------------------------------------------------------
    /// As for any placed thing, with a sign where the file has one. What belongs on the farm is made by
    /// MapLayer::addMapObject.
    template <class T>
    static Ref<T> load(const std::string& kindName, const std::string& file, ClassTable classes = {})
    {
        return PlacedObject::load<T>(kindName, file, withSign(std::move(classes)));
    }
    MapObject();
    ~MapObject() override;

    void setObject(int objectId);
    void setObject(Object* record) { m_object = record; }
    virtual void setMapLayer(MapLayer* map);
    /// It has been bought and stands on the farm for the first time.
    virtual void onCreated() {}

    // --- What it is ----------------------------------------------------------------------------------------
    virtual Kind kind() const = 0;
    /// A mine is a building too, a fence a decoration, a tree an obstacle.
    bool is(Kind family) const { return isKindOf(kind(), family); }
    /// Its kind record; null until it is on a map.
    Object* object() const { return m_object; }
    int objectId() const override;
    bool codeContains(std::string_view part) const;
    bool isSignDecoration() const;
    /// Despite the name: whether it belongs to the land, and so is neither moved nor ever in a wrong place.
    virtual bool isDecoration();
    MapLayer* mapLayer() const { return m_map; }
    MapView* mapView() const override;

    // --- Towards the server --------------------------------------------------------------------------------
    virtual void serialize(Json::Value& record);
    /// A record without id or time is refused, and leaves regTime() at 0.
    virtual void deserialize(const Json::Value& record);
    /// The record of an object that takes the place of another.
    virtual void changeSerialize(Json::Value& record, std::int64_t keepClientActionId);

    void setFlip(bool flipped) override;
    /// On the map layer: where ingredients fly to, and where products come from.
    virtual Point getInputPos();
    virtual Point getOutputPos();

    /// Something is dragged over the map or let go, by the popup given; true when this object takes it.
    virtual bool onDragItem(Touch*, Item*) { return false; }
    virtual bool onDragHarvest(Touch*, Node*) { return false; }
    virtual bool onDropHarvest(Touch*, Node*) { return false; }
    virtual bool onDragRemove(Touch*, Item*) { return false; }
    virtual bool onDropRemove(Touch*, Node*) { return false; }
    /// It goes by deleteObject(withGems).
    virtual bool isDeletable() { return false; }

    // --- Move mode (MapObjectMove.cpp) ---------------------------------------------------------------------
    static constexpr int kLevelForMoving = 8;
    bool isMovable() override;
    void setMovable() override;
    void showEditPrice(bool show);

    // --- Buying and setting down (MapObjectPlace.cpp) ------------------------------------------------------
    /// Runs when a new field or decoration has been set down. Called off, a new object leaves the map.
    void setActionAfterMove(std::function<void(MapObject*)> action) { m_actionAfterMove = std::move(action); }
    void onPlaced() override;
    /// What the secret shop sells is not sold after its end.
    bool checkStillOnSale() override;
    void objectPurchased(bool paid) override;
    void showPriceInput();
    /// The price of the next one of a kind sinks into that place of the map layer.
    static void showPriceInput(const Object& kind, Point at);

    // --- Signs (MapObjectSign.cpp) -------------------------------------------------------------------------
    void setSignId(int signId);
    void setSignImage(const std::string& imageName);

    // --- What it makes (MapObjectQueue.cpp); an order comes by makeItem(item, withGems, …) -----------------
    /// The front entry is gathered next.
    const std::vector<MapObjectItem>& queue() const { return m_queue; }
    int slotCount() const { return m_slotCount; }
    void setSlotCount(int count) { m_slotCount = count; }
    int getUsingSlotCount();
    Item* getMakingItem() override;
    virtual Item* getCompletedItem();
    std::int64_t getRemainTime() override;
    int getFlashGem() override;
    /// Ends the working entry now, and answers its client action id; −1 for none.
    virtual std::int64_t finishItem(bool) { return -1; }
    virtual void sendItemMake(Item* item, bool withGems);
    virtual void sendItemFinish();
    virtual void sendItemGather(float delay);
    void applyMasteryUpgrade();
    void resetMasteryUpgrade();

    // --- Sequences and sounds (MapObjectLook.cpp) ----------------------------------------------------------
    /// "work" while it makes something, else "idle".
    void doNextAni() override;
    void showCollectionItemEffect(float delay);
    void playTouchSound() override;
    void checkTouchVoiceCount();
    void playTouchVoice();

protected:
    void onUILoaded() override;
    bool fits() override;
    void putBack() override;
    /// Takes the oldest of the finds that the server has announced, if there is one.
    void gatherCollectionItem(float delay);

    Object* m_object = nullptr;
    Weak<MapLayer> m_map;   // the map holds its objects
    int m_syncedSignId = 0; ///< as the server knows it
    std::function<void(MapObject*)> m_actionAfterMove;

    std::vector<MapObjectItem> m_queue;
    int m_slotCount = 0;
    int m_timeDecreaseRate = 0; ///< percent; the workers' bonus for new entries

    Named<Node> m_signNode{this, "sign_node", kOptional};
    Named<MapObjectSign> m_sign;

private:
    static ClassTable withSign(ClassTable classes);
    void readProduction(const Json::Value& record);
    void takeOverAsSign();

    bool isAloneOn(int x, int y) override;
    void sendMove() override;
    /// That of a fence or path lies over it.
    int guideZ() const override { return codeContains("deco_link") ? 1 : -1; }

    bool payOrAsk();
    void announcePurchase(bool withGems);
    void announceDecoration(bool withGems);
    void takeFromStore();
    void finishPlacement(bool withFollowUp);
    void callOffPlacement() override;
    /// The sign that this new one takes the place of, or null.
    MapObject* replacedSign() const;

    int m_moveStartSignId = 0;
    EffectId m_touchVoice = 0;
    int m_touchVoiceCount = -1; ///< until counted
};

// Anything that stands on the farm's tiles: a building, field, tree, decoration, obstacle or plot of land. It
// ties a kind record to a place on the map, is known to the server by its client action id, and holds what it
// is making. Each section below has a source of its own.
#pragma once

#include "MapObjects/MapObjectKind.h"
#include "MapObjects/ObjectItem.h"
#include "Toolkit/LayerTouch.h"
#include "Toolkit/MakeItemInterface.h"
#include "Toolkit/MakeObjectInterface.h"
#include "engine/Named.h"
#include "engine/Shader.h"
#include "engine/Sound.h"
#include "engine/UIFile.h"

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class PictureBatch;
}
class MapLayer;
class MapObjectSign;
class Object;

/// Hands "width", "height" and "batch_sprite" of a UI file to its map object.
class MapObjectLoader : public NodeLoader
{
public:
    void setInteger(Node* node, const std::string& name, int value) const override;
    void setText(Node* node, const std::string& name, const std::string& value) const override;
};

class MapObject : public LayerTouch, public MakeItemInterface, public MakeObjectInterface
{
public:
    using Kind = MapObjectKind;
    using Loader = MapObjectLoader;
    using Tiles = std::vector<std::pair<int, int>>;

    // --- Coming and going (MapObject.cpp) ------------------------------------------------------------------
    /// Reads a UI file whose root calls itself by the kind name. Null and a line in the log when that fails.
    /// What belongs on the farm is made by MapLayer::addMapObject.
    template <class T>
    static Ref<T> load(const std::string& kindName, const std::string& file, ClassTable classes = {})
    {
        Ref<T> object = dynamic_cast<T*>(readFile(file, classes.add<T>(kindName)).get());
        finishLoading(object, kindName, file);
        return object;
    }
    MapObject();
    ~MapObject() override;
    bool init() override;

    void setObject(int objectId);
    void setObject(Object* record) { m_object = record; }
    virtual void setMapLayer(MapLayer* map);
    /// It has been bought and stands on the farm for the first time.
    virtual void onCreated() {}
    virtual void removeFromMap();
    void removeFromParent() override;

    // --- What it is ----------------------------------------------------------------------------------------
    virtual Kind kind() const = 0;
    /// A mine is a building too, a fence a decoration, a tree an obstacle.
    bool is(Kind family) const { return isKindOf(kind(), family); }
    const std::string& kindName() const { return m_kindName; }
    /// Its kind record; null until it is on a map.
    Object* object() const { return m_object; }
    /// 0 without a record.
    int objectId() const;
    bool codeContains(std::string_view part) const;
    bool isSignDecoration() const;
    /// Despite the name: whether it belongs to the land, and so is neither moved nor ever in a wrong place.
    virtual bool isDecoration();
    MapLayer* mapLayer() const { return m_map; }

    // --- Towards the server --------------------------------------------------------------------------------
    /// 0 until it is placed or read.
    std::int64_t clientActionId() const { return m_clientActionId; }
    void setClientActionId(std::int64_t id) { m_clientActionId = id; }
    /// Server seconds; 0 while it is not bought.
    std::int64_t regTime() const { return m_regTime; }
    virtual void serialize(Json::Value& record);
    /// A record without id or time is refused, and leaves regTime() at 0.
    virtual void deserialize(const Json::Value& record);
    /// The record of an object that takes the place of another.
    virtual void changeSerialize(Json::Value& record, std::int64_t keepClientActionId);

    // --- Its place -----------------------------------------------------------------------------------------
    /// Of its top corner; (0, 0) until it is placed.
    Point tilePos() const { return m_place.tile; }
    virtual void setTilePos(int x, int y);
    /// In tiles; a flip swaps the sides.
    Size footprint() const { return m_footprint; }
    /// The tiles that it covered when it was last set down.
    const Tiles& tiles() const { return m_tiles; }
    bool covers(int x, int y) const;
    bool isFlipped() const { return m_place.flipped; }
    virtual void setFlip(bool flipped);
    virtual bool isFlippable();
    bool isInvalidPos() const { return m_invalidPos; }
    virtual int calcZOrder();
    void resetZOrder();

    /// On the map layer: where ingredients fly to, and where products come from.
    virtual Point getInputPos();
    virtual Point getOutputPos();
    /// Its picture, and the places of popups over it. Any may be null.
    Node* topNode() const { return m_top; }
    virtual Node* getUiPosNode() { return m_uiPos; }
    Node* getEditUiPosNode() const { return m_editUiPos; }

    // --- Touches (MapObjectTouch.cpp) ----------------------------------------------------------------------
    bool isSelected(Point world) override;
    void setSelected(bool pressed) override { m_pressed = pressed; }
    /// Only on the player's own farm.
    virtual bool isTouchable();
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;
    void onTouchLost() override;
    /// A tap.
    virtual void onTouched(Touch* touch) = 0;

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
    virtual bool isMovable();
    bool inMovable() override { return m_inMovable; }
    virtual void setMovable();
    /// Leave move mode: as it stands, as it stood before, or as it stands if it may stand there.
    void resetMovable();
    void revertMovable();
    bool confirmMovable();
    void showEditGuide(bool show);
    void showEditPrice(bool show);

    // --- Buying and setting down (MapObjectPlace.cpp) ------------------------------------------------------
    /// Runs when a new field or decoration has been set down. Called off, a new object leaves the map.
    void setActionAfterMove(std::function<void(MapObject*)> action) { m_actionAfterMove = std::move(action); }
    virtual void onPlaced();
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
    Player* animationManager() const { return m_player; }
    void setAnimationManager(Player* player);
    /// Flipped, it runs the sequence with "_r" behind the name, where there is one.
    static void runSequence(Node* layer, Player* player, const std::string& name, bool removeOnEnd,
                            bool flipped);
    /// Reads a UI file into a new child of the host and runs it. Null when it cannot be read.
    static Node* runSequence(Node* host, const std::string& file, const std::string& name, int tag,
                             bool removeOnEnd, bool flipped);
    /// An effect over this object, gone at its end.
    void runSequence(const std::string& file, const std::string& name, int tag, bool flipped);
    /// "work" while it makes something, else "idle".
    virtual void doNextAni();
    /// A sequence of its own file, if that has it.
    void doRandAni(const std::string& name);
    virtual void bounce();
    void showCollectionItemEffect(float delay);
    /// Of the pictures in its top node, in shares of 1.
    void setPictureColor(float red, float green, float blue);
    void setPictureOpacity(float opacity);

    virtual void playTouchSound();
    void checkTouchVoiceCount();
    void playTouchVoice();

    // --- The glow (MapObjectGlow.cpp) ----------------------------------------------------------------------
    virtual void startBling();
    virtual void stopBling();
    virtual void onBling(float seconds);
    void registerShader(Node* node);
    void recursiveRegisterShader(Node* node);
    void unregisterShader(Node* node);
    void unregisterAllBlingSprites();
    float glowValue() const { return m_glowValue; }

protected:
    /// What the player can change of a standing object.
    struct Place
    {
        Point tile;
        bool flipped = false;

        bool operator==(const Place&) const = default;
    };

    /// Selection priorities: the router prefers a tile to a picture.
    static constexpr int kNoHit = 0, kPictureHit = 1, kTileHit = 2;

    void onUILoaded() override;
    virtual bool createBatchNode();
    /// Without a batch, into its own.
    virtual void addToBatchNode(Node* node, PictureBatch* batch);
    void refreshTiles();
    void refreshInvalidPos();
    /// Whether the finger is no more tiles away than this, or than the footprint is long.
    bool isNearTouchedTile(float leastReach) const;
    /// For kinds that are hit by their tiles, wherever these are now.
    bool isFootprintAt(Point world) const;
    /// From its place on the screen. Ends what the id names, and puts the new sound there.
    void playHere(const std::string& file, EffectId& playing);
    /// A steady glow of all that glows now.
    void showGlow(float strength) const;
    /// Takes the oldest of the finds that the server has announced, if there is one.
    void gatherCollectionItem(float delay);

    Object* m_object = nullptr;
    Weak<MapLayer> m_map; // the map holds its objects
    std::int64_t m_clientActionId = 0;
    std::int64_t m_regTime = 0;

    Place m_place;
    Place m_syncedPlace; ///< as the server knows it
    int m_syncedSignId = 0;
    Size m_footprint;
    Tiles m_tiles;
    bool m_invalidPos = false;

    bool m_pressed = false;
    Point m_touchBegin;
    bool m_inMovable = false;
    Place m_moveStartPlace;
    int m_moveStartSignId = 0;
    Point m_moveTouch;
    Point m_dragOffset;
    std::function<void(MapObject*)> m_actionAfterMove;

    std::vector<MapObjectItem> m_queue;
    int m_slotCount = 0;
    int m_timeDecreaseRate = 0; ///< percent; the workers' bonus for new entries

    Ref<Player> m_player;
    Named<Node> m_top{this, "node_top", kOptional};
    Named<Node> m_glowNode{this, "glow", kOptional};
    Named<Node> m_outputPos{this, "output_pos", kOptional};
    Named<Node> m_uiPos{this, "ui_pos", kOptional};
    Named<Node> m_editUiPos{this, "edit_ui_pos", kOptional};
    Named<Node> m_signNode{this, "sign_node", kOptional};
    Named<MapObjectSign> m_sign;
    Ref<PictureBatch> m_batch;
    EffectId m_touchSound = 0;

private:
    friend class MapObjectLoader;

    struct Glowing
    {
        Ref<Drawable> picture;
        Blend blendBefore;
    };

    static Ref<Node> readFile(const std::string& file, ClassTable& classes);
    static void finishLoading(MapObject* object, const std::string& kindName, const std::string& file);
    void writeRecord(Json::Value& record);
    void readProduction(const Json::Value& record);
    void takeOverAsSign();

    bool isAloneOnTouchedTile();
    bool isPictureAt(Point world) const;

    void onMoveUpdate(float seconds);
    void followFinger(Touch* touch);
    void confirmByTapElsewhere(Touch* touch);
    void stopFollowingWithPopup();
    void confirmOnLostTouch();
    bool mayStay() const { return m_place.tile != Point() && !m_invalidPos; }
    void sendMove();

    bool payOrAsk();
    void announcePurchase(bool withGems);
    void announceDecoration(bool withGems);
    void takeFromStore();
    void finishPlacement(bool withFollowUp);
    void callOffPlacement();
    /// The sign that this new one takes the place of, or null.
    MapObject* replacedSign() const;

    std::string m_kindName;
    std::string m_batchImage;

    std::vector<Glowing> m_glowing;
    float m_glowValue = 0;
    bool m_glowRising = true;

    EffectId m_touchVoice = 0;
    int m_touchVoiceCount = -1; ///< until counted
};

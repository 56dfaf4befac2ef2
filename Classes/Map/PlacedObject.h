// A thing that is set down on the tiles of a map: what stands on the farm, or the furniture of a room. It
// knows its place, can be turned, and answers the finger: a tap, or a long press that leads to move mode.
// There it glows and follows the finger from tile to tile, and then stays, or goes back. What it is, what it
// costs and what the server hears of it, its mode says. Each section below has a source of its own.
#pragma once

#include "Map/IsometricMapUtil.h"
#include "Toolkit/LayerTouch.h"
#include "engine/Named.h"
#include "engine/Shader.h"
#include "engine/Sound.h"
#include "engine/UIFile.h"

#include <json/forwards.h>

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class PictureBatch;
}
class MapView;

/// Hands "width", "height" and "batch_sprite" of a UI file to its object.
class PlacedObjectLoader : public NodeLoader
{
public:
    void setInteger(Node* node, const std::string& name, int value) const override;
    void setText(Node* node, const std::string& name, const std::string& value) const override;
};

class PlacedObject : public LayerTouch
{
public:
    using Loader = PlacedObjectLoader;
    using Tiles = TileList;

    // --- Coming and going (PlacedObject.cpp) ---------------------------------------------------------------
    /// Reads a UI file whose root calls itself by the kind name. Null and a line in the log when that fails.
    template <class T>
    static Ref<T> load(const std::string& kindName, const std::string& file, ClassTable classes = {})
    {
        Ref<T> object = dynamic_cast<T*>(readFile(file, classes.add<T>(kindName)).get());
        finishLoading(object, kindName, file);
        return object;
    }
    PlacedObject();
    ~PlacedObject() override;
    bool init() override;
    virtual void removeFromMap();
    void removeFromParent() override;

    const std::string& kindName() const { return m_kindName; }
    /// 0 without a record.
    virtual int objectId() const = 0;
    /// Null until it is on one.
    virtual MapView* mapView() const = 0;

    // --- Towards the server --------------------------------------------------------------------------------
    /// 0 until it is placed or read.
    std::int64_t clientActionId() const { return m_clientActionId; }
    void setClientActionId(std::int64_t id) { m_clientActionId = id; }
    /// Server seconds; 0 while it is not bought.
    std::int64_t regTime() const { return m_regTime; }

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
    void resetZOrder() { setZ(calcZOrder()); }

    /// Its picture, and the places of popups over it. Any may be null.
    Node* topNode() const { return m_top; }
    virtual Node* getUiPosNode() { return m_uiPos; }
    Node* getEditUiPosNode() const { return m_editUiPos; }

    // --- Touches (PlacedObjectTouch.cpp) -------------------------------------------------------------------
    /// A balloon that calls the player comes before all that stands behind it; else see hitAt().
    bool isSelected(Point world) final;
    void setSelected(bool pressed) override { m_pressed = pressed; }
    /// Only where the player is at home.
    virtual bool isTouchable();
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;
    void onTouchLost() override;
    /// A tap.
    virtual void onTouched(Touch* touch) = 0;

    // --- Move mode (PlacedObjectMove.cpp) ------------------------------------------------------------------
    virtual bool isMovable() = 0;
    bool inMovable() override { return m_inMovable; }
    virtual void setMovable();
    /// Leave move mode: as it stands, as it stood before, or as it stands if it may stand there.
    void resetMovable();
    void revertMovable();
    bool confirmMovable();
    /// The tiles of its footprint with an arrow at each side.
    void showEditGuide(bool show);

    // --- Sequences and sounds (PlacedObjectLook.cpp) -------------------------------------------------------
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
    /// What it plays while nothing happens.
    virtual void doNextAni();
    /// A sequence of its own file, if that has it.
    void doRandAni(const std::string& name);
    virtual void bounce();
    virtual void playTouchSound() = 0;
    /// Of the pictures in its top node, in shares of 1.
    void setPictureColor(float red, float green, float blue);
    void setPictureOpacity(float opacity);

    // --- The glow (PlacedObjectGlow.cpp) -------------------------------------------------------------------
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
        bool showsBack = false; ///< furniture can; its sequences for that begin with "back_"

        bool operator==(const Place&) const = default;
    };

    /// Selection priorities: the router prefers a tile to a picture, and looks no further after a balloon.
    static constexpr int kNoHit = 0, kPictureHit = 1, kTileHit = 2, kBalloonHit = 3;

    // --- What its mode says of it --------------------------------------------------------------------------
    /// Whether it may stand where its node is now.
    virtual bool fits() = 0;
    /// Whether nothing but itself is on a tile.
    virtual bool isAloneOn(int x, int y) = 0;
    /// It has been set down, for the first time or again.
    virtual void onPlaced() = 0;
    /// A new one is not bought after all, and leaves the map.
    virtual void callOffPlacement();
    /// It stands elsewhere, or otherwise, than the server knows, if it does.
    virtual void sendMove() = 0;
    /// The UI file of its guide, which has the longer side down to the right. The guide lies under its
    /// picture, or over it.
    virtual std::string guideFile() const;
    virtual int guideZ() const { return -1; }

    static Ref<Node> readFile(const std::string& file, ClassTable& classes);
    static void finishLoading(PlacedObject* object, const std::string& kindName, const std::string& file);
    void onUILoaded() override;
    virtual bool createBatchNode();
    /// Without a batch, into its own.
    virtual void addToBatchNode(Node* node, PictureBatch* batch);

    void writePlace(Json::Value& record) const;
    /// False, with an assertion, for a record without id or time; regTime() stays 0 then.
    bool readPlace(const Json::Value& record);
    void refreshTiles();
    void refreshInvalidPos() { m_invalidPos = !fits(); }

    /// The selection priority: a tile that it alone covers, or else its picture.
    virtual int hitAt(Point world);
    /// Whether the finger is no more tiles away than this, or than the footprint is long.
    virtual bool isNearTouchedTile(float leastReach) const;
    /// For kinds that are hit by their tiles, wherever these are now.
    bool isFootprintAt(Point world) const;
    /// The finger has taken it to that point of the map.
    virtual void dragTo(Point mapPoint);
    /// As it stood when move mode began.
    virtual void putBack();

    /// From its place on the screen. Ends what the id names, and puts the new sound there.
    void playHere(const std::string& file, EffectId& playing);
    /// A steady glow of all that glows now.
    void showGlow(float strength) const;

    std::int64_t m_clientActionId = 0;
    std::int64_t m_regTime = 0;

    Place m_place;
    Place m_syncedPlace; ///< as the server knows it
    Size m_footprint;
    Tiles m_tiles;
    bool m_invalidPos = false;

    bool m_pressed = false;
    Point m_touchBegin;
    bool m_inMovable = false;

    Ref<Player> m_player;
    Named<Node> m_top{this, "node_top", kOptional};
    Named<Node> m_glowNode{this, "glow", kOptional};
    Named<Node> m_outputPos{this, "output_pos", kOptional};
    Named<Node> m_uiPos{this, "ui_pos", kOptional};
    Named<Node> m_editUiPos{this, "edit_ui_pos", kOptional};
    Ref<PictureBatch> m_batch;
    EffectId m_touchSound = 0;

private:
    friend class PlacedObjectLoader;

    struct Glowing
    {
        Ref<Drawable> picture;
        Blend blendBefore;
    };

    bool isAloneOnTouchedTile();
    bool isPictureAt(Point world) const;

    void closeEditBar();
    void moveEditBar();
    void follow();
    void followFinger(Touch* touch);
    void confirmByTapElsewhere(Touch* touch);
    void stopFollowingWithPopup();
    void confirmOnLostTouch();
    bool mayStay() const { return m_place.tile != Point() && !m_invalidPos; }

    std::string m_kindName;
    std::string m_batchImage;

    Place m_moveStartPlace;
    Point m_dragOffset;

    std::vector<Glowing> m_glowing;
    float m_glowValue = 0;
    bool m_glowRising = true;
};

// Whatever walks on the farm: a resident, an animal, the truck, a visitor. It is read from a UI file, and
// drawn before or behind its neighbours by the row of tiles that it is in.
#pragma once

#include "Map/ActionLayer.h"
#include "Toolkit/readUI.h"

namespace engine {
class PictureBatch;
}
class MapView;

/// Hands "batch_sprite" of a UI file to its actor.
class ActorLoader : public NodeLoader
{
public:
    void setText(Node* node, const std::string& name, const std::string& value) const override;
};

class Actor : public ActionLayer
{
public:
    using Loader = ActorLoader;

    /// Null, and a line in the log, when the file cannot be read or the actor cannot set itself up.
    template <class T>
    static Ref<T> load(const std::string& file, const ClassTable& classes = {})
    {
        Ref<T> actor = readUI<T>(file, classes);
        return finishLoading(actor) ? actor : nullptr;
    }
    Actor();
    ~Actor() override;
    void onUILoaded() override;

    /// Unless a class says otherwise, it takes no touch.
    bool pbTouchBegan(Touch*) override { return false; }
    bool pbTouchMoved(Touch*) override { return false; }
    bool pbTouchEnded(Touch*) override { return false; }
    bool pbTouchCancelled(Touch*) override { return false; }

    Player* animationManager() const { return m_player; }
    void setAnimationManager(Player* player);
    /// Where its popups stand; may be null.
    Node* getUiPosNode() const { return m_uiPos; }

    /// The map that he is on, or will be; null for none.
    virtual MapView* mapView() const;
    /// (0, 0) without a map.
    Point getTilePosition() const;
    void setPositionWithTile(int x, int y);

    /// Each row of tiles has a thousand orders; within one, lower on the screen is further in front.
    virtual int calcZOrder();
    /// A walker calls this as it goes.
    void resetZOrder() { setZ(calcZOrder()); }

protected:
    bool isMirrored() const { return m_topNode && m_topNode->scaleX() < 0; }
    /// With "_r" while he faces left, if he has that sequence.
    std::string checkSeq(const std::string& name) const;

    /// For kinds that can be tapped: whether the point hits a balloon that calls the player, or him, and the
    /// touch began near enough. It then comes before all that stands there.
    bool isMeant(Point world);
    virtual bool isHit(Point world) const;
    /// From afar, what looks like him is something else.
    virtual bool isTouchNear() const;

    virtual bool createBatchNode();
    virtual void addToBatchNode();
    /// Holds its balloons: the "ui_pos" of its file, or else a node at the usual height.
    Node* overHead();

    Named<Node> m_uiPos{this, "ui_pos", kOptional};
    Named<Node> m_bound{this, "bound", kOptional}; ///< where it can be touched
    Ref<Player> m_player;
    Ref<PictureBatch> m_batch;
    std::string m_batchImage;

private:
    friend class ActorLoader;

    static bool finishLoading(Actor* actor);

    Weak<Node> m_overHead;
};

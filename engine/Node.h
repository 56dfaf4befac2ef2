// A thing in the scene: it has a place, a look and children, runs actions and is called by schedules.
//
// A parent holds its children. What is removed lives until the end of the frame, so a node may remove itself,
// or the whole screen around it, in the middle of its own work.
#pragma once

#include "engine/Action.h"
#include "engine/Forward.h"
#include "engine/Geometry.h"
#include "engine/Ref.h"
#include "engine/Schedule.h"

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <vector>

namespace engine {

inline constexpr int kNoTag = -1;
inline constexpr int kLowestZ = std::numeric_limits<int>::min();
inline constexpr int kHighestZ = std::numeric_limits<int>::max();

/// What a node's parents pass down while drawing.
struct DrawState
{
    Transform toWorld;
    float opacity = 1;
    const Drawable* group = nullptr; ///< whose program and blend count for all pictures below it
};

enum class RunFrom
{
    NextStep, ///< the rule: an action never runs inside the call that starts it
    ThisStep  ///< inside another action's callback: goes on at once with the time that one left over
};

/// What a button or a sequence calls. It gets the node that asks, or null when code calls it by hand.
using PressHandler = std::function<void(Node*)>;

struct ActionEntry;
struct Answers;
class NodeSlots;

class Node : public RefCounted
{
public:
    Node();
    ~Node() override;
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    /// Runs once after construction; false refuses the object. It may be called again.
    virtual bool init() { return true; }

    // --- Place and look -------------------------------------------------------------------------------
    /// Where the anchor point stands in the parent's space.
    Point position() const { return m_position; }
    virtual void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point{x, y}); }
    /// As shares of the size; also the pivot of scale and rotation.
    Point anchor() const { return m_anchor; }
    void setAnchor(Point anchor);
    Size size() const { return m_size; }
    virtual void setSize(Size size);

    /// A negative x scale mirrors.
    float scaleX() const { return m_scaleX; }
    float scaleY() const { return m_scaleY; }
    float scale() const { return m_scaleX; }
    virtual void setScale(float x, float y);
    void setScale(float factor) { setScale(factor, factor); }
    /// Degrees, clockwise.
    float rotation() const { return m_rotation; }
    virtual void setRotation(float degrees);

    bool isVisible() const { return m_visible; }
    virtual void setVisible(bool visible);
    /// Visible with all its ancestors.
    bool isShown() const;
    /// 0 to 255. The children fade with their parent; reading gives the node's own value.
    int opacity() const { return m_opacity; }
    virtual void setOpacity(int opacity);
    /// Tints this node alone, not its children.
    Color color() const { return m_color; }
    virtual void setColor(Color color);

    // --- Identity -------------------------------------------------------------------------------------
    int tag() const { return m_tag; }
    void setTag(int tag) { m_tag = tag; }
    const std::string& name() const { return m_name; }
    void setName(std::string name) { m_name = std::move(name); }
    /// One object that goes with the node: the player of its UI file, where it has one.
    RefCounted* attachment() const { return m_attachment; }
    void setAttachment(RefCounted* object) { m_attachment = object; }

    // --- Family ---------------------------------------------------------------------------------------
    Node* parent() const { return m_parent; }
    /// In drawing order: by z, then by arrival. The last is on top and is touched first.
    const std::vector<Ref<Node>>& children() const
    {
        if (m_unsorted)
            sortChildren();
        return m_children;
    }
    /// For walks that call out: handlers may add and remove nodes meanwhile.
    std::vector<Ref<Node>> heldChildren() const { return children(); }

    /// Keeps the child's own z and tag.
    virtual void addChild(Node* child);
    void addChild(Node* child, int z);
    virtual void addChild(Node* child, int z, int tag);
    Node* childByTag(int tag) const;
    template <class T>
    T* firstChild() const
    {
        for (const Ref<Node>& child : children())
            if (auto* found = dynamic_cast<T*>(child.get()))
                return found;
        return nullptr;
    }

    /// Removing ends the actions and schedules of the node and of everything below it.
    virtual void removeFromParent();
    void removeChild(Node* child);
    void removeChildByTag(int tag);
    void removeAllChildren();
    /// Changes the parent without ending anything: actions, schedules and sequences go on there.
    void moveInto(Node* parent);
    void moveInto(Node* parent, int z);
    /// Takes the node out without ending anything. Whoever wants it back holds the result.
    Ref<Node> takeOut();

    int z() const { return m_z; }
    /// A changed z puts the node last among its equals.
    void setZ(int z);

    // --- Places in other spaces -----------------------------------------------------------------------
    Transform toParent() const
    {
        if (m_transformStale)
            renewTransform();
        return m_toParent;
    }
    Transform toWorldTransform() const;
    Point toWorld(Point local) const { return toWorldTransform().apply(local); }
    Point toLocal(Point world) const { return toWorldTransform().inverted().apply(world); }
    /// The content rectangle, scaled, in the parent's space.
    Rect boundingBox() const;
    /// Whether a point of the world lies on the node's area, made taller by extraHeight.
    bool hit(Point world, float extraHeight = 0) const;

    // --- Life in the scene ----------------------------------------------------------------------------
    /// Overriders call the base, which passes the event on to the children.
    virtual void onEnter();
    virtual void onExit();
    bool isRunning() const { return m_running; }
    /// Runs a node that stands in no scene: its actions and schedules tick. Tutorial steps are such nodes.
    void startAlone();
    void stopAlone();
    /// A service outlives every clean-up: its schedules pause without a scene and go on under the next one.
    void setService(bool service) { m_service = service; }
    bool isService() const { return m_service; }

    // --- Actions --------------------------------------------------------------------------------------
    ActionId run(Action action, RunFrom from = RunFrom::NextStep);
    /// In front of the node's other actions.
    ActionId runFirst(Action action);
    void stopAction(ActionId id);
    void stopActions();
    bool hasActions() const;
    /// Holds those that run now; one started later runs.
    void pauseActions();
    void resumeActions();

    // --- Schedules ------------------------------------------------------------------------------------
    void schedule(const std::string& name, Timing timing, TickFunction function);
    bool isScheduled(const std::string& name) const;
    void unschedule(const std::string& name);
    void unscheduleAll();
    /// Calls update() every frame.
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    virtual void update(float seconds);

    // --- Drawing --------------------------------------------------------------------------------------
    /// Draws the node and its children. Overriders may leave it out, or do something before and after.
    virtual void visit(Renderer& renderer, const DrawState& parent);
    /// Whether the children can be touched there. Lists refuse where they clip their rows away.
    virtual bool showsChildrenAt(Point) const { return true; }

protected:
    // --- As a class of a UI file (see also Named.h) ---------------------------------------------------
    /// The node and all inside it are complete: sizes, texts and members are final. Inner nodes come first.
    virtual void onUILoaded() {}
    /// Answers a selector of the file's buttons or sequences; at the latest in onUILoaded(). A later answer
    /// replaces an earlier one. A selector without any is a fault.
    void on(const char* selector, std::function<void()> handler);
    void on(const char* selector, PressHandler handler);
    /// "on_tab{n}" answers on_tab1, on_tab2 … with the number.
    void on(const char* pattern, std::function<void(int number)> handler);

    /// The node's own picture, between the children with negative z and the others.
    virtual void draw(Renderer& renderer, const DrawState& state);
    /// However it left: removed, taken out or moved elsewhere.
    virtual void onChildLeft(Node*) {}
    /// For constructors: no virtual call, so nothing takes it for a screen being opened or closed.
    void setVisibleFlag(bool visible) { m_visible = visible; }

private:
    friend class ActionRunner;
    friend class NodeSlots;
    friend class TouchDispatcher;
    friend class UIFileBuilder;

    void insertChild(Node* child, int z, int tag);
    Ref<Node> unlink(Node* child);
    void endAll();
    void sortChildren() const;
    void renewTransform() const;

    // Every frame reads these of every node, and mostly waits for the memory: they stay together, and first.
    mutable std::vector<Ref<Node>> m_children;
    int m_z = 0;
    std::uint8_t m_opacity = 255;
    bool m_visible = true;
    mutable bool m_unsorted = false;
    mutable bool m_transformStale = true;
    mutable Transform m_toParent;
    Size m_size;
    Color m_color;

    Point m_position;
    Point m_anchor;
    float m_scaleX = 1;
    float m_scaleY = 1;
    float m_rotation = 0;
    bool m_running = false;
    bool m_service = false;
    bool m_scheduled = false;           // whether the scheduler may know this node
    bool m_listensInSceneOrder = false; // for touches; only layers do
    bool m_misplaced = false;           // its z changed since the parent last sorted

    int m_tag = kNoTag;
    std::uint64_t m_arrival = 0;
    ActionEntry* m_actions = nullptr;
    Node* m_parent = nullptr;
    std::string m_name;
    Ref<RefCounted> m_attachment;
    NodeSlots* m_slots = nullptr;       // the last of its members
    std::unique_ptr<Answers> m_answers; // until the reader has handed them out
};

} // namespace engine

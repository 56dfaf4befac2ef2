/*
 * Keeps the tree of nodes and walks it for entering, leaving and drawing. A parent holds its
 * children by reference and a child points back with a plain pointer; insertChild() and unlink()
 * keep the two sides in step. Sorting and the transform to the parent are put off: setters only
 * raise a flag, and the next children() or toParent() does the work. Entering and leaving go over
 * a copy of the children and test each again, because a handler may change the tree. Unlinking
 * alone ends no actions or schedules; removeChild() adds that through endAll().
 */
#include "engine/Node.h"

#include "engine/ActionRunner.h"
#include "engine/Answers.h"
#include "engine/Warnings.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>
#include <utility>

namespace engine {
namespace {

const std::string kUpdateName = "update";
constexpr std::size_t kFetchedTogether = 32;
constexpr std::size_t kCacheLine = 64;
constexpr std::size_t kFetchedBytes = 5 * kCacheLine; // as large as a picture

// One counter serves all parents, so two arrivals never tie, and sortChildren() has a strict order
// among equal z.
std::uint64_t nextArrival()
{
    static std::uint64_t last = 0;
    return ++last;
}

/// A walk down one branch after the other waits for the memory at every node, which on a full map is most of
/// its time. Level by level, many nodes are on their way into the cache at once.
void fetchAhead(std::span<const Ref<Node>> roots)
{
    static std::vector<const Node*> found;
    const auto fetch = [](std::span<const Ref<Node>> nodes) {
        for (const Node* node : nodes) {
            for (std::size_t offset = 0; offset < kFetchedBytes; offset += kCacheLine)
                __builtin_prefetch(reinterpret_cast<const char*>(node) + offset);
            found.push_back(node);
        }
    };
    found.clear();
    fetch(roots);
    // An index, since fetch() appends to the vector being walked and may move its storage. A
    // hidden node's children are left out because visit() will not reach them.
    for (std::size_t next = 0; next < found.size(); ++next)
        if (found[next]->isVisible())
            fetch(found[next]->children());
}

} // namespace

Node::Node() = default;

// Others may still hold a child, so its pointer to this node is cleared or it would dangle.
// Schedules end here even for a service, which endAll() spares.
Node::~Node()
{
    ActionRunner::stopAll(this);
    if (m_scheduled)
        Scheduler::unscheduleAll(this);
    for (const Ref<Node>& child : m_children)
        child->m_parent = nullptr;
}

// --- Place and look ----------------------------------------------------------------------------------------

void Node::setPosition(Point position)
{
    m_position = position;
    // Nodes below need no mark: each caches only the step to its own parent, and
    // toWorldTransform() joins the steps when asked.
    m_transformStale = true;
}

void Node::setAnchor(Point anchor)
{
    m_anchor = anchor;
    m_transformStale = true;
}

void Node::setSize(Size size)
{
    m_size = size;
    m_transformStale = true;
}

void Node::setScale(float x, float y)
{
    m_scaleX = x;
    m_scaleY = y;
    m_transformStale = true;
}

void Node::setRotation(float degrees)
{
    m_rotation = degrees;
    m_transformStale = true;
}

void Node::setVisible(bool visible)
{
    m_visible = visible;
}

bool Node::isShown() const
{
    const Node* node = this;
    while (node && node->m_visible)
        node = node->m_parent;
    return !node;
}

void Node::setOpacity(int opacity)
{
    // Without the clamp the cast would wrap: 256 would become 0 and hide the node.
    m_opacity = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255));
}

void Node::setColor(Color color)
{
    m_color = color;
}

// --- Family ------------------------------------------------------------------------------------------------

void Node::sortChildren() const
{
    m_unsorted = false;
    // Few children change their place at a time: sort those, and merge them into the others.
    const auto isBefore = [](const Ref<Node>& a, const Ref<Node>& b) {
        return a->m_z != b->m_z ? a->m_z < b->m_z : a->m_arrival < b->m_arrival;
    };
    // Those that stayed keep their sorted order, which the merge needs. With A and B at z 0 and C
    // at 5, moving A to 3 leaves B, C in front and A behind; merging gives B, A, C.
    const auto moved = std::stable_partition(m_children.begin(), m_children.end(),
                                             [](const Ref<Node>& child) { return !child->m_misplaced; });
    std::for_each(moved, m_children.end(), [](const Ref<Node>& child) { child->m_misplaced = false; });
    std::sort(moved, m_children.end(), isBefore);
    std::inplace_merge(m_children.begin(), moved, m_children.end(), isBefore);
}

void Node::insertChild(Node* child, int z, int tag)
{
    if (!child)
        return;
    if (child->m_parent || child == this) {
        warn("A node was added that already has a parent: " + className(*child) + " " + child->name());
        return;
    }
    child->m_z = z;
    child->m_tag = tag;
    child->m_arrival = nextArrival();
    child->m_parent = this;
    child->m_misplaced = true;
    m_children.emplace_back(child);
    m_unsorted = true;
    // The child is linked by now, so its handler finds its parent. Under a parent that is not
    // running, it waits for that parent's onEnter().
    if (m_running)
        child->onEnter();
}

void Node::addChild(Node* child)
{
    if (child)
        addChild(child, child->m_z, child->m_tag);
}

void Node::addChild(Node* child, int z)
{
    if (child)
        addChild(child, z, child->m_tag);
}

void Node::addChild(Node* child, int z, int tag)
{
    insertChild(child, z, tag);
}

Node* Node::childByTag(int tag) const
{
    for (const Ref<Node>& child : children())
        if (child->m_tag == tag)
            return child;
    return nullptr;
}

Ref<Node> Node::unlink(Node* child)
{
    if (!child || child->m_parent != this)
        return nullptr;
    // The list may have the last reference, so this one keeps the child alive through onExit() and
    // the erase.
    Ref<Node> held = child;
    if (child->m_running)
        child->onExit();
    // Leaving may have removed it already, or even put it elsewhere.
    if (child->m_parent == this) {
        std::erase(m_children, held);
        child->m_parent = nullptr;
        onChildLeft(child);
    }
    return held;
}

void Node::endAll()
{
    // Returns before the children, so what hangs below a service is spared as well.
    if (m_service)
        return;
    ActionRunner::stopAll(this);
    if (m_scheduled)
        Scheduler::unscheduleAll(this);
    for (const Ref<Node>& child : heldChildren())
        child->endAll();
}

void Node::removeFromParent()
{
    if (m_parent)
        m_parent->removeChild(this);
}

void Node::removeChild(Node* child)
{
    const Ref<Node> removed = unlink(child);
    // If the child's onExit() gave it a new parent, its actions and schedules must go on there.
    if (removed && !removed->m_parent)
        removed->endAll();
}

void Node::removeChildByTag(int tag)
{
    removeChild(childByTag(tag));
}

void Node::removeAllChildren()
{
    for (const Ref<Node>& child : heldChildren())
        removeChild(child);
}

Ref<Node> Node::takeOut()
{
    return m_parent ? m_parent->unlink(this) : Ref<Node>(this);
}

void Node::moveInto(Node* parent)
{
    moveInto(parent, m_z);
}

void Node::moveInto(Node* parent, int z)
{
    // Between the two calls this may be the only reference to the node. The new parent must not be
    // null.
    const Ref<Node> held = takeOut();
    parent->addChild(this, z);
}

void Node::setZ(int z)
{
    if (m_z == z)
        return;
    m_z = z;
    m_arrival = nextArrival();
    if (m_parent) {
        // Both flags are needed: the parent's says that a sort is due, this one which child to
        // sort. Without a parent, insertChild() sets them later.
        m_misplaced = true;
        m_parent->m_unsorted = true;
    }
}

// --- Places in other spaces --------------------------------------------------------------------------------

void Node::renewTransform() const
{
    m_transformStale = false;
    float cosine = 1, sine = 0;
    if (m_rotation != 0) {
        // Negated because degrees run clockwise: 90 gives −π/2, so cosine 0 and sine −1.
        const float angle = -m_rotation * std::numbers::pi_v<float> / 180;
        cosine = std::cos(angle);
        sine = std::sin(angle);
    }
    Transform t{cosine * m_scaleX, sine * m_scaleX, -sine * m_scaleY, cosine * m_scaleY, 0, 0};
    // With no shift in t yet, this is where scale and rotation alone put the anchor; the
    // difference brings it to the position. Size 100 × 40, anchor 0.5, 0.5, scale 2 and position
    // 300, 200 give a pivot of 100, 40 and a shift of 200, 160.
    const Point pivot = t.apply(Point{m_anchor.x * m_size.width, m_anchor.y * m_size.height});
    t.tx = m_position.x - pivot.x;
    t.ty = m_position.y - pivot.y;
    m_toParent = t;
}

Transform Node::toWorldTransform() const
{
    Transform t = toParent();
    for (const Node* node = m_parent; node; node = node->m_parent)
        t = t.within(node->toParent());
    return t;
}

Rect Node::boundingBox() const
{
    return toParent().apply(Rect{{}, m_size});
}

bool Node::hit(Point world, float extraHeight) const
{
    const Transform t = toWorldTransform();
    // A scale of 0 flattens the area and leaves no inverse to bring the point back with, so
    // nothing is hit.
    if (t.a * t.d - t.b * t.c == 0)
        return false;
    return Rect{0, 0, m_size.width, m_size.height + extraHeight}.contains(t.inverted().apply(world));
}

// --- Life in the scene -------------------------------------------------------------------------------------

void Node::onEnter()
{
    // Set first, so that a child added by a handler enters through insertChild(). One that left
    // and came back has entered that way too, hence the test of its own flag below.
    m_running = true;
    // A child may close the screen around it.
    for (const Ref<Node>& child : heldChildren())
        if (m_running && child->m_parent == this && !child->m_running)
            child->onEnter();
}

void Node::onExit()
{
    m_running = false;
    for (const Ref<Node>& child : heldChildren())
        if (child->m_parent == this && child->m_running)
            child->onExit();
}

void Node::startAlone()
{
    if (!m_running)
        onEnter();
}

void Node::stopAlone()
{
    if (m_running)
        onExit();
    endAll();
}

// --- Actions -----------------------------------------------------------------------------------------------

ActionId Node::run(Action action, RunFrom from)
{
    return ActionRunner::start(this, std::move(action), false, from);
}

ActionId Node::runFirst(Action action)
{
    return ActionRunner::start(this, std::move(action), true, RunFrom::NextStep);
}

void Node::stopAction(ActionId id)
{
    ActionRunner::stop(this, id);
}

void Node::stopActions()
{
    ActionRunner::stopAll(this);
}

bool Node::hasActions() const
{
    return ActionRunner::isRunningAny(this);
}

void Node::pauseActions()
{
    ActionRunner::setPaused(this, true);
}

void Node::resumeActions()
{
    ActionRunner::setPaused(this, false);
}

// --- Schedules ---------------------------------------------------------------------------------------------

void Node::schedule(const std::string& name, Timing timing, TickFunction function)
{
    m_scheduled = true;
    Scheduler::schedule(this, name, timing, std::move(function));
}

bool Node::isScheduled(const std::string& name) const
{
    return m_scheduled && Scheduler::isScheduled(this, name);
}

void Node::unschedule(const std::string& name)
{
    if (m_scheduled)
        Scheduler::unschedule(this, name);
}

void Node::unscheduleAll()
{
    if (m_scheduled)
        Scheduler::unscheduleAll(this);
}

void Node::scheduleUpdate(int priority)
{
    // The function holds a plain pointer; the destructor's unscheduleAll() keeps it from being
    // called after the node is gone.
    schedule(kUpdateName, everyFrame().withPriority(priority), [this](float seconds) { update(seconds); });
}

void Node::unscheduleUpdate()
{
    unschedule(kUpdateName);
}

void Node::update(float) {}

// --- Drawing -----------------------------------------------------------------------------------------------

void Node::visit(Renderer& renderer, const DrawState& parent)
{
    if (!m_visible || m_opacity == 0)
        return;
    const DrawState own{toParent().within(parent.toWorld),
                        parent.opacity * static_cast<float>(m_opacity) / 255, parent.group};
    const auto& children = this->children();
    std::size_t next = 0;
    for (; next < children.size() && children[next]->m_z < 0; ++next)
        children[next]->visit(renderer, own);
    draw(renderer, own);
    for (; next < children.size(); ++next) {
        // With 100 children, none at negative z, this fetches 31 to 62, then 63 to 94, then 95 to
        // 99. Fewer than 32 children fetch nothing.
        if (next % kFetchedTogether == kFetchedTogether - 1)
            fetchAhead(std::span(children).subspan(next, std::min(kFetchedTogether, children.size() - next)));
        children[next]->visit(renderer, own);
    }
}

void Node::draw(Renderer&, const DrawState&) {}

} // namespace engine

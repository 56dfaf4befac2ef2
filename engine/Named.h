// The nodes of its UI file that a class wants, each said once, in its header:
//
//     Named<Label> m_count{this, "count"};
//     Named<Picture> m_badge{this, "badge", kOptional};  // not in every file of the class: test before use
//     Numbered<Label, 4> m_prices{this, "price_{n}"};    // price_1 to price_4, as m_prices[0] to [3]
//
// They are bound when onUILoaded() runs. A file that lacks one is a fault and is not read, so no use needs a
// guard. The class must be that of the file's root, or of a node marked "part".
#pragma once

#include "engine/Node.h"

#include <cstddef>
#include <string_view>

namespace engine {

enum class Need : bool
{
    Optional,
    Required
};
inline constexpr Need kOptional = Need::Optional;

/// The number that stands for "{n}": 3 for "item{n}_bg" and "item3_bg". −1 when the name is another one.
int numberIn(std::string_view pattern, std::string_view name);

/// What the reader sees of a Named or a Numbered.
class NodeSlots
{
public:
    NodeSlots(const NodeSlots&) = delete;
    NodeSlots& operator=(const NodeSlots&) = delete;

protected:
    using Fits = bool (*)(const Node*);
    template <class T>
    static bool isA(const Node* node)
    {
        return dynamic_cast<const T*>(node);
    }

    NodeSlots(Node* owner, const char* name, Fits fits, Need need, Ref<Node>* nodes, int count = 1,
              int first = 0);
    ~NodeSlots() = default;

private:
    friend class UIFileBuilder;

    /// Null for a name that is not one of these.
    Ref<Node>* slotFor(std::string_view name) const;
    std::string nameOf(int index) const;

    NodeSlots* m_next; // of the same owner
    const char* m_name;
    Fits m_fits;
    Ref<Node>* m_nodes;
    short m_count;
    short m_first;
    Need m_need;
};

/// Holds its node, and is used like a pointer.
template <class T>
class Named : NodeSlots
{
public:
    Named(Node* owner, const char* name, Need need = Need::Required)
        : NodeSlots(owner, name, isA<T>, need, &m_node)
    {
    }

    /// For a class that replaces the node, or is also built without a file.
    void reset(T* node = nullptr) { m_node = node; }

    T* get() const { return static_cast<T*>(m_node.get()); }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    operator T*() const { return get(); }

private:
    Ref<Node> m_node;
};

/// Counts from 0, whichever number the first name has. Optional ones that the file lacks are null.
template <class T, int N>
class Numbered : NodeSlots
{
public:
    Numbered(Node* owner, const char* pattern, int first = 1, Need need = Need::Required)
        : NodeSlots(owner, pattern, isA<T>, need, m_nodes, N, first)
    {
    }

    struct Iterator
    {
        const Ref<Node>* place;
        T* operator*() const { return static_cast<T*>(place->get()); }
        void operator++() { ++place; }
        bool operator==(const Iterator&) const = default;
    };

    static constexpr int size() { return N; }
    T* operator[](std::size_t index) const { return static_cast<T*>(m_nodes[index].get()); }
    Iterator begin() const { return {m_nodes}; }
    Iterator end() const { return {m_nodes + N}; }

private:
    Ref<Node> m_nodes[N];
};

} // namespace engine

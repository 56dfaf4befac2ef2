// Reads nodes from UI files (see Resources/UI-FILES.md). A file is a tree of nodes; the class of its root
// gets the named ones (Named.h) and answers its buttons (Node::on), and a Player runs its sequences. The game
// reads through readUI().
#pragma once

#include "engine/Node.h"

#include <json/value.h>

#include <array>
#include <concepts>
#include <map>
#include <string>
#include <string_view>

namespace engine {

// --- Classes -------------------------------------------------------------------------------------------

/// Makes the nodes of one class and takes their custom properties. A loader keeps what it knows and passes
/// the rest to its base. A class names its own with "using Loader = …;", and the classes derived from it use
/// that too.
class NodeLoader
{
public:
    virtual ~NodeLoader() = default;
    virtual Ref<Node> create() const = 0;
    virtual void setInteger(Node* node, const std::string& name, int value) const;
    virtual void setText(Node* node, const std::string& name, const std::string& value) const;
    virtual void setOther(Node* node, const std::string& name, const Json::Value& value) const;
};

template <class T, class Base = NodeLoader>
class LoaderOf : public Base
{
public:
    Ref<Node> create() const override { return make<T>(); }
};

/// T is a node class, or a loader with a create() of its own.
template <class T>
const NodeLoader* loaderFor()
{
    if constexpr (std::derived_from<T, NodeLoader>) {
        static const T loader;
        return &loader;
    } else if constexpr (requires { typename T::Loader; }) {
        static const LoaderOf<T, typename T::Loader> loader;
        return &loader;
    } else {
        static const LoaderOf<T> loader;
        return &loader;
    }
}

/// The classes that one read knows, by the names in its files. The same name may mean another class
/// elsewhere.
class ClassTable
{
public:
    template <class T>
    ClassTable& add(const std::string& name)
    {
        m_loaders[name] = loaderFor<T>();
        return *this;
    }
    const NodeLoader* find(const std::string& name) const;

    /// For tools: reads unknown classes as their plain kind, and leaves their buttons idle, without a word.
    ClassTable& allowUnknown()
    {
        m_allowsUnknown = true;
        return *this;
    }
    bool allowsUnknown() const { return m_allowsUnknown; }

private:
    std::map<std::string, const NodeLoader*, std::less<>> m_loaders;
    bool m_allowsUnknown = false;
};

// --- Reading -------------------------------------------------------------------------------------------

class UIFile
{
public:
    struct Reading
    {
        /// Makes the root, whatever class the file names.
        const NodeLoader* root = nullptr;
        /// Asked in this order.
        std::array<const ClassTable*, 2> classes = {};
        /// For texts that are given by their key. Where it has none, the key is shown.
        const std::string& (*textOf)(std::string_view key) = nullptr;
        /// What the root's size and place refer to; the design area if empty.
        Size area = {};
    };

    /// The root, in no parent yet; null for a file that is missing, broken or lacks a member. The name may
    /// lack its ending. Loaded hooks may read further files. When it returns, each part has its player, and
    /// sequences marked so are running.
    static Ref<Node> read(const std::string& file, const Reading& reading);
    static Ref<Node> read(const std::string& file, const ClassTable& classes = ClassTable());
    static bool exists(const std::string& file);
    /// Parsed files are kept; call this when files have changed.
    static void forgetAll();
};

} // namespace engine

// Reads nodes from UI files (see Resources/UI-FILES.md). A file is a tree of nodes; the class of its root
// gets the named ones (Named.h) and answers its buttons (Node::on), and a Player runs its sequences. The game
// reads through readUI().
#pragma once

#include "engine/Node.h"

#include <json/value.h>

#include <array>
#include <concepts>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// --- What the root class of a part may implement -------------------------------------------------------
// A part is a whole file, or a node marked "part". Its root gets the names inside it; inner parts keep
// theirs.

class MemberAssigner
{
public:
    virtual ~MemberAssigner() = default;
    /// Offered each named node of the part; true when taken. The target is the root of the part.
    virtual bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) = 0;
};

class SelectorResolver
{
public:
    virtual ~SelectorResolver() = default;
    /// For a button. An empty answer is normal: the button then does nothing.
    virtual PressHandler onResolveUIFileSelector(Node* target, const std::string& name) = 0;
    /// For a call inside a sequence.
    virtual PressHandler onResolveUIFileCallback(Node* target, const std::string& name);
};

class LoadedListener
{
public:
    virtual ~LoadedListener() = default;
    /// The node and all inside it are complete: sizes, texts and members are final. Inner nodes come first.
    virtual void onUIFileLoaded(Node* node) = 0;
};

// --- Short forms for both tables -----------------------------------------------------------------------

/// The number behind a common beginning: 3 for "item3" and "item". −1 when the name is another one.
int numberBehind(std::string_view beginning, std::string_view name);

/// A field of a screen with the name of its node, or a row of fields for numbered nodes. See assignMember().
class Member
{
public:
    template <class T>
    Member(const char* name, Ref<T>& field) : m_name(name), m_fields(&field), m_assign(&assignTo<T>)
    {
    }
    /// {"item", m_items} holds item1, item2 …
    template <class T, std::size_t N>
    Member(const char* beginning, std::array<Ref<T>, N>& fields, int first = 1)
        : m_name(beginning), m_fields(fields.data()), m_assign(&assignTo<T>), m_count(N), m_first(first)
    {
    }

    /// False for another name. Faults are logged.
    bool assign(const std::string& name, Node* node) const;

private:
    enum class Outcome
    {
        Bound,
        WrongKind,
        Twice
    };

    template <class T>
    static Outcome assignTo(void* fields, int index, Node* node)
    {
        Ref<T>& field = static_cast<Ref<T>*>(fields)[index];
        const bool isFirst = !field;
        field = dynamic_cast<T*>(node);
        return !field ? Outcome::WrongKind : isFirst ? Outcome::Bound : Outcome::Twice;
    }

    const char* m_name;
    void* m_fields;
    Outcome (*m_assign)(void* fields, int index, Node* node);
    int m_count = 0; // 0: one field without a number
    int m_first = 0;
};

/// Puts the node into the field of that name. A node of the wrong kind and a second one are logged, and
/// reading goes on. False when no field has the name.
///
///     return UILayerModal::onAssignUIFileMember(target, name, node)
///         || assignMember(name, node, {{"title", m_title}, {"item", m_items}});
bool assignMember(const std::string& name, Node* node, std::initializer_list<Member> members);

/// A method of a screen with the name that its buttons use. See findSelector().
template <class T>
class Selector
{
public:
    template <class Base>
    Selector(const char* name, void (Base::*method)())
        : m_name(name), m_bind([method](T* target, int) -> PressHandler {
              return [target, method](Node*) { (target->*method)(); };
          })
    {
    }
    template <class Base>
    Selector(const char* name, void (Base::*method)(Node* sender))
        : m_name(name), m_bind([method](T* target, int) -> PressHandler {
              return [target, method](Node* sender) { (target->*method)(sender); };
          })
    {
    }
    /// {"on_tab", &Shop::onTab} answers on_tab1, on_tab2 … with the number.
    template <class Base>
    Selector(const char* beginning, void (Base::*method)(int number))
        : m_name(beginning), m_isNumbered(true), m_bind([method](T* target, int number) -> PressHandler {
              return [target, method, number](Node*) { (target->*method)(number); };
          })
    {
    }

    PressHandler bind(const std::string& name, T* target) const
    {
        const int number = m_isNumbered ? numberBehind(m_name, name) : 0;
        return number >= 0 && (m_isNumbered || name == m_name) ? m_bind(target, number) : PressHandler();
    }

private:
    const char* m_name;
    bool m_isNumbered = false;
    std::function<PressHandler(T* target, int number)> m_bind;
};

/// The handler of that name, or none.
///
///     return findSelector(name, this, {{"onOk", &Shop::onOk}, {"on_tab", &Shop::onTab}});
template <class T>
PressHandler findSelector(const std::string& name, T* target,
                          std::initializer_list<Selector<std::type_identity_t<T>>> selectors)
{
    for (const auto& selector : selectors)
        if (PressHandler handler = selector.bind(name, target))
            return handler;
    return {};
}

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

    /// For tools: reads unknown classes as their plain kind without a word.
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
    enum class Bind
    {
        Members,
        Nothing ///< neither members nor selectors; loaded hooks run all the same
    };

    struct Reading
    {
        /// Makes the root, whatever class the file names.
        const NodeLoader* root = nullptr;
        /// Asked in this order.
        std::array<const ClassTable*, 2> classes = {};
        /// For texts that are given by their key. Without it the keys are shown.
        const std::string& (*textOf)(std::string_view key) = nullptr;
        /// What the root's size and place refer to; the design area if empty.
        Size area = {};
        Bind bind = Bind::Members;
    };
    static Ref<Node> read(const std::string& file, const Reading& reading);

    /// The root, in no parent yet, or null for a missing or broken file. The name may lack its ending. Loaded
    /// hooks may read further files. When it returns, each part has its player, and sequences marked so are
    /// running.
    static Ref<Node> read(const std::string& file, const ClassTable& classes, Bind bind = Bind::Members);
    static Ref<Node> read(const std::string& file) { return read(file, ClassTable()); }
    /// Null also when the root is of another class.
    template <class T>
    static Ref<T> readAs(const std::string& file, const ClassTable& classes = {}, Bind bind = Bind::Members)
    {
        return dynamic_cast<T*>(read(file, classes, bind).get());
    }
    static bool exists(const std::string& file);
    /// Parsed files are kept; call this when files have changed.
    static void forgetAll();
};

} // namespace engine

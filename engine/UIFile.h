// Reads screens from UI files. A file is a tree of nodes in JSON; a screen class gets the nodes that it asks for
// by name, the handlers of its buttons are found by name as well, and its sequences are run by a Player.
//
//     Ref<Shop> Shop::createFromUIFile()
//     {
//         ClassTable classes;
//         classes.add<ShopLoader>("shop");
//         classes.add<JellButtonLoader>("JellButton");
//         return UIFile::readAs<Shop>("shop", classes);
//     }
#pragma once

#include "engine/Node.h"

#include <json/value.h>

#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>

namespace engine {

/// What a button or a sequence calls. It gets the node that asks, or null when code calls it by hand.
using PressHandler = std::function<void(Node*)>;

// --- What the root class of a part may implement -------------------------------------------------------
// A part is a whole file, or a node marked "part". Its root gets the names inside it; inner parts keep theirs.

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

/// A field of a screen with the name of its node. See assignMember().
class Member
{
public:
    template <class T>
    Member(const char* name, Ref<T>& field)
        : m_name(name), m_field(&field), m_assign([](void* where, Node* node) {
              auto& held = *static_cast<Ref<T>*>(where);
              const bool first = held == nullptr;
              held = dynamic_cast<T*>(node);
              return first && (held || !node) ? Outcome::Bound : first ? Outcome::WrongKind : Outcome::Twice;
          })
    {
    }

    enum class Outcome
    {
        Bound,
        WrongKind,
        Twice
    };
    const char* name() const { return m_name; }
    Outcome assign(Node* node) const { return m_assign(m_field, node); }

private:
    const char* m_name;
    void* m_field;
    Outcome (*m_assign)(void*, Node*);
};

/// Puts the node into the field of that name, and names the node after it. A node of the wrong kind and a second
/// one are logged, and reading goes on. False when no field has the name.
///
///     return UILayerModal::onAssignUIFileMember(target, name, node)
///         || assignMember(name, node, {{"title", m_title}, {"list", m_list}});
bool assignMember(const std::string& name, Node* node, std::initializer_list<Member> members);

struct Selector
{
    template <class T, class Base>
    Selector(const char* name, T* target, void (Base::*method)())
        : name(name), handler([target, method](Node*) { (target->*method)(); })
    {
    }
    template <class T, class Base>
    Selector(const char* name, T* target, void (Base::*method)(Node*))
        : name(name), handler([target, method](Node* sender) { (target->*method)(sender); })
    {
    }
    const char* name;
    PressHandler handler;
};

/// The handler of that name, or none.
PressHandler findSelector(const std::string& name, std::initializer_list<Selector> selectors);

// --- Classes -------------------------------------------------------------------------------------------

/// Makes the nodes of one class and takes their custom properties. A derived loader keeps what it knows and passes
/// the rest to its base.
class NodeLoader
{
public:
    virtual ~NodeLoader() = default;
    virtual Ref<Node> create() const = 0;
    virtual void setInteger(Node* node, const std::string& name, int value) const;
    virtual void setText(Node* node, const std::string& name, const std::string& value) const;
    virtual void setOther(Node* node, const std::string& name, const Json::Value& value) const;
};

/// The loader of a class without custom properties of its own.
template <class T, class Base = NodeLoader>
class LoaderOf : public Base
{
public:
    Ref<Node> create() const override { return make<T>(); }
};

/// The classes that one read knows, by the names in its files. The same name may mean another class elsewhere.
class ClassTable
{
public:
    template <class Loader>
    ClassTable& add(const std::string& name)
    {
        m_loaders[name] = std::make_shared<Loader>();
        return *this;
    }
    const NodeLoader* find(const std::string& name) const;

private:
    std::map<std::string, std::shared_ptr<const NodeLoader>> m_loaders;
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

    /// The root, in no parent yet, or null for a missing or broken file. The name may lack its ending. Loaded hooks
    /// may read further files.
    static Ref<Node> read(const std::string& file, const ClassTable& classes = {}, Bind bind = Bind::Members);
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

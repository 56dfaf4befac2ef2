// Shared ownership. Whoever wants to keep an object holds a Ref to it; a plain pointer only looks at it.
//
// An object that nobody holds any more lives on until the end of the frame. Screens remove themselves inside
// their own buttons and go on using their members, and factories may answer a plain pointer: both are safe.
#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

namespace engine {

template <class T>
class Ref;

class RefCounted
{
public:
    /// A copy is a new object that nobody holds yet.
    RefCounted(const RefCounted&) noexcept {}
    RefCounted& operator=(const RefCounted&) noexcept { return *this; }

    void retain() noexcept { ++m_holders; }
    void release() noexcept;
    int holders() const noexcept { return m_holders; }

protected:
    RefCounted() = default;
    virtual ~RefCounted();

private:
    friend class ReleasePool;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    template <class T>
    friend class Weak;

    std::shared_ptr<bool> aliveFlag() const;

    int m_holders = 0;
    bool m_freedByCount = false; // false for members and statics: their count never frees them
    bool m_pooled = false;
    mutable std::shared_ptr<bool> m_alive;
};

/// Keeps an object alive. Converts to a plain pointer, so it can be passed wherever one is looked at.
template <class T>
class Ref
{
public:
    Ref() noexcept = default;
    Ref(std::nullptr_t) noexcept {}
    Ref(T* object) noexcept : m_object(object) { hold(); }
    Ref(const Ref& other) noexcept : m_object(other.m_object) { hold(); }
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) noexcept : m_object(other.get())
    {
        hold();
    }
    ~Ref() { drop(); }

    Ref& operator=(Ref other) noexcept
    {
        std::swap(m_object, other.m_object);
        return *this;
    }

    T* get() const noexcept { return m_object; }
    T* operator->() const noexcept { return m_object; }
    T& operator*() const noexcept { return *m_object; }
    operator T*() const noexcept { return m_object; }

private:
    void hold() noexcept
    {
        if (m_object)
            m_object->retain();
    }
    void drop() noexcept
    {
        if (m_object)
            m_object->release();
    }

    T* m_object = nullptr;
};

/// Looks at an object without keeping it, and knows when it is gone.
template <class T>
class Weak
{
public:
    Weak() = default;
    Weak(T* object) : m_object(object)
    {
        if (object)
            m_alive = static_cast<const RefCounted*>(object)->aliveFlag();
    }
    Weak(const Ref<T>& object) : Weak(object.get()) {}

    T* get() const noexcept { return m_alive && *m_alive ? m_object : nullptr; }
    T* operator->() const noexcept { return get(); }
    operator T*() const noexcept { return get(); }

private:
    T* m_object = nullptr;
    std::shared_ptr<bool> m_alive;
};

/// Makes an object and runs its init(), where it has one. Null when init() refuses.
template <class T, class... Args>
Ref<T> make(Args&&... args)
{
    T* object = new T(std::forward<Args>(args)...);
    static_cast<RefCounted*>(object)->m_freedByCount = true;
    Ref<T> held(object);
    if constexpr (requires { { object->init() } -> std::same_as<bool>; })
        if (!object->init())
            return nullptr;
    return held;
}

/// The objects that nobody holds any more. The frame loop empties it after drawing.
class ReleasePool
{
public:
    static void drain();

private:
    friend class RefCounted;
    static void add(RefCounted* object);
};

/// The class of an object as the source spells it, without namespaces: "InfoMsg".
std::string className(const RefCounted& object);

} // namespace engine

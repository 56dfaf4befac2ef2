// The managers that the game has one of, and the state that a class keeps for the whole process. Both can be
// put back to how the program found them by one call, so that no test depends on the one before it.
#pragma once

#include "engine/Ref.h"

#include <functional>
#include <type_traits>

/// Destroys every singleton, the youngest first, and gives every classWide() its first value again.
/// Nothing of the game may be running: no scene, no transfer.
void resetSingletons();

namespace singletons {
void destroyAtReset(void (*destroy)());
void restoreAtReset(std::function<void()> restore);
} // namespace singletons

/// `class OrderMgr : public Singleton<OrderMgr>` gives `OrderMgr::instance()`, made at its first use, on the
/// main thread. A class whose constructor is private says `friend Singleton;`.
template <class T>
class Singleton
{
public:
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

    static T* instance() { return s_instance ? s_instance : create(); }

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static T* create()
    {
        if constexpr (std::is_base_of_v<engine::RefCounted, T>) {
            const engine::Ref<T> made = engine::make<T>();
            made->retain();
            s_instance = made;
        } else {
            s_instance = new T;
        }
        singletons::destroyAtReset(&destroy);
        return s_instance;
    }

    static void destroy()
    {
        if constexpr (std::is_base_of_v<engine::RefCounted, T>)
            s_instance->release();
        else
            delete s_instance;
        s_instance = nullptr;
    }

    static inline T* s_instance = nullptr;
};

/// A variable of a class that is reset with the singletons: `static inline bool& g_on = classWide(true);`
template <class T>
T& classWide(T first = T())
{
    T* variable = new T(first);
    singletons::restoreAtReset([variable, first] { *variable = first; });
    return *variable;
}

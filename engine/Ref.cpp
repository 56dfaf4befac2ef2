#include "engine/Ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <typeinfo>
#include <vector>

namespace engine {
namespace {

// Never destroyed: statics of the game still release objects while the process ends.
std::vector<RefCounted*>& pool()
{
    static auto* objects = new std::vector<RefCounted*>;
    return *objects;
}

} // namespace

RefCounted::~RefCounted()
{
    if (m_alive)
        *m_alive = false;
}

void RefCounted::release() noexcept
{
    if (--m_holders == 0 && m_freedByCount && !m_pooled)
        ReleasePool::add(this);
}

std::shared_ptr<bool> RefCounted::aliveFlag() const
{
    if (!m_alive)
        m_alive = std::make_shared<bool>(true);
    return m_alive;
}

void ReleasePool::add(RefCounted* object)
{
    object->m_pooled = true;
    pool().push_back(object);
}

void ReleasePool::drain()
{
    // A destructor lets go of further objects, which join the pool behind it.
    std::vector<RefCounted*> batch;
    while (!pool().empty()) {
        batch.swap(pool());
        for (RefCounted* object : batch) {
            object->m_pooled = false;
            if (object->m_holders > 0)
                continue;
            object->m_freedByCount = false; // a destructor may hold and let go of its own object
            delete object;
        }
        batch.clear();
    }
}

std::string className(const RefCounted& object)
{
    const char* mangled = typeid(object).name();
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(mangled, nullptr, nullptr, &status),
                                                     &std::free);
    std::string name = status == 0 ? text.get() : mangled;
    const auto colons = name.rfind("::");
    return colons == std::string::npos ? name : name.substr(colons + 2);
}

} // namespace engine

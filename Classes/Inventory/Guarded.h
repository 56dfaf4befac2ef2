// A number that cannot be found in the memory of the game by its value: players look for their coins there.
#pragma once

#include <cstdint>
#include <type_traits>

template <class Number>
class Guarded
{
public:
    Guarded() = default;
    Guarded(Number value) { *this = value; }

    Guarded& operator=(Number value)
    {
        m_key = nextKey();
        m_hidden = static_cast<Bits>(value) ^ m_key;
        return *this;
    }
    operator Number() const { return static_cast<Number>(m_hidden ^ m_key); }

private:
    using Bits = std::make_unsigned_t<Number>;

    static Bits nextKey()
    {
        static std::uint64_t key = reinterpret_cast<std::uintptr_t>(&key);
        key = key * 6364136223846793005U + 1442695040888963407U;
        return static_cast<Bits>(key >> 16);
    }

    Bits m_key = 0;
    Bits m_hidden = 0;
};

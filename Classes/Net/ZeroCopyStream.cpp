/*
 * Implements skipping over lent blocks, a sink that lends the grown end of a string, and a source
 * that lends slices of existing bytes.
 */
#include "Net/ZeroCopyStream.h"

#include <algorithm>

namespace {

constexpr std::size_t kSmallestGrowth = 16;
// Doubled, this gives 2^31 - 2, which still fits a signed 32-bit size.
constexpr std::size_t kLargestToDouble = (std::size_t{1} << 30) - 1;

} // namespace

bool ZeroCopyInputStream::Skip(std::int64_t count)
{
    while (count > 0) {
        const auto size = static_cast<std::int64_t>(Next().size());
        if (size == 0)
            return false;
        // Skipping 10 in blocks of 8 takes 8, then gives back 6 of the second block.
        if (size > count)
            BackUp(static_cast<std::size_t>(size - count));
        count -= size;
    }
    return true;
}

std::span<char> StringOutputStream::Next()
{
    // Spare capacity is lent first, then the text doubles: 100 full bytes become 200 and 100 are
    // lent. Above the limit nothing grows and the empty span reports the end.
    const std::size_t filled = m_target->size();
    if (filled < m_target->capacity())
        m_target->resize(m_target->capacity());
    else if (filled <= kLargestToDouble)
        m_target->resize(std::max(filled * 2, kSmallestGrowth));
    return std::span(*m_target).subspan(filled);
}

ArrayInputStream::ArrayInputStream(std::string_view bytes, std::size_t blockSize)
    : m_bytes(bytes), m_blockSize(blockSize == 0 ? bytes.size() : blockSize)
{
}

std::span<const char> ArrayInputStream::Next()
{
    const std::string_view block = m_bytes.substr(m_position, m_blockSize);
    m_position += block.size();
    return block;
}

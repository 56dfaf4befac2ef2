/*
 * Matches names with numbers in them to places in an array of node references. Each NodeSlots
 * hangs itself at the head of its owner's list, slotFor() goes from a name to a reference, and
 * nameOf() goes back from an index to a name.
 */
#include "engine/Named.h"

#include <charconv>

namespace engine {
namespace {

constexpr std::string_view kNumberMark = "{n}";

} // namespace

int numberIn(std::string_view pattern, std::string_view name)
{
    const std::size_t mark = pattern.find(kNumberMark);
    if (mark == std::string_view::npos || !name.starts_with(pattern.substr(0, mark)))
        return -1;
    int number = -1;
    const char* const end = name.data() + name.size();
    const char* const rest = std::from_chars(name.data() + mark, end, number).ptr;
    // With "row{n}_a", "row12_a" gives 12. "row_a" has no digits and leaves -1, "row12_b" fails on
    // the rest, and a negative number is refused.
    return number >= 0 && std::string_view(rest, end) == pattern.substr(mark + kNumberMark.size()) ? number
                                                                                                   : -1;
}

NodeSlots::NodeSlots(Node* owner, const char* name, Fits fits, Need need, Ref<Node>* nodes, int count,
                     int first)
    : m_next(std::exchange(owner->m_slots, this)),
      m_name(name),
      m_fits(fits),
      m_nodes(nodes),
      m_count(static_cast<short>(count)),
      m_first(static_cast<short>(first)),
      m_need(need)
{
}

Ref<Node>* NodeSlots::slotFor(std::string_view name) const
{
    if (name == m_name)
        return m_nodes;
    // With m_first 1 and m_count 3, number 3 is index 2 and number 4 gets null.
    const int index = numberIn(m_name, name) - m_first;
    return index >= 0 && index < m_count ? m_nodes + index : nullptr;
}

std::string NodeSlots::nameOf(int index) const
{
    std::string name = m_name;
    if (const std::size_t mark = name.find(kNumberMark); mark != std::string::npos)
        name.replace(mark, kNumberMark.size(), std::to_string(m_first + index));
    return name;
}

} // namespace engine

// A row of lots. Each kind of draw has one of its own, so that new content in one moves nobody else's luck.
#pragma once

#include <cstdint>
#include <iterator>
#include <json/value.h>
#include <random>
#include <string>

namespace server {

class Lots
{
public:
    Lots(std::uint32_t seed, const std::string& kind);

    /// 0 to count − 1; 0 for a count of 0.
    int below(std::size_t count);
    /// One of them, each as likely as the others.
    template <class List>
    auto& anyOf(List& choices)
    {
        return choices[static_cast<std::size_t>(below(std::size(choices)))];
    }
    /// Null when there is none.
    const Json::Value& anyRow(const Json::Value& rows);
    /// Each as often as its "weight" says. Refuses when none has any.
    const Json::Value& rowByWeight(const Json::Value& rows);

private:
    std::mt19937 m_row;
};

} // namespace server

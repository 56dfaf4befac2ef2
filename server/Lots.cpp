/*
 * Draws from a random row that depends on both the seed and the name of the draw, so the same pair
 * repeats the same lots. The other draws all go through below(), and each call with a count above
 * 0 moves the row on.
 */
#include "server/Lots.h"

#include "server/Fields.h"
#include "server/Refusal.h"

#include <vector>

namespace server {

Lots::Lots(std::uint32_t seed, const std::string& kind)
{
    std::vector<std::uint32_t> start(kind.begin(), kind.end());
    start.push_back(seed);
    std::seed_seq sequence(start.begin(), start.end());
    m_row.seed(sequence);
}

int Lots::below(std::size_t count)
{
    return count == 0 ? 0 : static_cast<int>(m_row() % count);
}

const Json::Value& Lots::anyRow(const Json::Value& rows)
{
    return json::element(rows, static_cast<std::size_t>(below(rows.size())));
}

const Json::Value& Lots::rowByWeight(const Json::Value& rows)
{
    int total = 0;
    for (const Json::Value& row : rows)
        total += json::number(row, "weight");
    // With weights 2, 3 and 5, a lot of 4 falls to 2 and then to -1, which picks the second row.
    // If the weights add up to 0, the lot stays at 0 and nothing is picked.
    int lot = below(static_cast<std::size_t>(total));
    for (const Json::Value& row : rows)
        if ((lot -= json::number(row, "weight")) < 0)
            return row;
    throw Refusal{kFailed, "There is nothing to draw."};
}

} // namespace server

// What the master data call new bears a mark until the player has seen it. Whatever he has seen stands in a
// small file of the game's folder, by number.
#pragma once

#include <set>

namespace seenMarks {

std::set<int> load(const char* file);
/// There is no file for none.
void save(const char* file, const std::set<int>& seen);

} // namespace seenMarks

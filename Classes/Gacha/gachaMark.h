// The mark on the button of a mode's gachas: something new is on offer there, or the player has been told to
// look. The latter outlasts the game, in a file that is named by the flag.
#pragma once

#include <cstdint>
#include <functional>

class NewMark;

namespace gachaMark {

void show(NewMark& mark, const char* flag, bool isNew);
/// By the events that run. At the server time at which that may change, it looks again; 0 is never.
void refresh(NewMark& mark, const char* flag, bool hasNews, std::int64_t changesAt,
             std::function<void()> lookAgain);

} // namespace gachaMark

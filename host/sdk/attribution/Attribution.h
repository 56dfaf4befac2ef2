// The attribution service: it learns what players reach, and which advertisement had brought them. It knows
// each kind of event by a short code.
#pragma once

#include <string>

namespace attribution {

struct Event
{
    std::string code;
    double revenue = 0;
    std::string currency;
};

void start(const std::string& appCode);
void track(const Event& event);
/// Under which push messages reach the player. Once it no longer does, the game has been removed.
void setPushToken(const std::string& token);
/// The player turns to something else, and comes back.
void pause();
void resume();

} // namespace attribution

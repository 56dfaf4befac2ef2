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

} // namespace attribution

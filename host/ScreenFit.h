// Holds each text and each button on the screen against its place: the panel that it stands on, what stands
// beside it, and the edges of the screen. What a game in English shows is tried in all its other languages,
// with the same numbers and names.
#pragma once

#include "host/Phrasebook.h"

#include <set>
#include <string>

namespace host {

class ScreenFit
{
public:
    /// A line for each text or button that does not fit and has not been named before.
    std::string misfits(Phrasebook& phrasebook);

private:
    std::set<std::string> m_named;
};

} // namespace host

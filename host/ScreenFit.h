// Holds each text and each button on the screen against its place: the panel that it stands on, what stands
// beside it, and the edges of the screen. The game runs in English; what it shows is tried in all its other
// languages, with the same numbers and names.
#pragma once

#include "host/Phrasebook.h"

#include <set>
#include <string>

namespace host {

class ScreenFit
{
public:
    explicit ScreenFit(Phrasebook phrasebook) : m_phrasebook(std::move(phrasebook)) {}

    /// A line for each text or button that does not fit and has not been named before.
    std::string misfits();

private:
    Phrasebook m_phrasebook;
    std::set<std::string> m_named;
};

} // namespace host

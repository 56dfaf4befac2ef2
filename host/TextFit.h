// Holds each text on the screen against its place: the panel that it stands on, and what stands beside it.
// The game runs in English; what it shows is tried in all its other languages, with the same numbers and
// names.
#pragma once

#include "host/Phrasebook.h"

#include <set>
#include <string>

namespace host {

class TextFit
{
public:
    explicit TextFit(Phrasebook phrasebook) : m_phrasebook(std::move(phrasebook)) {}

    /// A line for each text that does not fit and has not been named before.
    std::string misfits();

private:
    Phrasebook m_phrasebook;
    std::set<std::string> m_named;
};

} // namespace host

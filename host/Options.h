// What the program is told on its command line.
#pragma once

#include "engine/Geometry.h"

#include <optional>
#include <string>

namespace host {

struct Options
{
    engine::Size frame{1280, 720}; ///< pixels
    std::string script;            ///< commands to play; empty: a person plays
    std::string language;          ///< read() leaves it never empty
    std::string dataFolder;        ///< empty: a folder among the user's data; for a script, a passing one
    std::string farm;              ///< the sample player that a new account gets; empty: the server's choice
    std::string events;            ///< which timed events run; empty: as the server was last told
    std::string server;            ///< empty: one of its own
    std::string cdn;
    std::string authorities; ///< file with the certificate authorities to trust
    /// Whether it may keep files; empty: as the player answered. On a computer nobody is asked.
    std::string permission = "granted";
    std::string link;     ///< leads into the game, as a link in a message does
    std::string platform; ///< what to meet while signing in: see PlatformPlay.h
    std::string galleryPage;
    bool gallery = false;
    bool log = false;
    bool help = false;

    const std::string& downloads() const { return cdn.empty() ? server : cdn; }

    /// Nothing when the command line makes no sense; the fault then says why.
    static std::optional<Options> read(int count, const char* const* words, std::string& fault);
    /// One line for each option.
    static std::string usage();
};

} // namespace host

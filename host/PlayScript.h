// Plays the game from a script, one command a line, as a player would:
//
//     wait 1.5                     tap 284 160             tap shop_button        tap "Plant seeds"
//     drag 500 160 100 160 0.5     key back                type "Sunny Hill"      clock +3600
//     expect title                 expect-not "Loading"    until farm 20
//     picture farm.png             tree farm.txt           # a remark
//
// Time is that of the test clock: frames follow each other as fast as they can. Only "until" keeps in step
// with the wall clock, for what it waits for may come from another thread or a server. Places are in points.
#pragma once

#include <string>
#include <string_view>

namespace host {

class PlayScript
{
public:
    /// Pictures and trees go into this folder.
    explicit PlayScript(std::string folder = ".") : m_folder(std::move(folder)) {}

    /// False when a line fails: it is named on the error output, and the screen is saved beside the other
    /// pictures.
    bool playFile(const std::string& file);
    bool play(std::string_view commands, const std::string& title = "script");
    /// Which line failed and why; empty when all went well.
    const std::string& fault() const { return m_fault; }

    std::string pathOf(const std::string& file) const;

private:
    bool fail(const std::string& title, int line, const std::string& why);

    std::string m_folder;
    std::string m_fault;
};

} // namespace host

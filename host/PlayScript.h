// Plays the game from a script, one command a line, as a player would. A NAME is that of a visible node, else
// a visible text; "object:bakery" is the oldest map object whose kind has that code, "object:field#3" the
// third, "visitor:1" the first visitor once he stands, "resident:mina" she, "guest:crier" who stands there
// for an event, "thing:house_sofa" one in a room of the house, "lodger:house_cat" who lives there; the farm
// is moved to these before a finger comes down. Places are in points of a screen of 568 x 320; on others they
// keep their distance from the middle. Texts are the English ones in each language. "#" begins a remark.
//
//     farm                     starts the game anew, past splash, film and sign-in, until the farm is open
//     farm grown               the same; who has no account yet gets that sample player
//     restart                  the same, after the server has answered all that waits; the files stay
//     restart 50 coins         the same, and the server has left him just so many, or so many leaves
//     launch                   starts the game anew from its splash
//     language ko              of the phone, from the next of these three on
//     seed 1                   the server draws the same lots in each run from here on
//     provider Google          with whom "farm" signs in who has no account yet; else he is a guest
//     events LOGIN,ORDER_COUNT@60..600   these run, the second between those seconds from now.
//                              Also "calendar", "notices", "none" (as at first). One of the three above must
//                              follow
//     away 600                 to the background, and back so many seconds later
//     elsewhere                he signs in on another phone, which ends the session of this one
//     upgrade                  the server has newer master data, and sends the game to load it
//     meanwhile "sh two.sh"    the game stands still while the shell does this: a game of another player on
//                              the same server, say
//     refuse object_move       the server says no to the next action of that name
//     refuse object_move 3     the same for the third one from now on, where the script ends: see Aftermath.h
//     troubles 7 5             five of a hundred requests go wrong from now on (Troubles.h)
//     troubles 7 100 late      the same, all of one kind
//
//     wait 1.5                 until NAME 20            until-not NAME 20
//     settle                   sends the actions that wait, and waits for their replies
//     clock +3600              the clocks of game and server jump
//     clock noon               to the next noon in UTC, for what must not meet the end of a day
//
//     tap NAME                 hold NAME 1.5            drag NAME NAME 0.5       (or X Y for each NAME)
//     twice NAME               two quick taps on one place, whatever the first one has opened there
//     press NAME               move NAME 0.5            release                  (one finger, in steps)
//     scroll-to NAME           pulls up the list in the middle of the screen until that has come into view
//     pinch 2                  pinch X Y 0.5            (two fingers part, or close in)
//     key back                 key developer            type "Sunny Hill"
//     sail                     to the fishing grounds without the sailor; "sail 11" goes on to that spot
//     house                    into the own house without the farm's door; "house 203" visits that neighbour
//     offer house_sofa 300 150 as the house's shop does: a new thing stands there in the player's hand
//     fish 40                  taps the fish on the hook in the ring, until it is landed or lost
//     follow NAME 60           does what the tutorial's finger shows, until that is seen (Pupil.h)
//     follow NAME 60 step      the same, and all that he sees is kept as step001.png and so on
//     monkey 7 500             so many moves at random; the same seed makes the same moves
//
//     expect NAME              expect NAME "its text"   expect-not NAME
//     judge                    the server has refused nothing, nothing blocks the player, and a fresh load
//                              brings what the game had; it stands on its farm again then (Judge.h)
//     expect-fault TEXT        a failed assertion or other fault with this text must come; any other fails
//     look object:bakery       brings it to the middle of the screen
//     picture farm.png         all on it must have room, in each language (ScreenFit.h)
//     tree farm.txt            all visible nodes
//     event-table events.txt   every event that the game knows, and when it next begins or ends
//     tally tally.txt          how many moves, verdicts, troubles and actions there have been, by name
//
// Time is that of the test clock, and transfers take none of it: see Playing.h.
#pragma once

#include "host/FaultWatch.h"
#include "host/ScreenFit.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace host {

class Phone;

class PlayScript
{
public:
    /// Pictures and trees go into the folder. The watch learns which faults are expected.
    explicit PlayScript(std::string folder = ".", Phone* phone = nullptr, FaultWatch* faults = nullptr);
    PlayScript(const PlayScript&) = delete;

    /// False when a line fails: it is named on the error output, and the screen is saved beside the other
    /// pictures. A line of a file fails by a fault that nobody expected, too.
    bool playFile(const std::string& file);
    bool play(std::string_view commands, const std::string& title = "script");
    /// Which line failed and why; empty when all went well.
    const std::string& fault() const { return m_fault; }

    std::string pathOf(const std::string& file) const;
    /// The script goes on, and fails at its end if anything on the screen has no room: see ScreenFit.h.
    void lookForMisfits(const std::string& picture);
    Phone* phone() const { return m_phone; }
    FaultWatch* faults() const { return m_faults; }

    /// What the last monkey did, for when something turns out wrong.
    std::string trail;
    std::map<std::string, int> monkeyMemory;
    /// Of the monkeys' moves and the judge's verdicts.
    std::map<std::string, int> counts;
    int albumSize = 0;
    /// At whose refusal the script ends.
    std::string lastDeed;

private:
    bool fail(const std::string& title, int line, const std::string& why);
    Phrasebook* phrasebook();
    std::string inGamesLanguage(const std::string& word);

    std::string m_folder;
    Phone* m_phone;
    std::optional<FaultWatch> m_ownFaults;
    FaultWatch* m_faults;
    std::string m_fault;
    std::vector<std::string> m_openBefore; ///< the screens, when he last did something
    std::optional<Phrasebook> m_phrasebook;
    ScreenFit m_fit;
    std::string m_misfits;
};

} // namespace host

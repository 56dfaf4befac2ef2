// What the game believes that the player has, line by line, so that two moments can be compared.
//
// A feature with state of its own writes one function in Ledger.cpp and adds it to the table there. It notes
// only what the game holds: the judge reads the same lines again after a fresh load.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace host {

class Ledger
{
public:
    /// Of the running game, which stands on a farm.
    static Ledger ofGame();
    /// Only what the player takes along, on a visit or into another mode.
    static Ledger ofVisitor();
    /// The listings, which the game knows only while the stand is open.
    static Ledger ofStand();
    /// What he owns for fishing, which the game knows only on the fishing grounds.
    static Ledger ofFishing();
    /// What stands in his room and waits in its store, which the game knows only there.
    static Ledger ofHouse();

    /// A line that is missing counts as 0, or as empty.
    void note(const std::string& what, std::int64_t amount);
    void note(const std::string& what, const std::string& text);
    /// Two clocks may be a moment apart, and 0 is a time that is not known yet: neither is a difference.
    void noteTime(const std::string& what, std::int64_t time);
    /// For what the game fetches only when it needs it: a line that one side lacks is no difference.
    void noteIfKnown(const std::string& what, const std::string& text);
    /// The same for a mark that the server must keep, but which the game may lack until it asks again.
    void noteMark(const std::string& what, bool isSet) { m_marks[what] = isSet; }
    /// For what the load itself may unlock: lines that begin so may be new afterwards, but none may be lost.
    void allowNew(const std::string& beginning) { m_mayBeNew.push_back(beginning); }

    /// A sentence for each line that is another after the load.
    std::vector<std::string> differencesFrom(const Ledger& loaded) const;

private:
    std::map<std::string, std::string> m_lines;
    std::map<std::string, std::string> m_knownLines;
    std::map<std::string, bool> m_marks;
    std::map<std::string, std::int64_t> m_times;
    std::vector<std::string> m_mayBeNew;
};

} // namespace host

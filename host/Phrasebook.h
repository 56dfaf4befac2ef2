// All texts of the game in all its languages, to tell what an English one on the screen would be in the
// others.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace server {
class MasterData;
}

namespace host {

class Phrasebook
{
public:
    using Translations = std::map<std::string, std::string>; ///< by language, "en" among them

    explicit Phrasebook(const server::MasterData& data);

    /// Numbers and names that were filled in stay, as does what the game has no text for. Where English says
    /// the same for several things, the shortest.
    const Translations& translate(const std::string& english);

private:
    /// A text in which values are filled in.
    struct Phrase
    {
        std::vector<std::string> pieces; ///< of the English one, around the values
        std::string kinds;               ///< of the values: 's' for words
        Translations translations;
    };

    void addScenes();
    void add(const Translations& texts);
    std::string say(const std::string& english, const std::string& language) const;

    std::map<std::string, Translations> m_texts; ///< by the English one
    std::vector<Phrase> m_phrases;
    std::map<std::string, Translations> m_known; ///< what was asked before
};

} // namespace host

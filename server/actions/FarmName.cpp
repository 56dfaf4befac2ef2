// The name of a player's farm and the message on his profile. Others read both.
#include "engine/Characters.h"
#include "server/Actions.h"

#include <algorithm>

namespace server {
namespace {

// Counted in decoded characters, not bytes: eighteen Hangul syllables fit, though they take 54
// bytes.
constexpr std::size_t kMostCharacters = 18;
// The Unicode replacement character. A text that contains it is refused, even if the player typed
// it himself.
constexpr char32_t kBroken = 0xFFFD;
/// Nobody may pass for those who run the game.
constexpr std::string_view kReservedWords[] = {"admin", "moderator", "운영자", "관리자"};

// Gives the text back unchanged or refuses the call, so both savers store exactly what was typed.
std::string readable(const std::string& text)
{
    const std::u32string characters = engine::decodeUtf8(text);
    require(characters.size() <= kMostCharacters, kForbidden, "This is too long.");
    // An empty text passes the first test, since none of its characters is bad, and fails the
    // second, which wants one visible character.
    require(std::ranges::none_of(characters, [](char32_t c) { return c < U' ' || c == kBroken; }) &&
                std::ranges::any_of(
                    characters, [](char32_t c) { return !engine::isBlank(c) && !engine::isInvisible(c); }),
            kForbidden, "This cannot be read.");

    // Only A to Z are lowered. Bytes of longer UTF-8 characters lie above that range and stay
    // whole, so the Korean words still match.
    std::string small = text;
    for (char& c : small)
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    // A word counts wherever it stands: "Admin1" is refused, and so is "Badminton".
    for (const std::string_view word : kReservedWords)
        require(small.find(word) == std::string::npos, kForbidden, "This word is reserved.");
    return text;
}

void saveName(const Call& call)
{
    call.player["nickname"] = readable(json::text(call.data));
}

void saveMessage(const Call& call)
{
    call.player["profile"]["comments"] = readable(call.text("comments"));
}

const AddActions kActions{each("user_nickname_save", "nickname_list", saveName),
                          once("user_profile_comments_save", saveMessage)};

} // namespace
} // namespace server

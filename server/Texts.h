// What the server itself tells a player: texts of sample/lang/, in the language of his login.
#pragma once

#include "server/Player.h"

#include <string>
#include <string_view>

namespace server {

/// The name of the text with this id, in "market", "mail" …; in English where his language lacks it.
std::string textFor(Player reader, const std::string& topic, const char* id);
/// Of a type such as "ITEM" or "UI"; empty when the language lacks it.
std::string textIn(const std::string& language, const MasterData& data, std::string_view type,
                   const std::string& id);
/// "2024-05-31"
std::string dateOf(Time time);

} // namespace server

// The rules by which a mode's gachas are on offer. Farm, fishing and house each keep such a table, in the
// order of their shop.
#pragma once

#include "Data/GachaInfo.h"

#include <json/value.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

using GachaTable = std::vector<std::unique_ptr<GachaInfo>>;

namespace gachas {

/// Makes the record of a row, with what only this mode's gachas tell.
using MakeInfo = std::unique_ptr<GachaInfo> (*)(const Json::Value& row);
std::unique_ptr<GachaInfo> makePlain(const Json::Value& row);
/// Those for the player's country.
GachaTable read(const Json::Value& list, MakeInfo make = makePlain);
/// What is common to gachas and to their tickets.
void readCommon(const Json::Value& row, GachaInfo& gacha);
bool isForCountry(const Json::Value& row);

/// What runs now. An event may put another gacha in the place of one.
std::vector<const GachaInfo*> offered(const GachaTable& table);
/// What an event has put in the place of that one, or itself. Null when it has put nothing there.
const GachaInfo* standIn(const GachaTable& table, const GachaInfo& gacha);
/// Null when nothing stands at the position, or when an event has put nothing there.
const GachaInfo* offeredAt(const GachaTable& table, int position);
const GachaInfo* byId(const GachaTable& table, int id);
/// The first whose name begins the text, whatever their case.
const GachaInfo* byName(const GachaTable& table, const std::string& text, std::optional<bool> isEvent = {});
/// Whether one is on offer that the player has to hear of.
bool hasNews(const GachaTable& table);
/// The server time at which hasNews() may change next; 0 for never.
std::int64_t nextNews(const GachaTable& table);

} // namespace gachas

// The lotteries. Resources/sample/base/gacha_list.json tells what comes out of them.
#pragma once

#include "server/Player.h"

namespace server {

/// Its prizes with their weights, in the order of the master data.
const Json::Value& prizesOf(const Json::Value& gacha);

/// The same without the prizes that are of no use before a higher level.
Json::Value gachaAt(int level, Json::Value gacha);

/// One of them, each as often as its weight says.
Goods drawFrom(World& world, const Json::Value& gacha);
/// Whether the shop has it: an event gacha only while one of its events runs.
bool isOffered(World& world, const Json::Value& gacha);
/// From that list. Refuses one that is over, or that asks for a higher level.
const Json::Value& offeredTo(Player player, const char* list, int gachaId);

/// Whether an event has brought one into his house since he last looked.
bool hasNewHouseGacha(Player player);

} // namespace server

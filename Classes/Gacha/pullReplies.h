// What the replies to all pulls have in common, whatever the mode.
#pragma once

#include "Comm/CommReply.h"
#include "Data/Reward.h"
#include "Gacha/GachaStrip.h"
#include "Platform/StatisticsMgr.h"

/// Gives back what was taken for a pull that is over or empty by now, tells the player, and asks anew what
/// the game had counted already.
void takePullBack(const Json::Value& reply);

/// Hands each good result on. A pull that is over ends well all the same; after any other refusal, the
/// session starts anew.
template <class Take>
void takePulls(const char* handler, const Json::Value& reply, Take take)
{
    traceReply(handler, reply);
    if (!hasResults(handler, reply))
        return;
    for (const Json::Value& result : json::list(reply, "result_list")) {
        if (json::flag(result, "result"))
            take(result);
        else if (json::number(result, "error_code") == GachaStrip::kIsOver)
            return takePullBack(reply);
        else
            return restartSession(handler, result, {});
    }
}

/// A prize as the analytics name it; a resident also counts as a game event there.
std::string reportedPrize(const Reward& prize);

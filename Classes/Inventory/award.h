// How a prize arrives, wherever it comes from and whatever mode is shown: it is booked at once, the analytics
// hear why, and it flies to where the stage counts it (StageInterface::wayOf()). What comes by mail lets the
// mailbox be fetched again.
//
//     award(reward, {.from = worldPosition(), .reason = PlumvexCaller::MONEY_G_EVENT_REWARD_EventReward});
#pragma once

#include "Data/Reward.h"
#include "Engine.h"
#include "Inventory/Payment.h"
#include "Platform/PlumvexCaller.h"
#include "engine/Geometry.h"

#include <optional>
#include <string>

/// What its source says of a prize.
struct Arrival
{
    /// Without it, nothing flies yet. A screen shows the prize, and the money bar waits for that: until it
    /// flies from there, or the reveal closes.
    std::optional<Point> from = {};
    float wait = 0;
    bool isCountedAtOnce = false;           ///< no screen shows it
    PlumvexCaller::MoneyReason reason = {}; ///< none for a source that tells the analytics itself
    std::string detail = {};
    payment::Limit limit = payment::Limit::Stays;
};

void award(const Reward& prize, const Arrival& arrival);

/// Only the flight, for a prize that is booked already.
void letFly(Point from, const Reward& prize, float wait = 0);
/// For a prize that the server sends by mail, whatever it is.
void letFlyToMailbox(Point from, const Reward& prize, float wait = 0);

// A player's train: it comes, waits with its boxes, and leaves. The next is made when the last has gone.
#pragma once

#include "server/Lock.h"
#include "server/Orders.h"

#include <algorithm>

namespace server {

/// Stored as the game reads it.
struct TrainBox
{
    int slot = 0; ///< from 1
    int item = 0;
    int count = 0;
    OrderRewards rewards = {};
    Time filledAt = 0;

    bool asksForHelp = false;
    Time askedAt = 0;
    Id helper = 0;
    std::string helperPicture = {};
    bool hasThanked = false;

    Lock lock = {};

    bool awaitsHelp() const { return asksForHelp && filledAt == 0; }

    void fields(auto&& field)
    {
        field("slot", slot);
        field("item_id", item);
        field("item_count", count);
        field("rewards", rewards);
        field("delivered_time", filledAt);
        field("is_help", asksForHelp);
        field("help_time", askedAt);
        field("helper_id", helper);
        field("helper_img_url", helperPicture);
        field("is_replied", hasThanked);
        lock.fields(field);
    }
};

struct Train
{
    static constexpr const char* kTopic = "train";
    static constexpr Time kPause = 3 * 3600; ///< between two of them
    static constexpr Time kStay = 16 * 3600;
    static constexpr Time kNeighboursDelay = 60; ///< so long, real friends have a call to themselves

    Id id = 0; ///< 0: he has had none yet
    std::string status = "REGISTERED";
    Time arrivesAt = 0;
    Time leavesAt = 0;
    std::vector<TrainBox> boxes = {};
    OrderRewards rewards = {};

    bool isFull() const
    {
        return !boxes.empty() &&
               std::ranges::none_of(boxes, [](const TrainBox& box) { return box.filledAt == 0; });
    }

    void fields(auto&& field)
    {
        field("server_action_id", id);
        field("status", status);
        field("reg_time", arrivesAt);
        field("limit_time", leavesAt);
        field("order_items", boxes);
        field("rewards", rewards);
    }
};

/// So that a player who comes to his farm is called for help with what he can make.
void makeNeighboursTrains(Player visitor);
/// When he called last for help with a box that still waits for it; 0 when none does.
Time trainHelpTime(Player player);
/// The boxes of the train that his game asked for last, as they are now. Null when that train has gone.
Json::Value watchedTrainBoxes(Player player);

} // namespace server

// What the analytics know of a player between two reports.
#pragma once

#include <utility>
#include <vector>

struct PlumvexUserInfo
{
    struct Scalars
    {
        int level = 0;
        int fishingLevel = 0;
        int paidGems = 0;
        int freeGems = 0;
        int coins = 0;
        int friendshipPoints = 0;
        int blueMarbles = 0;
        int gachaResidentTickets = 0;
        int friendCount = 0;
        int fishCoins = 0;
        int rodRepairTools = 0;
        int fishBalls = 0;
        int riverGachaTickets = 0;
        int seaGachaTickets = 0;
        int accessoryRepairTools = 0;
        int leaves = 0;
        int secretCoupons = 0;
        int roomCoins = 0;
        int trainCoupons = 0;
        bool tutorialDone = false;

        bool operator==(const Scalars&) const = default;
    };
    /// (id, grade), (id, level) or (id, value)
    using List = std::vector<std::pair<int, int>>;

    Scalars has;
    // These stay as they were while the player is away from his farm.
    List masteries;
    List residents;
    List houseShareData;
};

// What the screens that choose a resident show of one. They know nothing else of him, so they serve the
// residents of the house as well as those of the farm.
#pragma once

#include "Data/ResidentInfo.h"
#include "Engine.h"
#include "engine/Node.h"

#include <functional>
#include <optional>

/// The picture of so many stars.
std::string rankStarsFile(int rank, bool dim = false);

struct ResidentFacts
{
    /// Of a kind of the farm, whether the player has it or not. None for a kind that the master data lacks.
    static std::optional<ResidentFacts> ofFarm(int residentId);
    /// The kinds that the player has, in the order of the master data.
    static std::vector<int> ownedOnFarm();
    /// The same for the lodgers of his rooms.
    static std::optional<ResidentFacts> ofHouse(int residentId);
    static std::vector<int> ownedInHouse();

    bool isFree() const { return isOwned && !isPlaced && !isWorking; }

    int id = 0;
    std::string name = {}; ///< on one line
    std::string description = {};
    std::string uiFile = {};
    int rank = 1;
    std::map<int, AutoGenReward> rewards = {}; ///< by level
    /// In place of all that the holder has, with its feet at that point.
    std::function<void(Node* holder, Point feet)> showFigure = {};

    bool isOwned = false;
    int level = 1;
    bool isMaxLevel = false;
    int exp = 0;
    int expNeeded = 0;
    bool isPlaced = false;
    bool isWorking = false;
    bool isNew = false;
};

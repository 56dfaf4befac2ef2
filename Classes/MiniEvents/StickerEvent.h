// The mission that earns a package of stickers for the portal's messenger: so many orders from the board.
#pragma once

#include "Events/EventInfo.h"

class StickerEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);

    bool getMissionCompleted() const { return points >= pointsNeeded; }
    /// The last one brings the mark on the banner.
    void addPoint();

    int level = 0;
    int pointsNeeded = 0;
    std::string packageId;
    std::string linkUrl; ///< opened when the reward is given
    int points = 0;
    bool getAlready = false;
};

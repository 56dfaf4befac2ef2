// The way of everything that flies to the HUD: an icon with its count appears, hops aside, rests a moment and
// swoops to where it is counted. A flight only shows; whoever starts it has booked what it stands for.
//
//     Flight{.icon = "ribbon_icon.png", .count = 3, .from = at, .to = gauge, .onTheWay =
//     call(count)}.start(this);
#pragma once

#include "Engine.h"
#include "Farm/StageLayout.h"
#include "engine/Action.h"
#include "engine/Geometry.h"

#include <string>

struct Reward;

/// Of items and of what goes to a gauge.
inline constexpr const char* kOutputSound = "common_output_item_touch.mp3";

struct Flight
{
    enum Entrance
    {
        Grows, ///< from small, with a pop
        Plain
    };

    /// Money and objects fly at their full size, over the items.
    static Flight plain(Point to);
    /// So high, and one to so many steps to the right.
    static Point randomHop(float step, int mostSteps, float height = 30);
    /// A point of the world in the stage's space. The origin stands for a part of the HUD that is missing.
    static Point target(const Node* stage, Point world, Point otherwise = overTheTop());
    /// Where things go that have no counter.
    static Point overTheTop();

    /// With an OutputIcon.
    void start(Node* stage) const;
    /// The same, with the icon and the count of this prize.
    void bring(Node* stage, const Reward& prize, Point start, float delay) const;
    /// With any node that has no parent yet; it leaves as it arrives.
    void carry(Node* stage, Node* flier) const;

    std::string icon = {};
    int count = 0; ///< below 0 for a loss, which is red
    Point from = {};
    Point to = {};
    float wait = 0; ///< seconds before it appears
    int z = stageZ::kFlyingItem;
    Entrance entrance = Grows;
    Point hop = randomHop(1, 10);
    float seconds = 0.5f;        ///< of the swoop
    const char* sound = nullptr; ///< heard at once, whatever the wait

    // These end with the stage, so they may call it.
    Action onShow = {};
    Action onTheWay = {}; ///< as the swoop begins
    Action onArrival = {};
    Action atLast = {}; ///< a good second after the arrival of an icon, as it is removed
};

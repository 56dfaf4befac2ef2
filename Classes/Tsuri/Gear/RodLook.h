// How a rod looks, wherever one is shown: its picture and name, its grade, colour and water, and its
// strength.
//
//     RodLook::of(*info, rod.level).show({.image = m_itemImage, .grade = m_grade, .attack = m_attack});
#pragma once

#include "Engine.h"

#include <string>

struct RodInfo;
struct TsuriRod;

struct RodLook
{
    /// The nodes of a screen that show it. What it lacks stays null.
    struct Nodes
    {
        Picture* image = nullptr;
        Picture* backdrop = nullptr; ///< only rare rods have one
        Picture* grade = nullptr;
        Picture* color = nullptr;
        Label* name = nullptr;
        Label* water = nullptr;
        Label* attack = nullptr;
        Label* critical = nullptr;
    };

    static RodLook of(const RodInfo& kind, int level = 1);
    void show(const Nodes& nodes) const;

    /// How far it is from its level to the next one: 0 to 1. At the last level it is 1.
    static float expShare(const TsuriRod& rod);
    static bool isAtMaxLevel(const TsuriRod& rod);
    /// False for a rod that is made for other waters than those of the spot. 0: no spot.
    static bool suits(const RodInfo& kind, int spotId);
    /// "River", "Sea" or, for any other TSURI_WATER, "All".
    static const std::string& waterName(int water);

    // Pictures may be empty: then there is none.
    std::string image = {};
    std::string backdrop = {};
    std::string grade = {};
    std::string largeGrade = {}; ///< for when it is won
    std::string color = {};
    std::string waterIcon = {};

    std::string name = {};
    std::string water = {};
    int attack = 0;
    int critical = 0;
};

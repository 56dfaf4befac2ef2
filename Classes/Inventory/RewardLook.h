// How a reward looks, wherever one is shown: its picture, its name and its count.
//
//     RewardLook::of(reward).show(m_icon, m_name, m_count); // the count reads "+3"
#pragma once

#include "Engine.h"

#include <string>

struct Reward;

struct RewardLook
{
    /// As it is won and given: a resident comes as his ticket. An unknown one is logged and looks like
    /// nothing.
    static RewardLook of(const Reward& reward);
    /// With the resident's own face.
    static RewardLook withFace(const Reward& reward);
    /// For a compact row: the small picture of many only tells the kind.
    static RewardLook small(const Reward& reward);

    /// Hides the picture where there is none, and empties the labels.
    void show(Picture* picture, Label* nameLabel = nullptr, Label* countLabel = nullptr) const;

    std::string icon = {};
    std::string name = {};
    int amount = 0;
};

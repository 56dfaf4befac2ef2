// The bubble over a box of the train that tells how many points of the ranking it is worth.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

class RankRewardDialog : public Layer
{
public:
    void setScore(int score) { m_score->setString(std::to_string(score)); }

private:
    Named<Label> m_score{this, "score"};
};

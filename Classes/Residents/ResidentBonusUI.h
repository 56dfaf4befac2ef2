// The small badge that tells what a resident adds, in percent. UI files nest "resident_bonus".
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class ResidentBonusUI : public Layer
{
public:
    /// "+12%". It neither shows nor hides the badge.
    void setScore(int score) { showScore(sign() + std::to_string(score) + "%"); }
    /// What a resident of that level adds to the ranking that runs. Hidden when there is none, or it does not
    /// name his kind.
    void showRankingBonus(int residentId, int level);
    /// For a bonus of another kind than the score.
    void setIcon(const std::string& file) { m_icon->swapPicture(file); }

protected:
    virtual const char* sign() const { return "+"; }
    void showScore(const std::string& text);

private:
    Named<Label> m_score{this, "score"};
    Named<Picture> m_icon{this, "icon"};
};

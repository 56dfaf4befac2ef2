// The button of the HUD that leads to the player's friends. Its mark shows that one of them needs help.
#pragma once

#include "Toolkit/JellButton.h"

class SocialBtn : public JellButton
{
public:
    void setEnabled(bool enabled) override;
    void refreshNewMark();
    /// Null when the button has none.
    Node* newMark() const { return childByTag(0); }

    static constexpr int kUnlockLevel = 5;
};

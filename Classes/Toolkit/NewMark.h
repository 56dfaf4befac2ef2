// The small mark on what the player has not seen yet. UI files nest "new_mark".
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Player.h"

class NewMark : public Layer
{
public:
    /// It pulses for as long as it is shown.
    void show(bool isNew)
    {
        setVisible(isNew);
        if (isNew)
            Player::of(this)->run("new");
        else
            Player::of(this)->stop();
    }
};

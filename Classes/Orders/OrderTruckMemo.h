// One of the nine slips of paper on the board of the order truck.
#pragma once

#include "Engine.h"
#include "engine/Picture.h"
#include "engine/Player.h"

class OrderTruckMemo : public Picture
{
public:
    void play(const std::string& name)
    {
        if (Player* player = Player::of(this))
            player->run(name);
    }
};

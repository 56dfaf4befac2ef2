// The panel with the player's neighbours.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class SocialList : public UILayerModal
{
public:
    void openBlockUI() { PENDING("social: SocialList::openBlockUI"); }
};

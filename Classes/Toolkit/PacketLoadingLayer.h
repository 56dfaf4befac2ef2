// Keeps every touch away while the game waits for the server. The stage shows and hides it.
#pragma once

#include "Toolkit/Curtain.h"
#include "engine/Menu.h"
#include "engine/Named.h"

class PacketLoadingLayer : public Curtain
{
public:
    static Ref<PacketLoadingLayer> createFromUIFile();

private:
    void onUILoaded() override;
    Named<ImageButton> m_bg{this, "bg"};
};

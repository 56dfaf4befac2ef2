// Keeps every touch away while the game waits for the server. The stage shows and hides it.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Menu.h"

class PacketLoadingLayer : public Layer, public MemberAssigner, public LoadedListener
{
public:
    static Ref<PacketLoadingLayer> createFromUIFile();

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node* node) override;

private:
    Ref<ImageButton> m_bg;
};

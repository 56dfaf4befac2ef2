// The badge over a friend's station while a box of his train waits for help.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

class MassOrderNotice : public Layer
{
public:
    static Ref<MassOrderNotice> createFromUIFile();
    void play();
    bool isPlaying() const { return m_isPlaying; }

private:
    bool m_isPlaying = false;
};

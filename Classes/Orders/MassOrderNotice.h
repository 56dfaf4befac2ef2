// The badge over a friend's station while a box of his train waits for help.
#pragma once

#include "MapObjects/ObjectBalloon.h"

class MassOrderNotice : public ObjectBalloon
{
public:
    static Ref<MassOrderNotice> createFromUIFile();
    void play();
    bool isPlaying() const { return m_isPlaying; }

private:
    bool m_isPlaying = false;
};

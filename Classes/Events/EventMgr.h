// Knows the events that run for a time: what they offer, and how far the player has come.
#pragma once

class EventMgr
{
public:
    static EventMgr* instance()
    {
        static EventMgr events;
        return &events;
    }

    /// The portal rewards those who play.
    bool gameCenterEventActive = false;
};

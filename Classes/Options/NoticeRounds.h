// How far the stage has come with the notices that it shows one after the other.
#pragma once

struct NoticeRounds
{
    struct Round
    {
        bool isDone = false;
        bool hasShownAny = false;
    };

    Round startup;
    Round backHome;
    /// Which round a closing notice goes on with.
    bool isStartup = true;
};

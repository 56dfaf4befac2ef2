// Tells in passing that the player has added to the shared goal.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Log.h"

class ContributionNotice : public Layer
{
public:
    static Ref<ContributionNotice> createFromUIFile()
    {
        return PENDING("contribution: ContributionNotice::createFromUIFile"), nullptr;
    }
    using Node::run;
    /// It leaves by itself.
    void run() { PENDING("contribution: ContributionNotice::run"); }
};

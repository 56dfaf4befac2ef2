// Tells in passing how far the player has come in an event.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Log.h"

#include <string>

class EventBoardNotice : public Layer
{
public:
    static Ref<EventBoardNotice> createFromUIFile(const std::string& /*type*/)
    {
        return PENDING("events: EventBoardNotice::createFromUIFile"), nullptr;
    }
    void setInfo(const std::string& /*type*/) { PENDING("events: EventBoardNotice::setInfo"); }
    using Node::run;
    /// It leaves by itself.
    void run() { PENDING("events: EventBoardNotice::run"); }
};

// For whatever shows a reward that a timed event changes.
#pragma once

#include "Engine.h"

#include <functional>

class EventInfo;

/// Sets the named timer to the event's start (or so many seconds behind it); once it runs, to the second
/// after its end. Nothing for null, or for an event that is over.
void followEvent(Node* owner, const EventInfo* event, const char* timer, std::function<void()> refresh,
                 int secondsAfterStart = 0);

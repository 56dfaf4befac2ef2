// For whatever a timed event changes.
#pragma once

#include "Engine.h"

#include <functional>

class EventInfo;

/// Sets the named timer to the event's start (or so many seconds behind it); once it runs, to the second
/// after its end. Nothing for null, or for an event that is over.
void followEvent(Node* owner, const EventInfo* event, const char* timer, std::function<void()> refresh,
                 int secondsAfterStart = 0);

/// What an event offers opens for the player when he asks for his events. From here on he asks whenever one
/// has begun, as long as the owner is there.
void askWhenEventsBegin(Node* owner);

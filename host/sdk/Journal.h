// What the game reports to the publisher's services, for developers to read: a line of JSON each, in the file
// "events.jsonl" of the writable folder. Nothing in it says who the player is.
#pragma once

#include <json/value.h>

#include <string>

/// The time is added. The file starts anew once it has grown large.
void noteEvent(const std::string& service, Json::Value event);

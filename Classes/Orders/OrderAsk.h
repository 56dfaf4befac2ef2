// The balloon in which a walker shows an item: "npc_talk_item" for one that he asks for,
// "npc_talk_think_item" for one that he thinks of.
#pragma once

#include "MapObjects/ObjectBalloon.h"

class OrderAsk : public ObjectBalloon
{
};

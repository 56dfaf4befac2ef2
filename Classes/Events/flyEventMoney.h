// What counts for events and is booked already flies to its gauge. Event money also uncovers the pieces of
// the puzzle that it earns.
#pragma once

#include "engine/Geometry.h"

class Stage;

void flyEventMoney(Stage& stage, Point at, int count, float wait);
/// An "EVENT_SHARE_DATA".
void flyLaboratoryPart(Stage& stage, Point at, int id, int count, float wait);

// Event money that is booked already flies to its gauge, and uncovers the pieces of the puzzle that it earns.
#pragma once

#include "engine/Geometry.h"

class Stage;

void flyEventMoney(Stage& stage, Point at, int count, float wait);

// What counts for events flies to its gauge. Event money also uncovers the pieces of the puzzle that it
// earns.
#pragma once

#include "engine/Geometry.h"

#include <string>

class Stage;
class StageInterface;

/// Uncovers what his event money has earned by now.
void uncoverPieces(StageInterface& stage, float wait = 0);
/// These two are booked already.
void flyEventMoney(Stage& stage, Point at, int count, float wait);
void flyLaboratoryPart(Stage& stage, Point at, int id, int count, float wait);
/// This is credited first. False when nothing is to fly.
bool flyEventItem(StageInterface& stage, Point at, const std::string& type, int id, int count, float wait,
                  int z);

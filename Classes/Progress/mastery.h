// What buildings and screens ask about the mastery of a kind. Grade and ribbons stand in the kind's record,
// and are always the player's own.
#pragma once

#include "Data/MasteryTemplate.h"
#include "Engine.h"

class Object;

namespace mastery {

inline constexpr int kTopGrade = 5;

/// The row that leads to this grade. Null when the kind has none.
const MasteryGrade* gradeOf(const Object& kind, int grade);
/// Null at the top.
const MasteryGrade* nextGradeOf(const Object& kind);
bool hasRibbonsForNextGrade(const Object& kind);

/// The figure of him who teaches the kind, in place of what the holder had.
void showMaster(Node& holder, const Object& kind);

} // namespace mastery

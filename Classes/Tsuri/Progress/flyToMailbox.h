#pragma once

struct StepGoal;

/// What a claimed step brings comes by mail: the game only shows its way there, one reward after another.
/// Gives the seconds until the last one has set out.
float flyToMailbox(const StepGoal& goal, int step);

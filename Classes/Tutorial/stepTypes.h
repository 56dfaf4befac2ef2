// The types of steps that scripts name. Those of every mode and those of modes with a map stand here; a mode
// adds its own.
#pragma once

#include "Tutorial/TutSeq.h"

#include <initializer_list>
#include <span>
#include <string_view>

struct StepType
{
    std::string_view name;
    Ref<TutSeq> (*make)();
    bool waitForScreens = false;
};

inline constexpr bool kWaitsForScreens = true;

template <class Step>
Ref<TutSeq> step()
{
    return make<Step>();
}

using StepTypes = std::span<const StepType>;
extern const StepTypes kStepsOfEveryMode;
extern const StepTypes kStepsOnMaps;

/// Of the first table that has the type. Null when none does.
Ref<TutSeq> makeStep(std::string_view type, std::initializer_list<StepTypes> tables);

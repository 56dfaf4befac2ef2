// A key that no phone has: F2 at the desk, "key developer" in a script.
#pragma once

#include "engine/Touch.h"

namespace host {

inline constexpr engine::Key kDeveloperKey{-1};

} // namespace host

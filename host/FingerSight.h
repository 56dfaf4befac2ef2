// Whether a lesson's fingers, and the words beside them, can be seen.
#pragma once

#include "engine/Node.h"

#include <string>

namespace host {

/// What of it juts out of the screen or lies under something else; empty when all of it is seen.
std::string hiddenPart(const engine::Node& finger);

} // namespace host

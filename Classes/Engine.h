// The game speaks the engine's language without a prefix. Headers of the game include this one first.
#pragma once

#include "engine/Forward.h"

using namespace engine;

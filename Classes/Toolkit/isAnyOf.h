#pragma once

#include "Engine.h"
#include "engine/Node.h"

/// Whether a node is of one of these classes.
template <class... Kinds>
bool isAnyOf(const Node* node)
{
    return (dynamic_cast<const Kinds*>(node) || ...);
}

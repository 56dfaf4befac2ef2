// How many of an ingredient one make takes.
#pragma once

#include <algorithm>

/// Where the recipe says so many, and some event asks for a percentage more, or less.
inline int neededCount(int byRecipe, int morePercent)
{
    // Less is rounded towards zero, and so is also rounded up.
    const int more = byRecipe * morePercent;
    return std::max(byRecipe + (more > 0 ? (more + 99) / 100 : more / 100), 0);
}

// What a kind of object can make, as its popup lists it: six to a page, with what the next three levels will
// bring shown locked.
#pragma once

#include <vector>

class Item;
class Object;

namespace recipePages {

inline constexpr int kPerPage = 6;

struct Recipe
{
    Item* item = nullptr;
    bool isLocked = false;
};

/// At least 1.
int count(const Object& kind);
/// Pages count from 0.
std::vector<Recipe> page(const Object& kind, int page);

} // namespace recipePages

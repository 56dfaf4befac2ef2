/*
 * Cuts what a kind of object can make into pages, judged by the player's present level.
 */
#include "Buildings/recipePages.h"

#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"

#include <algorithm>
#include <ranges>

namespace {
constexpr int kLevelsAhead = 3;
}

int recipePages::count(const Object& kind)
{
    const int recipes =
        DataMgr::instance()->getProducibleItemCount(kind.id, InventoryMgr::instance()->getLevel());
    // Rounds up: 7 recipes give (7 + 5) / 6 = 2 pages, 6 give 1, and 0 are raised to 1.
    return std::max((recipes + kPerPage - 1) / kPerPage, 1);
}

std::vector<recipePages::Recipe> recipePages::page(const Object& kind, int page)
{
    const DataMgr* data = DataMgr::instance();
    const int level = InventoryMgr::instance()->getLevel();
    std::vector<Recipe> recipes;
    for (Item* item : kind.madeItems | std::views::drop(page * kPerPage) | std::views::take(kPerPage)) {
        // Stopping instead of skipping relies on madeItems being ordered by unlock level.
        if (!data->isUnlockedItem(item->id, level + kLevelsAhead))
            break;
        recipes.push_back({item, !data->isUnlockedItem(item->id, level)});
    }
    return recipes;
}

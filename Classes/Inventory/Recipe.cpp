// What an item is made from, against what the player has.
#include "Data/Item.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/neededCount.h"

int Item::getInventoryCount() const
{
    return InventoryMgr::instance()->getCount(id);
}

bool Item::isEnoughIngredients(int morePercent) const
{
    return getInsufficientIngredients(morePercent).empty();
}

// An ingredient that falls short gets one entry with the shortfall, so an empty list means that
// the item can be made. A recipe that asks for 10 at 15 percent more needs 12, since 1.5 is
// rounded up to 2; with 9 held, 3 are missing.
std::vector<ItemCount> Item::getInsufficientIngredients(int morePercent) const
{
    std::vector<ItemCount> missing;
    for (const ItemCount& ingredient : ingredients) {
        const int held = InventoryMgr::instance()->getCount(ingredient.itemId);
        if (const int needed = neededCount(ingredient.count, morePercent); held < needed)
            missing.push_back({ingredient.itemId, needed - held});
    }
    return missing;
}

// Checks no stock itself. The percentage has to be the one that isEnoughIngredients() was asked
// with, or the amounts taken differ from those tested.
void Item::decreaseIngredients(int morePercent) const
{
    for (const ItemCount& ingredient : ingredients)
        InventoryMgr::instance()->decreaseCount(ingredient.itemId,
                                                neededCount(ingredient.count, morePercent));
}

bool Item::isExtinct(int count) const
{
    const int held = getInventoryCount();
    // With 3 held, using 3 goes on to ask the fields, while using 2 leaves one over and ends here.
    if (type != CROP || held == 0 || held > count)
        return false;
    const Stage* farm = Stage::g_stage;
    // Away from the farm no field can be asked, and the crop counts as not planted.
    return !farm || !farm->isPlantedCrop(id);
}

std::vector<const Item*> Item::getExtinctIngredient(int morePercent) const
{
    std::vector<const Item*> last;
    for (const ItemCount& ingredient : ingredients) {
        const Item* item = DataMgr::instance()->getItem(ingredient.itemId);
        if (!item)
            logAssert("item doesn't exist.");
        else if (item->isExtinct(neededCount(ingredient.count, morePercent)))
            last.push_back(item);
    }
    return last;
}

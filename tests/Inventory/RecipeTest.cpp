/*
 * Tests which ingredients a recipe lacks, takes and uses up, with bread as the example and the
 * wallet refilled for each situation.
 */
#include "tests/Inventory/WalletTest.h"

class RecipeTest : public WalletTest
{
protected:
    void have(int wheat, int corn)
    {
        wallet->clear();
        wallet->setCount(WHEAT, wheat);
        wallet->setCount(CORN, corn);
    }

    const Item* const bread = data->getItem(BREAD); // 3 wheat and 10 corn
};

TEST_F(RecipeTest, WhatIsMissing)
{
    // The percentage raises each amount, rounded up: at 10, 3 wheat become 3.3 and so 4, and 10
    // corn become 11; at 50 they are 5 and 15.
    struct
    {
        int percent, wheat, corn;
        std::vector<ItemCount> missing;
    } const cases[] = {
        {0, 3, 10, {}},          {0, 2, 10, {{WHEAT, 1}}},
        {0, 5, 0, {{CORN, 10}}}, {10, 3, 10, {{WHEAT, 1}, {CORN, 1}}},
        {10, 4, 11, {}},         {50, 5, 15, {}},
    };
    for (const auto& [percent, wheat, corn, missing] : cases) {
        have(wheat, corn);
        EXPECT_EQ(bread->getInsufficientIngredients(percent), missing)
            << wheat << ", " << corn << " at " << percent;
        EXPECT_EQ(bread->isEnoughIngredients(percent), missing.empty());
    }
    // An item without a recipe lacks nothing.
    EXPECT_TRUE(data->getItem(NAIL)->isEnoughIngredients(0));
}

TEST_F(RecipeTest, PayingTakesEveryIngredient)
{
    have(3, 12);
    bread->decreaseIngredients(0);
    EXPECT_EQ(wallet->getCount(WHEAT), 0);
    EXPECT_EQ(wallet->getCount(CORN), 2) << "it ended with the first that was used up";
}

TEST_F(RecipeTest, TheLastCropOfItsKind)
{
    // Bread uses all 3 wheat but leaves 1 of 11 corn. At 10 percent it wants 4 and 11, so both
    // count as used up.
    have(3, 11);
    const Item* wheat = data->getItem(WHEAT);
    EXPECT_TRUE(wheat->isExtinct(3));
    EXPECT_FALSE(wheat->isExtinct(2));
    EXPECT_EQ(bread->getExtinctIngredient(0), std::vector<const Item*>({wheat}));
    EXPECT_EQ(bread->getExtinctIngredient(10).size(), 2U);

    wallet->increaseCount(NAIL, 1);
    EXPECT_FALSE(data->getItem(NAIL)->isExtinct(1)) << "nails do not grow";
    // A crop of which none is held cannot become extinct.
    have(0, 0);
    EXPECT_FALSE(wheat->isExtinct(3));
}

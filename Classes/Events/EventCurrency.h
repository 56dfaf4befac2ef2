// What the player collects during one event. The balances are in its record, not in the wallet.
#pragma once

/// The id of a reward or a price of the type "EVENT_CURRENCY".
enum EVENT_CURRENCY_TYPE : int
{
    EVENT_CURRENCY_NONE = 0,
    EVENT_MIX_GACHA_ORDER_MASS = 1,
    EVENT_MIX_GACHA_ORDER_A,
    EVENT_MIX_GACHA_ORDER_B,
    EVENT_MIX_GACHA_ORDER_NPC,
    EVENT_LIMITED_SHOP_NORMAL = 5,
    EVENT_LIMITED_SHOP_RARE,
    EVENT_BUILDING_1 = 101,
    EVENT_BUILDING_2,
    EVENT_BUILDING_3,
    EVENT_BUILDING_4,
    EVENT_BUILDING_5,
    EVENT_PUZZLE_1 = 201,
    EVENT_PUZZLE_9 = 209
};

// All in which the four kinds of animals differ.
#pragma once

struct Species
{
    const char* code; ///< of its object kind; also its UI file
    const char* pastureCode;
    const char* productCode;
    int feedId;
    const char* feedCode;
    const char* toolImage;   ///< what its product is collected with
    const char* nameInFault; ///< when the master data lacks it
};

// clang-format off
inline constexpr Species kChicken{"chicken", "chicken_coop", "egg",  100026, "chicken_feed", "eggbox_icon.png",        "chicken"};
inline constexpr Species kCow    {"cow",     "cow_pasture",  "milk", 100027, "cow_feed",     "bucket_icon.png",        "cow"};
inline constexpr Species kPig    {"pig",     "pig_pen",      "pork", 100028, "pig_feed",     "scale_icon.png",         "pig"};
inline constexpr Species kSheep  {"sheep",   "sheep_coop",   "wool", 100209, "sheep_feed",   "wool_scissors_icon.png", "Sheep"};
// clang-format on

/*
 * Takes a strip off both sides and one off the height: 1000 by 600 leaves 868 by 558.
 */
#include "Hud/clearOfHud.h"

#include "engine/View.h"

namespace {
constexpr float kButtons = 66;
constexpr float kMoney = 42;
} // namespace

Rect clearOfHud()
{
    const Size screen = View::designSize();
    return {kButtons, 0, screen.width - 2 * kButtons, screen.height - kMoney};
}

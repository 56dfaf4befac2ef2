/*
 * Shows whatever reward the subclass hands over and plays the reveal. Taps are ignored while that
 * animation runs; without a reward the layer opens unfilled.
 */
#include "Retention/RewardReveal.h"

#include "Inventory/RewardLook.h"

namespace {
constexpr const char* kReveal = "item_count_1";
}

void RewardReveal::onUILoaded()
{
    on("onBg", [this] { onBg(); });
}

bool RewardReveal::open()
{
    if (!UILayerModal::open())
        return false;
    if (const Reward* shown = reward())
        RewardLook::withFace(*shown).show(m_icon, m_name, m_count);
    player()->run(kReveal);
    return true;
}

void RewardReveal::onBg()
{
    if (player()->running() != kReveal)
        close();
}

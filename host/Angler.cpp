#include "host/Angler.h"

#include "Tsuri/Core/TsuriShadow.h"
#include "engine/Menu.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"

namespace host {
namespace {

constexpr int kFramesBetweenTaps = 12;

template <class T>
T* visible(std::string_view name)
{
    const auto found = findVisible(name);
    return found ? dynamic_cast<T*>(found->node) : nullptr;
}

bool isFighting()
{
    const auto* line = visible<engine::ImageButton>("atk_btn");
    return line && line->isEnabled();
}

} // namespace

bool fightFish(double seconds)
{
    if (!playing::until(isFighting, seconds))
        return false;
    int frames = kFramesBetweenTaps;
    return playing::until(
        [&frames] {
            if (!isFighting())
                return true;
            const auto* fish = visible<TsuriShadow>("fish");
            if (++frames > kFramesBetweenTaps && fish && fightRules::kHitArea.isContain(fish->shown().at)) {
                playing::tap(findVisible("atk_btn")->area.center());
                frames = 0;
            }
            return false;
        },
        seconds);
}

} // namespace host

/*
 * A popup that opens only when no other notice stands beside it under the same parent. While
 * something is in the way, open() hides it and tries again every 0.33 seconds.
 */
#include "Inventory/ItemGetEventUI.h"

#include "Base/ScreenLog.h"
#include "Progress/AchieveNotice.h"
#include "Progress/LevelUpNotice.h"
#include "Social/SocialList.h"
#include "Toolkit/isAnyOf.h"
#include "Tutorial/TutorialCutscene.h"
#include "engine/Device.h"

#include <algorithm>

namespace {
constexpr float kRetrySeconds = 0.33f;
}

Ref<ItemGetEventUI> ItemGetEventUI::createFromUIFile()
{
    auto popup = readUI<ItemGetEventUI>("stamp_rally_event_popup");
    if (!popup)
        logAssert("ItemGetEventUI loading failed.");
    return popup;
}

void ItemGetEventUI::onUILoaded()
{
    on("on_close", [this] { close(); });
    on("on_link", [this] {
        if (!m_url.empty())
            Device::openWebAddress(m_url);
        close();
    });
}

bool ItemGetEventUI::isSomethingInTheWay() const
{
    return parent() && std::ranges::any_of(parent()->children(), [this](const Ref<Node>& other) {
               // The popup itself and the social list never block. A level-up notice blocks even
               // while invisible; the others only when visible, so that popups which wait hidden
               // do not hold each other up.
               if (other.get() == this || isAnyOf<SocialList>(other))
                   return false;
               return isAnyOf<LevelUpNotice>(other) ||
                      (other->isVisible() && isAnyOf<UILayerModal, TutorialCutscene, AchieveNotice>(other));
           });
}

bool ItemGetEventUI::open()
{
    // False here means put off, not given up.
    if (isSomethingInTheWay())
        return delayOpen(), false;
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void ItemGetEventUI::delayOpen()
{
    // Drops a retry that is still pending, so that repeated calls leave only one.
    stopActions();
    setVisible(false);
    run(sequence({delay(kRetrySeconds), call([this] { open(); })}));
}

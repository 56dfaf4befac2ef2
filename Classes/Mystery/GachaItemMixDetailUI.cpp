/*
 * Shows the result of a mixture, either a reward or a resident, on the same screen file. One of
 * the two factories fills the screen, and setGachaId then adds the draw and its ingredients, on
 * which gacha() and isRareDraw() rest. Both ways of leaving lead back to the pot while the event
 * runs.
 */
#include "Mystery/GachaItemMixDetailUI.h"

#include "Base/EnvMgr.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Toolkit/currencyIcons.h"

#include <algorithm>

namespace {

Ref<GachaItemMixDetailUI> read()
{
    return readUI<GachaItemMixDetailUI>("theme_gacha_detail",
                                        ClassTable().add<ResidentBonusUI>("ResidentBonusUI"));
}

} // namespace

// The reward is dereferenced, so it must not be null. The result is null when the screen could not
// be read.
Ref<GachaItemMixDetailUI> GachaItemMixDetailUI::createFromUIFile(const Reward* reward)
{
    const auto screen = read();
    if (screen)
        screen->setReward(*reward);
    return screen;
}

Ref<GachaItemMixDetailUI> GachaItemMixDetailUI::createFromUIFile(int mode, int residentId, int previousLevel,
                                                                 int previousExp)
{
    const auto screen = read();
    if (screen)
        screen->setResident(mode, residentId, previousLevel, previousExp);
    return screen;
}

void GachaItemMixDetailUI::onUILoaded()
{
    ResidentReveal::onUILoaded();
    for (const char* selector : {"onClose", "on_one_more"})
        on(selector, [this] {
            // close() comes first, so the pot opens only if this screen really closed, and only at
            // the player's own home.
            if (close() && EnvMgr::instance()->isOwnHome() &&
                EventMgr::instance()->getValidGachaItemMixEvent())
                Stage::g_stage->openGachaItemMixUI();
        });
}

void GachaItemMixDetailUI::setGachaId(int gachaId, const std::vector<int>& mixItems)
{
    m_gachaId = gachaId;
    m_pot->swapPicture(make_string::format("gacha_icon_%02d.png", gachaId));
    // Stops at the shorter of the two lists: with three items only the first three pictures change
    // and the others stay as they were.
    const std::size_t known = std::min<std::size_t>(mixItems.size(), m_mixed.size());
    for (std::size_t place = 0; place < known; ++place)
        m_mixed[place]->swapPicture(currencyIcons::ofEventCurrency(mixItems[place], false));
}

const GachaInfo* GachaItemMixDetailUI::gacha() const
{
    return DataMgr::instance()->getGachaInfoById(m_gachaId);
}

bool GachaItemMixDetailUI::isRareDraw() const
{
    const GachaItemMixEvent* event = EventMgr::instance()->getValidGachaItemMixEvent();
    return event && event->m_specialGachaId == m_gachaId;
}

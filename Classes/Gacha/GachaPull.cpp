/*
 * Fills and opens the popup for one pull. setGachaInfo() has to come before open(), which shows
 * name, icon, time and price and then lets refresh() add what may change later.
 */
#include "Gacha/GachaPull.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Gacha/GachaStrip.h"
#include "Hud/IconUtil.h"

void GachaPull::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    for (const char* selector : {"onBuy", "onPick"})
        on(selector, [this] {
            if (isOpen()) // a second tap of the same finger finds it closed
                onBuy();
        });
}

bool GachaPull::open()
{
    if (!m_gacha)
        logAssert("Invalid gachaInfo(GachaPopup)");
    // Without a gacha the popup stays shut, even where logAssert() returns.
    if (!m_gacha || !UILayerModal::open())
        return false;
    if (m_name)
        m_name->setString(titleOf(*m_gacha));
    if (m_icon)
        m_icon->swapPicture(make_string::format("gacha_icon_%02d.png", m_gacha->gachaId));
    if (m_timeNode) {
        const std::int64_t seconds = EventMgr::instance()->getGachaEventRemainTime(m_gacha->gachaId);
        m_timeNode->setVisible(seconds > 0);
        showTimeLeft(*m_timeLeft, seconds);
    }
    // fixPrice() also stores the price that buyPull() will take, so the player pays what he was
    // shown.
    showPrice(fixPrice());
    refresh();
    player()->run("open");
    return true;
}

void GachaPull::showPrice(const Price& price)
{
    IconUtil::showPrice(m_priceIcon, price, true);
    m_priceLabel->setString(std::to_string(price.value));
}

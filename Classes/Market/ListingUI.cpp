/*
 * The advert switch follows one time shared by the session, EnvMgr::nextAdTime. While seconds are
 * left, a countdown runs; at zero it calls offerAdvert() again, which turns the switch on. Paying
 * gems sets the time to zero, and beginAdvertWait() moves it on after an advert. Changes made here
 * go through the virtual switchAdvert(), so a derived screen can follow them.
 */
#include "Market/ListingUI.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/oneTapDeals.h"
#include "Market/RoadsideShopUI.h"
#include "Market/dealing.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>
#include <limits>

namespace {

const std::string kCountDown = "countDown";

int secondsToFreeAdvert()
{
    const EnvMgr* env = EnvMgr::instance();
    const std::int64_t now = env->serverNow();
    // A time in the past gives 0, and one too far off gives the largest int. At 1000, a nextAdTime
    // of 0 gives 0 and one of 1090 gives 90.
    return static_cast<int>(std::clamp(env->nextAdTime, now, now + std::numeric_limits<int>::max()) - now);
}

} // namespace

void ListingUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onAdEnable", [this] {
        if (!oneTapDeals::areResting()) // it has come where the gem button was
            switchAdvert(!wantsAdvert() && secondsToFreeAdvert() == 0);
    });
    on("onAdExpress", [this] { onAdExpress(); });
    m_adPrice->setString(std::to_string(DataMgr::factors().roadShopGemToFlashAd));
}

bool ListingUI::close()
{
    // Taken before the base closes, since the screen may have no parent afterwards.
    auto* stand = dynamic_cast<RoadsideShopUI*>(parent());
    if (!UILayerModal::close())
        return false;
    if (stand)
        stand->onListingUIClosed();
    return true;
}

void ListingUI::offerAdvert()
{
    const bool isFree = secondsToFreeAdvert() == 0;
    player()->run(isFree ? "ad_enable" : "ad_disable");
    switchAdvert(isFree);
    unschedule(kCountDown);
    if (isFree)
        return;
    m_adWait->setString(TimeUtil::toString(secondsToFreeAdvert()));
    schedule(kCountDown, every(1), [this](float) { countDown(); });
}

void ListingUI::countDown()
{
    if (const int seconds = secondsToFreeAdvert(); seconds > 0)
        m_adWait->setString(TimeUtil::toString(seconds));
    else
        offerAdvert();
}

void ListingUI::beginAdvertWait(std::int64_t from)
{
    EnvMgr::instance()->nextAdTime = from + DataMgr::factors().roadShopAdWaitTime;
}

void ListingUI::onAdExpress()
{
    // When the wait has run out by itself meanwhile, nothing is charged.
    if (const int price = DataMgr::factors().roadShopGemToFlashAd; secondsToFreeAdvert() > 0) {
        if (!expectGems(price))
            return;
        dealing::spend(PlumvexCaller::MONEY_U_ROADSHOP_AD_REGISTER_IMMEDIATELY_RoadshopAdRegisterImmediately,
                       CURRENCY_GEM, price);
        // Ends the wait at once, without a reply, so that offerAdvert() below finds 0 seconds.
        EnvMgr::instance()->nextAdTime = 0;
        Comm::instance()->roadshopAdTimeResetCost();
        oneTapDeals::rest();
    }
    offerAdvert();
}

bool ListingUI::expectGems(int price)
{
    if (dealing::hasGems(price))
        return true;
    close();
    Stage::g_stage->openInsufficientDiaUI();
    return false;
}

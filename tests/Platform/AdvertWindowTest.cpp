/*
 * Shows ads in the phone's window on a grown farm, and follows the mail's ad through real waiting
 * time, with a period short enough for it to close and open again.
 */
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Platform/ADRewardMgr.h"
#include "tests/FarmTest.h"

namespace {

class AdvertWindowTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        settle();
    }
};

TEST_F(AdvertWindowTest, AnAdvertThatIsClosedOrFailsEarnsNothingAndTheNextCanBeShown)
{
    // Keeps the results in order, so that a missing or doubled one is noticed.
    struct Listener : IAdMobListener
    {
        void onAdMobResult(eAdMobResultType result, std::int64_t) override { heard.push_back(result); }
        std::vector<int> heard;
    } listener;
    ADRewardMgr* ads = ADRewardMgr::instance();
    for (const char* button : {"advert_fail", "advert_close"}) {
        ads->showADReward(&listener, AD_REWARD_ORDER_MASS);
        wait(1);
        picture("advert");
        tap(button);
        untilGone("advert_status");
    }
    EXPECT_EQ(listener.heard, (std::vector<int>{ADMOB_ERROR, ADMOB_CLOSED}));
    // Only this flag is tested, as an ad that earned nothing must not start the wait for the next
    // one.
    EXPECT_FALSE(ads->getADRewardState(AD_REWARD_ORDER_MASS) & AD_STATE_TOO_EARLY);
}

TEST_F(AdvertWindowTest, TheMailAdComesAndGoesWithItsWindow)
{
    stADRewardBaseInfo& settings = DataMgr::instance()->m_adRewardInfos.at(AD_REWARD_MAIL);
    settings.isActive = true;
    settings.regenTime = 20;
    settings.disableViewTime = 5;
    ADRewardMgr* ads = ADRewardMgr::instance();
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // With a period of 20, 42 seconds ago means two periods and 2 seconds, so the window opened at
    // now - 2 and closes at now + 3. After 6 seconds it is over. The next one runs from now + 18
    // to now + 23, and the second wait ends at about now + 21.
    ads->setADRewardInfo(AD_REWARD_MAIL, {"ADREWARD_MAIL", now - 42, ""});
    ads->refreshAlarms();
    EXPECT_EQ(ads->getADRewardVisibleTime(AD_REWARD_MAIL), now - 2);
    EXPECT_EQ(ads->getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
    wait(6);
    EXPECT_EQ(ads->getADRewardState(AD_REWARD_MAIL), AD_STATE_TOO_LATE);
    wait(15);
    EXPECT_EQ(ads->getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
}

} // namespace

// The sticker mission: orders count for it, and its window claims the reward once.
#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "MiniEvents/StickerEvent.h"
#include "MiniEvents/StickerEventUI.h"
#include "server/Events.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

class StickerTest : public FarmTest
{
protected:
    void enter(const std::string& provider)
    {
        phone.provider = provider;
        phone.setFirstFarm("grown");
        phone.setEvents("MISSION_STICKER");
        enterFarm();
    }
    // Counts each order directly on the server, without playing any deliveries, and restarts so
    // that the banner and its window show the new sum.
    void deliverOrders(int count)
    {
        server().use([&](server::World& world) {
            for (int order = 0; order < count; ++order)
                server::countForEvents(world.player(EnvMgr::instance()->userId), "MISSION_STICKER");
        });
        restart();
    }
    static StickerEvent& mission() { return *EventMgr::instance()->getValidStickerEvent(); }
    std::ptrdiff_t claims()
    {
        return std::ranges::count(server().actions(), "user_event_reward_check_by_type");
    }
};

TEST_F(StickerTest, TheRewardIsClaimedOnceWhenAllOrdersAreDelivered)
{
    enter("Google");
    deliverOrders(4);
    tap("banner_btn1");
    untilShown("lbl_percent");
    EXPECT_EQ(text("lbl_percent"), "Delivered 4/10");
    tap("ok_btn");
    untilGone("lbl_percent");

    // With the 4 from before this makes 12, more than the 10 required, so the mission must count
    // as complete beyond its goal too.
    deliverOrders(8);
    const auto before = claims();
    // The first visit claims the reward and sets getAlready. The second finds the same button but
    // must send no further claim; settle() lets any request finish before they are counted.
    for (int visit = 0; visit < 2; ++visit) {
        tap("banner_btn1");
        tap("receive_btn");
        untilGone("receive_btn");
        settle();
        EXPECT_TRUE(mission().getAlready);
        EXPECT_EQ(claims(), before + 1) << "later it only opens the page again";
    }
    judge();
}

TEST_F(StickerTest, AGuestIsToldThatHeMustSignIn)
{
    // An empty provider stands for a guest. The same banner then opens the request to sign in
    // instead of the progress.
    enter("");
    tap("banner_btn1");
    untilShown("desc_zuno");
    tap("ok_btn");
    untilGone("desc_zuno");
}

} // namespace

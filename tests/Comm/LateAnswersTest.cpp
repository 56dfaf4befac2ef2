// An answer tells how things stood when the server wrote it. Whatever the player does before it arrives must
// stay done. Each question that the game may ask while he plays has a line here, or says why it needs none.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Mail/GuestBookMgr.h"
#include "Mail/MailMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Social/SocialMgr.h"
#include "host/FarmView.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"

#include <algorithm>
#include <set>

namespace {

constexpr std::int64_t kMina = 201;
constexpr double kLate = 5;

using Names = std::vector<std::string>;

struct Case
{
    Names questions;
    void (*ask)(Comm& comm);
    const char* before; ///< what the player does before the question leaves
    const char* deed;
    void (*call)() = [] {}; ///< the same for what would take him many taps
};

const Case kCases[] = {
    {{"user_status_get", "user_currency_get", "achieve_get", "daily_mission_get", "user_event_all_get",
      "user_event_share_data_get"},
     [](Comm& comm) {
         comm.getUserStatus(), comm.getUserCurrency(), comm.getAchieve(), comm.dailyMissionGet();
         comm.userEventAllGet(), comm.getEventShareData();
     },
     "tap object:field#1\n wait 0.8",
     "drag harvest_icon object:field#1 0.3\n wait 0.5"},
    {{"order_get", "order_delivered_reward_get"},
     [](Comm& comm) {
         comm.getOrders({1, 2, 3}), comm.getDeliveredReward({1});
     },
     "tap object:order_truck\n wait 1",
     "tap menu_ship\n wait 1"},
    {{"order_npc_get"},
     [](Comm& comm) {
         comm.getNpcOrders({101, 102, 103});
     },
     "look visitor:1\n until visitor:1 60\n until balloon 10\n tap visitor:1\n wait 1",
     "tap npc_no\n wait 0.5"},
    {{"order_mass_get"},
     [](Comm& comm) { comm.getOrderMass({EnvMgr::instance()->userId}); },
     "clock +300\n wait 30\n tap object:station_normal\n wait 1\n tap box1\n wait 0.3",
     "tap deliver_box\n wait 0.3"},
    {{"delivery_get"},
     [](Comm& comm) { comm.deliveryGet(); },
     "",
     "",
     [] { DeliveryMgr::instance()->deliveryEmploy(true, false); }},
    {{"roadshop_get"},
     [](Comm& comm) { comm.roadshopGet(); },
     "tap object:roadside_shop\n until slot1 5\n tap slot1\n tap silo_tab_btn\n wait 0.3\n tap wheat",
     "tap btn_register\n until-not btn_register 2"},
    {{"mail_get"},
     [](Comm& comm) { comm.mailGet(); },
     "tap mail_btn\n settle",
     "",
     [] { MailMgr::instance()->takeAttach(MailMgr::instance()->getMailInfoByIndex(0)->mailId, {}); }},
    {{"following_get"},
     [](Comm& comm) { comm.followingGet(); },
     "",
     "",
     [] { SocialMgr::instance()->unregistFollowing(kMina); }},
    {{"guest_book_get"},
     [](Comm& comm) { comm.guestBookGet(EnvMgr::instance()->userId, 0); },
     "",
     "",
     [] {
         const std::int64_t note = GuestBookMgr::instance()->entries().front().book_id;
         GuestBookMgr::instance()->deleteGuestBookInfo(note);
         Comm::instance()->guestBookDelete(EnvMgr::instance()->userId, note);
     }},
    {{"object_get"},
     [](Comm& comm) { comm.objectGet(host::findObject("object:deco_obj_scarecrow")->clientActionId()); },
     "look object:deco_obj_scarecrow\n press object:deco_obj_scarecrow\n wait 1.5\n release\n wait 0.5",
     "tap flip_btn\n tap ok_btn\n wait 0.3"},
    {{"user_currency_get", "user_status_get", "house_achieve_get"},
     [](Comm& comm) { comm.getUserCurrency(), comm.getUserStatus(), comm.houseGetAchieve(); },
     "house\n offer house_oak_chair 330 160\n wait 0.5",
     "tap ok_btn\n wait 0.3"},
};

const std::set<std::string> kExempt{
    // Only before the farm can be touched.
    "user_home_get", "user_home_first_get", "resident_all_get", "user_tutorial_get", "mine_get", "fish_get",
    "user_home_data_get",
    // No deed of the player changes what they tell.
    "follower_get", "helper_get", "visitor_get", "friend_invited_get", "profile_image_list_get",
    "user_my_koravel_profile_image_get", "user_profile_history_get", "user_target_group_get", "user_push_get",
    "house_alarm_get", "user_gacha_notice_get", "ranking_get", "gemshop_get", "event_global_get",
    // Their screen asks when it opens, and cannot be used before the answer.
    "blocked_get", "unblocked_get", "roadshop_ad_get", "user_event_get", "tsuri_shop_get",
    "tsuri_fishball_shop_get", "house_coin_shop_get",
    // CatchRequestsTest has those of the fishing grounds.
    "user_tsuri_get", "tsuri_achieve_get", "tsuri_daily_mission_get", "tsuri_mail_get", "tsuri_status_get",
    // Only on the way into a house.
    "user_house_get", "random_user_house_get", "house_achieve_get", "house_daily_mission_get",
    "house_visitor_get", "house_following_get", "house_follower_get", "house_recommend_user_get",
    // The game hears them unasked.
    "item_collection_get", "resident_get", "order_delivered_get", "user_info_get"};

bool isQuestion(const std::string& action)
{
    return action.ends_with("_get") && !action.ends_with("_bonus_get") &&
           (!action.ends_with("_reward_get") || action == "order_delivered_reward_get");
}

TEST(LateAnswersListTest, EveryQuestionHasItsLine)
{
    for (const std::string& action : server::askedActions()) {
        const auto asks = [&](const Case& each) { return std::ranges::count(each.questions, action) > 0; };
        EXPECT_TRUE(!isQuestion(action) || kExempt.contains(action) || std::ranges::any_of(kCases, asks))
            << action;
    }
}

class LateAnswersTest : public FarmTest, public testing::WithParamInterface<Case>
{
};

TEST_P(LateAnswersTest, TheNewerDeedStays)
{
    phone.setFirstFarm("grown");
    enterFarm();
    const Case& each = GetParam();
    play(each.before);
    settle();
    server().spoilNext({.heldSeconds = kLate, .action = each.questions.front()}); // the others travel with it
    each.ask(*Comm::instance());
    until("the answer is on its way", [this] { return server().isHoldingReply(); });
    play(each.deed);
    each.call();
    EXPECT_TRUE(server().isHoldingReply()) << "the deed took too long";
    settle();
    judge();
}

INSTANTIATE_TEST_SUITE_P(, LateAnswersTest, testing::ValuesIn(kCases),
                         [](const auto& info) { return info.param.questions.front(); });

} // namespace

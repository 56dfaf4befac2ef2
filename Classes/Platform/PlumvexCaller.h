// Tells the publisher's analytics what players do. The events travel through the activity, which collects and
// sends them.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <json/value.h>

#include <string>

// Declaring these two is enough, because the header takes them only by const reference. A source
// that reads their fields has to include the definitions itself.
struct MailInfo;
struct PlumvexUserInfo;

// Keeps two pieces of state: the key given by setPlayer(), which decides whether profiles and
// custom events go out, and the figures of the last CONNECT. The reasons for money and social
// events are constant function objects, so a caller writes the name of a reason and then its
// arguments, as if calling a function. They hold no pointer to a PlumvexCaller, and using them
// needs no instance at the call.
class PlumvexCaller : public Singleton<PlumvexCaller>
{
public:
    static PlumvexCaller* getInstance() { return instance(); }

    /// After signing in at the platform.
    void updatePlumvexAfterLogin(const std::string& userKey, const std::string& provider);
    /// After signing in at the game server. Events without a player are dropped.
    void setPlayer(const std::string& userKey) { m_userKey = userKey; }
    // From here on sendProfile and trackPlumvexCustomEvent drop what they get, until setPlayer()
    // brings a key that is not empty. The figures noted by CONNECT stay as they are.
    void forgetPlayer() { m_userKey.clear(); }

    /// What the player has as he comes to his farm. It is only noted, and sent nowhere.
    void CONNECT(int level, int fishingLevel, int paidGems, int freeGems, int coins, int friendshipPoints,
                 int fishCoins);

    /// A step on the way from the start into the game. It needs no player.
    void INFLOW_TRACE(const std::string& tag);
    // The caller is not told when the event is dropped for want of a player. Otherwise it crosses
    // to the activity as indented JSON text under the given name.
    void trackPlumvexCustomEvent(const std::string& name, const Json::Value& event);
    /// What is known about the player.
    void sendProfile(const Json::Value& profile, bool update);
    // Builds the profile from info.has and the two lists and sends it through sendProfile, so it
    // needs a player as well. The amounts for fishing and for the house are added only while their
    // flags in DataMgr::factors() are not 0; update is passed on untouched.
    void USERINFO(const PlumvexUserInfo& info, const Json::Value& masteries, const Json::Value& residents,
                  bool update);

    /// The time as events note it; empty when the activity does not tell.
    std::string getDeviceTime();

    // Both flushes reach the activity whether or not a player is set, so they can still be called
    // after forgetPlayer().
    void flushAllEvent();
    void flushCustomEvent();

    // --- Money (PlumvexEvents.cpp) -------------------------------------------------------------------------
    enum MONEY_TAG : int
    {
        // The values count up from here, which makes TAG_LEAF 13. A tag inserted in the middle
        // would shift the numbers of those after it, up to the next explicit value.
        TAG_GEM = 1,
        TAG_COIN,
        TAG_FRIENDSHIP_POINT,
        TAG_BLUE_MARBLE,
        TAG_GACHA_RESIDENT_TICKET,
        TAG_DAILY_MISSION_POINT,
        TAG_FISH_COIN,
        TAG_ROD_REPAIR_TOOL,
        TAG_FISH_BALL,
        TAG_RIVER_GACHA_TICKET,
        TAG_SEA_GACHA_TICKET,
        TAG_ACCESSORY_REPAIR_TOOL,
        TAG_LEAF,
        // The explicit 15 leaves 14 unused and starts a new count: TAG_ROOM_COIN is 16 and
        // TAG_TRAIN_COUPON 17. Without it each of the three would be one lower.
        TAG_SECRET_COUPON = 15,
        TAG_ROOM_COIN,
        TAG_TRAIN_COUPON,
        // Another count begins here, up to 1004 for TAG_EVENT_CURRENCY_D and 1005 for
        // TAG_HOUSE_SHARE_DATA. A fifth currency put before the last entry would move that one to
        // 1006.
        TAG_EVENT_CURRENCY_A = 1001,
        TAG_EVENT_CURRENCY_B,
        TAG_EVENT_CURRENCY_C,
        TAG_EVENT_CURRENCY_D,
        TAG_HOUSE_SHARE_DATA
    };
    static std::string moneyTAG2String(MONEY_TAG tag);
    static std::string moneySTR32String(MONEY_TAG tag);

    /// Why money came or went; calling it sends the event. Changes are below 0 when spent, and no change is
    /// no event. StatisticsMgr works the figures out.
    struct MoneyReason
    {
        // Points at a string literal in the constants below, so nothing owns or frees it, and
        // copying a reason is cheap. A reason made elsewhere needs a text that lives as long as
        // the reason does.
        const char* text;
        void operator()(int level, MONEY_TAG tag, const std::string& detail, const std::string& str2,
                        int paidChange, int paidAfter, int freeChange, int freeAfter) const;
    };
    /// The same for a counter of the house.
    struct ShareDataReason
    {
        // The type is separate from MoneyReason because its call takes the target as a plain int.
        // A MONEY_TAG converts to int by itself, so the compiler would accept one here without a
        // word.
        const char* text;
        void operator()(int level, int target, const std::string& detail, const std::string& str2,
                        int paidChange, int paidAfter, int freeChange, int freeAfter) const;
    };

    // The service knows these spellings.
    // clang-format off
    static constexpr MoneyReason
        MONEY_G_FIRST_USE_REWARD_FirstTimeGamePlayReward{"G_FIRST_USE_REWARD"},
        MONEY_G_BUY_AT_SHOP_BuyCashInShop{"G_BUY_AT_SHOP"},
        MONEY_G_ATTENDANCE_REWARD_AttendanceReward{"G_ATTENDANCE_REWARD"},
        MONEY_G_REVIER_REWARD_ReviewReward{"G_REVIER_REWARD"},
        MONEY_G_SOCIAL_REWARD_SocialReward{"G_SOCIAL_REWARD"},
        MONEY_G_LEVEL_UP_REWARD_LevelUpReward{"G_LEVEL_UP_REWARD"},
        MONEY_G_EVENT_REWARD_EventReward{"G_EVENT_REWARD"},
        MONEY_G_OPERATOR_REWARD_OperatorReward{"G_OPERATOR_REWARD"},
        MONEY_G_ACHIEVEMENT_REWARD_AchievementReward{"G_ACHIEVEMENT_REWARD"},
        MONEY_G_ORDER_DELIEVER_OrderDeliever{"G_ORDER_DELIEVER"},
        MONEY_G_ORDER_NPC_DELIEVER_OrderNpcDeliever{"G_ORDER_NPC_DELIEVER"},
        MONEY_G_ORDER_MASS_SLOT_DELIEVER_OrderMassSlotDeliver{"G_ORDER_MASS_SLOT_DELIEVER"},
        MONEY_G_ORDER_MASS_DELIEVER_OrderMassDeliever{"G_ORDER_MASS_DELIEVER"},
        MONEY_G_MYSTERYBOX_OPEN_MysteryBoxOpen{"G_MYSTERYBOX_OPEN"},
        MONEY_G_HERO_TOBBIN_REWARD_HeroTobbinReward{"G_HERO_TOBBIN_REWARD"},
        MONEY_G_ROADSHOP_ITEM_SELL_REWARD_RoadshopItemSellReward{"G_ROADSHOP_ITEM_SELL_REWARD"},
        MONEY_G_GACHA_REWARD_GachaReward{"G_GACHA_REWARD"},
        MONEY_G_DAILY_MISSION_REWARD_DailyMissionReward{"G_DAILY_MISSION_REWARD"},
        MONEY_G_FRIEND_HERO_TOBBIN_REWARD_FriendHeroTobbinReward{"G_FRIEND_HERO_TOBBIN_REWARD"},
        MONEY_G_ROULLETE_REWARD_RoulleteReward{"G_ROULLETE_REWARD"},
        MONEY_G_STEPUP_GACHA_REWARD_StepUpGachaReward{"G_STEPUP_GACHA_REWARD"},
        MONEY_G_ACCUMULATION_REWARD_AccumulationReward{"G_ACCUMULATION_REWARD"},
        MONEY_G_RANKING_REWARD_RankingReward{"G_RANKING_REWARD"},
        MONEY_G_BUY_TSURI_CURRENCY_BuyTsuriCurrency{"G_BUY_TSURI_CURRENCY"},
        MONEY_G_TSURI_LEVELUP_REWARD_TsuriLevelUpReward{"G_TSURI_LEVELUP_REWARD"},
        MONEY_G_TSURI_ACHIEVEMENT_REWARD_TsuriAchievementReward{"G_TSURI_ACHIEVEMENT_REWARD"},
        MONEY_G_TSURI_SPOTQUEST_REWARD_TsuriSpotQuestReward{"G_TSURI_SPOTQUEST_REWARD"},
        MONEY_G_TSURI_DAILYMISSION_REWARD_TsuriDailyMissionReward{"G_TSURI_DAILYMISSION_REWARD"},
        MONEY_G_TSURI_CAST_SUCCESS_REWARD_TsuriCastSuccessReward{"G_TSURI_CAST_SUCCESS_REWARD"},
        MONEY_G_TSURI_SPOT_COLLECTION_COMPLETE_REWARD_TsuriSpotCompleteReward{"G_TSURI_SPOT_COLLECTION_COMPLETE_REWARD"},
        MONEY_G_TSURI_GAMEPLAY_TsuriGamePlay{"G_TSURI_GAMEPLAY"},
        MONEY_G_ROOM_COIN_RoomCoin{"G_ROOM_COIN"},
        MONEY_G_HOUSE_ACHIEVEMENT_REWARD_HouseAchievementReward{"G_HOUSE_ACHIEVEMENT_REWARD"},
        MONEY_G_HOUSE_DAILYMISSION_REWARD_HouseDailyMissionReward{"G_HOUSE_DAILYMISSION_REWARD"},
        MONEY_G_ROOM_COIN_REWARD_RoomCoinReward{"G_ROOM_COIN_REWARD"};

    // A reason holds nothing but its text, so the sign of the change has to come from the caller:
    // spending 5 of 20 free gems means a freeChange of -5 and a freeAfter of 15. The text, not the
    // name of the constant, is what identifies the reason, and the two can differ, as in the last
    // entry of this list. Correcting a spelling in the quotes would therefore change the reason
    // that is reported.
    static constexpr MoneyReason
        MONEY_U_USE_GACHA_Gacha{"U_USE_GACHA"},
        MONEY_U_OBJECT_MAKE_TIME_SAVE_ObjectMakeTimeSave{"U_OBJECT_MAKE_TIME_SAVE"},
        MONEY_U_ITEM_MAKE_TIME_SAVE_ItemMakeTimeSave{"U_ITEM_MAKE_TIME_SAVE"},
        MONEY_U_OBJECT_MAKE_COST_ObjectMakeCost{"U_OBJECT_MAKE_COST"},
        MONEY_U_ITEM_MAKE_COST_ItemMakeCost{"U_ITEM_MAKE_COST"},
        MONEY_U_OBJECT_MAKE_ObjectMake{"U_OBJECT_MAKE"},
        MONEY_U_ROADSHOP_ITEM_BUY_RoadshopItemBuy{"U_ROADSHOP_ITEM_BUY"},
        MONEY_U_ROADSHOP_ITEM_DELETE_RoadshopItemDelete{"U_ROADSHOP_ITEM_DELETE"},
        MONEY_U_ROADSHOP_SLOT_EXPAND_RoadshopSlotExpand{"U_ROADSHOP_SLOT_EXPAND"},
        MONEY_U_CALL_TRAIN_ORDER_CallTrainOrder{"U_CALL_TRAIN_ORDER"},
        MONEY_U_OPEN_UNLOCK_MYSTERYBOX_OpenUnlockMysteryBox{"U_OPEN_UNLOCK_MYSTERYBOX"},
        MONEY_U_OBJECT_SLOT_EXPAND_ObjectSlotExpand{"U_OBJECT_SLOT_EXPAND"},
        MONEY_U_INVENTORY_EXPAND_InventoryExpand{"U_INVENTORY_EXPAND"},
        MONEY_U_LAND_EXPAND_LandExpand{"U_LAND_EXPAND"},
        MONEY_U_LACK_COUPON_LackCoupon{"U_LACK_COUPON"},
        MONEY_U_OBJECT_DELETE_ObjectDelete{"U_OBJECT_DELETE"},
        MONEY_U_PURCHASE_ITEM_FAX_ORDER_PurchaseItemFaxOrder{"U_PURCHASE_ITEM_FAX_ORDER"},
        MONEY_U_PURCHASE_ITEM_TRAIN_ORDER_PurchaseItemTrainOrder{"U_PURCHASE_ITEM_TRAIN_ORDER"},
        MONEY_U_PURCHASE_ITEM_NPC_ORDER_PurchaseItemNpcOrder{"U_PURCHASE_ITEM_NPC_ORDER"},
        MONEY_U_PURCHASE_ITEM_FISHER_PurchaseItemFisher{"U_PURCHASE_ITEM_FISHER"},
        MONEY_U_CALL_FAX_ORDER_CallFaxOrder{"U_CALL_FAX_ORDER"},
        MONEY_U_TOBBIN_HOUSE_SLOT_EXPAND_TobbinHouseSlotExpand{"U_TOBBIN_HOUSE_SLOT_EXPAND"},
        MONEY_U_ROADSHOP_AD_REGISTER_IMMEDIATELY_RoadshopAdRegisterImmediately{"U_ROADSHOP_AD_REGISTER_IMMEDIATELY"},
        MONEY_U_DELIVERY_EMPLOY_DeliveryEmploy{"U_DELIVERY_EMPLOY"},
        MONEY_U_DELIVERY_ITEM_BUY_DeliveryItemBuy{"U_DELIVERY_ITEM_BUY"},
        MONEY_U_MASTERY_RIBBON_ORDER_MAKE_MasteryRibbonOrderMake{"U_MASTERY_RIBBON_ORDER_MAKE"},
        MONEY_U_ROULETTE_PLAY_RoulettePlay{"U_ROULETTE_PLAY"},
        MONEY_U_OBJECT_TOBBIN_SLOT_EXPAND_ObjectTobbinSlotExpand{"U_OBJECT_TOBBIN_SLOT_EXPAND"},
        MONEY_U_ROADSHOPADRESET_RoadShopAdReset{"U_ROADSHOPADRESET"},
        MONEY_U_BUY_TSURI_CURRENCY_BuyTsuriCurrency{"U_BUY_TSURI_CURRENCY"},
        MONEY_U_TSURI_GACHA_TsuriGacha{"U_TSURI_GACHA"},
        MONEY_U_TSURI_ROD_REPAIR_TsuriRodRepair{"U_TSURI_ROD_REPAIR"},
        MONEY_U_BUY_TSURI_SHOP_ROD_ITEM_BuyTsuriShopRod{"U_BUY_TSURI_SHOP_ROD_ITEM"},
        MONEY_U_BUY_TSURI_SHOP_BAIT_ITEM_BuyTsuriShopBait{"U_BUY_TSURI_SHOP_BAIT_ITEM"},
        MONEY_U_RETRY_CASTING_TsuriRetryCasting{"U_RETRY_CASTING"},
        MONEY_U_TSURI_ACCESSORY_REPAIR_TsuriAccessoryRepair{"U_TSURI_ACCESSORY_REPAIR"},
        MONEY_U_BUY_ROOM_ITEM_BuyRoomItem{"U_BUY_ROOM_ITEM"},
        MONEY_U_BUY_ROOM_ITEM_WITH_LEAF_BuyRoomItemwithLeaf{"U_BUY_ROOM_ITEM_WITH_LEAF"},
        MONEY_U_ROOM_GACHA_RoomGacha{"U_ROOM_GACHA"},
        MONEY_U_ROOM_EXPAND_RoomExpand{"U_ROOM_EXPAND"},
        MONEY_U_ROOM_EXPAND_COST_RoomExpandCost{"U_ROOM_EXPAND_COST"},
        MONEY_U_ROOM_COIN_RoomCoin{"U_ROOM_COIN"},
        MONEY_U_ROOM_RESIDENT_SLOT_EXPAND_RoomResidentSlotExpand{"U_OBJECT_TOBBIN(RESIDENT)_SLOT_EXPAND"};

    // The text "U_ROOM_GACHA" also belongs to a MoneyReason. The type of the constant decides
    // which call runs, so the two cannot stand in for each other merely because their texts agree.
    static constexpr ShareDataReason
        SHAREDATA_U_ROOM_GACHA_RoomGacha{"U_ROOM_GACHA"},
        SHAREDATA_G_GAME_PLAY_GamePlay{"G_GAME_PLAY"};
    // clang-format on

    // --- What came by mail, once it is credited (PlumvexMail.cpp) ------------------------------------------
    /// Not every text of a mail has a reason; the others are not told.
    static void sendMailLog(const MailInfo& mail, MONEY_TAG tag, int paidAfter, int freeAfter);
    // As with ShareDataReason, the target is a plain int and not a MONEY_TAG.
    static void sendShareDataMailLog(const MailInfo& mail, int target, int paidAfter, int freeAfter);
    // The parameters are the same as those of sendMailLog, so the compiler cannot notice when the
    // wrong one of the two is called.
    static void sendTsuriMailLog(const MailInfo& mail, MONEY_TAG tag, int paidAfter, int freeAfter);

    // --- Friends, items, advertisements (PlumvexEvents.cpp) ------------------------------------------------
    /// Calling it sends the event.
    struct SocialReason
    {
        const char* text;
        bool namesFriend; ///< a call for help goes to nobody in particular
        void operator()(int level, const std::string& friendMid) const;
    };
    // The second value fills namesFriend: true for the invitation and for help given, false for
    // the two reasons of help received. The call has no default for friendMid, so an argument is
    // needed even where no friend is named.
    static constexpr SocialReason SOCIAL_SendInviteToFriend{"SEND_INVITE", true};
    static constexpr SocialReason SOCIAL_HelpAFriend_MassOrder{"HELP_FRIEND_MASSORDER", true};
    static constexpr SocialReason SOCIAL_GetHelpByFriend_MassOrder{"GET_HELP_MASSORDER", false};
    static constexpr SocialReason SOCIAL_HelpAFriend_Tree{"HELP_FRIEND_TREE", true};
    static constexpr SocialReason SOCIAL_GetHelpByFriend_Tree{"GET_HELP_TREE", false};

    // The occasion is free text, unlike the fixed reasons for money, so a misspelt one compiles.
    // The three ints after the level are also told apart only by their order.
    void ITEM(int level, int item, int itemLevel, int count, const std::string& occasion);

    // Counting starts at 1, so a tag left at zero matches none of the entries; ACHIEVEMENT_HOUSE
    // is 4.
    enum ACHIEVEMENT_TAG : int
    {
        ACHIEVEMENT_FARM = 1,
        ACHIEVEMENT_TSURI,
        ACHIEVEMENT_SPOT_QUEST,
        ACHIEVEMENT_HOUSE
    };
    void ACHIEVEMENT_EventOccured(ACHIEVEMENT_TAG tag, int level, int achievementId, int step);

    enum ADVERTISEMENT_TAG : int
    {
        AD_REWARD = 1
    };
    // The values run from 1 to 6. A view that was cancelled (3) and one that broke off with an
    // error (4) are kept apart, so the caller must know which it was before reporting.
    enum ADVERTISEMENT_ACTION : int
    {
        AD_IMPRESSION = 1,
        AD_VIEW_END,
        AD_VIEW_FAIL_CANCEL,
        AD_VIEW_FAIL_ERROR,
        AD_CLICK,
        AD_RECEIVE_REWARD
    };
    // The ad unit and the network are both texts, and level and place both ints, so a swapped pair
    // would compile unnoticed.
    void ADVERTISEMENT(ADVERTISEMENT_TAG tag, int level, int place, const std::string& adUnit,
                       const std::string& network, ADVERTISEMENT_ACTION action);
    static std::string advertisementTAG2String(ADVERTISEMENT_TAG tag);
    static std::string advertisementACTION2String(ADVERTISEMENT_ACTION action);

private:
    // CONNECT fills this by position, so a field that is added or moved here has to be added or
    // moved there too.
    struct Connection
    {
        int level, fishingLevel, paidGems, freeGems, coins, friendshipPoints, fishCoins;
        // Taken from Clock::seconds() during CONNECT, not handed in by the caller.
        std::int64_t time;
    };

    // The empty braces set all fields to 0, so before the first CONNECT there are zeros and not
    // random values. Each CONNECT replaces the whole set.
    Connection m_connection{};
    // Empty means that there is no player, as at the start and after forgetPlayer(). The key given
    // to updatePlumvexAfterLogin() is only passed on and not stored here, so signing in at the
    // platform alone does not let events through.
    std::string m_userKey;
};

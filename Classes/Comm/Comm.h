// The one client of the game server. Every action of the player becomes a named request: a builder makes it,
// the queue collects it, a worker posts what belongs together, and the results come back one by one to their
// handlers on the main thread, 0.1 seconds apart.
//
// Each action has a builder and a handler, in its feature's own Comm….cpp:
//
//     bool Comm::tsuriBaitEquip(int baitId)
//     {
//         return sendTsuriAction("tsuri_bait_equip", only("bait_id", baitId));
//     }
//
//     void Comm::processTsuriBaitEquip(Json::Value& value)
//     {
//         if (!check(__func__, value)) // the game has changed the bait already
//             recover();
//     }
//
// a row in CommActions.cpp:
//
//     {"tsuri_bait_equip", &Comm::processTsuriBaitEquip, Deed, Fishing},
//
// and a line in RequestTest, which says what it carries:
//
//     {[&] { return comm->tsuriBaitEquip(2); }, "tsuri_bait_equip", R"({"bait_id": 2})"},
//
// CommSend.h helps to build a request, CommReply.h to read its reply. server/Actions.h shows the other side.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Net/zunoCurl.h"
#include "engine/Node.h"

#include <json/value.h>

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// Forward declarations are enough for these classes, because the header names them only as
// pointers, references and unique_ptr members. Whoever calls a builder that takes one of them
// includes its header himself.
class BattleCombatEvent;
class CommWorker;
class HouseResident;
class HouseShopItem;
class Questions;
class Resident;
class TsuriShopItem;
// The fixed underlying type lets noteNews() take this enum by value without knowing its
// enumerators. The definition has to name the same type, or the two declarations conflict.
enum class CommTopic : std::uint32_t;
// handle() takes it by reference and reads from it the action, the serial, whether the result is
// withheld, the value and the handler to call.
struct CommResult;
// What the worker leaves behind when the session cannot go on. process() looks for it before it
// looks for results, so a stop overtakes replies that are still waiting.
struct SessionStop;

/// Why the game asks whether somebody has blocked the player.
enum COMM_BLOCK_CHECK : int
{
    // The enum is unscoped, so its values turn into a plain int by themselves, while a plain int
    // passed to blockCheck() does not compile.
    BLOCK_CHECK_VISIT = 0,
    BLOCK_CHECK_GUEST_BOOK = 1
};

// request() stamps a body, notes it in m_questions and gives it to m_worker; process() later
// fetches one result, and handle() calls the handler that the result names. A builder therefore
// returns before its reply is known, and the game may have moved on when the reply comes. The
// order is init(), then startSession() just before a login, and uninit() at the end. Without a
// worker, requests are dropped silently, and so are those other than logins while the user id in
// EnvMgr is 0.
class Comm : public Node, public Singleton<Comm>
{
public:
    // --- The queue -----------------------------------------------------------------------------------------

    /// Adds the login id and the next serial to the body. Without flush, it waits up to 5 seconds for
    /// company.
    void request(const std::string& url, Json::Value& body, bool flush);
    /// The sync link tells what others have done: an answer that is on its way does not know it yet.
    void noteNews(CommTopic about);
    // For handlers: the action whose result they have, the same question once more, and for a deed all
    // questions that tell how what it has changed stands at the server.
    const std::string& handledAction() const { return m_handled; }
    // Repeats the question that was judged last and returns false when there is none. The old body
    // goes through request() again, which overwrites its login_id and serial: a question first
    // sent as serial 7 may go out again as serial 12. It is flushed at once instead of waiting for
    // company.
    bool askAgain();
    // Looks up the row of m_handled and does nothing unless that row is a deed. Otherwise it
    // sends, flushed, the questions that m_questions holds about the deed's topic. For a withheld
    // result that answers a request, handle() has already called it before the handler runs.
    void fetchAgain();
    /// Sends what waits. Any thread may call it.
    void flush();
    /// Nothing waits to be sent, answered or handled.
    bool isIdle() const;
    /// No reply is handled, and no refusal ends the session, for as long as the result is kept.
    [[nodiscard]] std::shared_ptr<void> holdReplies();
    /// Drops all that waits to be sent or handled, and whatever the server still answers to it.
    void cleanQ();
    /// Nothing is queued from now on. The worker ends, once it has sent what waits or has tried for 3
    /// seconds.
    void uninit();

    /// Sends the deeds that wait, and then drops all as cleanQ() does. Until the server has let somebody in,
    /// nobody plays, and no request but a login is taken.
    void endSession();
    /// Just before a login is queued: the session before it ends, serials start anew, and the server knows
    /// the player by these cookies alone.
    void startSession(Cookies cookies);
    /// For transfers beside the queue.
    Cookies getCookies() const;
    /// "name=value; name=value"
    std::string getCookie() const { return cookieText(getCookies()); }

    // Creates m_questions but no worker. Until init() has run, request() still checks that the
    // action has a row, and then drops the request.
    Comm();
    // May be called again: with m_initialized set it returns at once, so a running worker and its
    // queue are kept. After uninit() the flag is down, and the next call makes a new worker.
    bool init() override;
    // Starts the pump under the name "process", every 0.1 seconds. uninit() and restart() stop it
    // by the same name, so a change of the name has to reach all three places. After either of
    // them, entering a scene again is what starts it anew.
    void onEnter() override;
    // Only logs. The pump is deliberately not stopped here, since this node is carried from one
    // scene to the next and replies have to keep coming.
    void onExit() override;
    // Defined in Comm.cpp, where CommWorker and Questions are complete types. Defaulted here in
    // the header, it would not compile, for a unique_ptr cannot delete an incomplete type.
    ~Comm() override;

    // This flag and the next two are public, so the code that uses them need not belong to Comm.
    // The pump and request() do not look at them: setting one neither sends nor holds back
    // anything by itself.
    bool m_userHomeRequested = false;
    // endSession() puts it back to false, because the reply that would answer the request is
    // dropped with the old session. Left standing, it would still speak of a request that nobody
    // answers.
    bool m_ribbonCostRequested = false;
    bool m_houseRequested = false;

    // --- Login ---------------------------------------------------------------------------------------------

    bool login(std::int64_t loginId, const std::string& ticket);
    /// The player whom the platform knows. Guests log in at once, others after the check of their account.
    bool loginZuno();
    // Login addresses are the exception in request(): they need no action row, are taken while the
    // user id is still 0, and are not noted in m_questions. The addresses for checking and
    // restoring an account go further and get neither login_id nor serial.
    bool loginUserStatusCheck();
    /// Asks whether the first gems of a new player were his reward for playing.
    bool checkPlayStart();

    // --- The player and his farm ---------------------------------------------------------------------------

    bool getUserStatus();
    bool getUserCurrency();
    // A visit does not outlive its session. endSession() zeroes the present and the pending home
    // in EnvMgr, and also withdraws the wish to open the roadside shop after arrival.
    bool getUserHome(std::int64_t userId, bool first);
    /// What goes with each home, where the master data wants it: the rewards for advertisements.
    bool req_user_home_data_get();
    bool userNicknameSave(const std::string& nickname);
    bool userProfileMsgSave(const std::string& comments);
    bool userUnlock(const std::string& name);

    // --- Objects on the farm -------------------------------------------------------------------------------

    bool objectMake(const Json::Value& record);
    // The record is const, while request() writes login_id and serial into the body it gets. What
    // is sent therefore has to be a body of the builder's own and not the caller's record. The
    // plain action and its twin ending in Cost are two actions with a handler each.
    bool objectMakeCost(const Json::Value& record);
    bool objectDecoMake(const Json::Value& record);
    bool objectDecoMakeCost(const Json::Value& record);
    bool objectPoll(const Json::Value& record);
    bool objectKeep(std::int64_t clientActionId, int objectId);
    // The object's own id comes first, then the kind it has, then the kind it gets. The last two
    // are both int, so the compiler does not notice when they are exchanged.
    bool objectChange(std::int64_t clientActionId, int objectId, int newObjectId);
    bool objectChangeCost(std::int64_t clientActionId, int objectId, int newObjectId);
    bool objectDecoChange(const Json::Value& record);
    bool objectDecoChangeCost(const Json::Value& record);
    bool objectMove(const Json::Value& record);
    // The first half of a pair has 64 bits, the second 32. A pair filled the wrong way round still
    // compiles, and the id is cut: 4294967297, which is 2^32 + 1, becomes 1.
    bool objectDelete(const std::vector<std::pair<std::int64_t, int>>& objects);
    bool objectDeleteCost(const std::vector<std::pair<std::int64_t, int>>& objects);
    // finishConstructionForGems() passes the id that setOpenable() returns and the price it has
    // just taken from the player's stock. That price is at least 1. The gems are thus gone in the
    // game before the server has heard of the deal.
    bool objectBuildCost(std::int64_t clientActionId, int buildGem);
    bool objectOpen(std::int64_t clientActionId);
    bool objectUnlock(std::int64_t clientActionId);
    bool objectUnlockCost(std::int64_t clientActionId);
    bool objectSlotExpandCost(std::int64_t clientActionId);
    bool objectMasteryUpgrade(std::int64_t clientActionId, int grade);
    bool requestTreeHelp(std::int64_t clientActionId);
    bool objectTreeLock(std::int64_t clientActionId);
    bool objectTreeHelp(std::int64_t clientActionId);
    bool objectGet(std::int64_t clientActionId);
    bool replyTreeHelp(std::int64_t clientActionId);

    // --- Production and mines ------------------------------------------------------------------------------

    bool itemMake(const Json::Value& entry);
    bool itemMakeList(const Json::Value& data);
    bool itemMakeCost(const Json::Value& entry);
    // Takes a list of entries of one object, whereas itemFinishCost() takes a single entry, since
    // a price is paid for one entry at a time.
    bool itemFinish(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds);
    // finishForGems() chooses between this, mineFinishCost() and fishFinishCost() through one
    // member pointer, so the three signatures have to stay alike. endTime is the server time at
    // the moment of paying, not the time at which the entry would have been ready, and finishGem
    // is the price already taken.
    bool itemFinishCost(std::int64_t mapObjectId, std::int64_t entryId, std::int64_t endTime, int finishGem);
    // Both halves of a pair are 64-bit ids, so an exchange goes unnoticed by the compiler.
    // mineGather() and fishGather() name the object once and list its entries, while here each
    // entry brings a second id with it.
    bool itemGather(const std::vector<std::pair<std::int64_t, std::int64_t>>& entries);
    bool mineMake(const Json::Value& entry);
    bool mineMakeCost(const Json::Value& entry);
    bool mineFinish(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds);
    // finishForGems() takes this one for a maker of the kind Mine. A parameter added here alone
    // would break the member pointer there.
    bool mineFinishCost(std::int64_t mapObjectId, std::int64_t entryId, std::int64_t endTime, int finishGem);
    bool mineGather(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds);

    // --- Orders --------------------------------------------------------------------------------------------

    bool getOrders(const std::vector<int>& slots);
    bool getDeliveredReward(const std::vector<int>& slots);
    bool shipOrders(const std::vector<int>& slots);
    bool shipOrdersCost(const std::vector<int>& slots);
    bool rewardOrders(const std::vector<int>& slots);
    bool deleteOrders(const std::vector<int>& slots);
    // Two plain ints to a pair, which the compiler cannot tell apart. The other order builders
    // that take a list want bare slots.
    bool regenerateOrders(const std::vector<std::pair<int, int>>& slots);
    bool makeRibbonOrderCost(std::int64_t objectClientActionId, int slot);
    bool getNpcOrders(const std::vector<int>& slots);
    bool shipNpcOrders(const std::vector<int>& slots);
    bool shipNpcOrdersCost(const std::vector<int>& slots);
    bool deleteNpcOrders(const std::vector<int>& slots);

    // --- Train orders --------------------------------------------------------------------------------------

    bool getOrderMass(const std::vector<std::int64_t>& userIds);
    // Locking and the three ways to deliver an item take the same arguments in the same order.
    // userId and serverActionId are both 64 bits wide, so exchanging them compiles.
    bool lockOrderMassItem(std::int64_t userId, std::int64_t serverActionId, int slot);
    bool deliverOrderMassItem(std::int64_t userId, std::int64_t serverActionId, int slot);
    bool deliverOrderMassItemCost(std::int64_t userId, std::int64_t serverActionId, int slot);
    bool deliverOrderMassItemCoupon(std::int64_t userId, std::int64_t serverActionId, int slot);
    bool deliverOrderMass();
    bool deleteOrderMass();
    bool regenerateOrderMass(int gemCount);
    // Asking for help and answering it name no user, while locking and delivering do. Arguments
    // copied from one of those calls have one too many here.
    bool requestOrderMassItemHelp(std::int64_t serverActionId, int slot);
    bool replyOrderMassItemHelp(std::int64_t serverActionId, int slot);

    // --- Friends -------------------------------------------------------------------------------------------

    bool followingGet();
    bool followerGet();
    bool helperGet();
    bool visitorGet();
    bool followingAdd(std::int64_t userId);
    bool followingDelete(std::int64_t userId);
    bool friendInvite(const std::vector<std::string>& mids);
    bool friendInvitedGet();
    // The builders that begin with req_ have handlers that begin with proc_ instead of process:
    // this one belongs to proc_following_friend_code_check(). A search for "process" alone misses
    // them.
    bool req_following_friend_code_check(const std::string& friendCode);
    bool req_following_friend_code_add(const std::string& friendCode);

    // --- Rewards for watching an ad ------------------------------------------------------------------------

    bool req_order_mass_regenerate_after_ad(std::int64_t adStartTime, std::int64_t adEndTime);
    // Start comes before end, as in the two other builders for advertisements. Both are 64-bit
    // times, so the compiler accepts them in either order.
    bool req_daily_mission_after_ad(std::int64_t adStartTime, std::int64_t adEndTime);
    bool req_mail_after_ad(std::int64_t adStartTime, std::int64_t adEndTime);

    // --- Roadside market -----------------------------------------------------------------------------------

    bool roadshopRegister(std::int64_t clientActionId, int itemPrice, bool isAd, int slot, int itemId,
                          int itemCount, std::int64_t regTime);
    bool roadshopGet();
    // From here to roadshopAdCreate() the arguments begin with the same two, first the 64-bit id
    // and then the slot. Exchanged, they still compile, and the id is cut down to an int.
    bool roadshopItemLock(std::int64_t clientActionId, int slot);
    bool roadshopItemUnlock(std::int64_t clientActionId, int slot);
    bool roadshopBuy(std::int64_t clientActionId, int slot);
    bool roadshopBuyCost(std::int64_t clientActionId, int slot);
    bool roadshopReward(std::int64_t clientActionId, int slot);
    bool roadshopDeleteCost(std::int64_t clientActionId, int slot);
    bool roadshopAdCreate(std::int64_t clientActionId, int slot, std::int64_t regTime);
    bool roadshopAdTimeResetCost();
    bool roadshopSlotExpandCost();
    bool roadshopAdGet();

    // --- Stores, collection, tutorials and mystery boxes ---------------------------------------------------

    bool inventoryExpand(const std::string& type, int grade);
    bool inventoryExpandCost(const std::string& type, int grade);
    bool itemCollectionAdd(std::int64_t serverActionId);
    bool tutorialGet();
    // Type and state are both strings, and so are type and step in tutorialStepSet(). The compiler
    // can catch neither exchanged arguments nor a step given to the wrong one of the two.
    bool tutorialStateSet(const std::string& type, const std::string& state);
    bool tutorialStepSet(const std::string& type, const std::string& step);
    bool mysteryBoxOpen(const std::vector<std::int64_t>& serverActionIds);
    bool mysteryBoxClose(const std::vector<std::int64_t>& serverActionIds);

    // --- Achievements and gacha ----------------------------------------------------------------------------

    bool getAchieve();
    bool getAchieveReward(int achieveId, int step, bool isTimeline);
    bool gachaPick(const std::vector<int>& gachaIds, const Json::Value& paid = {});
    // Without paid, the default is a null Json::Value. It is a temporary that ends with the full
    // expression of the call, so what the reply will need has to be copied and not kept by
    // reference.
    bool gachaPickCost(const std::vector<int>& gachaIds, const Json::Value& paid = {});
    bool gachaNonOverlapPickCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid = {});
    bool gachaNonOverlapReset(int eventId, const std::vector<int>& gachaIds);
    bool gachaStepUpPickCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid = {});
    bool gachaDisCountCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid = {});
    // The resident stands before paid. Json::Value can be made from an int without a cast, so a
    // resident id given as the third argument to gachaStepUpPickCost() or gachaDisCountCost()
    // compiles too, and ends up as paid.
    bool gachaChoicePickCost(int eventId, const std::vector<int>& gachaIds, int residentId,
                             const Json::Value& paid = {});
    bool pickupGachaPick(std::int64_t mailId);
    bool getGachaNoticeUrl();
    // A map holds one value to a key. Two inputs with the same key have to be added up before the
    // call: 2 and 3 under key 40 must go in as 40 with 5, for a second insert would be ignored and
    // an assignment would replace the first.
    bool gachaItemMix(int eventId, int gachaId, const std::map<int, int>& inputs,
                      const Json::Value& paid = {});

    // --- Residents and the farm house ----------------------------------------------------------------------

    /// Applies one record of a reply. Null for one that is of no use.
    Resident* addOrUpdateResident(const Json::Value& record);
    // endSession() sets residentsLoaded in EnvMgr back to false, so after a new login the
    // residents of the earlier session do not count as loaded.
    bool getAllResident();
    bool pollResident(int residentId, int slot);
    bool keepResident(int residentId, int slot);
    bool gatherResident(int residentId, int slot, std::int64_t gatherTime);
    // This and the two that follow have the same parameters but are separate actions with separate
    // handlers, so a wrong choice among them compiles. The event comes before the resident, which
    // shifts the order of gatherResident() by one.
    bool limitedEventResidentAutogenGather(int eventId, int residentId, int slot, std::int64_t gatherTime);
    bool residentEventAutogenGather(int eventId, int residentId, int slot, std::int64_t gatherTime);
    bool residentEventAutogenGatherHouse(int eventId, int residentId, int slot, std::int64_t gatherTime);
    bool houseUpgrade();
    bool houseUpgradeCost();
    // The house comes last here and in keepHouseResident(). In gatherHouseResident() the time
    // stands between slot and house, so three arguments copied from here are one too few there.
    bool pollHouseResident(int houseResidentId, int slot, int houseId);
    bool keepHouseResident(int houseResidentId, int slot, int houseId);
    bool buildingResidentSlotUpgrade(std::int64_t mapObjectClientActionId);
    bool buildingResidentSlotUpgradeCost(std::int64_t mapObjectClientActionId);
    // The resident comes first and the 64-bit id of the building second, the reverse of builders
    // such as objectKeep(), which begin with the id. Exchanged arguments compile and cut the
    // building's id. The versions for event buildings keep the order used here.
    bool buildingResidentPoll(int residentId, std::int64_t mapObjectClientActionId);
    bool buildingResidentKeep(int residentId, std::int64_t mapObjectClientActionId);
    bool eventBuildingResidentPoll(int residentId, std::int64_t mapObjectClientActionId);
    bool eventBuildingResidentKeep(int residentId, std::int64_t mapObjectClientActionId);

    // --- Mail and the fish buildings -----------------------------------------------------------------------

    bool mailGet();
    bool mailTakeAttach(std::int64_t mailId);
    bool mailTakeAttachHouse(std::int64_t mailId);
    bool mailTakeAttachAll(const std::vector<std::int64_t>& mailIds);
    bool fishGet();
    bool fishMake(const Json::Value& record);
    bool fishMakeCost(const Json::Value& record);
    bool fishFinish(std::int64_t mapObjectClientActionId, const std::vector<std::int64_t>& clientActionIds);
    // finishForGems() takes this one for a maker of the kind Fisher. The parameters have other
    // names than in itemFinishCost(), but their order and types are the same, and that is what the
    // shared call needs.
    bool fishFinishCost(std::int64_t mapObjectClientActionId, std::int64_t clientActionId,
                        std::int64_t endTime, int finishGem);
    bool fishGather(std::int64_t mapObjectClientActionId, const std::vector<std::int64_t>& clientActionIds);

    // --- Device settings and the account -------------------------------------------------------------------

    bool userPushDeviceSet();
    bool userPushConfigSet(bool activate, int pushOff);
    bool userPushGet(std::int64_t userId);
    bool userLinkMessageSet(bool on);
    bool userAdSet();
    bool userTargetGroupGet();
    bool errorWrite(const std::string& message, bool flush);
    bool getUserInfo();
    bool withdrawal();
    bool withdrawalCancel();

    // --- Gem shop and purchases ----------------------------------------------------------------------------

    bool gemshopGet();
    bool billingPurchase();
    bool billingPurchasePackage();
    bool koravelVerifyAuth(bool billing);
    bool billingConfirm(const std::string& orderId);

    // --- Events --------------------------------------------------------------------------------------------

    bool userEventRewardCheckByType(const std::vector<std::string>& types);
    bool userEventAllGet();
    bool userEventGet(int eventId);
    /// Hands one {"event_id", "event_value"} of their replies to its record.
    static void setEventDetailInfo(const Json::Value& entry);
    bool getEventShareData();
    bool eventGlobalGet(int eventId);
    // The id is a string here, while in most farm builders such ids are 64-bit numbers, so a
    // number has to be turned into text before the call.
    bool itemGetEvent(const std::string& actionId, int extra);
    bool userTimelineSend(const std::string& type, int id, int value);
    bool orderEveryDeliver(int eventId, int itemId, int itemCount);
    bool getMassOrderBonus(int eventId);
    bool eventTutorialDone(int eventId);
    bool eventTutorialUpdate(int eventId, int state);
    bool eventFinish(int eventId);
    bool eventPuzzleOpen(int eventId);
    bool eventShareDataCompose(int eventId);
    bool loginStampReward(const std::vector<int>& rewardIds);
    bool welcomeMissionReward(int missionId);

    // --- Daily missions and deliveries ---------------------------------------------------------------------

    bool dailyMissionGet();
    bool dailyMissionReward(int slot);
    bool dailyMissionRoulettePlay();
    bool dailyMissionRoulettePlayCost();
    bool deliveryGet();
    // Two bools side by side: deliveryEmploy(true, false) means free and not premium, and the
    // exchanged call compiles just as well.
    bool deliveryEmploy(bool free, bool premium);
    bool deliverySelect(int itemId);
    // One builder for both ways to pay, with a single handler. secretShopBuy(), by contrast, has a
    // twin ending in Cost and a second handler.
    bool deliveryBuy(bool cost);
    bool deliveryCancel();

    // --- Profiles, guest book, rankings --------------------------------------------------------------------

    bool userLike(std::int64_t userId);
    bool getVisitReward(std::int64_t userId);
    // Three ints in a row, with the event last. In the gacha and mystery object builders the event
    // comes ahead of the ids that belong to it.
    bool rankingGet(int start, int count, int eventId);
    bool guestBookGet(std::int64_t userId, std::int64_t oldestBookId);
    bool guestBookWrite(std::int64_t userId, const std::string& msgId, int stickerId);
    bool guestBookDelete(std::int64_t userId, std::int64_t bookId);
    bool guestBookRead(const std::vector<std::int64_t>& bookIds);
    bool blockedGet(int start);
    bool unblockedGet(int start);
    bool blockAdd(std::int64_t userId);
    bool blockDelete(std::int64_t userId);
    // The kind says why the question is asked. The reply is handled in a later run of the pump,
    // when the caller has long returned, so the purpose cannot be read from the call stack there.
    bool blockCheck(std::int64_t userId, COMM_BLOCK_CHECK kind);
    bool userHistoryGet();
    bool getUserProfileURL();
    bool useProfileURL();
    bool profileImgChoice(int imgId);
    bool profileImageList();

    // --- Shops, bingo, mystery objects, coupons ------------------------------------------------------------

    bool couponSend(const std::string& code, int eventId);
    bool bingoMissionReward(const std::vector<int>& missionIds);
    bool bingoMissionLineReward(const std::vector<std::string>& lines);
    bool bingoMissionTotalReward();
    bool secretShopBuy(const Json::Value& record);
    bool secretShopBuyCost(const Json::Value& record);
    bool limitedShopBuy(int shopId);
    bool limitedShopMissionReward(int missionId);
    bool eventBuildingShopBuy(int shopId);
    bool eventBuildingShopNotice(int noticeFlag);
    bool billboardReset();
    bool houseAlarmGet();
    bool mysteryObjectRewardGet(int eventId, int key);
    bool mysteryObjectOthersRewardGet(int eventId, int key);
    // The bool comes first, and numbers turn into bools without a cast.
    // mysteryPayObjectRewardGet(12, 3, true), written with event and key in front, compiles and
    // means cost = true, eventId = 3 and key = 1.
    bool mysteryPayObjectRewardGet(bool cost, int eventId, int key);
    bool mysteryPayObjectOthersRewardGet(bool cost, int eventId, int key);
    bool getItemInfo(const Json::Value& record);

    // --- The raid ------------------------------------------------------------------------------------------

    bool battleCombatStart();
    /// The raid may have ended since.
    bool battleCombatEnd(const BattleCombatEvent& raid, std::int64_t playTime, int damage, int clickCount,
                         int skillActionCount);
    bool battleCombatResidentSet();

    // --- Fishing: catching ---------------------------------------------------------------------------------

    bool getUserTsuri();
    // request() finds the endpoint by comparing the whole address. The one for fishing actions
    // gives Endpoint::Tsuri, the one for house actions Endpoint::House, and an address that it
    // does not know falls to Endpoint::Actions.
    bool tsuriStatusGet();
    bool tsuriSpotEnter(int spotId, int baitId, std::int64_t enterTime);
    bool tsuriFishCast(std::int64_t castTime, int baitId, int rodInstanceId);
    // success stands between counts, and ints and bools convert into each other silently. With the
    // first two arguments exchanged, 5 misses and a success would arrive as missCount = 1 and
    // success = true.
    bool tsuriFishFinish(int missCount, bool success, int hitCount, int criticalCount, int missHpUp,
                         std::int64_t finishTime, int fishId, int boostId);
    bool tsuriFishRetryCost();

    // --- Fishing: gear -------------------------------------------------------------------------------------

    bool tsuriRodEquip(int rodInstanceId);
    bool tsuriBaitEquip(int baitId);
    bool tsuriRodRepair(int rodInstanceId);
    bool tsuriRodRepairCost(int rodInstanceId);
    // The rod that had the accessory comes before the rod that gets it. All four arguments are
    // ints, so nothing but this order tells them apart.
    bool tsuriAccessoryEquip(int accessoryClientId, int rodInstanceIdBefore, int rodInstanceId,
                             int slotIndex);
    bool tsuriAccessoryUnEquip(int accessoryClientId);
    bool tsuriAccessoryRepair(int accessoryClientId);
    bool tsuriAccessoryRepairCost(int accessoryClientId);
    bool tsuriAccessorySell(int accessoryClientId);
    // The materials are a list and the result is a single instance id. The twin ending in Cost
    // takes the same arguments, so only the name decides which action is sent.
    bool tsuriRodCompose(const std::vector<int>& materialInstanceIds, int resultInstanceId);
    bool tsuriRodComposeCost(const std::vector<int>& materialInstanceIds, int resultInstanceId);

    // --- Fishing: shops and gacha --------------------------------------------------------------------------

    bool tsuriShopGet();
    bool tsuriShopFishballGet();
    // The item is borrowed for the call, while the reply comes in a later run of process(). What
    // its handler needs of the item or the two positions has to be kept by value, not through this
    // reference.
    bool tsuriShopBuy(const TsuriShopItem& item, Point itemPosition, Point inventoryPosition);
    bool tsuriShopBuyCost(const TsuriShopItem& item, Point itemPosition, Point inventoryPosition);
    bool tsuriShopFishballBuy(const TsuriShopItem& item, int count, int goodsKind);
    bool tsuriGachaPick(const std::vector<int>& gachaIds, const Json::Value& paid = {});
    bool tsuriGachaPickCost(const std::vector<int>& gachaIds, const Json::Value& paid = {});

    // --- Fishing: progress and mail ------------------------------------------------------------------------

    bool tsuriGetAchieve();
    bool tsuriGetAchieveReward(int achievementId, int step, bool timelinePost);
    bool tsuriGetSpotQuestReward(int questId);
    bool tsuriDailyMissionGet(bool openTheScreenAfter);
    bool tsuriDailyMissionReward(int missionSlot);
    bool tsuriMailGet();
    bool tsuriMailTakeAttach(std::int64_t mailId);
    bool tsuriBoostUse(int boostId, std::int64_t startTime, bool equipped);
    bool tsuriMailTakeAttachAll(const std::vector<std::int64_t>& mailIds);
    bool tsuriFishTimeLine(int fishId, int value, const std::string& timelineObjectId);

    // --- House: homes and visits ---------------------------------------------------------------------------

    bool getUserHouse(std::int64_t userId);
    // A house request, too, is refused while the user id in EnvMgr is 0. Having an endpoint of its
    // own does not exempt it, for only login addresses are let through.
    bool getRandomHouse();
    bool houseValidCheck(std::int64_t userId);
    bool houseVisitorListGet(int from);
    bool houseFollowingGet();
    bool houseFollowerGet();
    bool houseRecommendUserGet();
    bool houseGetVisitReward(std::int64_t userId);

    // --- House: objects and rooms --------------------------------------------------------------------------

    bool houseObjectMake(const Json::Value& object);
    bool houseObjectMakeCost(const Json::Value& object);
    bool houseObjectPoll(const Json::Value& object);
    bool houseObjectKeep(std::int64_t clientActionId, int objectId);
    bool houseObjectMove(const Json::Value& object);
    bool houseExpandBuy(int houseId, int expandId);
    bool houseExpandBuyCost(int houseId, int expandId);
    bool houseExpandChange(int houseId, int expandId);
    bool houseSnapShotSave();

    // --- House: residents ----------------------------------------------------------------------------------

    HouseResident* addOrUpdateHouseResident(const Json::Value& record);
    // gatherTime is the third argument and houseId the fourth. Exchanged, they compile, and the
    // 64-bit time is cut to an int and taken for the house.
    bool gatherHouseResident(int residentId, int slot, std::int64_t gatherTime, int houseId);
    bool gatherHouseBuildingDeco(std::int64_t clientActionId, std::int64_t getTime, int getCount);
    bool houseResidentSlotUpgrade();
    bool houseResidentSlotUpgradeCost();
    bool houseResidentDecoExchange(int residentId, int decoId);
    bool houseResidentDecoExchangeCost(int residentId, int decoId);

    // --- House: gacha, shop and progress -------------------------------------------------------------------

    bool houseGachaPick(const std::vector<int>& gachaIds, const Json::Value& paid = {});
    bool houseGachaPickCost(const std::vector<int>& gachaIds, const Json::Value& paid = {});
    bool houseGachaStepUpPickCost(int eventId, const std::vector<int>& gachaIds,
                                  const Json::Value& paid = {});
    // Wants 64-bit ids, whereas houseGachaPick() takes a vector of int. The one vector does not
    // convert to the other, so the ids have to be copied over.
    bool houseGachaThemeGet(const std::vector<std::int64_t>& gachaIds);
    bool houseAlarmGachaOff();
    bool houseShopRoomCoinGet();
    // The pointer is good for the call only as far as this class can tell. Until the reply is
    // handled, other replies may have changed the shop.
    bool houseShopRoomCoinBuy(HouseShopItem* item, int count);
    bool houseDailyMissionGet(bool openUi);
    bool houseDailyMissionReward(int slot);
    bool houseDailyMissionAllCompleteReward();
    bool houseGetAchieve();
    bool houseGetAchieveReward(int achieveId, int step, bool isTimeline);

    using Handler = void (Comm::*)(Json::Value&);

private:
    // The handlers below are private, and the rows in CommActions.cpp take their addresses.
    // Without this friendship those rows would not compile.
    friend struct CommAction;
    template <class T, class... Args>
    friend Ref<T> engine::make(Args&&... args);
    // One run of the pump. It does nothing while somebody holds the replies; otherwise a stop ends
    // the session first, then every 50th run flushes the queue, and at most one result is handled.
    // Runs during a hold are not counted, so the 5 seconds until the next flush grow by the length
    // of the hold.
    void process();
    // Cuts pending harvests first, then lets m_questions judge the result. The verdict may ask the
    // question again, apply the result, or both. A withheld result restarts the game while a stage
    // is still loading, is ignored when its serial is 0, and otherwise makes fetchAgain() ask how
    // things stand. The handler is reached only after these steps, and only if the verdict says
    // so.
    void handle(CommResult& result);
    // Stops the pump, so no further result is handled, and shows the message through the current
    // stage. If the stop asks for it, the loaded data is dropped too, but only after the stage has
    // been told, because the stage still asks its things for their kind until then.
    void restart(const SessionStop& stop);
    /// One entry of the list of homes. sortNeeded is set when the player's own farm holds what is not for
    /// sale.
    void applyHome(const Json::Value& home, bool& sortNeeded);
    /// A record that is of no use is logged and left out.
    static void buildMapObjects(const Json::Value& list, bool& sortNeeded);

    // Null before init() and after uninit(), so each use in Comm.cpp checks it first. uninit()
    // gives it up to 3 seconds to finish before it is destroyed.
    std::unique_ptr<CommWorker> m_worker;
    // Made in the constructor and kept until the end, so it is used without a check.
    // startSession() empties it, since questions of the last session must not be repeated under
    // the new login.
    std::unique_ptr<Questions> m_questions;
    std::string m_handled; ///< the action whose result came last
    // Raised before it is used, so the first request after startSession() has serial 1. That
    // leaves 0 for results that the server adds unasked, and handle() relies on the difference.
    std::int64_t m_serial = 0;
    std::int64_t m_requestedHomeId = 0;
    // Runs since the last regular flush. At 50 it goes back to 0 and the queue is sent: 50 runs of
    // 0.1 seconds make the 5 seconds that a request may wait.
    int m_pumpRuns = 0;
    std::shared_ptr<void> m_hold = std::make_shared<int>(); ///< shared with whoever holds the replies
    // Tells init() that there is nothing left to do. uninit() clears it before it waits for the
    // worker, so a later init() starts afresh.
    bool m_initialized = false;
    bool m_isLoginRepeated = false; ///< for the server found the platform's token too old

    // What the server answers: each handler gets the "data" of one result, with the "attachment" of its
    // request.

    // --- Replies: Login and session ------------------------------------------------------------------------

    void processLogin(Json::Value& value);
    // Handlers run one after another inside process(), so none needs a lock against another. A
    // slow one, however, holds up the main thread and the replies behind it.
    void processLoginGuest(Json::Value& value);
    // Only this overload fits the Handler type. Where a row takes the address of
    // processLoginKoravel, the compiler picks it by the parameter list.
    void processLoginKoravel(Json::Value& value);
    enum class AUTH_TYPE
    {
        // Starting at 1 makes Platform 2 and leaves 0 unused, so a value that was never set
        // matches neither.
        Guest = 1,
        Platform
    };
    // Not a handler: with two parameters it cannot stand in a row and has to be called from other
    // code. It takes the reply as const, so it can read but not change it.
    void processLoginKoravel(AUTH_TYPE type, const Json::Value& reply);
    void processGetUserStatus(Json::Value& value);
    void processErrorWrite(Json::Value& value);
    void processWithdrawal(Json::Value& value);
    void processWithdrawalCancel(Json::Value& value);
    void processLoginUserStatusCheck(Json::Value& value);
    void processKoravelVerifyAuth(Json::Value& value);
    void processCheckPlayStart(Json::Value& value);

    // --- Replies: The farm ---------------------------------------------------------------------------------

    void processGetUserHome(Json::Value& value);
    // m_handled is set before a handler is called. Should several rows name the same handler,
    // handledAction() tells it which action has been answered.
    void processGetUserInfo(Json::Value& value);
    void processGetUserCurrency(Json::Value& value);
    void processHouseAlarmGet(Json::Value& value);
    void proc_user_home_data_get(Json::Value& value);

    // --- Replies: Profile and settings ---------------------------------------------------------------------

    void processUserNicknameSave(Json::Value& value);
    void processUserProfileMsgSave(Json::Value& value);
    void processUserUnlock(Json::Value& value);
    void processUserLike(Json::Value& value);
    void processUserPushDeviceSet(Json::Value& value);
    void processUserAdSet(Json::Value& value);
    void processUserTimelineSend(Json::Value& value);
    void processUserPushGet(Json::Value& value);
    void processUserPushConfigSet(Json::Value& value);
    void processUserLinkMessageSet(Json::Value& value);
    void processUserHistoryGet(Json::Value& value);
    void processGetUserProfileURL(Json::Value& value);
    void processUseProfileURL(Json::Value& value);
    void processProfileImgChoice(Json::Value& value);
    void processProfileImageList(Json::Value& value);

    // --- Replies: Objects and buildings --------------------------------------------------------------------

    void processObjectMake(Json::Value& value);
    // The value is not const, and operator[] of a Json::Value that is not const adds a missing
    // member as null. Looking for a member in this way changes the value; isMember() or a const
    // reference does not.
    void processObjectMakeCost(Json::Value& value);
    void processObjectDecoMake(Json::Value& value);
    void processObjectDecoMakeCost(Json::Value& value);
    void processObjectPoll(Json::Value& value);
    // Field::harvestAll() has run before this or another handler starts. What a finger has cut but
    // not let go of is therefore booked already, and an older answer cannot undo it.
    void processObjectKeep(Json::Value& value);
    void processObjectChange(Json::Value& value);
    void processObjectChangeCost(Json::Value& value);
    void processObjectDecoChange(Json::Value& value);
    void processObjectDecoChangeCost(Json::Value& value);
    void processObjectMove(Json::Value& value);
    void processObjectDelete(Json::Value& value);
    void processObjectDeleteCost(Json::Value& value);
    // For a deal from finishConstructionForGems(), the gems have left the player's stock and the
    // site has been made openable before this runs. The reply confirms a change and does not start
    // it.
    void processObjectBuildCost(Json::Value& value);
    void processObjectOpen(Json::Value& value);
    void processObjectUnlock(Json::Value& value);
    void processObjectUnlockCost(Json::Value& value);
    void processObjectSlotExpandCost(Json::Value& value);
    void processObjectMasteryUpgrade(Json::Value& value);
    void processRequestTreeHelp(Json::Value& value);
    void processObjectTreeLock(Json::Value& value);
    void processObjectTreeHelp(Json::Value& value);
    void processReplyTreeHelp(Json::Value& value);
    void processObjectGet(Json::Value& value);

    // --- Replies: Production, mines and stores -------------------------------------------------------------

    void processItemMake(Json::Value& value);
    void processItemMakeCost(Json::Value& value);
    void processItemFinish(Json::Value& value);
    // When finishForGems() sent the request, the entry is finished, the gems are taken and the
    // achievement is counted already. Doing any of this again here would count it twice.
    void processItemFinishCost(Json::Value& value);
    void processItemGather(Json::Value& value);
    void processInventoryExpand(Json::Value& value);
    void processInventoryExpandCost(Json::Value& value);
    void processItemCollectionGet(Json::Value& value);
    void processItemCollectionAdd(Json::Value& value);
    void processFishMake(Json::Value& value);
    void processFishGather(Json::Value& value);
    void processFishFinish(Json::Value& value);
    void processFishFinishCost(Json::Value& value);
    void processMineMake(Json::Value& value);
    void processMineFinish(Json::Value& value);
    void processGetItemInfo(Json::Value& value);
    void processFishGet(Json::Value& value);
    void processMineGet(Json::Value& value);

    // --- Replies: Orders -----------------------------------------------------------------------------------

    void processGetOrders(Json::Value& value);
    // The handler belongs to an action through the row in CommActions.cpp and not through its
    // name. The builder getDeliveredReward(), for instance, has no handler of exactly that name.
    void processGetDeliveredOrders(Json::Value& value);
    void processShipOrders(Json::Value& value);
    void processShipOrdersCost(Json::Value& value);
    void processRewardOrders(Json::Value& value);
    void processDeleteOrders(Json::Value& value);
    void processRegenerateOrders(Json::Value& value);
    void processMakeRibbonOrderCost(Json::Value& value);
    void processGetNpcOrders(Json::Value& value);
    void processShipNpcOrders(Json::Value& value);
    void processShipNpcOrdersCost(Json::Value& value);
    void processDeleteNpcOrders(Json::Value& value);

    // --- Replies: Train orders and deliveries --------------------------------------------------------------

    void processGetOrderMass(Json::Value& value);
    void processLockOrderMassItem(Json::Value& value);
    void processDeliverOrderMassItem(Json::Value& value);
    // For a withheld deed, the questions about its topic are queued before the handler is called,
    // and the handler then gets only the attachment. It cannot count on finding the server's data.
    void processDeliverOrderMassItemCost(Json::Value& value);
    void processDeliverOrderMassItemCoupon(Json::Value& value);
    void processDeliverOrderMass(Json::Value& value);
    void processDeleteOrderMass(Json::Value& value);
    void processRegenerateOrderMass(Json::Value& value);
    void processRequestOrderMassItemHelp(Json::Value& value);
    void processReplyOrderMassItemHelp(Json::Value& value);
    void processDeliveryGet(Json::Value& value);
    void processDeliveryEmploy(Json::Value& value);
    void processDeliverySelect(Json::Value& value);
    // A reply does not guarantee this call: if the verdict does not apply a result, handle()
    // leaves the handler out. State that must be cleared in any case cannot depend on it alone.
    void processDeliveryBuy(Json::Value& value);
    void processDeliveryCancel(Json::Value& value);
    void processOrderEveryDeliver(Json::Value& value);
    void processGetMassOrderBonus(Json::Value& value);
    void proc_order_mass_regenerate_after_ad(Json::Value& value);

    // --- Replies: Friends and visits -----------------------------------------------------------------------

    void processFriendInvite(Json::Value& value);
    void processFriendInvitedGet(Json::Value& value);
    void processFollowingGet(Json::Value& value);
    void processFollowerGet(Json::Value& value);
    void processHelperGet(Json::Value& value);
    void processVisitorGet(Json::Value& value);
    void processFollowingAdd(Json::Value& value);
    void processFollowingDelete(Json::Value& value);
    void processGetVisitReward(Json::Value& value);
    void processBlockedGet(Json::Value& value);
    void processUnblockedGet(Json::Value& value);
    void processBlockAdd(Json::Value& value);
    void processBlockDelete(Json::Value& value);
    void processBlockCheck(Json::Value& value);
    void proc_following_friend_code_check(Json::Value& value);
    void proc_following_friend_code_add(Json::Value& value);

    // --- Replies: Guest book -------------------------------------------------------------------------------

    void processGuestBookGet(Json::Value& value);
    void processGuestBookWrite(Json::Value& value);
    void processGuestBookDelete(Json::Value& value);
    void processGuestBookRead(Json::Value& value);

    // --- Replies: Roadside market --------------------------------------------------------------------------

    void processRoadshopRegister(Json::Value& value);
    void processRoadshopGet(Json::Value& value);
    // No builder here has the matching name. Results with serial 0, which the server adds by
    // itself, come through handle() as well; a withheld one among them is dropped without a call.
    void processRoadshopItemGet(Json::Value& value);
    void processRoadshopItemLock(Json::Value& value);
    void processRoadshopItemUnlock(Json::Value& value);
    void processRoadshopBuy(Json::Value& value);
    void processRoadshopBuyCost(Json::Value& value);
    void processRoadshopReward(Json::Value& value);
    void processRoadshopDeleteCost(Json::Value& value);
    void processRoadshopAdCreate(Json::Value& value);
    void processRoadshopAdTimeResetCost(Json::Value& value);
    void processRoadshopSlotExpandCost(Json::Value& value);
    void processRoadshopAdGet(Json::Value& value);

    // --- Replies: Gacha ------------------------------------------------------------------------------------

    void processMailGachaPick(Json::Value& value);
    void processGachaPick(Json::Value& value);
    // Waits while somebody keeps the result of holdReplies(). Afterwards the backlog is handled at
    // one result to a run, so 20 waiting replies take about 2 seconds.
    void processGachaPickCost(Json::Value& value);
    void processGachaNonOverlapPickCost(Json::Value& value);
    void processGachaNonOverlapReset(Json::Value& value);
    void processGachaStepUpPickCost(Json::Value& value);
    void processPickupGachaPick(Json::Value& value);
    void processGetGachaNoticeUrl(Json::Value& value);
    void processGachaDisCountCost(Json::Value& value);
    void processGachaChoicePickCost(Json::Value& value);

    // --- Replies: Item mix ---------------------------------------------------------------------------------

    void processGachaItemMix(Json::Value& value);

    // --- Replies: Residents --------------------------------------------------------------------------------

    void processGetAllResident(Json::Value& value);
    // While the stage is loading, or the farm has no map yet, a withheld result restarts the game
    // and this handler is not reached. It need not cope with a half-loaded farm that lacks its
    // data.
    void processGetResident(Json::Value& value);
    void processPollResident(Json::Value& value);
    void processKeepResident(Json::Value& value);
    void processGatherResident(Json::Value& value);
    void processOverlapResidentGet(Json::Value& value);
    void processHouseUpgrade(Json::Value& value);
    void processHouseUpgradeCost(Json::Value& value);
    void processBuildingResidentSlotUpgrade(Json::Value& value);
    void processBuildingResidentSlotUpgradeCost(Json::Value& value);
    void processBuildingResidentPoll(Json::Value& value);
    void processBuildingResidentKeep(Json::Value& value);
    // Written with a capital G in AutoGen, while the builder and the two handlers for resident
    // events have Autogen. A search has to ignore case to find them together.
    void processLimitedEventResidentAutoGenGather(Json::Value& value);
    void processResidentEventAutogenGather(Json::Value& value);
    void processResidentEventAutogenGatherHouse(Json::Value& value);

    // --- Replies: Gem shop and purchases -------------------------------------------------------------------

    void processGemshopGet(Json::Value& value);
    void processBillingPurchase(Json::Value& value);
    void processBillingConfirm(Json::Value& value);

    // --- Replies: State of the events ----------------------------------------------------------------------

    void processUserTargetGroupGet(Json::Value& value);
    void processUserEventRewardCheckByType(Json::Value& value);
    // If the verdict wants the question asked again, the new request is queued and flushed before
    // this handler runs. A second answer to the same question may then follow the first, so
    // applying one twice must do no harm.
    void processUserEventAllGet(Json::Value& value);
    void processUserEventGet(Json::Value& value);
    void processEventGlobalGet(Json::Value& value);
    void processCouponSend(Json::Value& value);
    void processEventTutorialDone(Json::Value& value);
    void processEventTutorialUpdate(Json::Value& value);
    void processEventFinish(Json::Value& value);

    // --- Replies: Events -----------------------------------------------------------------------------------

    void processRankingGet(Json::Value& value);
    void processBingoMissionReward(Json::Value& value);
    void processBingoMissionLineReward(Json::Value& value);
    void processBingoMissionTotalReward(Json::Value& value);
    void processSecretShopBuy(Json::Value& value);
    void processSecretShopBuyCost(Json::Value& value);
    void processLimitedShopBuy(Json::Value& value);
    void processLimitedShopMissionReward(Json::Value& value);
    void processEventBuildingResidentPoll(Json::Value& value);
    void processEventBuildingResidentKeep(Json::Value& value);
    void processEventBuildingShopBuy(Json::Value& value);
    void processEventBuildingShopNotice(Json::Value& value);
    void processBillboardReset(Json::Value& value);
    void processMysteryObjectRewardGet(Json::Value& value);
    void processMysteryObjectOthersRewardGet(Json::Value& value);
    void processMysteryPayObjectRewardGet(Json::Value& value);
    void processMysteryPayObjectOthersRewardGet(Json::Value& value);
    void processEventPuzzleOpen(Json::Value& value);
    void processLoginStampReward(Json::Value& value);
    void processEventShareDataCompose(Json::Value& value);
    void processBattleCombatStart(Json::Value& value);
    // The raid given to battleCombatEnd() may be over when this runs, so it has to be looked up
    // again instead of being kept from the call.
    void processBattleCombatEnd(Json::Value& value);
    void processGetEventShareData(Json::Value& value);
    void processBattleCombatResidentSet(Json::Value& value);
    void processWelcomeMissionReward(Json::Value& value);

    // --- Replies: Missions, achievements, tutorials, mystery boxes -----------------------------------------

    void processTutorialGet(Json::Value& value);
    void processTutorialStateSet(Json::Value& value);
    void processTutorialStepSet(Json::Value& value);
    void processMysteryBoxOpen(Json::Value& value);
    void processMysteryBoxClose(Json::Value& value);
    void processGetAchieve(Json::Value& value);
    void processGetAchieveReward(Json::Value& value);
    void processDailyMissionGet(Json::Value& value);
    void processDailyMissionReward(Json::Value& value);
    void processDailyMissionRoulettePlay(Json::Value& value);
    void processDailyMissionRoulettePlayCost(Json::Value& value);
    void proc_daily_mission_after_ad(Json::Value& value);

    // --- Replies: Mail -------------------------------------------------------------------------------------

    void processMailTakeAttach(Json::Value& value);
    void processMailTakeAttachHouse(Json::Value& value);
    // One reply to a request that named several mails, while processMailTakeAttach() answers for a
    // single one. They are separate actions, so a change to how rewards are booked has to be made
    // for both.
    void processMailTakeAttachAll(Json::Value& value);
    void proc_mail_after_ad(Json::Value& value);
    void processMailGet(Json::Value& value);

    // --- Replies: Fishing: catching ------------------------------------------------------------------------

    void processGetUserTsuri(Json::Value& value);
    void processTsuriSpotEnter(Json::Value& value);
    void processTsuriFishCast(Json::Value& value);
    void processTsuriFishFinish(Json::Value& value);
    void processTsuriStatusGet(Json::Value& value);
    void processTsuriFishRetryCost(Json::Value& value);

    // --- Replies: Fishing: gear ----------------------------------------------------------------------------

    void processTsuriRodEquip(Json::Value& value);
    void processTsuriBaitEquip(Json::Value& value);
    void processTsuriRodCompose(Json::Value& value);
    void processTsuriRodComposeCost(Json::Value& value);
    void processTsuriRodRepair(Json::Value& value);
    void processTsuriRodRepairCost(Json::Value& value);
    // Another handler without a builder of its name. As with the others, only a row in
    // CommActions.cpp brings a result to it, and request() refuses to send an action whose row is
    // of the kind Told.
    void processTsuriRodGet(Json::Value& value);
    void processTsuriAccessoryEquip(Json::Value& value);
    void processTsuriAccessoryUnEquip(Json::Value& value);
    void processTsuriAccessoryRepair(Json::Value& value);
    void processTsuriAccessoryRepairCost(Json::Value& value);
    void processTsuriAccessorySell(Json::Value& value);

    // --- Replies: Fishing: shops and gacha -----------------------------------------------------------------

    void processTsuriGachaPick(Json::Value& value);
    void processTsuriGachaPickCost(Json::Value& value);
    void processTsuriShopGet(Json::Value& value);
    void processTsuriShopFishballGet(Json::Value& value);
    void processTsuriShopBuy(Json::Value& value);
    void processTsuriShopBuyCost(Json::Value& value);
    // FishBall has a capital B here, but not in the builder or in processTsuriShopFishballGet().
    void processTsuriShopFishBallBuy(Json::Value& value);

    // --- Replies: Fishing: progress and mail ---------------------------------------------------------------

    void processTsuriGetAchieve(Json::Value& value);
    void processTsuriGetAchieveReward(Json::Value& value);
    void processTsuriGetSpotQuestReward(Json::Value& value);
    void processTsuriSpotCompleteReward(Json::Value& value);
    void processTsuriDailyMissionGet(Json::Value& value);
    void processTsuriDailyMissionReward(Json::Value& value);
    void processTsuriMailGet(Json::Value& value);
    void processTsuriMailTakeAttach(Json::Value& value);
    void processTsuriBoostUse(Json::Value& value);
    void processItemGetEventRespons(Json::Value& value);
    void processTsuriFishTimeLine(Json::Value& value);

    // --- Replies: House: homes and visits ------------------------------------------------------------------

    void processGetUserHouse(Json::Value& value);
    void processGetRandomHouse(Json::Value& value);
    void processHouseVisitorListGet(Json::Value& value);
    void processHouseFollowingGet(Json::Value& value);
    void processHouseFollowerGet(Json::Value& value);
    void processHouseRecommendUserGet(Json::Value& value);
    void processHouseValidCheck(Json::Value& value);
    void processHouseGetVisitReward(Json::Value& value);
    // None of the five profile handlers from here on has a builder of the matching name, so their
    // rows in CommActions.cpp are the place to see which action leads to them.
    void processFriendProfileGet(Json::Value& value);
    void processFollowingProfileGet(Json::Value& value);
    void processFollowerProfileGet(Json::Value& value);
    void processRecommendProfileGet(Json::Value& value);
    void processVisitorProfileGet(Json::Value& value);

    // --- Replies: House: objects and rooms -----------------------------------------------------------------

    void processHouseObjectMake(Json::Value& value);
    void processHouseObjectMakeCost(Json::Value& value);
    void processHouseObjectPoll(Json::Value& value);
    void processHouseObjectKeep(Json::Value& value);
    void processHouseObjectMove(Json::Value& value);
    void processHouseExpandBuy(Json::Value& value);
    void processHouseExpandBuyCost(Json::Value& value);
    void processHouseExpandChange(Json::Value& value);
    void processGetStaticHouseObject(Json::Value& value);
    void processHouseSnapShotSave(Json::Value& value);

    // --- Replies: House: residents -------------------------------------------------------------------------

    void processGetAllHouseResident(Json::Value& value);
    void processPollHouseResident(Json::Value& value);
    void processKeepHouseResident(Json::Value& value);
    void processGatherHouseResident(Json::Value& value);
    void processGetHouseResident(Json::Value& value);
    void processHouseResidentDecoExchange(Json::Value& value);
    // Kept apart from processHouseResidentDecoExchange() because the two ways to exchange are
    // separate actions. Handlers and rows stay paired with them, and what both have in common must
    // be changed in both.
    void processHouseResidentDecoExchangeCost(Json::Value& value);
    void processHouseResidentSlotUpgrade(Json::Value& value);
    void processHouseResidentSlotUpgradeCost(Json::Value& value);
    void processGatherHouseBuildingDeco(Json::Value& value);

    // --- Replies: House: gacha, shop and progress ----------------------------------------------------------

    void processHouseGetAchieve(Json::Value& value);
    void processHouseGetAchieveReward(Json::Value& value);
    void processHouseGachaThemeGet(Json::Value& value);
    void processHouseGachaPick(Json::Value& value);
    void processHouseGachaPickCost(Json::Value& value);
    void processHouseGachaStepUpPickCost(Json::Value& value);
    void processHouseAlarmGachaOff(Json::Value& value);
    void processHouseDailyMissionGet(Json::Value& value);
    void processHouseDailyMissionReward(Json::Value& value);
    void processHouseDailyMissionAllCompleteReward(Json::Value& value);
    void processHouseShopRoomCoinGet(Json::Value& value);
    // At least one run of the pump lies between the purchase and this call, and other results may
    // have been handled in between. The shop item has to be found again from the reply or the
    // attachment.
    void processHouseShopRoomCoinBuy(Json::Value& value);
};

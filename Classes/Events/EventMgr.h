// Knows the events that run for a time: what they offer, and how far the player has come. It holds the
// records of the master file in one list per type. A record keeps its address until the next initInfo() or
// clear().
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Engine.h"
#include "Events/EventCurrency.h"
#include "Events/EventInfo.h"

#include <array>
#include <memory>
#include <vector>

class BattleCombatEvent;
class BattleRankingEvent;
class BattleRankingViewEvent;
class BeginningGemEvent;
class BingoEvent;
class ComebackLoginEvent;
class ComposeEvent;
class ContributionEvent;
class ContributionViewEvent;
class CouponEvent;
class EventBuildingEvent;
class GachaBonusRewardEvent;
class GachaChoiceEvent;
class GachaDisCountEvent;
class GachaEvent;
class GachaItemMixEvent;
class GachaStepUpEvent;
class GemPackageEventStepUp;
class HouseGachaStepUpEvent;
class HouseScoreBonusEvent;
class InviteEvent;
class LimitedShopEvent;
class LoginEvent;
class LoginStampEvent;
class MassOrderBonusEvent;
class MysteryObjectEvent;
class MysteryPayObjectEvent;
class OrderBonusEvent;
class OrderCountEvent;
class OrderRewardEvent;
class ProductBonusEvent;
class PuzzleEvent;
class RankingEvent;
class RankingViewEvent;
class ResidentRewardEvent;
class ReviewEvent;
class RewardUpEvent;
class RouletteSaleEvent;
class SecretShopEvent;
class StickerEvent;
class TargetPackageEvent;
class WelcomeMissionEvent;

/// Named after the first type that fills it, in the order in which an id is looked for.
enum class EventList
{
    LOGIN,
    COMEBACK_LOGIN_BONUS,
    FRIEND_INVITE,
    REVIEW,
    BEGINNING_GEM_BONUS,
    MISSION_STICKER,
    ORDER_COUNT,
    ORDER_MASS_COUNT,
    RANKING_ORDER_MASS,
    RANKING_ORDER_MASS_VIEW,
    ORDER_EVERY_COUNT,
    ORDER_EVERY_COUNT_VIEW,
    DAILY_MISSION_ROULETTE_SALE,
    SHOP_PACKAGE,
    GACHA_LIMIT_COUNT,
    GACHA_NON_OVERLAP,
    COUPON_OFFLINE,
    PRODUCT_BONUS_UP,
    ORDER_MASS_BONUS,
    GACHA_STEP_UP,
    GACHA_DISCOUNT,
    GACHA_CHOICE,
    GACHA_BONUS_REWARD,
    BINGO_MISSION,
    HOUSE_GACHA_STEP_UP,
    GACHA_ITEM_MIX,
    SECRET_SHOP,
    LIMITED_SHOP,
    EVENT_BUILDING,
    SHOP_PACKAGE_TARGET_PRODUCT,
    INTERIOR_SCORE_BONUS,
    USER_CURRENCY_ORDER,
    USER_CURRENCY_LOGIN,
    USER_CURRENCY_MYSTERY_OBJECT,
    MYSTERY_PAY_OBJECT,
    USER_CURRENCY_PUZZLE,
    USER_CURRENCY_RESIDENT,
    BATTLE_COMBAT,
    COMPOSE,
    BATTLE_RANKING,
    BATTLE_RANKING_VIEW,
    SHOP_STEP_UP_PACKAGE,
    WELCOME_MISSION,
    // Of these the player has no state, and no id is looked for in them.
    SHOP_GEM_BONUS,
    EVENT_REWARD_UP,
    GACHA_NEW,
    GACHA_CHANGE,
    ORDER_REWARD,
    COUNT
};

class EventMgr : public Singleton<EventMgr>
{
public:
    /// Builds all lists anew from the master file.
    bool initInfo(const Json::Value& root);
    /// Asks how far all players have come with their shared goal.
    void postInitInfo();
    void clear();
    /// Before another player, or the same one again, logs in.
    void clearUserData();

    /// Running or not; null when there is none.
    EventInfo* getEventById(int eventId) const;
    /// The running event for which this resident brings a reward, or null.
    EventInfo* getEventInfoResidentById(int residentId) const;

    /// All of a list, running or not. The class is that of the list, or a base of it.
    template <class Record = EventInfo>
    std::vector<Record*> records(EventList list) const
    {
        std::vector<Record*> all;
        for (const auto& record : search(list))
            all.push_back(static_cast<Record*>(record.get()));
        return all;
    }
    /// The first of a list that runs and fits, or null.
    template <class Record>
    Record* firstRunning(EventList list, const auto& fits) const
    {
        for (const auto& held : search(list))
            if (auto* record = static_cast<Record*>(held.get()); fits(*record) && record->isEnable())
                return record;
        return nullptr;
    }
    template <class Record>
    Record* firstRunning(EventList list) const
    {
        return firstRunning<Record>(list, [](const Record&) { return true; });
    }

    // --- What runs now: Events/EventMgrQueries.cpp ---------------------------------------------------------
    // The first record of the type, as the master file lists them, that runs; else null.
    LoginEvent* getValidLoginEvent() const;
    ComebackLoginEvent* getValidComebackLoginEvent() const;
    InviteEvent* getValidInviteEvent() const;
    ReviewEvent* getValidReviewEvent() const;
    EventInfo* getValidGemShopEvent() const;
    BeginningGemEvent* getValidBeginningGemEvent() const;
    StickerEvent* getValidStickerEvent() const;
    OrderCountEvent* getValidOrderCountEvent() const;
    OrderCountEvent* getValidMassOrderCountEvent() const;
    ContributionEvent* getValidContributionEvent() const;
    ContributionViewEvent* getValidContributionViewEvent() const;
    RouletteSaleEvent* getValidRouletteSaleEvent() const;
    ProductBonusEvent* getValidProductBonusEvent() const;
    MassOrderBonusEvent* getValidMassOrderBonusEvent() const;
    BingoEvent* getValidBingoEvent() const;
    GachaItemMixEvent* getValidGachaItemMixEvent() const;
    SecretShopEvent* getValidSecretShopEvent() const;
    LimitedShopEvent* getValidLimitedShopEvent() const;
    EventBuildingEvent* getValidEventBuildingEvent() const;
    TargetPackageEvent* getValidTargetPackageEvent() const;
    BattleCombatEvent* getValidBattleCombatEvent() const;
    HouseScoreBonusEvent* getValidHouseScoreBonusEvent() const;
    BattleRankingEvent* getValidBattleRankingEvent() const;
    BattleRankingViewEvent* getValidBattleRankingViewEvent() const;
    WelcomeMissionEvent* getValidWelcomeMissionEvent() const;
    MysteryObjectEvent* getValidMysteryObjectEvent() const;
    MysteryPayObjectEvent* getValidMysteryPayObjectEvent() const;
    PuzzleEvent* getValidPuzzleEvent() const;
    /// Orders of the board before trains.
    OrderCountEvent* getValidAnyOrderCountEvent() const;
    /// The id is left alone when none runs.
    RankingEvent* getValidRankingEvent(int* eventId = nullptr) const;
    RankingViewEvent* getValidRankingViewEvent(int* eventId = nullptr) const;
    GemPackageEventStepUp* getValidGemPackageEventStepUp(int eventId) const;

    // The same among those whose level the player has.
    ResidentRewardEvent* getValidResidentRwardEvent() const;
    OrderBonusEvent* getValidOrderBonusEvent() const;
    LoginStampEvent* getValidLoginStampEvent() const;
    ComposeEvent* getValidComposeEvent() const;
    OrderRewardEvent* getValidOrderRewardEvent() const;

    /// Whether one runs that the player has not used up. All such are added to the list.
    bool getValidCouponEvent(std::vector<CouponEvent*>* usable = nullptr) const;
    /// Running or not.
    HouseScoreBonusEvent* getHouseScoreBonusEventData() const;

    // --- Bonuses: Events/EventMgrQueries.cpp ---------------------------------------------------------------
    /// By what a reward is multiplied now. The kind is a RewardUpKind.
    float getRewardUpEventRate(int kind, int productId) const;
    /// The kind is "ORDER", "ORDER_MASS" or "ORDER_NPC".
    bool isProductBonusItem(std::string_view orderKind, int productId) const;
    /// What comes on top of the value, but for "ORDER_NPC" the new total. 0 for a product without a bonus.
    float getProductEventValue(std::string_view orderKind, float value, int productId) const;
    /// Credits what a resident has brought for a limited shop, and lets it fly there.
    void addEventCurrency(EventInfo* event, EVENT_CURRENCY_TYPE type, int amount, Point from);
    /// Credits nothing: that is up to the wallet.
    void addEventCurrency(EventInfo* event, CURRENCY_TYPE type, int amount, Point from);

    // --- Lotteries: Events/EventMgrGacha.cpp ---------------------------------------------------------------
    // Whether an event of that type runs for the lottery.
    bool isEnableGachaNewEvent(int gachaId) const;
    bool isEnableGachaChangeEvent(int gachaId) const;
    bool isEnableGachaLimitEvent(int gachaId) const;
    bool isEnableGachaNonOverlapEvent(int gachaId) const;
    bool isEnableGachaStepUpEvent(int gachaId) const;
    bool isEnableHouseGachaStepUpEvent(int gachaId) const;
    bool isEnableGachaDisCountEvent(int gachaId) const;
    bool isEnableGachaChoiceEvent(int gachaId) const;
    bool isEnableGachaBonusRewardEvent(int gachaId) const;

    GachaChoiceEvent* getValidGachaChoiceEvent(int gachaId) const;
    GachaBonusRewardEvent* getValidGachaBonusRewardEvent(int gachaId) const;
    /// When the lottery has none, these three answer the one whose result is on the screen.
    GachaStepUpEvent* getValidGachaStepUpEvent(int gachaId) const;
    HouseGachaStepUpEvent* getValidHouseGachaStepUpEvent(int gachaId) const;
    GachaDisCountEvent* getValidGachaDisCountEvent(int gachaId) const;

    // These answer 0 when no such event runs.
    /// The lottery that stands in the place of this one now.
    int getGachaChangedEventId(int gachaId) const;
    int getGachaNonOverLapEventId(int gachaId) const;
    int getGachaStepUpEventId(int gachaId) const;
    std::int64_t getGachaEventRemainTime(int gachaId) const;
    int getGachaDiscountStepPrice(int step, int gachaId) const;
    int getGachaLeftCount(int gachaId) const;
    /// Counts a pull, unless the limit is reached. Answers the new count.
    int increasePickedCount(int gachaId);
    /// Contents that have not come out yet.
    int getGachaNonOverLapCount(int gachaId) const;

    /// Whether this one has come out.
    bool getGachaNonOverLapItemId(int gachaId, std::int64_t contentId) const;
    /// From the player's state of the event.
    void setGachaNonOVerLapCount(const Json::Value& state);

    /// The result screen for the pull that was just made.
    std::string getEventGachaUIFile() const;
    std::string getHouseEventGachaUIFile() const;
    /// The kind is "STEPUP", and on the farm also "DISCOUNT" or "GACHA_BONUS_REWARD". Empty for any other.
    std::string getEventGachaPopupUIFile(std::string_view kind, int gachaId) const;
    std::string getHouseEventGachaPopupUIFile(std::string_view kind, int gachaId) const;

    // --- The next change: Events/EventMgrRefresh.cpp -------------------------------------------------------
    // The record that starts or ends next, whatever the player's level; null when all are over.
    RewardUpEvent* getRefreshNeedRewardUpEvent(int kind) const;
    ProductBonusEvent* getRefreshNeedProductBonusEvent() const;
    GachaItemMixEvent* getRefreshNeedGachaItemMixEvent() const;
    OrderBonusEvent* getRefreshOrderBonusEvent() const;
    OrderRewardEvent* getRefreshNeedOrderRewardEvent() const;

    // Seconds until a running event of the type ends or another starts; −1 when neither is to come. No
    // countdown for a screen: that is the record's getRemainTime().
    std::int64_t getOrderCountEventRefreshTime() const;
    std::int64_t getRankingEventRefreshTime() const;
    std::int64_t getMassOrderBonusEventRefreshTime() const;
    std::int64_t getBingoEventRefreshTime() const;
    std::int64_t getGachaItemMixEventRefreshTime() const;
    std::int64_t getContributionEventRefreshTime() const;
    std::int64_t getSecretShopEventRefreshTime() const;
    std::int64_t getLimitedShopEventRefreshTime() const;
    std::int64_t getEventBuildingEventRefreshTime() const;
    std::int64_t getTargetPackageEventRefreshTime() const;
    std::int64_t getResidentRewardEventRefreshTime() const;
    std::int64_t getHouseScoreBonusEventRefreshTime() const;
    std::int64_t getOrderBonusEventRefreshTime() const;
    std::int64_t getLoginStampEventRefreshTime() const;
    std::int64_t getBattleCombatEventRefreshTime() const;
    std::int64_t getOrderRewardEventRefreshTime() const;
    std::int64_t getMysteryObjectEventRefreshTime() const;
    std::int64_t getMysteryPayObjectEventRefreshTime() const;
    std::int64_t getPuzzleEventRefreshTime() const;
    std::int64_t getComposeEventRefreshTime() const;
    std::int64_t getBattleRankingEventRefreshTime() const;
    std::int64_t getWelcomeMissionEventRefreshTime() const;

    /// How often a list has been walked. Nobody should do that in every frame.
    std::size_t searchCount() const { return m_searchCount; }

    /// The portal rewards those who play.
    bool gameCenterEventActive = false;

private:
    using List = std::vector<std::unique_ptr<EventInfo>>;
    const List& search(EventList list) const
    {
        ++m_searchCount;
        return m_lists[static_cast<std::size_t>(list)];
    }
    template <class Record>
    EventInfo* residentEventIn(EventList list, int residentId) const;

    std::array<List, static_cast<std::size_t>(EventList::COUNT)> m_lists;
    mutable std::size_t m_searchCount = 0;
};

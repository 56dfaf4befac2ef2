// What the analytics are told of money, friends, items and advertisements.
#include "Platform/PlumvexCaller.h"

#include "Base/ScreenLog.h"

#include <algorithm>
#include <map>

namespace {

using Caller = PlumvexCaller;

// The two words an event carries for a kind of money: tag goes out as L_TAG and str3 as L_STR3.
struct MoneyTexts
{
    // Empty and not null by default, because both members are turned into std::string or JSON
    // text, which a null pointer cannot give. A row such as {"FC"} also relies on this to leave
    // str3 empty.
    const char* tag = "";
    const char* str3 = "";
};

/// The service has no words for the others.
const std::map<int, MoneyTexts> kMoneyTexts = {
    {Caller::TAG_GEM, {"FC"}},
    {Caller::TAG_COIN, {"SC"}},
    {Caller::TAG_FRIENDSHIP_POINT, {"FP"}},
    {Caller::TAG_BLUE_MARBLE, {"COUPON_1"}},
    {Caller::TAG_GACHA_RESIDENT_TICKET, {"GACHA_TICKET"}},
    {Caller::TAG_DAILY_MISSION_POINT, {"MISSION_POINT"}},
    {Caller::TAG_SECRET_COUPON, {"SECRETSHOP_COUPON"}},
    {Caller::TAG_TRAIN_COUPON, {"TRAIN_COUPON"}},
    {Caller::TAG_EVENT_CURRENCY_A, {"EVENT_CURRENCY", "EVENTCURRENCY_A"}},
    {Caller::TAG_EVENT_CURRENCY_B, {"EVENT_CURRENCY", "EVENTCURRENCY_B"}},
    {Caller::TAG_EVENT_CURRENCY_C, {"EVENT_CURRENCY", "EVENTCURRENCY_C"}},
    {Caller::TAG_EVENT_CURRENCY_D, {"EVENT_CURRENCY", "EVENTCURRENCY_D"}},
};

// Keyed by the enum's number. An action that has no row is still reported, with an empty L_ACTION,
// so a new action needs a row here to be told apart.
const std::map<int, const char*> kAdActions = {
    {Caller::AD_IMPRESSION, "IMPRESSION"},
    {Caller::AD_VIEW_END, "VIEW_END"},
    {Caller::AD_VIEW_FAIL_CANCEL, "VIEW_FAIL_CANCEL"},
    {Caller::AD_VIEW_FAIL_ERROR, "VIEW_FAIL_ERROR"},
    {Caller::AD_CLICK, "CLICK"},
    {Caller::AD_RECEIVE_REWARD, "RECEIVEREWARD"},
};

// The numbers are not continuous: 21 to 24 and 26 have no name. The names go out letter for
// letter, so changing one makes the same achievement arrive under another name.
const std::map<int, const char*> kAchievementNames = {{1, "GET_FIELD_OBJECT"},
                                                      {2, "GET_ANIMAL_OBJECT"},
                                                      {3, "GET_TREE_OBJECT"},
                                                      {4, "GET_GOLD_ITEM"},
                                                      {5, "GET_SILVER_ITEM"},
                                                      {6, "GET_MACARON_ITEM"},
                                                      {7, "GET_SAPHAIRE_TIARA_ITEM"},
                                                      {8, "GET_YANGGAENG_ITEM"},
                                                      {9, "GET_TUNA_ITEM"},
                                                      {10, "GET_AFFOGATO_ITEM"},
                                                      {11, "GET_FRUITS_TARTE"},
                                                      {12, "GET_OKONOMIYAKI"},
                                                      {13, "ORDER_NPCORDER"},
                                                      {14, "ORDER_FAX_ORDER"},
                                                      {15, "ORDER_MASS_ORDER"},
                                                      {16, "GET_COIN_BY_MASS_ORDER"},
                                                      {17, "DELETE_TREE_OBEJCT"},
                                                      {18, "MAKE_ANIMAL_PEN"},
                                                      {19, "USE_COIN_TO_MAKE_DECO"},
                                                      {20, "GACHA"},
                                                      {25, "HELP_FRIEND_TREE"},
                                                      {27, "HELP_FRIEND_MASS_ORDER"},
                                                      {28, "REGISTER_ROADSHOP_ITEM"},
                                                      {29, "BUY_ROADSHOP_ITEM"},
                                                      {30, "OPEN_MY_MYSTERYBOX"},
                                                      {31, "OPEN_FRIEND_MYSTERYBOX"},
                                                      {32, "LEVEL_UP"},
                                                      {33, "EXPAND_LAND"},
                                                      {34, "MASTERY_MAX"},
                                                      {35, "ITEM_FINISH"},
                                                      {36, "GET_CORN"},
                                                      {37, "GET_TOMATO"},
                                                      {38, "GET_MILK"},
                                                      {39, "GET_GRAPE"},
                                                      {40, "GET_SPICY_CHEESE_BURGER"},
                                                      {41, "GET_SOY_SAUCE"},
                                                      {42, "GET_DONKOTSU_RAMEN"},
                                                      {43, "GET_STRAWBERRY_CREPE"},
                                                      {44, "GET_CHILI_SHRIMP"},
                                                      {45, "GET_FRUIT_JUICE"},
                                                      {46, "GET_FRUIT_YOGURT"},
                                                      {47, "GET_KAISENDON"},
                                                      {48, "GET_TOMATO_SHRIMP_RISOTTO"},
                                                      {49, "GET_CHINESE_COLD_NOODLES"},
                                                      {50, "GET_SALMON_STEAK"},
                                                      {51, "GET_DANGO"},
                                                      {52, "GET_LASAGNE"},
                                                      {53, "GET_TAMAGO_SUSHI"},
                                                      {54, "GET_KUSHIYAKI"},
                                                      {55, "GET_PUMPKIN"},
                                                      {56, "GET_PUMPKIN_PIE"},
                                                      {57, "GET_PUMPKIN_SOUP"},
                                                      {58, "GET_STINKY_TOFU"},
                                                      {59, "GET_SHAOBING"},
                                                      {60, "GET_COTTON"},
                                                      {61, "GET_WOOL"},
                                                      {62, "GET_COTTON_FABRIC"},
                                                      {63, "GET_WOOL_FABRIC"},
                                                      {64, "GET_T_SHIRT"},
                                                      {65, "GET_PARKA"},
                                                      {66, "GET_RAPESEED_FLOWERS"},
                                                      {67, "GET_HONEY"},
                                                      {68, "GET_WAFFLE"},
                                                      {69, "GET_HONEY_TOAST"},
                                                      {70, "GET_PANCAKE"},
                                                      {71, "GET_ANMITSU"},
                                                      {72, "GET_ROSE"},
                                                      {73, "GET_CARNATION_BROOCH"},
                                                      {74, "GET_RAPESEED_FLOWERS_FLOWERPOT"}};

// Falls back to the digits when there is no name, so a gap in the table loses no event: 20 gives
// "GACHA", 21 gives "21".
std::string achievementId2Str(int id)
{
    const auto found = kAchievementNames.find(id);
    return found == kAchievementNames.end() ? std::to_string(id) : found->second;
}

// A tag that is not in the table is answered with a default MoneyTexts of two empty texts, so
// callers need no check of their own.
MoneyTexts textsOf(int tag)
{
    const auto found = kMoneyTexts.find(tag);
    return found == kMoneyTexts.end() ? MoneyTexts() : found->second;
}

/// Every event tells the player's level and the time.
void send(const char* name, int level, const std::string& tag, Json::Value event)
{
    // The event came by value, so these keys are added to a copy that belongs to send. They are
    // written last and would replace keys of the same name set by a caller.
    event["L_TAG"] = tag;
    // The level goes out as text, as item and place ids do, while counts and money stay numbers.
    event["L_ULV"] = std::to_string(level);
    event["L_CDT"] = Caller::getInstance()->getDeviceTime();
    Caller::getInstance()->trackPlumvexCustomEvent(name, event);
}

// Gathers the arguments of one money event so that both kinds of reason can share sendMoney. It is
// filled by position in a braced list, and with four ints side by side the compiler will not
// notice two of them swapped.
struct MoneyEvent
{
    const char* reason;
    int level;
    int tag;
    // References to the caller's strings, not copies. That holds because a MoneyEvent is built in
    // the call to sendMoney and is gone when the call ends; one that is kept longer could dangle.
    const std::string& detail;
    const std::string& str2;
    // Sent as given: sendMoney neither derives an after figure from a change nor checks that the
    // two agree.
    int paidChange, paidAfter, freeChange, freeAfter;
};

void sendMoney(const char* logHeading, const MoneyEvent& money)
{
    // An event in which nothing moved is dropped before it is logged or sent, whatever the after
    // figures say. A change of -10 paid and 0 free still goes out, as does 0 paid and 5 free.
    if (money.paidChange == 0 && money.freeChange == 0)
        return;
    ScreenLog::instance()->log(
        kLogTrace, "%s = %d , mrsn = %s , mrsn_dtl = %s , pmV = %d , pmA = %d fmV = %d , fma = %d",
        logHeading, money.tag, money.reason, money.detail.c_str(), money.paidChange, money.paidAfter,
        money.freeChange, money.freeAfter);
    // A number that has no row in kMoneyTexts does not stop the event; it goes out with L_TAG and
    // L_STR3 empty.
    const MoneyTexts texts = textsOf(money.tag);
    Json::Value event;
    event["L_MRSN"] = money.reason;
    event["L_MRSN_DTL"] = money.detail;
    event["L_STR2"] = money.str2;
    event["L_STR3"] = texts.str3;
    event["L_PMONEY_C"] = money.paidChange;
    event["L_PMONEY_A"] = money.paidAfter;
    event["L_FMONEY_C"] = money.freeChange;
    event["L_FMONEY_A"] = money.freeAfter;
    send("MONEY", money.level, texts.tag, std::move(event));
}

} // namespace

// --- Money -------------------------------------------------------------------------------------------------

void PlumvexCaller::MoneyReason::operator()(int level, MONEY_TAG tag, const std::string& detail,
                                            const std::string& str2, int paidChange, int paidAfter,
                                            int freeChange, int freeAfter) const
{
    // For coins a free balance below zero is reported as 0, so -30 goes out as 0, while the change
    // itself is left as it is. Other tags pass their balance on unchanged. The reason's own text
    // becomes L_MRSN.
    sendMoney("trackPlumvexMoneyEvent ltag",
              {text, level, tag, detail, str2, paidChange, paidAfter, freeChange,
               tag == TAG_COIN ? std::max(freeAfter, 0) : freeAfter});
}

// Takes the same path as the money reasons, but the number in the tag's place is the target, and
// no balance is raised to zero.
void PlumvexCaller::ShareDataReason::operator()(int level, int target, const std::string& detail,
                                                const std::string& str2, int paidChange, int paidAfter,
                                                int freeChange, int freeAfter) const
{
    sendMoney("trackPlumvexShareDataEvent targetId",
              {text, level, target, detail, str2, paidChange, paidAfter, freeChange, freeAfter});
}

// Empty for a tag without a row. The four event currencies all give "EVENT_CURRENCY" and can only
// be told apart by moneySTR32String.
std::string PlumvexCaller::moneyTAG2String(MONEY_TAG tag)
{
    return textsOf(tag).tag;
}

// Filled for the event currencies alone: TAG_EVENT_CURRENCY_B gives "EVENTCURRENCY_B", TAG_GEM
// gives an empty text.
std::string PlumvexCaller::moneySTR32String(MONEY_TAG tag)
{
    return textsOf(tag).str3;
}

// --- Friends, items, advertisements ------------------------------------------------------------------------

void PlumvexCaller::SocialReason::operator()(int level, const std::string& friendMid) const
{
    Json::Value event;
    event["L_RSN"] = text;
    // The key is sent in either case; only its value is blank when the reason does not name a
    // friend, even if a friendMid was passed.
    event["L_FRN_MID"] = namesFriend ? friendMid : "";
    send("SOCIAL", level, "SOCIAL", std::move(event));
}

void PlumvexCaller::ITEM(int level, int item, int itemLevel, int count, const std::string& occasion)
{
    Json::Value event;
    event["L_LOGTYPE"] = "ITEM";
    event["L_MID"] = m_userKey;
    event["L_ITEM"] = std::to_string(item);
    event["L_ILV"] = std::to_string(itemLevel);
    event["L_ITEM_C"] = count;
    event["L_EVT"] = occasion;
    // The tag is the same text "1" for each item event; the occasion is told by L_EVT.
    send("ITEM", level, "1", std::move(event));
}

void PlumvexCaller::ADVERTISEMENT(ADVERTISEMENT_TAG tag, int level, int place, const std::string& adUnit,
                                  const std::string& network, ADVERTISEMENT_ACTION action)
{
    Json::Value event;
    event["L_PLACE"] = std::to_string(place);
    event["L_ADUNIT"] = adUnit;
    event["L_ADNETWORK"] = network;
    event["L_ACTION"] = advertisementACTION2String(action);
    send("ADVERTISEMENT", level, advertisementTAG2String(tag), std::move(event));
}

// AD_REWARD is the only tag with a word. Another tag leaves L_TAG empty but does not hold the
// advertisement event back.
std::string PlumvexCaller::advertisementTAG2String(ADVERTISEMENT_TAG tag)
{
    return tag == AD_REWARD ? "REWARD" : "";
}

std::string PlumvexCaller::advertisementACTION2String(ADVERTISEMENT_ACTION action)
{
    const auto found = kAdActions.find(action);
    return found == kAdActions.end() ? "" : found->second;
}

// The tag itself is not sent: it only decides how the id is written, and L_TAG is "ACHIEVEMENT" in
// either case.
void PlumvexCaller::ACHIEVEMENT_EventOccured(ACHIEVEMENT_TAG tag, int level, int achievementId, int step)
{
    // For these two tags the id is not looked up in kAchievementNames and goes out as digits. Id
    // 20 is thus "20" with ACHIEVEMENT_TSURI but "GACHA" with a tag outside the two.
    const bool isOfFishing = tag == ACHIEVEMENT_TSURI || tag == ACHIEVEMENT_SPOT_QUEST;
    Json::Value event;
    event["L_ANM"] = isOfFishing ? std::to_string(achievementId) : achievementId2Str(achievementId);
    event["L_ARLT"] = step;
    send("ACHIEVEMENT", level, "ACHIEVEMENT", event);
}

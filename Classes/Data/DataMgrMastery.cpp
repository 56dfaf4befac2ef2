// How buildings are mastered, what the ads give, and what the next catch will be.
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Data/DataMgr.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// BitEnum combines these values with OR, so every country needs a bit of its own. A text that has
// no entry here counts as no country at all.
const std::map<std::string, int> kCountries{{"UNK", COUNTRY_UNK}, {"TH", COUNTRY_TH}, {"KR", COUNTRY_KR},
                                            {"TW", COUNTRY_TW},   {"HK", COUNTRY_HK}, {"JP", COUNTRY_JP}};
const std::map<std::string, int> kDevices{{"IPHONE", DEVICE_IPHONE}, {"ANDROID", DEVICE_ANDROID}};
const std::map<std::string, eADRewardType> kAds{{"ORDER_MASS", AD_REWARD_ORDER_MASS},
                                                {"DAILY_MISSION", AD_REWARD_DAILY_MISSION},
                                                {"MAIL", AD_REWARD_MAIL}};

// An unknown text gives 0, which changes nothing when it is OR-ed into a set, so new names in the
// data are passed over quietly.
int bitOf(const std::map<std::string, int>& bits, const std::string& text)
{
    const auto found = bits.find(text);
    return found == bits.end() ? 0 : found->second;
}

// Keeps the order of the data. A value that is no array, null included, gives an empty list.
std::vector<Reward> readRewards(const Json::Value& list)
{
    std::vector<Reward> rewards;
    if (list.isArray())
        std::transform(list.begin(), list.end(), std::back_inserter(rewards), Reward::read);
    return rewards;
}

// Tells a missing entry (null) from an entry with an empty list. The pointer leads into the map
// itself, so it shows later changes to that entry.
const std::vector<Reward>* find(const std::map<int, std::vector<Reward>>& predictions, int itemId)
{
    const auto found = predictions.find(itemId);
    return found == predictions.end() ? nullptr : &found->second;
}

} // namespace

// --- Mastery -----------------------------------------------------------------------------------------------

void DataMgr::setMasteryTemplate(const Json::Value& section)
{
    // The templates are owned here, so pointers handed out by getMasteryTemplate end with this
    // call.
    m_masteryTemplates.clear();
    for (const Json::Value& row : section) {
        auto mastery = std::make_unique<MasteryTemplate>();
        mastery->templateId = json::number(row, "template_id");
        // checkAndUpgradeMastery picks a grade by its place in this list and not by its "grade"
        // number, so the data has to list the grades in rising order.
        for (const Json::Value& grade : json::list(row, "grade_info"))
            mastery->grades.push_back({json::number(grade, "grade"), json::number(grade, "need_ribon_count"),
                                       json::text(grade, "bonus_type"), json::number(grade, "bonus_value"),
                                       readRewards(json::member(grade, "reward"))});
        m_masteryTemplates.push_back(std::move(mastery));
    }
}

const MasteryTemplate* DataMgr::getMasteryTemplate(int id) const
{
    // An id of 0 or less means that the object has no mastery, which is normal and not worth an
    // assertion. A positive id without a template is.
    if (id <= 0)
        return nullptr;
    const auto found = std::find_if(m_masteryTemplates.begin(), m_masteryTemplates.end(),
                                    [=](const auto& mastery) { return mastery->templateId == id; });
    if (found != m_masteryTemplates.end())
        return found->get();
    logAssert("MasteryTemplate not found!");
    return nullptr;
}

// The current grade is also the index of the next one: at grade 0 the need is in grades[0], and
// with three grades an object at grade 3 is done. A call rises one grade at most and drops surplus
// ribbons: with 13 of 10 needed, grade 0 becomes 1 and the count 0.
bool DataMgr::checkAndUpgradeMastery(Object* object)
{
    const MasteryTemplate* mastery = object ? getMasteryTemplate(object->masteryId) : nullptr;
    if (!mastery || object->masteryGrade >= static_cast<int>(mastery->grades.size()) ||
        object->ribbonCount < mastery->grades[object->masteryGrade].needRibonCount)
        return false;
    ++object->masteryGrade;
    object->ribbonCount = 0;
    return true;
}

// --- Rewarded ads ------------------------------------------------------------------------------------------

template <>
int BitEnum<eCountryCode>::str2enum(const std::string& text)
{
    return bitOf(kCountries, text);
}

template <>
int BitEnum<eDeviceType>::str2enum(const std::string& text)
{
    return bitOf(kDevices, text);
}

template <class Enum>
BitEnum<Enum>& BitEnum<Enum>::operator=(const Json::Value& texts)
{
    // Starts from nothing, so an assignment replaces the old set: ["TH", "KR"] leaves just
    // COUNTRY_TH | COUNTRY_KR. A value that is no array leaves the set empty.
    m_bits = 0;
    if (texts.isArray())
        for (const Json::Value& text : texts)
            m_bits |= str2enum(json::text(text));
    return *this;
}

// The body of operator= stands in this source, so these lines create it for the others to link
// with. A further enum needs such a line and its own str2enum above it.
template class BitEnum<eCountryCode>;
template class BitEnum<eDeviceType>;

std::optional<eADRewardType> toADRewardType(const std::string& text)
{
    const auto found = kAds.find(text);
    return found == kAds.end() ? std::nullopt : std::optional(found->second);
}

void DataMgr::setADRewardInfo(const Json::Value& section)
{
    m_adRewardInfos.clear();
    for (const Json::Value& row : section) {
        const auto type = toADRewardType(json::text(row, "rewarded_ad_type"));
        // A type without an entry in kAds costs just its own row; the rest are still read.
        if (!type)
            continue;
        stADRewardBaseInfo info;
        info.countrySet = json::member(row, "country_set");
        info.deviceSet = json::member(row, "device_set");
        info.isActive = json::flag(row, "is_active");
        info.dailyCount = json::number(row, "daily_count");
        info.regenTime = readTime(row, "regen_time");
        info.isMailReward = json::flag(row, "is_mail_reward");
        info.disableViewTime = readTime(row, "disable_view_time");
        m_adRewardInfos.emplace(*type, info);
    }
}

// --- Predicted products ------------------------------------------------------------------------------------

void DataMgr::addPredictFish(int itemId, const Json::Value& rewards)
{
    // The reference is to the list stored in the map, so the loop below changes what
    // getPredictFish returns. An older list of the same item is replaced.
    std::vector<Reward>& finds = m_predictFish[itemId] = readRewards(rewards);
    for (Reward& find : finds)
        find.type = "ITEM"; // he catches nothing else, whatever it is called
}

void DataMgr::addPredictMine(int itemId, const Json::Value& rewards)
{
    // Unlike the fish, these rewards keep the types the data gives them.
    m_predictMine[itemId] = readRewards(rewards);
}

const std::vector<Reward>* DataMgr::getPredictFish(int itemId) const
{
    return find(m_predictFish, itemId);
}

const std::vector<Reward>* DataMgr::getPredictMine(int itemId) const
{
    return find(m_predictMine, itemId);
}

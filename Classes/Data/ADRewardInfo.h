// What the master data says of rewarded ads: who may see them, and how often.
#pragma once

#include <json/value.h>

#include <cstdint>
#include <optional>
#include <string>

enum eADRewardType : int
{
    AD_REWARD_ORDER_MASS = 1,
    AD_REWARD_DAILY_MISSION = 2,
    AD_REWARD_MAIL = 3
};

/// "ORDER_MASS", "DAILY_MISSION" or "MAIL"; nothing for another text.
std::optional<eADRewardType> toADRewardType(const std::string& text);

enum eCountryCode : int
{
    COUNTRY_UNK = 1,
    COUNTRY_TH = 2,
    COUNTRY_KR = 4,
    COUNTRY_TW = 8,
    COUNTRY_HK = 16,
    COUNTRY_JP = 32
};

enum eDeviceType : int
{
    DEVICE_IPHONE = 1,
    DEVICE_ANDROID = 2
};

/// A set of bits that the master data writes as a list of texts. Unknown texts add nothing.
template <class Enum>
class BitEnum
{
public:
    static int str2enum(const std::string& text);

    BitEnum& operator=(const Json::Value& texts);

    bool has(int bit) const { return (m_bits & bit) != 0; }
    int bits() const { return m_bits; }

private:
    int m_bits = 0;
};

struct stADRewardBaseInfo
{
    BitEnum<eCountryCode> countrySet;
    BitEnum<eDeviceType> deviceSet;
    bool isActive = false;
    int dailyCount = 0;
    std::int64_t regenTime = 0; ///< seconds from a view to the next
    bool isMailReward = false;
    std::int64_t disableViewTime = 0; ///< the same, for ads of a mail
};

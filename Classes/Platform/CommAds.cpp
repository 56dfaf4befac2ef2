// Requests for the rewards of ads. Their replies belong to the train, the missions and the mail.
#include "Comm/CommSend.h"

namespace {

bool sendAfterAd(const char* action, std::int64_t adStartTime, std::int64_t adEndTime)
{
    Json::Value data;
    data["after_ad_info"]["ad_start_time"] = adStartTime;
    data["after_ad_info"]["ad_end_time"] = adEndTime;
    return sendFarmAction(action, data);
}

} // namespace

bool Comm::req_order_mass_regenerate_after_ad(std::int64_t adStartTime, std::int64_t adEndTime)
{
    return sendAfterAd("order_mass_regenerate_after_ad", adStartTime, adEndTime);
}

bool Comm::req_daily_mission_after_ad(std::int64_t adStartTime, std::int64_t adEndTime)
{
    return sendAfterAd("daily_mission_after_ad", adStartTime, adEndTime);
}

bool Comm::req_mail_after_ad(std::int64_t adStartTime, std::int64_t adEndTime)
{
    return sendAfterAd("mail_after_ad", adStartTime, adEndTime);
}

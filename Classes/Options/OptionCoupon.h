// The page of the options on which a coupon's code is entered.
#pragma once

#include "engine/Log.h"

#include <json/value.h>

class OptionCoupon
{
public:
    /// Null while the options are closed.
    static OptionCoupon* shown() { return PENDING("options: OptionCoupon::shown"), nullptr; }

    void setRewardList(const Json::Value& /*rewards*/, int /*eventId*/)
    {
        PENDING("options: OptionCoupon::setRewardList");
    }
    void onFail() { PENDING("options: OptionCoupon::onFail"); }
};

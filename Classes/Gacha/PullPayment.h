// What has been taken from the player for the pull that is sent now. The request keeps it as its attachment,
// and when the server refuses the pull, the reply gives it all back:
//
//     PullPayment::giveBack(attachmentOf(reply));
#pragma once

#include "Data/ObjectPrice.h"

#include <json/value.h>

class PullPayment
{
public:
    /// Pays, and stands for the payment while it lives. Gems may have made up for a part of the price
    /// already.
    PullPayment(const ObjectPrice& price, int gemsForRest);
    /// For a price of several things, all of which the player has.
    explicit PullPayment(const PriceList& prices);
    ~PullPayment();
    PullPayment(const PullPayment&) = delete;

    /// What a request that is built meanwhile keeps; null for one that costs nothing.
    static Json::Value ofRequest();
    static void giveBack(const Json::Value& attachment);

private:
    static inline const PullPayment* g_current = nullptr;
    PriceList m_taken;
};

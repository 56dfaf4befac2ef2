// What has been taken from the player for a pull. The request keeps it as its attachment, and when the server
// refuses the pull, the reply gives it all back:
//
//     comm->gachaPick({gachaId}, PullPayment(price, 0).attachment());
//     PullPayment::giveBack(attachmentOf(reply));
#pragma once

#include "Data/ObjectPrice.h"

#include <json/value.h>

class PullPayment
{
public:
    /// Pays. Gems may have made up for a part of the price already.
    PullPayment(const ObjectPrice& price, int gemsForRest);
    /// For a price of several things, all of which the player has.
    explicit PullPayment(const PriceList& prices);

    /// For the price, or for what the player lacked of it.
    bool isInGems() const;
    Json::Value attachment() const;
    static void giveBack(const Json::Value& attachment);

private:
    PriceList m_taken;
};

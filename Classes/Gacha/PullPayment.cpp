/*
 * Takes a price from the player and keeps a list of what was taken, so that it can be credited
 * again. Both constructors fill that list and pay. attachment() writes it as JSON entries under
 * one key and giveBack() reads the same fields, so the two must change together.
 */
#include "Gacha/PullPayment.h"

#include "Data/priceKinds.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {
constexpr const char* kTaken = "taken";
}

PullPayment::PullPayment(const ObjectPrice& price, int gemsForRest) : m_taken{price}
{
    // Must come before the payment, while the holdings are untouched: with 7 held of a price of
    // 10, 7 is noted.
    m_taken[0].value = std::min(payment::held(price), price.value);
    // Noted for a refund, but not paid here: the payment below gets the price alone.
    if (gemsForRest > 0)
        m_taken.push_back(payment::currency(CURRENCY_GEM, gemsForRest));
    if (price.kind == priceKinds::kHouseShareData)
        StatisticsMgr::instance()->setMoneyVariation(HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET, price.id,
                                                     -m_taken[0].value);
    payment::payWhatIsHeld({price}, [](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::instance()->setMoneyVariation(currency, -amount);
    });
}

PullPayment::PullPayment(const PriceList& prices) : m_taken(prices)
{
    payment::pay(prices);
}

bool PullPayment::isInGems() const
{
    return payment::hasGem(m_taken);
}

Json::Value PullPayment::attachment() const
{
    Json::Value attachment;
    for (const ObjectPrice& price : m_taken) {
        Json::Value entry;
        entry["kind"] = price.kind;
        entry["id"] = price.id;
        entry["value"] = price.value;
        attachment[kTaken].append(entry);
    }
    return attachment;
}

void PullPayment::giveBack(const Json::Value& attachment)
{
    for (const Json::Value& entry : json::list(attachment, kTaken))
        payment::credit(Price{static_cast<Price::Kind>(json::number(entry, "kind")),
                              json::number(entry, "id"), json::number(entry, "value")});
    StatisticsMgr::instance()->clearMoneyVariation();
}

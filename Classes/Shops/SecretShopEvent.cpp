/*
 * Reads the secret shop's event from JSON and lays the player's own state over it. setInfo()
 * builds missions and products from the event's last detail; updateMissionCount() then fills in
 * counts, reached goals and purchases. Building makes the missions anew, so their counts and
 * stamps have to be filled in again afterwards.
 */
#include "Shops/SecretShopEvent.h"

#include "Events/EventFields.h"

namespace {

SecretShopEventProductList readProduct(const Json::Value& entry)
{
    SecretShopEventProductList product;
    product.id = json::number(entry, "id");
    product.productType = json::text(entry, "product_type");
    product.productId = json::number(entry, "product_id");
    if (json::text(entry, "price_type") == "CURRENCY") {
        product.price.kind = Price::Currency;
        product.price.id = json::number(entry, "price_id");
    }
    product.price.value = json::number(entry, "price_value");
    product.price.increase = json::number(entry, "increase_price");
    product.limitLevel = json::number(entry, "limit_level");
    product.orderSeq = json::number(entry, "order_seq");
    return product;
}

} // namespace

bool SecretShopEventProductList::isResident() const
{
    return productType == "RESIDENT" || productType == "RESIDENT_MAIL" || productType == "HOUSE_RESIDENT";
}

bool SecretShopEvent::setInfo(const Json::Value& event)
{
    // The base reads first; when it refuses the event, the lists below stay as they were.
    if (!EventInfo::setInfo(event))
        return false;
    const EventDetail detail = lastDetailOf(event);
    conditionLevel = json::number(detail.condition, "level");
    missions.clear();
    for (const Json::Value& entry : json::list(detail.condition, "activate_mission_info")) {
        SecretShopEventMission& mission = missions.emplace_back();
        mission.setInfo(entry);
        // Holds exactly one word, so that a reader may take front() without asking.
        mission.missionCondition = {readWord(json::member(entry, "mission_condition"))};
    }
    products.clear();
    for (const Json::Value& entry : json::list(detail.reward, "sell_product_list"))
        products.push_back(readProduct(entry));
    sortByOrder(products);
    return true;
}

void SecretShopEvent::updateMissionCount(const Json::Value& state)
{
    traceJson("updateMissionCount", state);
    if (state.empty())
        return;
    cameraMoveDone = json::flag(state, "tutorial");
    const auto counts = numberedMembers(state, "mission_info");
    for (SecretShopEventMission& mission : missions) {
        const NumberedMember* count = findEntry(counts, mission.missionId, &NumberedMember::number);
        // A mission that the state does not number falls to 0, whatever was counted here.
        mission.progress = count ? json::number(count->value) : 0;
        // Without any counts no goal is raised: a missionCount of 0 would otherwise pass as 0 >=
        // 0. goalReached is only set here and not cleared, so a lower count later does not take it
        // back.
        if (!counts.empty() && mission.progress >= mission.missionCount)
            mission.goalReached = true;
    }
    boughtProducts.clear();
    for (const NumberedMember& bought : numberedMembers(state, "product_buy_info"))
        boughtProducts.push_back(bought.number);
}

void SecretShopEvent::userDataReset()
{
    for (SecretShopEventMission& mission : missions)
        mission.userDataReset();
    // The products stay, being the event's and not the player's.
    boughtProducts.clear();
}

SecretShopEventProductList* SecretShopEvent::getProductList(int index)
{
    return entryAt(products, index);
}

SecretShopEventMission* SecretShopEvent::getMission(int index)
{
    return entryAt(missions, index);
}

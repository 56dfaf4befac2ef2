// Requests and replies about the goods that the house sells for room coins.
#include "Comm/CommReply.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/Json.h"

namespace {

// The one refusal that does not restart the session: the buy handler answers it by fetching the
// list again.
constexpr int kGoodsHaveChanged = 312003;
// Key of the attachment, written by the request and read again by its reply. If the two differed,
// a purchase would succeed without the stage hearing of it.
constexpr const char* kBoughtGoods = "buy_roomcoin_item";

void wait()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
}

} // namespace

// --- Goods for room coins ----------------------------------------------------------------------------------

bool Comm::houseShopRoomCoinGet()
{
    return sendHouseAction("house_coin_shop_get");
}

void Comm::processHouseShopRoomCoinGet(Json::Value& value)
{
    checkEach(__func__, value, {}, [](const Json::Value& result) {
        // Stored before the stage is told, so that it finds the new list. Without a stage the list
        // is kept all the same.
        HouseMgr::instance()->setRoomCoinShopItems(result);
        if (StageHouse* stage = StageHouse::g_stageHouse)
            stage->onHouseShopRoomCoinGet();
    });
}

// The item must not be null, as its id and price are read unchecked.
bool Comm::houseShopRoomCoinBuy(HouseShopItem* item, int count)
{
    Json::Value data;
    data["buy_info"]["shop_id"] = item->shopId;
    data["buy_info"]["buy_count"] = count;
    data["buy_info"]["price_value"] = item->priceOf(count);
    Json::Value attachment;
    attachment[kBoughtGoods]["shop_id"] = item->shopId;
    attachment[kBoughtGoods]["item_count"] = count;
    return sendHouseAction("house_coin_shop_buy", data, attachment);
}

void Comm::processHouseShopRoomCoinBuy(Json::Value& value)
{
    traceReply(__func__, value);
    StageHouse* stage = StageHouse::g_stageHouse;
    if (const Json::Value* refused = firstRefused(value)) {
        if (json::number(*refused, "error_code") != kGoodsHaveChanged)
            return restartSession(__func__, *refused, {});
        if (!stage)
            return;
        // The pair -1, -1 stands for no purchase; a success passes the shop id and the count.
        stage->onHouseShopRoomCoinBuy(-1, -1);
        wait(); // for the new list
        houseShopRoomCoinGet();
        return;
    }
    endWait();
    // Id and count come from the attachment. If it is empty, the stage is not called.
    const Json::Value& bought = json::member(attachmentOf(value), kBoughtGoods);
    if (stage && !bought.empty())
        stage->onHouseShopRoomCoinBuy(json::number(bought, "shop_id"), json::number(bought, "item_count"));
}

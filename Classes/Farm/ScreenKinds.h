// The screens for which the stage has rules of their own. They are known by the names of their classes, so
// that the stage includes no feature for them.
#pragma once

#include "Engine.h"
#include "engine/Node.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace screenKinds {

/// By its own class, not by its bases.
inline bool isOneOf(const Node* node, std::initializer_list<std::string_view> classes)
{
    return node && std::ranges::find(classes, className(*node)) != classes.end();
}

/// The player must answer these; nothing closes them for him.
inline bool isBlockingNotice(const Node* node)
{
    return isOneOf(node,
                   {"LevelUpNotice", "ItemGetEventUI", "LoginBonusUI", "ComebackLoginBonusUI", "NoticeUI"});
}

/// When it cannot open now, it stays on the stage and tries again by itself.
inline bool waitsForItsTurn(const Node* node)
{
    return isOneOf(node, {"LevelUpNotice"});
}

/// These come and go by themselves, and are never the current screen.
inline bool isSelfClosingGauge(const Node* node)
{
    return isOneOf(node, {"InventoryGauge", "RankScoreGauge", "HouseInventoryGauge"});
}

/// These show who has helped, for as long as the help lasts.
inline bool isHelpPopup(const Node* node)
{
    return isOneOf(node, {"TreeHelpUI", "TrainHelpUI"});
}

/// Not modal, yet the HUD rests under them.
inline bool isProductPopup(const Node* node)
{
    return isOneOf(node, {"SeedUI", "ProductUI", "WorkerProductUI", "EventBuildingProductUI"});
}

/// The player spends money in these, and may want more.
inline bool keepsMoneyInUse(const Node* node)
{
    return isOneOf(node, {"Shop", "ResidentEditUI", "GachaShop", "SecretShopUI"});
}

/// Who is told there that he lacks gems can still choose something cheaper.
inline bool outlastsLackOfGems(const Node* node)
{
    return isOneOf(node, {"DeliveryEmployUI", "MasteryUI"});
}

} // namespace screenKinds

/*
 * The stand shows a balloon according to counts kept in EnvMgr, and answers a tap with the shop
 * screen or with a note about the level needed. animateNotice() can be called after any change of
 * those counts: it adds, keeps or removes the one balloon held in m_notice.
 */
#include "Market/RoadsideShop.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Market/RoadsideShopMgr.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

#include <utility>

namespace {
constexpr Point kPlaceOfNotice{-25, 30};
}

Ref<RoadsideShopNotice> RoadsideShopNotice::createFromUIFile()
{
    auto notice = readUI<RoadsideShopNotice>("roadside_shop_help");
    if (!notice)
        logAssert("Failed to create RoadsideShopNotice.");
    return notice;
}

void RoadsideShopNotice::play()
{
    if (Player* player = Player::of(this))
        player->run("idle");
    else
        logAssert("Animation manager is not loaded.");
}

void RoadsideShop::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    animateNotice();
}

void RoadsideShop::animateNotice()
{
    const EnvMgr* env = EnvMgr::instance();
    // At home the sold goods count, elsewhere the goods on sale. RoadsideShopMgr::recount() keeps
    // both numbers in step.
    if ((env->isOwnHome() ? env->roadshopSoldCount : env->roadshopRegCount) < 1) {
        // The member is emptied here, so that a later call can create a new balloon.
        if (const auto notice = std::exchange(m_notice, nullptr))
            notice->removeFromParent();
        return;
    }
    if (m_notice)
        return;
    m_notice = RoadsideShopNotice::createFromUIFile();
    if (!m_notice)
        return void(ScreenLog::instance()->log(kLogTrace, "RoadsideShopNotice fault."));
    m_notice->setPosition(kPlaceOfNotice);
    addChild(m_notice);
    m_notice->play();
}

void RoadsideShop::onTouched(Touch* touch)
{
    const bool isOwn = EnvMgr::instance()->isOwnHome();
    const InventoryMgr* wallet = InventoryMgr::instance();
    bounce();
    // Leaves before the touch voice, so a stand still locked at home only bounces.
    if (isOwn && wallet->getLevel() < RoadsideShopMgr::kUnlockLevel)
        return BuildingUnlockInfoUI::showBeside(this);
    checkTouchVoiceCount();
    playTouchVoice();
    // On another farm the neighbor level decides. Without a touch, the note is placed at the
    // origin.
    if (!isOwn && wallet->getNeighborLevel() < RoadsideShopMgr::kUnlockLevel)
        UnlockInfoUI::show(0, this, touch ? toLocal(touch->location()) : Point{});
    else
        Stage::g_stage->openRoadsideShopUI();
}

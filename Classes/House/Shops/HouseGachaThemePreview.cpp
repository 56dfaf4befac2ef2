/*
 * Puts a gacha's furnished room on the stage and gives the player's own room back on closing.
 * open() remembers the room that stands there, swaps in the theme and hides the HUD; close()
 * undoes both. In between, touches go to whatever room the stage shows, and the gacha is looked up
 * by its id at each use.
 */
#include "House/Shops/HouseGachaThemePreview.h"

#include "Base/ScreenLog.h"
#include "GemShop/GemShopMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaDetailUI.h"
#include "House/Shops/houseGachas.h"
#include "Hud/IconUtil.h"

namespace {

StageHouse& stage()
{
    return *StageHouse::g_stageHouse;
}

} // namespace

Ref<HouseGachaThemePreview> HouseGachaThemePreview::createFromUIFile(const HouseGachaInfo& gacha,
                                                                     HouseMapLayer* theme)
{
    const auto preview = readUI<HouseGachaThemePreview>("house_gacha_preview");
    if (!preview) {
        logAssert("HouseGachaThemePreview loading failed.");
        return nullptr;
    }
    // Only the id is kept, not the record. The room is held weakly, so this layer does not keep it
    // alive.
    preview->m_gachaId = gacha.gachaId;
    preview->m_theme = theme;
    return preview;
}

/// The master data may have come anew since it opened.
const HouseGachaInfo* HouseGachaThemePreview::gacha() const
{
    return HouseMgr::instance()->getGachaInfoById(m_gachaId);
}

void HouseGachaThemePreview::onUILoaded()
{
    // The gacha opens again only when closing has succeeded, by which time close() has put the
    // player's own room back.
    on("onClose", [this] {
        if (close())
            stage().openGacha();
    });
    on("onPick", [this] { houseGachas::openNextPull(m_gachaId); });
    on("onGachaList", [this] {
        if (gacha())
            stage().presentOnTop(HouseGachaDetailUI::createFromUIFile(*gacha()), houseZ::kScreen);
    });
}

bool HouseGachaThemePreview::open()
{
    // The record is looked for first, so that without it the layer does not open and the stage
    // stays as it was.
    if (!gacha() || !UILayer::open())
        return false;
    if (HouseHUD* hud = stage().houseHUD())
        hud->hideAll();
    // This must come before the change, or close() would bring back the theme instead of the
    // player's room.
    m_ownRoom = stage().mapLayer();
    if (stage().changeMapLayer(m_theme)) {
        m_theme->setThemePos();
        m_theme->setAllSayHello();
    }
    GemShopMgr::instance()->askForPrices();
    refresh();
    return true;
}

bool HouseGachaThemePreview::close()
{
    // Leaving the parent may drop the last reference, and m_ownRoom is still read after that.
    const Ref<HouseGachaThemePreview> self = this;
    if (!UILayer::close())
        return false;
    removeFromParent();
    // The stage is tested here because stage() dereferences it unchecked.
    if (StageHouse* house = StageHouse::g_stageHouse) {
        if (m_ownRoom)
            house->changeMapLayer(m_ownRoom);
        if (HouseHUD* hud = house->houseHUD())
            hud->restore();
    }
    return true;
}

void HouseGachaThemePreview::refresh()
{
    if (!gacha())
        return;
    const Price price = houseGachas::priceOf(*gacha());
    IconUtil::showPrice(m_priceIcon, price, true);
    m_price->setString(std::to_string(price.value));
}

// --- Fingers -----------------------------------------------------------------------------------------------

bool HouseGachaThemePreview::pbTouchMoved(Touch* touch)
{
    if (HouseMapLayer* room = stage().mapLayer())
        room->onFingerOneMoved(touch);
    return true;
}

bool HouseGachaThemePreview::pbTouchEnded(Touch* touch)
{
    if (HouseMapLayer* room = stage().mapLayer())
        room->onFingerOneEnded(touch);
    return true;
}

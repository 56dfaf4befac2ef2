/*
 * Offers the packaged pictures in a grid and hands the choice to PortraitMgr. A tap only notes
 * chosenImageId there and redraws the grid; save applies it, and on_close leaves the portrait as
 * it was. Either way the screen goes through close, which refreshes the views that show the
 * portrait.
 */
#include "Social/PortraitEditUI.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Farm/Stage.h"
#include "Platform/KoravelManager.h"
#include "Social/PortraitMgr.h"
#include "Social/ProfileUI.h"
#include "engine/Player.h"

#include <set>

namespace {

constexpr int kPerRow = 6;
constexpr int kNoChoice = -1;

PortraitMgr& portraits()
{
    return *PortraitMgr::instance();
}

/// Nobody has a picture there.
bool hasAccountPicture()
{
    static const std::set<std::string> kWithout{"APPLE", "GUEST"};
    return !kWithout.contains(KoravelManager::instance()->getProviderID());
}

} // namespace

void PortraitEditTableItem::setPicture(int id)
{
    setName("portrait_" + std::to_string(id));
    // The number is padded to four digits: 7 gives "profile_0007_icon.png".
    m_image->swapPicture(make_string::format("profile_%04d_icon.png", id));
    // The picture in use is tested first, so tapping it shows it as selected, not as a new choice.
    Player::of(this)->run(id == portraits().selectedImageId ? "item_selected"
                          : id == portraits().chosenImageId ? "item_selecting"
                                                            : "item_normal");
}

Ref<PortraitEditUI> PortraitEditUI::createFromUIFile()
{
    auto screen = readUI<PortraitEditUI>("profile_edit_popup");
    if (!screen)
        logAssert("PortraitEditUI loading failed.");
    return screen;
}

void PortraitEditUI::onUILoaded()
{
    on("on_close", [this] { close(); });
    on("on_ok", [this] { save(false); });
    on("on_social", [this] { save(true); });
    m_pictures = make<ItemList<PortraitEditTableItem>>(
        m_tableLayer, ListLayout{.item = "profile_edit_popup_item", .perRow = kPerRow});
    m_pictures->onTap([this](PortraitEditTableItem&, int index) {
        if (const PortraitItem* picture = portraits().getPortraitItem(index))
            portraits().chosenImageId = picture->id;
        refresh();
    });
}

bool PortraitEditUI::open()
{
    // The choice is kept in PortraitMgr and outlives this screen. Without the reset, OK could
    // apply a picture that was tapped on an earlier visit and then given up.
    portraits().chosenImageId = kNoChoice;
    if (!UILayerModal::open())
        return false;
    player()->run(hasAccountPicture() ? "pelzo_google_fb" : "apple_guest");
    return true;
}

void PortraitEditUI::refresh()
{
    m_pictures->show(portraits().profileImages.size(), [](PortraitEditTableItem& item, int index) {
        const PortraitItem* picture = portraits().getPortraitItem(index);
        // getPortraitItem returns null for an index without a picture; such an item is hidden and
        // not filled.
        item.setVisible(picture);
        if (picture)
            item.setPicture(picture->id);
    });
}

void PortraitEditUI::save(bool useAccountPicture)
{
    // OK without a tap on any picture changes nothing and sends nothing, while the account's
    // picture needs no choice in the grid.
    if (useAccountPicture || portraits().chosenImageId != kNoChoice)
        portraits().selectImageSave(useAccountPicture);
    close();
}

bool PortraitEditUI::close()
{
    // If the base class does not close the screen, the views behind it are not refreshed either.
    if (!UILayerModal::close())
        return false;
    if (Stage* stage = Stage::g_stage) {
        if (auto* profile = stage->shown<ProfileUI>())
            profile->refreshPortrait();
        stage->refreshLevel();
    }
    return true;
}

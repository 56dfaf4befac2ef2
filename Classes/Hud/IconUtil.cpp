/*
 * Finds icon files and names by asking currencyIcons or the RewardKind that matches a type's name.
 * An empty path stands for no icon; the methods here log it, fall back to the coin or hide the
 * picture.
 */
#include "Hud/IconUtil.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/priceKinds.h"
#include "Inventory/RewardKind.h"
#include "engine/Files.h"
#include "engine/Picture.h"

std::string IconUtil::getEventShareData(int type, std::string* name, bool small)
{
    const std::string icon = currencyIcons::ofEventShareData(type, small);
    const bool isKnown = !icon.empty();
    if (!isKnown)
        logAssert("Invalid EventShareData icon type");
    if (name)
        *name = isKnown ? STR::getEventShareData(type) : STR::get(CURRENCY_COIN);
    return isKnown ? icon : get(CURRENCY_COIN, small);
}

std::string IconUtil::getFromType(const std::string& type, std::int64_t id, std::string* name, bool small)
{
    const int number = static_cast<int>(id);
    // Sorted out before the search in RewardKind, because an unknown number here falls back to the
    // coin instead of an empty path.
    if (type == "EVENT_SHARE_DATA")
        return getEventShareData(number, name, small);
    const RewardKind* kind = RewardKind::find(type);
    if (name)
        *name = kind ? kind->name(number) : "";
    if (!kind) {
        logAssert("Unknown type.");
        return {};
    }
    std::string icon = kind->icon(number, small);
    if (icon.empty() && kind->record)
        logAssert(std::string("Unknown ") + kind->record + " type id.");
    return icon;
}

void IconUtil::showPrice(Picture* picture, const Price& price, bool small)
{
    const RewardKind* kind = RewardKind::find(priceKinds::nameOf(price.kind));
    const std::string file = kind ? kind->icon(price.id, small) : "";
    // The picture is shown only if a file was found and swapPicture() accepted it; the && keeps an
    // empty name from reaching it.
    picture->setVisible(!file.empty() && picture->swapPicture(file));
}

std::string IconUtil::getDisabledPath(std::string path)
{
    const std::string ending = ".png";
    // "gem.png" becomes "gem_disabled.png". A path without the ending stays unchanged and is still
    // tested below.
    if (const auto at = path.find(ending); at != std::string::npos)
        path.replace(at, ending.size(), "_disabled.png");
    if (!Files::exists(path))
        logAssert("Disabled icon not found.");
    return path;
}

/*
 * Turns a rod's record and level into ready file names, texts and numbers, and puts them on
 * whichever nodes a screen has. of() does all the choosing and show() only hands out the results,
 * so a RodLook can also be read without being shown. An empty file name stands for "no picture"
 * all the way through. The remaining functions answer questions about one rod from the data in
 * TsuriMgr.
 */
#include "Tsuri/Gear/RodLook.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Hud/IconUtil.h"
#include "Tsuri/Core/TsuriItems.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <algorithm>

namespace {

const char* backdropOf(int rank)
{
    return rank == 5 || rank == 6 ? "tsuri_rod_bg_5.png" : rank == 3 || rank == 4 ? "tsuri_rod_bg_3.png" : "";
}

// The result goes into a file name, so any unknown code is turned into TSURI_WATER_ANY instead of
// asking for a picture of its own.
int waterOf(const RodInfo& kind)
{
    const bool isKnown = kind.area_code == TSURI_WATER_RIVER || kind.area_code == TSURI_WATER_SEA;
    return isKnown ? kind.area_code : TSURI_WATER_ANY;
}

void showPicture(Picture* picture, const std::string& file)
{
    // Hidden for an empty name, for which no swap is tried, and also when the swap fails, so no
    // picture of an earlier rod stays behind.
    if (picture)
        picture->setVisible(!file.empty() && picture->swapPicture(file));
}

void showText(Label* label, const std::string& text)
{
    if (label)
        label->setString(text);
}

} // namespace

RodLook RodLook::of(const RodInfo& kind, int level)
{
    const int rank = kind.rank_id;
    // Ranks are padded to two digits, so 5 gives "..._05.png"; rank 0 has no grade picture. Colour
    // and water are not padded.
    return {.image = IconUtil::getFromType("TSURI_ROD", kind.rod_id, nullptr, false),
            .backdrop = backdropOf(rank),
            .grade = rank == 0 ? "" : make_string::format("tsuri_tool_box_item_grade_%02d.png", rank),
            .largeGrade = rank == 0 ? "" : make_string::format("tsuri_tool_box_upgrade_grade_%02d.png", rank),
            .color = make_string::format("tsuri_tool_box_item_color_%d.png", kind.color_id),
            .waterIcon = make_string::format("tsuri_icon_rod_type_%d.png", waterOf(kind)),
            .name = STR::getTsuri(kind.rod_id),
            .water = waterName(kind.area_code),
            .attack = kind.attackAt(level),
            .critical = kind.criticalAt(level)};
}

// largeGrade and waterIcon have no place in Nodes; a screen that wants them reads them from the
// RodLook.
void RodLook::show(const Nodes& nodes) const
{
    showPicture(nodes.image, image);
    showPicture(nodes.backdrop, backdrop);
    showPicture(nodes.grade, grade);
    showPicture(nodes.color, color);
    showText(nodes.name, name);
    showText(nodes.water, water);
    showText(nodes.attack, std::to_string(attack));
    showText(nodes.critical, std::to_string(critical));
}

float RodLook::expShare(const TsuriRod& rod)
{
    const TsuriMgr* data = TsuriMgr::instance();
    const int need = data->getRodNeedExp(data->getRodRarity(rod.rod_id), rod.level);
    // 30 of 120 gives 0.25; without the casts the integer division would give 0. A need of 0
    // counts as full and is never divided by.
    return need > 0 ? std::clamp(static_cast<float>(rod.exp) / static_cast<float>(need), 0.f, 1.f) : 1;
}

bool RodLook::isAtMaxLevel(const TsuriRod& rod)
{
    return rod.level >= TsuriMgr::instance()->getRodMaxLevelWithId(rod.rod_id);
}

bool RodLook::suits(const RodInfo& kind, int spotId)
{
    // 0 is tested first, so TsuriMgr is not asked for a spot that does not exist.
    return spotId == 0 || kind.area_code == TSURI_WATER_ANY ||
           kind.area_code == TsuriMgr::instance()->getSpotAreaCode(spotId);
}

const std::string& RodLook::waterName(int water)
{
    return STR::get(water == TSURI_WATER_RIVER ? "TSURI_SPOT_TYPE_RIVER"
                    : water == TSURI_WATER_SEA ? "TSURI_SPOT_TYPE_SEA"
                                               : "TSURI_SPOT_TYPE_ALL_1");
}

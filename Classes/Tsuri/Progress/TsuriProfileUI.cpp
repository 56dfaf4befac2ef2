/*
 * Fills the profile screen from two sources: TsuriInventoryMgr gives the selected rod and the
 * number of kinds caught, TsuriMgr the catch counts, the best fish and the data of rods and fish.
 * refresh() does all the work and leaves the rod's part to showRod(). Nothing is written back.
 */
#include "Tsuri/Progress/TsuriProfileUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Hud/IconUtil.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

namespace {

const char* waterKey(int areaCode)
{
    switch (areaCode) {
    case TSURI_WATER_RIVER:
        return "TSURI_SPOT_TYPE_RIVER";
    case TSURI_WATER_SEA:
        return "TSURI_SPOT_TYPE_SEA";
    default:
        return "TSURI_SPOT_TYPE_ALL_1";
    }
}

} // namespace

// Returns null after the assert when the layout cannot be read, so the caller has to check.
Ref<TsuriProfileUI> TsuriProfileUI::createFromUIFile()
{
    const auto profile = readUI<TsuriProfileUI>("tsuri_profile");
    if (!profile)
        logAssert("TsuriProfileUI loading failed.");
    return profile;
}

void TsuriProfileUI::onUILoaded()
{
    on("close", [this] { close(); });
}

bool TsuriProfileUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void TsuriProfileUI::refresh()
{
    const TsuriMgr* data = TsuriMgr::instance();
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    const TsuriRod* rod = player->getSelectedRod();
    // Without a selected rod, or with one whose data is unknown, the rod's labels and pictures are
    // left untouched.
    if (const RodInfo* kind = rod ? data->getRodInfo(rod->rod_id) : nullptr)
        showRod(*kind, rod->level);

    const TsuriProfile profile = data->getProfile();
    const std::string unit = STR::get("TSURI_PROFILE_FISH");
    m_totalFishCount->setString(std::to_string(profile.catch_count_total) + unit);
    m_todayFishCount->setString(std::to_string(profile.catch_count_today) + unit);
    const int caught = player->getCaughtEntityCount();
    const int all = data->getFishCount();
    // Multiplying before dividing keeps the percentage in whole numbers: 7 of 30 gives 700 / 30 =
    // 23, while 7 / 30 would be 0. An empty fish list would divide by zero and shows 0%.
    m_completeFishCount->setString(
        make_string::format("%d/%d (%d%%)", caught, all, all == 0 ? 0 : caught * 100 / all));

    // The best fish counts only if its id is known to the fish data; otherwise the picture is
    // hidden, the name emptied and the length shown as "--".
    const bool hasBest = data->getFishInfo(profile.best_big_fish_id);
    m_bestFish->setVisible(hasBest);
    if (hasBest)
        m_bestFish->swapPicture(IconUtil::getFromType("FISH", profile.best_big_fish_id, nullptr, false));
    m_bestFishName->setString(hasBest ? STR::getTsuri(profile.best_big_fish_id) : "");
    m_bestFishLength->setString(hasBest ? std::to_string(profile.best_big_fish_length) + "cm" : "--");
    m_bestFishDate->setString(profile.best_big_fish_catch_date);
}

void TsuriProfileUI::showRod(const RodInfo& rod, int level)
{
    m_rodName->setString(STR::getTsuri(rod.rod_id) + " / LV. " + std::to_string(level));
    m_rod->swapPicture(IconUtil::getFromType("TSURI_ROD", rod.rod_id, nullptr, false));
    // Rank 0 has no grade picture. The number is padded to two digits, so rank 3 loads
    // "..._grade_03.png".
    m_rodGrade->setVisible(rod.rank_id != 0);
    if (rod.rank_id != 0)
        m_rodGrade->swapPicture(make_string::format("tsuri_tool_box_item_grade_%02d.png", rod.rank_id));
    m_rodRarity->setVisible(rod.rank_id >= 3);
    // Ranks 3 and 4 share one background, 5 and above have the other, and below 3 there is none.
    if (rod.rank_id >= 3)
        m_rodRarity->swapPicture(rod.rank_id >= 5 ? "tsuri_rod_bg_5.png" : "tsuri_rod_bg_3.png");
    m_rodColor->swapPicture("tsuri_tool_box_item_color_" + std::to_string(rod.color_id) + ".png");
    m_rodType->setString(STR::get(waterKey(rod.area_code)));
    // Power and critical are worked out for the level passed in, not read as fixed values of the
    // rod.
    m_rodPower->setString(std::to_string(rod.attackAt(level)));
    m_rodCritical->setString(std::to_string(rod.criticalAt(level)));
}

/*
 * Reveals the result of a fishing gacha, in one screen for rods and baits and another for the
 * gacha paid with fish balls. In the first, setReward() stores the rank that steps() later turns
 * into an animation, and showDetail() decides whether another pull is offered. Both screens
 * refresh the gacha shop when they have really closed, and resume the fishing music.
 */
#include "Tsuri/Shops/TsuriGachaOpenUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Inventory/Payment.h"
#include "Inventory/RewardLook.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpotResultDrop.h"
#include "Tsuri/Gear/RodLook.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Shops/tsuriGachas.h"

#include <algorithm>
#include <array>

namespace {

/// By the rank of a rod, from 0 on.
constexpr std::array kShows{"gray_gacha_progress",   "gray_gacha_progress", "gray_gacha_progress",
                            "silver_gacha_progress", "gold_gacha_progress", "rainbow_gacha_progress"};

void refreshShop()
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->refreshGachaShop();
}

} // namespace

// --- A rod or baits ----------------------------------------------------------------------------------------

Ref<TsuriGachaOpenUI> TsuriGachaOpenUI::createFromUIFile(const Reward& reward, int gachaId)
{
    const auto screen = readUI<TsuriGachaOpenUI>("tsuri_gacha_detail");
    if (!screen)
        return nullptr;
    screen->m_gachaId = gachaId;
    // The number is padded to two digits: gacha 7 shows gacha_icon_07.png.
    screen->m_machine->showPicture(make_string::format("gacha_icon_%02d.png", gachaId));
    screen->setReward(reward);
    return screen;
}

void TsuriGachaOpenUI::onUILoaded()
{
    GachaReveal::onUILoaded();
    // The next pull opens only if this screen could be closed, so that the two never overlap.
    on("on_one_more", [this] {
        if (close())
            tsuriGachas::openNextPull(m_gachaId);
    });
}

void TsuriGachaOpenUI::setReward(const Reward& reward)
{
    const RodInfo* rod =
        reward.type == "TSURI_ROD" ? TsuriMgr::instance()->getRodInfo(static_cast<int>(reward.id)) : nullptr;
    // Baits and unknown rods get rank 0, and so the plainest show.
    m_rank = rod ? rod->rank_id : 0;
    // Reads the wish for a single button and clears it in one step, so that it holds for this
    // result and not for later ones.
    m_hasOneButton = std::exchange(g_needOneBtn, false);
    m_rodNode->setVisible(rod);
    RewardLook::withFace(reward).show(m_image, m_name, m_count);
    if (!rod)
        return;
    // RewardLook has just filled in the count; a rod goes without one.
    m_count->setString("");
    const RodLook look = RodLook::of(*rod);
    look.show({.attack = m_attack, .critical = m_critical});
    m_grade->showPicture(look.largeGrade);
    m_type->showPicture(look.waterIcon);
    m_maxLevel->setString(
        fillText(STR::get("TSURI_MAX_LEVEL_IS"), {TsuriMgr::instance()->getRodMaxLevel(m_rank)}));
}

GachaReveal::Steps TsuriGachaOpenUI::steps() const
{
    // Ranks outside the table are held to its ends: 4 gives the gold show, while 7 becomes 5 and
    // gives the rainbow one.
    const auto show = static_cast<std::size_t>(std::clamp(m_rank, 0, static_cast<int>(kShows.size()) - 1));
    return {.waiting = "", .drawing = kShows[show], .shown = "get"};
}

void TsuriGachaOpenUI::showDetail()
{
    m_oneButton->setVisible(!canPullAgain());
    m_twoButtons->setVisible(canPullAgain());
}

/// Asked when the prize is seen: by then the rod is the player's.
bool TsuriGachaOpenUI::canPullAgain() const
{
    // A single button rules out another pull, whatever the player owns. An unknown gacha has the
    // same effect.
    const GachaInfo* gacha = m_hasOneButton ? nullptr : TsuriMgr::instance()->getGachaInfoById(m_gachaId);
    return gacha && payment::isAffordable({{tsuriGachas::priceOf(*gacha)}}) &&
           TsuriInventoryMgr::instance()->hasRoomForRod();
}

bool TsuriGachaOpenUI::close()
{
    // The base class may refuse to close; then the shop is left as it is and the caller learns of
    // it.
    if (!GachaReveal::close())
        return false;
    refreshShop();
    return true;
}

void TsuriGachaOpenUI::resumeMusic()
{
    SoundMgr::instance()->resumeTsuriBgm();
}

// --- For fish balls ----------------------------------------------------------------------------------------

Ref<TsuriFishballGachaOpenUI> TsuriFishballGachaOpenUI::createFromUIFile(const Reward& reward)
{
    const auto screen = readUI<TsuriFishballGachaOpenUI>("tsuri_gacha_detail_fishball");
    if (screen)
        screen->setReward(reward);
    return screen;
}

void TsuriFishballGachaOpenUI::showDetail()
{
    // An accessory does not come by mail, so its notice is hidden.
    const bool isByMail = reward().type != "TSURI_ACCESSORY";
    const bool isForFarm = !comesByTsuriMail(reward());
    m_byMail->setVisible(isByMail);
    m_byMail->setString(STR::get(isForFarm ? "TSURI_ITEM_GET_TEXT_2" : "TSURI_ITEM_GET_TEXT_3"));
    // The mark belongs to the mailbox of fishing, so goods that go to the farm do not set it.
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD; hud && isByMail && !isForFarm)
        hud->showMailNew(true);
}

bool TsuriFishballGachaOpenUI::close()
{
    if (!PrizeReveal::close())
        return false;
    refreshShop();
    return true;
}

void TsuriFishballGachaOpenUI::resumeMusic()
{
    SoundMgr::instance()->resumeTsuriBgm();
}

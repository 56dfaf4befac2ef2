/*
 * Shows the conditions of a closed spot and the first reward for clearing it, and leads on to the
 * spot's quests and collection. The factory reads the UI file and fills in the spot before anyone
 * can open the popup; both buttons later use the id kept from then.
 */
#include "Tsuri/Core/TsuriSpotUnlockPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Inventory/RewardLook.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpotCollection.h"
#include "Tsuri/Progress/TsuriSpotQuestUI.h"

namespace {

/// What opens the spot beside the level; empty when nothing else does.
std::string conditionText(const SpotInfo& spot)
{
    if (spot.unlock_type == "SPOT_COMPLETE")
        return fillText(STR::get("TSURI_LOCKED_SPOT_4"), {STR::getTsuriSpot(spot.unlock_value).name});
    // unlock_value depends on unlock_type: a spot's id above, a fish's id here. The fish is only a
    // way to the name of its spot. An unknown type or fish gives no text.
    const FishInfo* fish =
        spot.unlock_type == "FISH_GATHER" ? TsuriMgr::instance()->getFishInfo(spot.unlock_value) : nullptr;
    return fish ? fillText(STR::get("TSURI_LOCKED_SPOT_3"), {STR::getTsuriSpot(fish->spot_id).name}) : "";
}

} // namespace

Ref<TsuriSpotUnlockPopup> TsuriSpotUnlockPopup::createFromUIFile(int spotId)
{
    // If the UI file can't be read, null goes back to the caller.
    const auto popup = readUI<TsuriSpotUnlockPopup>("tsuri_spot_unlock_popup");
    if (popup)
        popup->setSpotInfo(spotId);
    return popup;
}

void TsuriSpotUnlockPopup::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onQuest", [this] { onQuest(); });
    on("onCollection", [this] { onCollection(); });
}

void TsuriSpotUnlockPopup::setSpotInfo(int spotId)
{
    m_spotId = spotId;
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(spotId);
    // Set before the null check, so that the reward is hidden for an unknown spot too.
    m_reward->setVisible(spot && !spot->clear_reward.empty());
    if (!spot)
        return logAssert("spotInfo is nullptr.");
    m_title->setString(STR::get("TSURI_LOCKED_SPOT_1"));
    m_text->setString(fillText(STR::get("TSURI_LOCKED_SPOT_2"), {spot->unlock_level}) + "\n" +
                      conditionText(*spot));
    if (spot->clear_reward.empty())
        return;
    // front() needs the check for an empty list above. Further rewards are not shown.
    const Reward& reward = spot->clear_reward.front();
    m_rewardImage->swapPicture(RewardLook::of(reward).icon);
    m_rewardCount->setString("x" + std::to_string(reward.value));
}

bool TsuriSpotUnlockPopup::open()
{
    // 0 means that no spot has been set. The base class has to open first; if it refuses, no
    // animation runs.
    if (m_spotId == 0 || !UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void TsuriSpotUnlockPopup::onQuest()
{
    StageTsuri::g_stageTsuri->presentOnTop(TsuriSpotQuestUI::createFromUIFile(m_spotId), tsuriZ::kScreen);
}

void TsuriSpotUnlockPopup::onCollection()
{
    StageTsuri::g_stageTsuri->presentOnTop(TsuriSpotCollection::createFromUIFile(m_spotId), tsuriZ::kScreen);
}

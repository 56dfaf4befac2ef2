#include "Tsuri/Core/TsuriFishBook.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Hud/IconUtil.h"
#include "Inventory/RewardLook.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

namespace {

constexpr float kItemSize = 64; // in its file
constexpr int kLargeItems = 6;

} // namespace

// --- One fish ----------------------------------------------------------------------------------------------

void TsuriSpotCollectionItem::onUILoaded()
{
    on("onFish", [this] {
        if (chosen)
            chosen(m_fishId);
    });
}

void TsuriSpotCollectionItem::setFish(const FishInfo& fish)
{
    m_fishId = fish.fish_id;
    const std::string icon = "fish_" + std::to_string(fish.fish_id);
    m_btnFish->setNormalImage(make<Picture>(icon + "_small_icon.png"));
    m_outline->swapPicture(icon + "_locked_icon.png");
    m_lockedBg->swapPicture(make_string::format("tsuri_collection_item_bg_%02d.png", fish.color_id));
    m_noticeBig->setVisible(fish.isBig());
    m_noticeRare->setVisible(fish.isBoss());
    for (Label* rarity : {m_rarity.get(), m_rarityLocked.get()})
        rarity->setString(std::to_string(fish.rare_id));
}

void TsuriSpotCollectionItem::setMode(MODE mode)
{
    constexpr const char* kLooks[] = {"select", "unlock", "locked"};
    Player::of(this)->run(kLooks[mode]);
}

void TsuriSpotCollectionItem::showUnlock(std::function<void()> done)
{
    Player::of(this)->run("open");
    Player::of(this)->onEnd(std::move(done));
}

// --- The page ----------------------------------------------------------------------------------------------

void TsuriFishBook::onUILoaded()
{
    on("onClose", [this] { close(); });
    for (TsuriSpotCollectionItem* item : m_fishItems)
        item->chosen = [this](int fishId) { setSelectedFish(fishId); };
}

void TsuriFishBook::showSpot(int spotId)
{
    const NamedText& text = STR::getTsuriSpot(spotId);
    m_spotName->setString(text.name);
    m_spotDescription->setString(text.description);

    const std::vector<FishInfo>& fish = TsuriMgr::instance()->getSpotFishInfos(spotId);
    const int shown = std::min(static_cast<int>(fish.size()), m_fishItems.size());
    for (int i = 0; i < m_fishItems.size(); ++i) {
        m_fishItems[i]->setVisible(i < shown);
        if (i < shown)
            m_fishItems[i]->setFish(fish[i]);
    }
    arrange(shown);
    setSelectedFish(0);

    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(spotId);
    if (!spot)
        return logAssert("spotInfo is nullptr.");
    const bool hasReward = !spot->clear_reward.empty();
    m_rewardImage->setVisible(hasReward);
    if (hasReward) {
        const Reward& reward = spot->clear_reward.front();
        m_rewardImage->swapPicture(RewardLook::of(reward).icon);
        m_rewardCount->setString("x" + std::to_string(reward.value));
    }
    showComplete(TsuriInventoryMgr::instance()->isSpotComplete(spotId));
}

/// In rows that fill the page, the last one in its middle.
void TsuriFishBook::arrange(int count)
{
    const int columns = count <= kLargeItems ? 3 : 4;
    const int rows = std::max((count + columns - 1) / columns, 1);
    const Size area = m_fishPlace->size();
    const float cell =
        std::min(area.width / static_cast<float>(columns), area.height / static_cast<float>(rows));
    for (int i = 0; i < count; ++i) {
        const int row = i / columns;
        const int inRow = std::min(columns, count - row * columns);
        const float x = static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2;
        const float y = static_cast<float>(rows - 1) / 2 - static_cast<float>(row);
        m_fishItems[i]->setPosition({area.width / 2 + x * cell, area.height / 2 + y * cell});
        m_fishItems[i]->setScale(cell / (kItemSize + 4));
    }
}

TsuriSpotCollectionItem* TsuriFishBook::itemOf(int fishId) const
{
    for (TsuriSpotCollectionItem* item : m_fishItems)
        if (item->isVisible() && item->fishId() == fishId)
            return item;
    return nullptr;
}

void TsuriFishBook::showComplete(bool isComplete)
{
    m_rewardCount->setVisible(!isComplete && m_rewardImage->isVisible());
    m_bonusComplete->setVisible(isComplete);
}

// --- The chosen fish ---------------------------------------------------------------------------------------

void TsuriFishBook::setSelectedFish(int fishId)
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    for (TsuriSpotCollectionItem* item : m_fishItems)
        if (item->isVisible())
            item->setMode(player->isNewFish(item->fishId()) ? TsuriSpotCollectionItem::LOCKED
                          : item->fishId() == fishId        ? TsuriSpotCollectionItem::SELECT
                                                            : TsuriSpotCollectionItem::UNLOCK);

    const FishInfo* fish = TsuriMgr::instance()->getFishInfo(fishId);
    const TsuriBook* page = fish ? player->getFishInfo(fishId) : nullptr;
    m_identified->setVisible(page);
    m_unidentified->setVisible(!page);
    m_selectedLength->setString(page ? std::to_string(page->length_max) + "cm" : "--");
    m_selectedCount->setString(page ? std::to_string(page->catch_count) : "--");
    if (!page)
        return;
    m_selectedFish->swapPicture(IconUtil::getFromType("FISH", fishId, nullptr, false));
    m_selectedColor->swapPicture("tsuri_tool_box_item_color_" + std::to_string(fish->color_id) + ".png");
    m_selectedRarity->setString(std::to_string(fish->rare_id));
    m_noticeBig->setVisible(fish->isBig());
    m_noticeBoss->setVisible(fish->isBoss());
    m_selectedName->setString(fish->getName());
    m_selectedDescription->setString(STR::getTsuriDescription(fishId));
}

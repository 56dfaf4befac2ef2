/*
 * Builds the list of rewards once the popup has loaded, and shows a balloon while a row's icon is
 * pressed. The rows work on copies of the rewards, so they don't depend on the event staying valid
 * while the popup is open.
 */
#include "MiniEvents/BingoRewardPopup.h"

#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/RewardLook.h"

#include <algorithm>
#include <cctype>

void BingoGuide::show(std::string lineId)
{
    // Apart from the diagonals, the id in small letters is itself the name of the sequence: "H2"
    // runs "h2", and "all" runs "all".
    std::ranges::transform(lineId, lineId.begin(), [](unsigned char letter) { return std::tolower(letter); });
    Player::of(this)->run(lineId == "d1" ? "cross_l" : lineId == "d2" ? "cross_r" : lineId);
}

void BingoRewardItem::setInfo(const std::string& lineId, const BingoReward& reward)
{
    m_reward = reward;
    // A row refused here keeps the pictures and texts it had before.
    if (reward.id <= 0)
        return logAssert("BingoReward fault.");
    m_guide->show(lineId);
    RewardLook::withFace(reward).show(m_icon, m_name, m_count);
    m_magnifier->setVisible(ItemInfoDeco::canShow(reward.type));
    Player::of(this)->run(reward.is_complete ? "complete" : "normal");
}

void BingoRewardItem::showItemInfo(Node* screen, Point finger) const
{
    if (m_icon->hit(finger))
        ItemInfoDeco::showAbove(screen, finger, m_reward.type, static_cast<int>(m_reward.id));
}

Ref<BingoRewardPopup> BingoRewardPopup::createFromUIFile()
{
    return readUI<BingoRewardPopup>("bingo_reward_popup");
}

void BingoRewardPopup::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_rows = make<ItemList<BingoRewardItem>>(
        m_tableLayer,
        ListLayout{.item = "bingo_reward_item", .classes = ClassTable().add<BingoGuide>("BingoGuide")});
    m_rows->onPress([this](const BingoRewardItem& row, bool isDown) {
        isDown ? row.showItemInfo(this, m_rows->lastTouch()) : ItemInfo::hide(this);
    });

    std::vector<std::pair<std::string, BingoReward>> rewards;
    if (const BingoEvent* card = EventMgr::instance()->getValidBingoEvent()) {
        rewards.emplace_back("all", card->totalReward);
        rewards.insert(rewards.end(), card->lineRewards.begin(), card->lineRewards.end());
    }
    // The lambda holds its own copy of the list, so it can fill rows after the local one is gone.
    // Index 0 is the whole card.
    m_rows->show(rewards.size(), [rewards](BingoRewardItem& row, int index) {
        const auto& [lineId, reward] = rewards[static_cast<std::size_t>(index)];
        row.setInfo(lineId, reward);
    });
}

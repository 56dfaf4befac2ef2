/*
 * Fills the list of a spot's quests and lets the player claim their rewards. createFromUIFile
 * reads the screen and showSpot builds the rows, each of which takes its quest from
 * TsuriSpotQuestMgr by index. A row keeps only the quest's id, so a tap looks the quest up again,
 * sends the claim and marks it in the manager's own data. refresh relies on the spot id that
 * showSpot stored.
 */
#include "Tsuri/Progress/TsuriSpotQuestUI.h"

#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Inventory/RewardLook.h"
#include "Toolkit/isAnyOf.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "Tsuri/Progress/flyToMailbox.h"

#include <algorithm>

namespace {

constexpr int kNameWidth = 110;
constexpr std::string_view kGoods[] = {"ITEM", "OBJECT", "RESIDENT", "TSURI_ROD", "TSURI_BAIT"};

} // namespace

std::string iconOfQuest(int questId)
{
    return make_string::format("tsuri_achieve_spot_%d_icon.png", questId);
}

// --- A row -------------------------------------------------------------------------------------------------

void TsuriSpotQuestCell::onUILoaded()
{
    on("reward", [this] { onRewardBtn(); });
}

void TsuriSpotQuestCell::setInfo(const TsuriSpotQuestInfo& quest)
{
    m_questId = quest.id;
    m_icon->swapPicture(iconOfQuest(quest.id));
    const NamedText& text = STR::getTsuriSpotQuest(quest.id);
    m_title->setString(text.name);
    m_description->setString(text.description);
    showRewards(quest);
    showProgress(*m_accrue, *m_gauge, quest.value, quest.getTarget());
    // Completed is asked first, so it wins if a quest should also count as claimable.
    Player::of(this)->run(quest.isCompleted() ? "completed" : quest.isClaimable() ? "reward" : "normal");
}

void TsuriSpotQuestCell::showRewards(const TsuriSpotQuestInfo& quest)
{
    const std::vector<StepReward>& rewards = quest.rewards;
    // One reward of a type in kGoods switches the whole row to goods. With an empty list this is
    // false, so front() below is not reached without a reward.
    const bool areGoods = std::ranges::any_of(
        rewards, [](const StepReward& reward) { return std::ranges::count(kGoods, reward.type) > 0; });
    for (Node* node : std::initializer_list<Node*>{m_itemIcon, m_itemName, m_itemCount})
        node->setVisible(areGoods);
    if (areGoods) {
        // Only the first reward is shown here; a value of 3 reads "x3".
        const RewardLook look = RewardLook::small(rewards.front());
        look.show(m_itemIcon);
        make_string::trunc(m_itemName, look.name, kNameWidth);
        m_itemCount->setString("x" + std::to_string(rewards.front().value));
    }
    for (int place = 0; place < m_rewards.size(); ++place) {
        // Both places are visited even when goods are shown, since a row may be filled again and
        // must hide what it showed before. One money reward fills place 0 and hides place 1.
        const bool isShown = !areGoods && place < std::ssize(rewards);
        m_rewardIcons[place]->setVisible(isShown);
        m_rewards[place]->setVisible(isShown);
        if (isShown) {
            RewardLook::of(rewards[place]).show(m_rewardIcons[place]);
            m_rewards[place]->setString(std::to_string(rewards[place].value));
        }
    }
}

void TsuriSpotQuestCell::onRewardBtn()
{
    TsuriSpotQuestInfo* quest = TsuriSpotQuestMgr::instance()->getQuestInfo(m_questId);
    if (!quest || !quest->isClaimable())
        return;
    Comm::instance()->tsuriGetSpotQuestReward(quest->id);
    // Marked without waiting for the server's reply. The pointer leads into the manager's data, so
    // the next refresh reads the new state.
    quest->reward_step = 1;
    flyToMailbox(*quest, 1);
    Player::of(this)->run("completed");
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<TsuriSpotQuestUI> TsuriSpotQuestUI::createFromUIFile(int spotId)
{
    auto screen = readUI<TsuriSpotQuestUI>("tsuri_quest_ui");
    if (screen)
        screen->showSpot(spotId);
    return screen;
}

void TsuriSpotQuestUI::showSpot(int spotId)
{
    m_spotId = spotId;
    const TsuriSpotQuestMgr* quests = TsuriSpotQuestMgr::instance();
    m_rows = make<ItemList<TsuriSpotQuestCell>>(m_tableLayer, ListLayout{.item = "tsuri_quest_cell"});
    m_rows->show(quests->getQuestCellCount(spotId), [spotId](TsuriSpotQuestCell& row, int index) {
        if (const auto* quest = TsuriSpotQuestMgr::instance()->getQuestInfoByIndex(index, spotId))
            row.setInfo(*quest);
    });
    // Scrolling comes after show, which tells the list how many rows there are.
    m_rows->scrollTo(quests->getFirstQuestIndex(spotId));
}

void TsuriSpotQuestUI::refresh()
{
    const TsuriSpotQuestMgr* quests = TsuriSpotQuestMgr::instance();
    m_rows->refresh();
    showCount(quests->getCompletedCount(m_spotId), quests->getQuestCellCount(m_spotId));
}

bool TsuriSpotQuestUI::close()
{
    if (const StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (TsuriSpot* spot = stage->getSpot())
            spot->showIconStatus();
    return AchieveListScreen::close();
}

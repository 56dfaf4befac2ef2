/*
 * Keeps the quests of all spots in one list, counts catches towards them and answers questions
 * about a single spot. setQuestInfo() has to come first, as it builds the goals from the server's
 * rows; updateQuestInfo() then only lays progress over them. Catches and completed fish books
 * raise the values, and announce() shows the notice and refreshes the spot's icons. The questions
 * about a spot all start from questsOf(), which filters the list anew each time.
 */
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"

#include "Base/ScreenLog.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/PlumvexCaller.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Progress/TsuriSpotQuestNotice.h"
#include "engine/Json.h"

namespace {

TsuriSpotQuestInfo readInfo(const Json::Value& row)
{
    TsuriSpotQuestInfo quest;
    quest.id = json::number(row, "quest_id");
    quest.spot_id = json::number(row, "spot_id");
    quest.type = json::text(row, "quest_type");
    quest.order_seq = json::number(row, "order_seq");

    const Json::Value& detail = json::member(row, "quest_detail");
    const Json::Value& condition = json::member(detail, "condition");
    const Json::Value& wanted = json::member(condition, "value");
    // The value may be something other than an object, and only an object has member names to
    // read.
    if (wanted.isObject())
        for (const std::string& name : wanted.getMemberNames())
            quest.conditions[name] = json::number(wanted, name);
    // A single step, whose goal is the number of catches asked for.
    quest.steps = {json::number(condition, "count")};
    for (const Json::Value& reward : json::list(detail, "reward"))
        quest.rewards.push_back({Reward::read(reward), 1});
    return quest;
}

/// Whether the fish is what the quest asks for.
bool counts(const TsuriSpotQuestInfo& quest, int fishId, int length)
{
    // Both limits include the value itself. With length 50, the BIG quest accepts 50 and refuses
    // 49, the SMALL one accepts 50 and refuses 51. A condition with any other name is never met,
    // so its quest does not count.
    const auto holds = [&](const std::pair<const std::string, int>& condition) {
        const auto& [name, value] = condition;
        if (name == "fish_id")
            return value == fishId;
        return name == "length" &&
               (quest.type == "GATHER_FISH_COUNT_BY_ID_AND_SIZE_BIG" ? length >= value : length <= value);
    };
    if (quest.type == "GATHER_FISH_COUNT")
        return true;
    if (quest.type == "GATHER_FISH_COUNT_BY_ID") {
        const auto fish = quest.conditions.find("fish_id");
        // A quest of this type without a fish_id matches no fish.
        return fish != quest.conditions.end() && fish->second == fishId;
    }
    return (quest.type == "GATHER_FISH_COUNT_BY_ID_AND_SIZE_BIG" ||
            quest.type == "GATHER_FISH_COUNT_BY_ID_AND_SIZE_SMALL") &&
           std::ranges::all_of(quest.conditions, holds);
}

} // namespace

// --- Reading -----------------------------------------------------------------------------------------------

void TsuriSpotQuestMgr::setQuestInfo(const Json::Value& list)
{
    std::vector<TsuriSpotQuestInfo> quests;
    for (const Json::Value& row : list)
        quests.push_back(readInfo(row));
    setGoals(std::move(quests));
}

// Rows are matched by quest_id, not by position. An unknown id is only traced, and the rows after
// it are still applied.
void TsuriSpotQuestMgr::updateQuestInfo(const Json::Value& list)
{
    if (m_goals.empty()) {
        ScreenLog::instance()->trace("updateQuestInfo() m_questInfo is empty.");
        return;
    }
    for (const Json::Value& row : list) {
        if (TsuriSpotQuestInfo* quest = find(json::number(row, "quest_id")))
            quest->setProgress(json::number(row, "quest_value"), json::flag(row, "is_reward"));
        else
            ScreenLog::instance()->trace("updateQuestInfo() NOT FOUND QuestInfo.");
    }
}

// --- Counting ----------------------------------------------------------------------------------------------

void TsuriSpotQuestMgr::onGatherFish(int spotId, int fishId, int length)
{
    countWhere(
        [&](const TsuriSpotQuestInfo& quest) {
            // The spot is compared first: the same fish caught elsewhere does not count, even for
            // quests that take any fish.
            return quest.spot_id == spotId && counts(quest, fishId, length);
        },
        1);
}

// Raises only the first matching quest of the spot; if there is none, nothing happens.
void TsuriSpotQuestMgr::onFishBookComplete(int spotId)
{
    const auto found = std::ranges::find_if(m_goals, [spotId](const TsuriSpotQuestInfo& quest) {
        return quest.spot_id == spotId && quest.type == "SPOT_FISH_BOOK_COMPLETE";
    });
    if (found != m_goals.end())
        setValue(*found, found->value + 1);
}

void TsuriSpotQuestMgr::announce(const TsuriSpotQuestInfo& quest, int /*step*/)
{
    PlumvexCaller::getInstance()->ACHIEVEMENT_EventOccured(
        PlumvexCaller::ACHIEVEMENT_SPOT_QUEST, InventoryMgr::instance()->getLevel(), quest.id, quest.spot_id);
    TsuriSpotQuestNotice::showSpotQuestNotice(quest.id);
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    // The quest may be announced while no stage or no spot is open; then there are no icons to
    // refresh.
    if (TsuriSpot* spot = stage ? stage->getSpot() : nullptr)
        spot->showIconStatus();
}

// --- Questions ---------------------------------------------------------------------------------------------

std::vector<const TsuriSpotQuestInfo*> TsuriSpotQuestMgr::questsOf(int spotId) const
{
    // The pointers lead into m_goals and are good only until setQuestInfo() replaces the list, so
    // they should not be stored. The order is that of m_goals.
    std::vector<const TsuriSpotQuestInfo*> quests;
    for (const TsuriSpotQuestInfo& quest : m_goals)
        if (quest.spot_id == spotId)
            quests.push_back(&quest);
    return quests;
}

bool TsuriSpotQuestMgr::existRewardable(int spotId) const
{
    return std::ranges::any_of(questsOf(spotId), &TsuriSpotQuestInfo::isClaimable);
}

int TsuriSpotQuestMgr::getCompletedCount(int spotId) const
{
    return static_cast<int>(std::ranges::count_if(questsOf(spotId), &TsuriSpotQuestInfo::isCompleted));
}

int TsuriSpotQuestMgr::getFirstQuestIndex(int spotId) const
{
    // Kept in a local variable because the iterator found below must not outlive its vector.
    const auto quests = questsOf(spotId);
    const auto found = std::ranges::find_if(quests, &TsuriSpotQuestInfo::isClaimable);
    // 0 can mean the first quest or none at all; existRewardable() tells the two apart. The index
    // fits getQuestInfoByIndex() for the same spot, since both count in the order of questsOf().
    return found == quests.end() ? 0 : static_cast<int>(found - quests.begin());
}

const TsuriSpotQuestInfo* TsuriSpotQuestMgr::getQuestInfoByIndex(std::size_t index, int spotId) const
{
    const auto quests = questsOf(spotId);
    return index < quests.size() ? quests[index] : nullptr;
}

// Despite the name it counts rewards that can be claimed, while getCompletedCount() asks
// isCompleted; the totals of the two are not comparable.
int TsuriSpotQuestMgr::getTotalCompletedCount() const
{
    return static_cast<int>(std::ranges::count_if(m_goals, &TsuriSpotQuestInfo::isClaimable));
}

/*
 * Reads achievements and their progress from the server's JSON, and answers what is reached,
 * claimed or claimable. setAchieveInfo() has to come first, since updateAchieveInfo() only fills
 * in goals that it finds by id. Deeds are narrowed down here by type, and where needed by what
 * they are about, and then handed to the counting of StepList.
 */
#include "Progress/AchieveStepList.h"

#include "Base/ScreenLog.h"
#include "engine/Json.h"

#include <charconv>
#include <numeric>

namespace {

int wholeNumber(const std::string& text)
{
    // from_chars() leaves the number alone when it can't read one, so empty text gives 0, while
    // "12a" gives 12.
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

AchieveStepInfo readInfo(const Json::Value& row)
{
    AchieveStepInfo info;
    info.id = json::number(row, "achieve_id");
    info.type = json::text(row, "achieve_type");
    info.order_seq = json::number(row, "order_seq");

    const Json::Value& detail = json::member(row, "achieve_detail");
    const Json::Value& condition = json::member(detail, "condition");
    info.condition_value = wholeNumber(json::text(condition, "value"));
    for (const Json::Value& target : json::list(condition, "step"))
        info.steps.push_back(json::number(target));
    // Every step needs a goal, so the shorter of the two decides: a max_step of 5 with 3 goals
    // gives 3 steps. Rewards listed for later steps are then not read.
    const int steps = std::clamp(json::number(row, "max_step"), 0, static_cast<int>(info.steps.size()));
    info.steps.resize(steps);
    for (int step = 1; step <= steps; ++step)
        for (const Json::Value& reward : json::list(json::member(detail, "reward"), std::to_string(step)))
            info.rewards.push_back({Reward::read(reward), step});
    return info;
}

} // namespace

void AchieveStepList::setAchieveInfo(const Json::Value& list)
{
    std::vector<AchieveStepInfo> goals;
    for (const Json::Value& row : list)
        goals.push_back(readInfo(row));
    setGoals(std::move(goals));
}

void AchieveStepList::updateAchieveInfo(const Json::Value& list)
{
    // Progress that comes before the goals is dropped, and showNews() is not called.
    if (m_goals.empty()) {
        ScreenLog::instance()->trace("updateAchieveInfo() m_achiveList is empty.");
        return;
    }
    for (const Json::Value& row : list) {
        if (AchieveStepInfo* info = find(json::number(row, "achieve_id")))
            info->setProgress(json::number(row, "achieve_value"), json::number(row, "reward_step"));
        else
            ScreenLog::instance()->trace("updateAchieveInfo() NOT FOUND AchieveInfo.");
    }
    showNews();
}

int AchieveStepList::getAchieveCount() const
{
    return std::accumulate(m_goals.begin(), m_goals.end(), 0, [](int sum, const AchieveStepInfo& info) {
        // Counts steps, not achievements: two achievements of 3 steps each make 6.
        return sum + static_cast<int>(info.steps.size());
    });
}

int AchieveStepList::getCompletedCount() const
{
    // Steps are claimed in order, so the number of the last claimed step is also how many are
    // claimed.
    return std::accumulate(m_goals.begin(), m_goals.end(), 0,
                           [](int sum, const AchieveStepInfo& info) { return sum + info.reward_step; });
}

int AchieveStepList::getFirstAchieveIndex() const
{
    const auto found = std::ranges::find_if(m_goals, &AchieveStepInfo::isClaimable);
    return found == m_goals.end() ? 0 : static_cast<int>(found - m_goals.begin());
}

void AchieveStepList::onAchieve(std::string_view type, int amount)
{
    countWhere([type](const AchieveStepInfo& info) { return info.type == type; }, amount);
}

void AchieveStepList::onAchieve(std::string_view type, int amount, int about)
{
    countWhere(
        [type, about](const AchieveStepInfo& info) {
            return info.type == type && info.condition_value == about;
        },
        amount);
}

void AchieveStepList::reach(std::string_view type, int value)
{
    for (AchieveStepInfo& info : m_goals)
        if (info.type == type)
            setValue(info, value);
}

/*
 * Shows a drawn prize, either a plain reward or a resident whose experience counts up. setReward()
 * or setResident() must come before open(), which refuses a resident mode without a resident. The
 * mode picks the animation that steps() names, and showDetail() fills the view. For a resident,
 * countUp() then queues timed steps that updateExp() plays one after another, frame by frame.
 */
#include "Gacha/ResidentReveal.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Map/Dweller.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>
#include <map>

namespace {

constexpr const char* kCounting = "updateExp";
constexpr int kRareRank = 4;
// Keeps a nearly empty gauge from shrinking to less than this; at a share of zero it is hidden
// instead.
constexpr float kLeastGaugeWidth = 6;

constexpr float kBeforeCounting = 1.5f;
constexpr float kCountSeconds = 0.46f;
constexpr float kPause = 0.4f;

// MODE_FIELD_UPGRADE has no entry because setResident() turns it into MODE_LEVEL_UP.
const std::map<ResidentReveal::MODE, const char*> kShown = {
    {ResidentReveal::MODE_NEW, "new"},
    {ResidentReveal::MODE_LEVEL_UP, "upgrade_level_up"},
    {ResidentReveal::MODE_REWARD, "item"},
    {ResidentReveal::MODE_EXP_UP, "upgrade_exp_up"}};

} // namespace

void ResidentReveal::setReward(const Reward& reward)
{
    m_mode = MODE_REWARD;
    m_resident.reset();
    PrizeReveal::setReward(reward);
}

void ResidentReveal::setResident(int mode, int residentId, int previousLevel, int previousExp)
{
    // The old level's need is looked up here, since the facts of the resident give the need of his
    // present level only. An unknown id gives zeros.
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(residentId);
    setResident(mode, ResidentFacts::ofFarm(residentId), kind ? kind->maxGrade : 0,
                {previousLevel, previousExp, kind ? kind->getLevelUpExp(previousLevel) : 0});
}

void ResidentReveal::setResident(int mode, std::optional<ResidentFacts> resident, int highestLevel,
                                 const ResidentStanding& before)
{
    // Without the draw the reveal goes straight to the level-up, which otherwise plays as any
    // other.
    if (mode == MODE_FIELD_UPGRADE)
        m_wantsReveal = false;
    m_mode = mode == MODE_FIELD_UPGRADE ? MODE_LEVEL_UP : static_cast<MODE>(mode);
    m_resident = std::move(resident);
    m_highestLevel = highestLevel;
    m_before = before;
}

void ResidentReveal::onUILoaded()
{
    PrizeReveal::onUILoaded();
    // Kept before updateExp() first resizes the gauge, as each later width is a share of this one.
    m_fullGauge = m_gauge->size();
}

bool ResidentReveal::open()
{
    if (m_mode != MODE_REWARD && !m_resident) {
        logAssert("residentInfo is nullptr.");
        return false;
    }
    return PrizeReveal::open();
}

GachaReveal::Steps ResidentReveal::steps() const
{
    const auto shown = kShown.find(m_mode);
    if (shown == kShown.end())
        logAssert("Unknown resident detail mode.");
    // An unknown mode is logged and then shown like MODE_NEW, so there is an animation to play in
    // any case.
    const char* draw = isRareDraw() ? "rare_gacha_progress" : "gacha_progress";
    return {.waiting = "",
            .drawing = m_wantsReveal ? draw : "",
            .shown = shown == kShown.end() ? kShown.at(MODE_NEW) : shown->second};
}

bool ResidentReveal::isRarePrize() const
{
    // A resident goes by his rank alone. Any other prize needs a known gacha to look up its grade,
    // and without one it counts as not rare.
    return m_resident ? m_resident->rank >= kRareRank : gacha() && gacha()->getRareGrade(reward().id) > 0;
}

bool ResidentReveal::standsForResident() const
{
    const GachaInfo* pulled = m_resident ? nullptr : gacha();
    // A reward that is not in the gacha's own list of prizes must have come as a substitute. Type
    // and id both have to match, for an id alone could belong to another type.
    return pulled && std::ranges::none_of(pulled->probList, [this](const GachaOutputInfo& prize) {
               return prize.type == reward().type && prize.id == reward().id;
           });
}

void ResidentReveal::showDetail()
{
    PrizeReveal::showDetail();
    m_oneButton->setVisible(m_hasOneButton);
    m_twoButtons->setVisible(!m_hasOneButton);
    // At most one of the two effects shows: the item's without a resident, the resident's with
    // one.
    m_rareItem->setVisible(!m_resident && isRarePrize());
    m_rareResident->setVisible(m_resident && isRarePrize());
    m_whyOther->setVisible(standsForResident());
    if (m_resident)
        showResident();
}

// --- A resident --------------------------------------------------------------------------------------------

void ResidentReveal::showResident()
{
    m_resident->showFigure(m_figure, {});
    // The figure has to be in place before this loop can find it; children that are not a Dweller
    // are passed over.
    for (const Ref<Node>& child : m_figure->children())
        if (auto* figure = dynamic_cast<Dweller*>(child.get()))
            figure->animateDisplayGet();
    m_name->setString(m_resident->name);
    m_stars->showPicture(rankStarsFile(m_resident->rank));
    m_maxGrade->setString(std::to_string(m_highestLevel));
    showBonus(*m_bonus, *m_resident);

    // A level-up starts with the old level and its reward; the steps queued by countUp() put in
    // the new ones later. The other modes show the present level at once.
    const int level = m_mode == MODE_LEVEL_UP ? m_before.level : m_resident->level;
    refreshGrade(level);
    refreshReward(level);
    if (const auto reward = m_resident->rewards.find(level); reward != m_resident->rewards.end()) {
        reward->second.setRewardIcon(m_rewardIcon);
        m_time->setString(TimeUtil::toString(reward->second.time));
    }
    countUp();
}

void ResidentReveal::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const
{
    badge.showRankingBonus(resident.id, resident.level);
}

void ResidentReveal::refreshGrade(int level)
{
    m_grade->setString("Lv." + std::to_string(level));
}

void ResidentReveal::refreshReward(int level)
{
    const auto reward = m_resident->rewards.find(level);
    m_reward->setString(reward == m_resident->rewards.end() ? ""
                                                            : "+" + std::to_string(reward->second.value));
}

// --- His experience ----------------------------------------------------------------------------------------

void ResidentReveal::countUp()
{
    // Drops steps left from an earlier showing, which would otherwise play first.
    m_counts.clear();
    const int level = m_resident->level, exp = m_resident->exp, needed = m_resident->expNeeded;
    if (m_mode == MODE_NEW) {
        insertExp(kBeforeCounting, exp, exp, needed);
    } else if (m_mode == MODE_EXP_UP) {
        // The level is the same before and after, so one need serves both steps.
        insertExp(kBeforeCounting, m_before.exp, m_before.exp, needed);
        insertExp(kCountSeconds, m_before.exp, exp, needed);
    } else if (m_mode == MODE_LEVEL_UP) {
        // From 80/100 on level 3 to 20/150 on level 4: 80/100 stands for 1.5 s, runs to 100/100 in
        // 0.46 s, the label turns to Lv.4, and after 0.4 s the count runs from 0/150 to 20/150.
        // Another 0.4 s later the reward changes.
        const int before = m_before.expNeeded;
        insertExp(kBeforeCounting, m_before.exp, m_before.exp, before);
        insertExp(kCountSeconds, m_before.exp, before, before, [this, level] { refreshGrade(level); });
        insertExp(kPause, before, before, before);
        const auto finish = [this, level] { refreshReward(level); };
        // With no further level to count into, the gauge stays full for this step and then the
        // reward changes.
        if (m_resident->isMaxLevel) {
            insertExp(kCountSeconds, before, before, before, finish);
        } else {
            insertExp(kCountSeconds, 0, exp, needed);
            insertExp(kPause, exp, exp, needed, finish);
        }
    }
    schedule(kCounting, everyFrame(), [this](float seconds) { updateExp(seconds); });
    // Draws the first step now, so the labels of the UI file are not seen until the next frame.
    updateExp(0);
}

void ResidentReveal::insertExp(float duration, int from, int to, int max, std::function<void()> then)
{
    m_counts.push_back({.duration = duration, .from = from, .to = to, .max = max, .then = std::move(then)});
}

// Plays the front step and removes it when its time is up. Every duration must be above zero, as
// it divides the elapsed time. Time beyond the end of a step is not carried into the next.
void ResidentReveal::updateExp(float seconds)
{
    if (m_counts.empty())
        return unschedule(kCounting);
    ExpLabelStep& step = m_counts.front();
    step.elapsed = std::min(step.elapsed + seconds, step.duration);
    // Halfway through a step from 80 to 100 of 100 the count is 90 and the share 0.9; a gauge 200
    // wide is then drawn 180 wide.
    const float count = static_cast<float>(step.from) +
                        static_cast<float>(step.to - step.from) * step.elapsed / step.duration;
    // A max of 0 means there is no next level: the gauge is full and the label reads MAX, without
    // a division by zero.
    const float share = step.max > 0 ? std::min(count / static_cast<float>(step.max), 1.0f) : 1;
    m_exp->setString(step.max > 0 ? std::to_string(static_cast<int>(count)) + "/" + std::to_string(step.max)
                                  : "MAX");
    m_gauge->setVisible(share > 0);
    m_gauge->setSize({std::max(share * m_fullGauge.width, kLeastGaugeWidth), m_fullGauge.height});
    if (step.elapsed < step.duration)
        return;
    // Moved out first, because pop_front() destroys the step that holds it. The queue is already
    // in order when the callback runs.
    const auto then = std::move(step.then);
    m_counts.pop_front();
    if (then)
        then();
}

/*
 * Runs the popup of a single resident and leaves to its subclasses where the facts come from and
 * what the buttons do. On opening it asks facts() once, picks the animation that fits, and hands
 * the facts to show(), which fills the labels, reward icons and gauge. Along the way show() builds
 * m_helps, the list of parts that can be explained. The touch handlers search that list and share
 * m_explained, the part whose balloon is open. The resident's id has to be set before the popup
 * opens.
 */
#include "Residents/ResidentSheet.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/Currency.h"
#include "Inventory/ItemInfo.h"
#include "Modes/StageInterface.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>

namespace {

constexpr Point kFeet{0, -30};
constexpr Size kFullGauge{104, 10};
// Keeps a little experience visible: a share of 0.01 would be about 1 wide and is drawn 6 wide.
constexpr float kLeastGaugeWidth = 6;

constexpr Point kGradeBalloon{-101, 18};
constexpr Point kTimeBalloon{19, 66};
constexpr Point kResidentBalloon{-162, 67};
constexpr Point kRewardBalloon{62, 110};

} // namespace

void ResidentRewardIcon::show(const std::string& picture, std::int64_t amount, int level, int reached)
{
    // The blank picture has no dimmed twin, so it is named in full. Otherwise a level above the
    // reached one is dimmed: "resident_bonus_coin" at level 3 with 2 reached becomes
    // resident_bonus_coin_dimmed.png.
    m_icon->swapPicture(picture.empty() ? "dummy_blank.png"
                                        : picture + (level <= reached ? ".png" : "_dimmed.png"));
    m_level->setString("Lv." + std::to_string(level));
    m_count->setString("+" + std::to_string(amount));
    // Levels start at 1, so a `reached` of 0 locks them all.
    Player::of(this)->run(level == reached ? "current" : level < reached ? "unlocked" : "locked");
}

// Both are defined here because ItemInfo is complete only in this file; the header merely declares
// the class that m_balloon refers to.
ResidentSheet::ResidentSheet() = default;
ResidentSheet::~ResidentSheet() = default;

void ResidentSheet::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    // The three deeds are virtual, so the subclass's version runs. They are ignored unless the
    // popup is open, which keeps a tap during closing from acting again; onClose has no such test.
    for (const auto& [selector, action] :
         {std::pair{"onSelect", &ResidentSheet::onSelect}, std::pair{"onRelease", &ResidentSheet::onRelease},
          std::pair{"onChange", &ResidentSheet::onChange}})
        on(selector, [this, action] {
            if (isOpen())
                (this->*action)();
        });
    // Without its layout there is no balloon, and the popup works on without help; showHelpAt and
    // hideHelp both test for it.
    if ((m_balloon = ItemInfo::createFromUIFile()))
        m_top->addChild(m_balloon);
    hideHelp();
}

bool ResidentSheet::open()
{
    if (!UILayerModal::open())
        return false;
    const auto resident = facts();
    // The base class has opened by now, so a missing kind has to be closed again, not just
    // reported.
    if (!resident) {
        close();
        return false;
    }
    player()->run(openingSequence(*resident));
    show(*resident);
    // Release and change are optional in the layout, so their pointers may be null.
    for (JellButton* button : {m_select.get(), m_change.get(), m_release.get()})
        if (button)
            button->revertScale();
    return true;
}

void ResidentSheet::openOverList(int residentId, int z)
{
    // The id is set before presenting, so that it is there when the popup asks for its facts.
    m_residentId = residentId;
    if (StageInterface* stage = StageInterface::m_instance; stage && !stage->shown<ResidentSheet>())
        stage->presentOnTop(this, z);
}

// --- What it shows -----------------------------------------------------------------------------------------

const char* ResidentSheet::openingSequence(const ResidentFacts& resident) const
{
    // View-only goes before everything else, and whether he is free matters only for one who is
    // owned.
    return m_isViewOnly || !resident.isOwned ? "open_0" : resident.isFree() ? "open_1" : "open_2";
}

void ResidentSheet::show(const ResidentFacts& resident)
{
    resident.showFigure(m_figure, kFeet);
    m_stars->showPicture(rankStarsFile(resident.rank));
    m_name->setString(resident.name);
    m_level->setString("Lv." + std::to_string(resident.level));
    // Replaces the whole list, so showRewards, which appends to it, has to come after.
    m_helps = {{m_gradeHelp, kGradeBalloon, STR::get("LITTLE_TOBBIN_GRADE_HELP_NAME"), gradeHelp()},
               {m_timeHelp, kTimeBalloon, STR::get("RESIDENT_TIME"), timeHelp()},
               {m_residentHelp, kResidentBalloon, resident.name, resident.description, true}};
    showRewards(resident);
    showExperience(resident);
}

void ResidentSheet::showRewards(const ResidentFacts& resident)
{
    // A level missing from the table is logged and leaves the time empty; the icons are still
    // filled.
    const auto current = resident.rewards.find(resident.level);
    if (current == resident.rewards.end())
        logAssert("Invalid resident level");
    m_rewardTime->setString(current == resident.rewards.end() ? ""
                                                              : TimeUtil::toString(current->second.time));

    for (int level = 1; level <= m_rewards.size(); ++level) {
        ResidentRewardIcon* icon = m_rewards[level - 1];
        const auto reward = resident.rewards.find(level);
        // A level without a reward hides its icon and gets no help entry, so an empty spot
        // explains nothing.
        icon->setVisible(reward != resident.rewards.end() && !reward->second.type.empty());
        if (!icon->isVisible())
            continue;
        icon->show(pictureOf(reward->second), reward->second.value, level,
                   resident.isOwned ? resident.level : 0);
        m_helps.push_back(
            {icon, kRewardBalloon, STR::get("RESIDENT_BONUS"), STR::getDescription("RESIDENT_BONUS")});
    }
}

// The base knows pictures for experience and coins only. Anything else is logged and returned
// empty, which the icon shows as blank; a subclass with other rewards overrides this.
std::string ResidentSheet::pictureOf(const Reward& reward) const
{
    if (reward.type == "ETC")
        return "resident_bonus_exp";
    if (reward.type == "CURRENCY" && reward.id == CURRENCY_COIN)
        return "resident_bonus_coin";
    logAssert(reward.type == "CURRENCY" ? "Invalid reward targetId" : "Invalid reward type");
    return {};
}

std::string ResidentSheet::gradeHelp() const
{
    return STR::get("LITTLE_TOBBIN_GRADE_HELP_DESC");
}

std::string ResidentSheet::timeHelp() const
{
    return STR::getDescription("RESIDENT_TIME");
}

void ResidentSheet::showExperience(const ResidentFacts& resident)
{
    const bool isFull = resident.isMaxLevel || (resident.isOwned && resident.exp >= resident.expNeeded);
    // With no experience the gauge is hidden, as the least width would otherwise show some.
    m_gauge->setVisible(isFull || resident.exp > 0);
    if (m_gauge->isVisible()) {
        // A full gauge skips the division, so expNeeded plays no part at the highest level. With
        // 30 of 120 the share is 0.25 and the width 26.
        const float share =
            isFull ? 1 : static_cast<float>(resident.exp) / static_cast<float>(resident.expNeeded);
        m_gauge->setSize({std::max(share * kFullGauge.width, kLeastGaugeWidth), kFullGauge.height});
    }
    m_exp->setString(resident.isMaxLevel
                         ? "MAX"
                         : std::to_string(resident.exp) + "/" + std::to_string(resident.expNeeded));
}

// --- The balloon -------------------------------------------------------------------------------------------

void ResidentSheet::showHelpAt(Point world)
{
    // Where parts overlap, the first in the list wins: grade, time and resident come before the
    // reward icons.
    const auto help =
        std::ranges::find_if(m_helps, [world](const Help& each) { return each.target->hit(world); });
    if (help == m_helps.end() || !m_balloon)
        return;
    if (help->isOfResident)
        m_balloon->residentRefresh(help->title, help->text);
    else
        m_balloon->refresh(help->title, help->text);
    m_balloon->setPosition(help->balloonAt);
    m_balloon->setVisible(true);
    // Remembered so that onTouchMoved can tell when the finger leaves this part.
    m_explained = help->target;
}

void ResidentSheet::hideHelp()
{
    m_explained = nullptr;
    if (m_balloon)
        m_balloon->setVisible(false);
}

bool ResidentSheet::onTouchBegan(Touch* touch, TouchEvent* event)
{
    showHelpAt(touch->location());
    return UILayerModal::onTouchBegan(touch, event);
}

void ResidentSheet::onTouchMoved(Touch* touch, TouchEvent* event)
{
    // Leaving the part closes the balloon for the rest of the touch: sliding back does not reopen
    // it, since only a new touch shows help.
    if (m_explained && !m_explained->hit(touch->location()))
        hideHelp();
    UILayerModal::onTouchMoved(touch, event);
}

void ResidentSheet::onTouchEnded(Touch* touch, TouchEvent* event)
{
    hideHelp();
    UILayerModal::onTouchEnded(touch, event);
}

void ResidentSheet::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    hideHelp();
    UILayerModal::onTouchCancelled(touch, event);
}

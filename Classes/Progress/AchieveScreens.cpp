/*
 * Drives what the achievement screens have in common: banners that come one at a time, the rows of
 * a list, and the popup that claims. A banner's run() plays it, puts it off or closes it, and
 * close() calls onEnded() before the banner leaves its parent. Whoever uses the queue asks
 * holdBack() first, calls show() only if that is false, and calls next() when a banner has ended.
 * In the popup, OK hands the state of the check button to the derived claim() and then closes.
 */
#include "Progress/AchieveScreens.h"

#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Events/EventBoardNotice.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "Modes/StageInterface.h"
#include "Mystery/RewardShow.h"
#include "Shell/LoadingLayer.h"
#include "Toolkit/isAnyOf.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tutorial/CutscenePlayer.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kRetrySeconds = 0.33f;
constexpr const char* kGiveWay = "give way";
constexpr float kGiveWaySeconds = 0.1f;
constexpr float kReadSeconds = 1.5f;
constexpr float kGaugeEnds = 6;
constexpr float kGaugeWay = 100;

} // namespace

std::string AchieveLook::stepBadge() const
{
    return make_string::format("achieve_item_rank_step%d.png", step);
}

void showProgress(Label& figures, Panel& gauge, int value, int goal)
{
    figures.setString(make_string::format("%d/%d", value, goal));
    gauge.setVisible(value >= 1);
    // A value of 3 with a goal of 10 gives 30, and so a width of 36; a reached goal gives 106.
    // Comparing first also keeps 0 of 0 from being divided.
    const float way =
        value >= goal ? kGaugeWay : static_cast<float>(value) * kGaugeWay / static_cast<float>(goal);
    gauge.setWidth(kGaugeEnds + std::clamp(way, 0.f, kGaugeWay));
}

Point middleOfScreen()
{
    return {View::visibleSize().width / 2, View::visibleSize().height / 2};
}

// --- The banner --------------------------------------------------------------------------------------------

void AchieveBanner::show(const AchieveLook& look, Picture& icon, Picture& badge)
{
    icon.swapPicture(look.icon);
    badge.swapPicture(look.stepBadge());
    tell(STR::get("ACHIEVE_COMPLETED"), look.text.name);
}

void AchieveBanner::tell(const std::string& message, const std::string& title)
{
    m_message->setString(message);
    m_title->setString(title);
}

void AchieveBanner::run()
{
    if (isSomethingInTheWay())
        return delayOpen();
    // Asked at each try, since the figures may have changed while the banner waited.
    if (!isStillReached(m_reached))
        return close();
    setVisible(true);
    if (!Player::of(this)->run(m_sequence))
        return close(); // or those behind it would wait for ever
    Player::of(this)->onEnd([this] { close(); });
    // Looks again every 0.1 seconds while the banner plays. If something comes in the way before
    // 1.5 seconds have been counted, the banner goes back to waiting; after that it counts as read
    // and closes. The count starts from 0 with each run().
    schedule(kGiveWay, every(kGiveWaySeconds), [this, shown = 0.f](float seconds) mutable {
        shown += seconds;
        if (isSomethingInTheWay())
            shown < kReadSeconds ? delayOpen() : close();
    });
}

bool AchieveBanner::isSomethingInTheWay() const
{
    // Only visible children of the same parent count. The banner has to leave itself out, being an
    // AchieveBanner too, or it would wait for itself. A TsuriSpot is in the way only while it is
    // not at rest.
    const auto isInTheWay = [this](const Node* other) {
        const auto* spot = dynamic_cast<const TsuriSpot*>(other);
        return other != this && other->isVisible() &&
               (isAnyOf<UILayerModal, RewardShow, CutscenePlayer, LoadingLayer, AchieveBanner,
                        EventBoardNotice, HouseGachaThemePreview>(other) ||
                (spot && !spot->isAtRest()));
    };
    return parent() && std::ranges::any_of(parent()->children(), isInTheWay);
}

void AchieveBanner::delayOpen()
{
    Player::of(this)->stop();
    // Otherwise the check would go on behind the hidden banner, and would start one more retry
    // each time it found something in the way.
    unschedule(kGiveWay);
    setVisible(false);
    run(sequence({delay(kRetrySeconds), call([this] { run(); })}));
}

void AchieveBanner::close()
{
    // Nothing may follow the removal, which can drop the last reference to the banner; the queue
    // holds only a weak one.
    onEnded();
    removeFromParent();
}

bool AchieveBannerQueue::holdBack(Reached reached)
{
    // A banner that is gone, or has left its parent, holds nobody back.
    if (!m_shown || !m_shown->parent())
        return false;
    m_waiting.push(reached);
    return true;
}

void AchieveBannerQueue::show(Ref<AchieveBanner> banner, Reached reached, Node& stage, int z)
{
    // All of this has to stand before run(), which looks at the parent's children and at
    // m_reached. It may also close the banner at once, and an onEnded() that calls next() must not
    // have m_shown overwritten afterwards.
    banner->m_reached = reached;
    m_shown = banner.get();
    stage.addChild(banner, z);
    banner->run();
}

std::optional<AchieveBannerQueue::Reached> AchieveBannerQueue::next()
{
    // While onEnded() runs, the banner still has its parent, so holdBack() would go on saying yes
    // if this were left to the removal.
    m_shown = nullptr;
    if (m_waiting.empty())
        return {};
    const Reached oldest = m_waiting.front();
    m_waiting.pop();
    return oldest;
}

// --- The list ----------------------------------------------------------------------------------------------

void AchieveRow::show(const AchieveLook& look, int value, int goal, bool isAllClaimed)
{
    m_icon->swapPicture(look.icon);
    m_badge->swapPicture(look.stepBadge());
    if (m_name)
        m_name->setString(look.text.name);
    m_description->setString(fillText(look.text.description, {goal}));
    showProgress(*m_accrue, *m_gauge, value, goal);
    // Being claimed goes before the figures: 10 of 10 plays "completed" once all is claimed, and
    // "reward" until then.
    Player::of(this)->run(isAllClaimed ? "completed" : value < goal ? "normal" : "reward");
}

void AchieveListScreen::onUILoaded()
{
    on("close", [this] { close(); });
}

bool AchieveListScreen::close()
{
    if (!UILayerModal::close())
        return false;
    if (const StageInterface* stage = StageInterface::m_instance)
        if (auto* popup = stage->shown<AchieveClaimPopup>())
            popup->close();
    return true;
}

void AchieveListScreen::showCount(int done, int all)
{
    m_count->setString(make_string::format("%d/%d", done, all));
}

// --- The claim ---------------------------------------------------------------------------------------------

void AchieveClaimPopup::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onOk", [this] { onOk(); });
    on("on_check", [this] { onCheckBtn(); });
}

void AchieveClaimPopup::show(const AchieveLook& look, int gemsForSharing)
{
    m_name->setString(look.text.name);
    m_icon->swapPicture(look.icon);
    // Step 2 shows m_badges[1] alone; a step outside 1 to 3 shows no badge.
    for (int step = 1; step <= 3; ++step)
        m_badges[step - 1]->setVisible(step == look.step);
    m_sharingGems->setString("+" + std::to_string(gemsForSharing));
}

bool AchieveClaimPopup::open()
{
    if (!UILayerModal::open())
        return false;
    m_checkBtn->setChecked(false); // nothing is shared unasked
    player()->run("open_guest");
    return true;
}

void AchieveClaimPopup::onCheckBtn()
{
    m_checkBtn->setChecked(!m_checkBtn->isChecked());
}

void AchieveClaimPopup::onOk()
{
    // A press that arrives after the popup has closed must not claim again.
    if (!isOpen())
        return;
    claim(m_checkBtn->isChecked());
    close();
}

// Any stage: notices, things that fly and sink, and what is reported.
#include "Modes/StageInterface.h"

#include "Base/ScreenLog.h"
#include "Data/Item.h"
#include "Hud/IconUtil.h"
#include "Inventory/award.h"
#include "Modes/Flight.h"
#include "Platform/PlumvexCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveNotice.h"
#include "Shell/LoginLayer.h"
#include "Toolkit/UILayer.h"
#include "Toolkit/readUI.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Picture.h"

#include <utility>

namespace {

// Both are offsets from the place that the icon sinks into: it starts 80 above it and ends 10
// above, already faded out.
constexpr Point kSinksFrom{0, 80};
constexpr Point kSinksTo{0, 10};
constexpr float kSinkSeconds = 1;
constexpr float kSunkScale = 0.5f;
constexpr int kInputIconTag = 1;
constexpr int kInputCountTag = 2;

// Answers null both for a missing child and for one of another kind, and logs either. The parent
// itself must not be null.
template <class Kind>
Kind* tagged(const Node* parent, int tag, const char* what, const char* caller)
{
    auto* child = dynamic_cast<Kind*>(parent->childByTag(tag));
    if (!child)
        ScreenLog::instance()->log(kLogTrace, "%s is NULL in %s.", what, caller);
    return child;
}

} // namespace

// --- Achievements ------------------------------------------------------------------------------------------

void StageInterface::showAchieveNotice(AchieveInfo* achievement, int step)
{
    auto& banners = stageState<AchieveBannerQueue>();
    // A step that the queue holds back is not shown now; onEndAchieveNotice asks the queue for
    // what comes next.
    if (banners.holdBack({achievement->achieveId, step}))
        return;
    showAchieveNew(AchieveMgr::instance()->existRewardable());
    const auto notice = AchieveNotice::createFromUIFile();
    // A notice that cannot be made counts as ended, or those waiting behind it would not get their
    // turn.
    if (!notice)
        return onEndAchieveNotice(achievement);
    notice->setAchieveInfo(achievement, step);
    banners.show(notice, {achievement->achieveId, step}, *this, stageZ::kEventNotice);
}

void StageInterface::onEndAchieveNotice(AchieveInfo*)
{
    // Steps whose achievement is not found are dropped, and the first one that is found is shown.
    // If its notice fails as well, showAchieveNotice comes back here, with one step less in the
    // queue each time.
    while (const auto reached = stageState<AchieveBannerQueue>().next())
        if (AchieveInfo* next = AchieveMgr::instance()->getAchieveInfo(reached->achieveId))
            return showAchieveNotice(next, reached->step);
}

// --- What sinks and flies ----------------------------------------------------------------------------------

void StageInterface::sink(Picture* icon, const std::string& file, Point into, float wait, Action atLast)
{
    icon->swapPicture(file);
    icon->setAnchor({0.5f, 0.5f});
    // The place is in the space of the icon's parent, not of the stage.
    icon->setPosition(into + kSinksFrom);
    icon->setVisible(false);
    // The icon waits hidden, then falls, shrinks and fades together within one second. atLast runs
    // only after that, so it may remove the icon.
    icon->run(sequence({delay(wait), show(),
                        together({moveTo(kSinkSeconds, into + kSinksTo), scaleTo(kSinkSeconds, kSunkScale),
                                  fadeTo(kSinkSeconds, 0)}),
                        std::move(atLast)}));
}

void StageInterface::showInput(Point at, Item* item, int count, float wait)
{
    // Without an item there is no picture to sink, and nothing is shown.
    if (item)
        sinkWithCount(item->iconFile(), count, at, wait);
}

void StageInterface::showInput(Point at, CURRENCY_TYPE currency, int amount, float wait)
{
    sinkWithCount(IconUtil::get(currency, false), amount, at, wait);
}

void StageInterface::sinkWithCount(const std::string& file, int count, Point into, float wait)
{
    // Each part is looked for only if the one before was found, so the single check of the label
    // covers all three. The label is a child of the icon and therefore sinks along with it.
    const auto layer = getAnimationLayerFromUIFile("seed");
    auto* icon = layer ? tagged<Picture>(layer, kInputIconTag, "icon", "showInput") : nullptr;
    auto* label = icon ? tagged<Label>(icon, kInputCountTag, "text", "showInput") : nullptr;
    if (!label)
        return;
    // The minus is put in front here, so the count is expected above 0: 3 becomes "-3".
    label->setString("-" + std::to_string(count));
    // The layer serves this one showing. Removing it at the end takes the icon and the label
    // along, so nothing is left on the stage.
    sink(icon, file, into, wait, call(layer.get(), &Node::removeFromParent));
    addChild(layer);
}

// Gives no flight, whatever the reward, so a caller has to be ready for an empty answer.
std::optional<Flight> StageInterface::wayOf(const Reward&, bool)
{
    return {};
}

void StageInterface::showEventItemOutput(Point at, const std::string& type, int id, int count, float wait)
{
    award({.type = type, .id = id, .value = count}, {.from = at, .wait = wait});
}

Ref<Layer> StageInterface::getAnimationLayerFromUIFile(const std::string& file)
{
    // A failure is logged and the null is still returned, so callers must check it as
    // sinkWithCount does.
    auto layer = readUI<Layer>(file);
    if (!layer)
        logAssert("Failed to load animationLayer.");
    return layer;
}

// --- Portraits ---------------------------------------------------------------------------------------------

void StageInterface::updatePortrait()
{
    // Reads and clears the request in one step. One that comes in during the refresh sets the flag
    // again and is served by the next call, where clearing it afterwards would lose it.
    if (!g_refreshPortraitFlag.exchange(false))
        return;
    refreshPortraits();
    g_portraitSection.fill(true);
}

void StageInterface::refreshPortraits()
{
    // Only direct children of the stage that are open screens are refreshed; a closed screen is
    // passed over.
    for (const Ref<Node>& child : heldChildren())
        if (auto* screen = dynamic_cast<UILayer*>(child.get()); screen && screen->isOpen())
            screen->refreshPortraits();
}

// --- Reports -----------------------------------------------------------------------------------------------

void StageInterface::openLoginUI()
{
    present(LoginLayer::createFromUIFile());
}

void StageInterface::closeLoginUI()
{
    // If no login screen is shown there is nothing to close, so this may be called at any time.
    if (auto* accounts = shown<LoginLayer>())
        accounts->close();
}

void StageInterface::sendUserInfo()
{
    StatisticsMgr::instance()->plumvex_sendUserInfo();
}

void StageInterface::flushCustomEvent()
{
    PlumvexCaller::getInstance()->flushCustomEvent();
}

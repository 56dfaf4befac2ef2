/*
 * Shows a passing notice for an event reward, with its file, texts and picture chosen by the type
 * of the event. The notice is filled, added to its place and only then run, because run looks for
 * achievement notices among its siblings. While one of them is visible, this notice hides and
 * tries again after a short delay. Once opened, it removes itself at the end of its animation.
 */
#include "Events/EventBoardNotice.h"

#include "Base/STR.h"
#include "Modes/StageInterface.h"
#include "Progress/AchieveNotice.h"
#include "Shell/GameApp.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

#include <algorithm>
#include <map>

namespace {

constexpr float kRetrySeconds = 0.33f;
constexpr const char* kGeneralFile = "event_board_show";
constexpr const char* kBonusTitle = "EVENT_BOARD_TRAIN_BONUS_GET";

struct Look
{
    const char* file = kGeneralFile;
    const char* titleKey = kBonusTitle;
    const char* messageKey = nullptr; ///< without one, the description of the title
    const char* image = nullptr;      ///< without one, that of the file
};

constexpr Look kStepUp{.file = "stepup_board_show", .messageKey = "STEPUP_GACHA_BONUS_GET"};

// A member that a row doesn't name keeps its default. "ORDER_COUNT" sets only the picture, so it
// uses the general file, the bonus title and the description of that title.
const std::map<std::string, Look> kLooks = {
    {"ORDER_COUNT", {.image = "event_noti_icon_truck.png"}},
    {"ORDER_MASS_COUNT", {.image = "event_noti_icon_train.png"}},
    {"RANKING_ORDER_MASS", {.titleKey = "RANK_REWARD_GET", .image = "event_noti_icon_train.png"}},
    {"BATTLECOMBAT", {.file = "raid_reward_show", .messageKey = "EVERY_REWARD_GET"}},
    {"GACHA_STEP_UP", kStepUp},
    {"HOUSE_GACHA_STEP_UP", kStepUp},
    {"GACHA_BONUS_REWARD", kStepUp},
    {"GACHA_BONUS_REWARD_LAST", kStepUp},
    {"USER_CURRENCY_PUZZLE",
     {.file = "event_board_season_show", .messageKey = "PUZZLE_TOTAL_COUNT_REWARD_GET"}},
};

} // namespace

void EventBoardNotice::show(Node& place, const std::string& type)
{
    if (const auto notice = createFromUIFile(type)) {
        notice->setInfo(type);
        // The higher of the two values puts the notice at least level with the dialogs that are
        // open.
        place.addChild(notice, std::max(stageZ::kEventNotice, StageInterface::m_instance->dialogZ()));
        notice->run();
    }
}

Ref<EventBoardNotice> EventBoardNotice::createFromUIFile(const std::string& type)
{
    const auto look = kLooks.find(type);
    return readUI<EventBoardNotice>(look == kLooks.end() ? kGeneralFile : look->second.file);
}

void EventBoardNotice::setInfo(const std::string& type)
{
    m_type = type;
    // For a type without a row the title, message and picture stay as the file has them.
    if (const auto found = kLooks.find(type); found != kLooks.end()) {
        const Look& look = found->second;
        m_title->setString(STR::get(look.titleKey));
        m_message->setString(look.messageKey ? STR::get(look.messageKey)
                                             : STR::getDescription(look.titleKey));
        if (look.image)
            m_image->swapPicture(look.image);
    }
    // Files may have these, spelt so, for the time before the notice opens.
    Player::of(this)->run(type == "GACHA_BONUS_REWARD_LAST" ? "open_last_reward" : "oepn");
}

void EventBoardNotice::run()
{
    if (mustWait())
        return delayOpen();
    // An earlier try may have hidden the notice while it waited.
    setVisible(true);
    Player::of(this)->run("open");
    Player::of(this)->onEnd([this] { close(); });
}

bool EventBoardNotice::mustWait() const
{
    // Without a parent there are no siblings to wait for. The step-up notice of the current mode
    // doesn't wait either: in house mode "HOUSE_GACHA_STEP_UP" opens at once, while
    // "GACHA_STEP_UP" still queues.
    if (!parent() || m_type == (GameApp::instance()->isHouseMode() ? "HOUSE_GACHA_STEP_UP" : "GACHA_STEP_UP"))
        return false;
    // Only achievement notices count, so two event notices don't hold each other up. A hidden one
    // doesn't block.
    return std::ranges::any_of(parent()->children(), [](const Ref<Node>& other) {
        return other->isVisible() && dynamic_cast<AchieveNotice*>(other.get());
    });
}

void EventBoardNotice::delayOpen()
{
    setVisible(false);
    // The call leads back to the run without arguments, which tests again, so the wait lasts as
    // long as it has to.
    run(sequence({delay(kRetrySeconds), call([this] { run(); })}));
}

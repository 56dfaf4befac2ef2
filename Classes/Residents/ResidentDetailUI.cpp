/*
 * Shows a resident or a reward, mostly after a gacha pull, in a layout picked by mode or by the
 * current gacha event. The caller leaves the gacha id, ticket id and button choice in globals,
 * which open() moves into members. Those members then select the machine picture, the button, the
 * notices and the events updated on closing, so the globals must be set before open().
 */
#include "Residents/ResidentDetailUI.h"

#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Events/EventBoardNotice.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/farmGachas.h"

#include <utility>

namespace {

Ref<ResidentDetailUI> read(const std::string& file)
{
    return readUI<ResidentDetailUI>(file, ClassTable().add<ResidentBonusUI>("ResidentBonusUI"));
}

} // namespace

Ref<ResidentDetailUI> ResidentDetailUI::createFromUIFile(int mode, int residentId, int previousLevel,
                                                         int previousExp)
{
    const auto screen = read(mode == MODE_FIELD_UPGRADE ? "resident_field_upgrade"
                                                        : EventMgr::instance()->getEventGachaUIFile());
    if (screen)
        screen->setResident(mode, residentId, previousLevel, previousExp);
    return screen;
}

Ref<ResidentDetailUI> ResidentDetailUI::createFromUIFile(const Reward* reward, int)
{
    const auto screen = read(EventMgr::instance()->getEventGachaUIFile());
    if (screen)
        screen->setReward(*reward);
    return screen;
}

void ResidentDetailUI::onUILoaded()
{
    ResidentReveal::onUILoaded();
    on("on_one_more", [this] {
        // The next pull opens only if this screen really closed.
        if (close())
            farmGachas::openNextPull(m_gachaId);
    });
}

const GachaInfo* ResidentDetailUI::gacha() const
{
    const DataMgr* data = DataMgr::instance();
    // A ticket takes precedence over the gacha id.
    return m_ticketId != 0 ? data->getGachaTickectListInfo(m_ticketId) : data->getGachaInfoById(m_gachaId);
}

bool ResidentDetailUI::open()
{
    if (isOpen())
        return false;
    // Taking and clearing in one step keeps these values from leaking into the next screen that
    // opens. It follows the isOpen() check, so a refused second call leaves them untouched.
    m_gachaId = std::exchange(g_gachaId, 0);
    m_ticketId = std::exchange(g_ticketId, 0);
    m_hasOneButton = std::exchange(g_isOneButtonEnough, false);
    // With a ticket, or an unknown gacha id, this is null and the screen gets one button and keeps
    // its machine picture. A choice event also skips the reveal.
    if (const GachaInfo* pulled = m_ticketId == 0 ? gacha() : nullptr) {
        const bool isChosen = EventMgr::instance()->getValidGachaChoiceEvent(m_gachaId);
        m_wantsReveal = m_wantsReveal && !isChosen;
        m_hasOneButton = m_hasOneButton || isChosen || !farmGachas::isOpen(*pulled);
        m_machine->swapPicture(make_string::format("gacha_icon_%02d.png", m_gachaId));
    } else {
        m_hasOneButton = true;
    }
    return ResidentReveal::open();
}

bool ResidentDetailUI::close()
{
    // The events are touched only after the base has closed, so a refused close leaves their drawn
    // marks standing.
    if (!ResidentReveal::close())
        return false;
    EventMgr* events = EventMgr::instance();
    if (GachaCountEvent* event = events->getValidGachaStepUpEvent(m_gachaId))
        event->isDrawn = false;
    if (GachaCountEvent* event = events->getValidGachaDisCountEvent(m_gachaId))
        event->isDrawn = false;
    return true;
}

void ResidentDetailUI::showDetail()
{
    announceExtras();
    ResidentReveal::showDetail();
}

void ResidentDetailUI::announceExtras()
{
    const auto announce = [this](const char* notice) {
        EventBoardNotice::show(*this, notice);
        Stage::g_stage->showMailNew(true);
    };
    GachaStepUpEvent* steps = EventMgr::instance()->getValidGachaStepUpEvent(m_gachaId);
    // The exchange clears the pending mark as it is read, so one count reward is announced once.
    if (steps && std::exchange(steps->isCountRewardPending, false))
        announce("GACHA_STEP_UP");
    const GachaBonusRewardEvent* bonus = EventMgr::instance()->getValidGachaBonusRewardEvent(m_gachaId);
    // Only a count that has an entry of its own is announced. With rewards at 5 and 10 and a limit
    // of 10, a count of 5 gives the ordinary notice, 7 none, and 10 the last one.
    if (bonus && bonus->bonusRewards.contains(bonus->count))
        announce(bonus->count == bonus->limitCount ? "GACHA_BONUS_REWARD_LAST" : "GACHA_BONUS_REWARD");
}

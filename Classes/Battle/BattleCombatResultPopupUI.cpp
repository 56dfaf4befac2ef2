/*
 * Shows how one battle went, from a copy of the raid's record, and passes that copy on to the show
 * of boxes. Success is set at creation because setEvent() already needs it for the robot's pose
 * and the boxes. open() refuses until setEvent() has found the robot.
 */
#include "Battle/BattleCombatResultPopupUI.h"

#include "Base/make_string.h"
#include "Battle/BattleCombatActor.h"
#include "Battle/BattleCombatRewardShowUI.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/award.h"

#include <utility>

Ref<BattleCombatResultPopupUI> BattleCombatResultPopupUI::createFromUIFile(bool success)
{
    const auto popup = readUI<BattleCombatResultPopupUI>("raid_battle_result_popup");
    if (popup)
        popup->m_success = success;
    return popup;
}

void BattleCombatResultPopupUI::onUILoaded()
{
    RobotSheet::onUILoaded();
    on("onok", [this] { onOk(); });
}

void BattleCombatResultPopupUI::setEvent(const BattleCombatEvent* record)
{
    if (!record)
        return;
    // Copy first: m_fought is found in the copy and kept, so it must not point into the caller's
    // record.
    m_record = *record;
    m_fought = showRobot(*m_record);
    if (!m_fought)
        return;
    if (m_success && robot())
        robot()->animateHitIdle();
    m_damage->setString(make_string::formatNumber(m_record->lastBattleDamage));
    m_totalDamage->setString(make_string::formatNumber(m_record->totalDamage));
    m_count->setString(make_string::formatNumber(m_record->fallenOfRank(*m_fought)));
    showBoxes();
}

void BattleCombatResultPopupUI::showBoxes()
{
    // The letters fill the places from the front. A win with a random reward gives "ab" and two
    // pictures; a lost battle with one gives "b", which then stands in the first place.
    std::string boxes = m_success ? "a" : "";
    if (m_record->appearance.randomReward.id != 0)
        boxes += 'b';
    m_boxesCaption->setVisible(!boxes.empty());
    for (std::size_t shown = 0; Picture * box : m_boxes) {
        box->setVisible(shown < boxes.size());
        if (box->isVisible())
            box->swapPicture(std::string("raid_result_grade_") + boxes[shown++] + ".png");
    }
}

bool BattleCombatResultPopupUI::open()
{
    if (!m_fought || !RobotSheet::open())
        return false;
    const bool isLastOfRank = m_success && m_record->isLastOfRank(*m_fought);
    player()->run(isLastOfRank ? "10win" : m_success ? "win" : "time_up");
    if (isLastOfRank)
        letFly(m_allKillReward->toWorld({}), m_fought->destroyReward);
    return true;
}

void BattleCombatResultPopupUI::onOk()
{
    // A second press of OK must not present a second show.
    if (std::exchange(m_isAnswered, true))
        return;
    const auto show =
        m_boxes[0]->isVisible() ? BattleCombatRewardShowUI::createFromUIFile(m_success) : nullptr;
    if (!show) {
        close();
        return;
    }
    // Present before setReward(), which expects an open show.
    Stage::g_stage->presentOnTop(show, stageZ::kFlyingItem);
    show->setReward(&*m_record);
}

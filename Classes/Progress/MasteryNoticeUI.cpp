/*
 * Leads through a building's new grade in a chain of popups: the notice, the bonus and, at the top
 * grade with rewards, those rewards. Each popup starts what follows from its own close(), once the
 * base class has agreed to close. The building is looked up again through kind() at every step,
 * since it can leave the map meanwhile. The cutscene comes at the end, from whichever popup is
 * last.
 */
#include "Progress/MasteryNoticeUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "MapObjects/MapObject.h"
#include "Progress/mastery.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

namespace {

struct BonusLook
{
    const char* textKey;
    const char* icon;
};

BonusLook lookOf(const MasteryGrade& row)
{
    if (row.bonusType == "ORDER_EXP")
        return {"MASTERY_POPUP_EXP_BONUS", "star_icon.png"};
    if (row.bonusType == "ORDER_COIN")
        return {"MASTERY_POPUP_COIN_BONUS", "coin_icon.png"};
    // Other bonus types are all shown as a saving of time.
    return {"MASTERY_TIME_BONUS", "clock_icon.png"};
}

} // namespace

void MasteryPopup::setMapObject(MapObject* building)
{
    m_mapObject = building;
}

const Object* MasteryPopup::kind() const
{
    // Null without a farm, without a building, or when the building has no parent and so is off
    // the map. Callers test this before they use it.
    return Stage::g_stage && m_mapObject && m_mapObject->parent() ? m_mapObject->object() : nullptr;
}

void MasteryPopup::startCutscene() const
{
    // Needs a kind() that is not null. For id 12, code "mill" and grade 2 the category is
    // "MASTERY12_2" and the script "mastery_cutscene/mill_2_%s.json".
    const std::string grade = std::to_string(kind()->masteryGrade);
    TutorialMgr::playCutsceneIfAny("MASTERY" + std::to_string(kind()->id) + "_" + grade,
                                   "mastery_cutscene/" + kind()->code + "_" + grade + "_%s.json");
}

// --- The notice --------------------------------------------------------------------------------------------

Ref<MasteryNoticeUI> MasteryNoticeUI::createFromUIFile()
{
    auto notice = readUI<MasteryNoticeUI>("mastery_upgrade");
    if (!notice)
        logAssert("MasteryNoticeUI loading failed.");
    return notice;
}

void MasteryNoticeUI::onUILoaded()
{
    on("ok", [this] { close(); });
}

bool MasteryNoticeUI::open()
{
    if (!UILayerModal::open())
        return false;
    if (kind()) {
        // The timelines are named by grade from 1 on, so grade 0 runs "1".
        player()->run(std::to_string(std::max(kind()->masteryGrade, 1)));
        mastery::showMaster(*m_npcNode, *kind());
    }
    return true;
}

bool MasteryNoticeUI::close()
{
    if (!UILayerModal::close())
        return false;
    // This also proves that the stage exists, as kind() is null without one.
    if (kind())
        Stage::g_stage->openMasteryBonusUI(m_mapObject);
    return true;
}

// --- The bonus ---------------------------------------------------------------------------------------------

void MasteryBonusUI::onUILoaded()
{
    on("onClose", [this] { close(); });
}

void MasteryBonusUI::refresh()
{
    if (!kind())
        return logError("m_mapObject is nullptr in refresh");
    const MasteryGrade* row = mastery::gradeOf(*kind(), kind()->masteryGrade);
    // Without a row for this grade the texts stay as they were.
    if (!row)
        return;
    const auto [textKey, icon] = lookOf(*row);
    m_bonus->setString(fillText(STR::get(textKey), {row->bonusValue}));
    m_message->setString(fillText(STR::getDescription(textKey), {kind()->getName()}));
    m_bonusIcon->swapPicture(icon);
}

bool MasteryBonusUI::close()
{
    if (!UILayerModal::close())
        return false;
    if (!kind()) {
        logError("m_mapObject is nullptr in close");
        // The popup did close, so the answer is true; just the next step is left out.
        return true;
    }
    const MasteryGrade* row = mastery::gradeOf(*kind(), kind()->masteryGrade);
    // Here the cutscene is left to MasterySpUI::close(), otherwise it would start beneath the
    // rewards and again after them.
    if (row && kind()->masteryGrade == mastery::kTopGrade && !row->rewards.empty())
        Stage::g_stage->openMasterySpUI(m_mapObject);
    else
        startCutscene();
    return true;
}

// --- The rewards of the top grade --------------------------------------------------------------------------

void MasterySpUI::onUILoaded()
{
    on("onClose", [this] { close(); });
}

bool MasterySpUI::close()
{
    if (!UILayerModal::close())
        return false;
    if (Stage* stage = Stage::g_stage)
        stage->showMailNew(true);
    if (kind())
        startCutscene();
    return true;
}

/*
 * Shows a number of ribbons for one kind, and on closing has the stage fly them from the middle of
 * the screen. setMapObject() comes before open(): it notes the kind's total, which close()
 * compares with the record as it stands then.
 */
#include "Progress/MasteryRibbonUI.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Toolkit/NodeUtil.h"
#include "engine/View.h"

void MasteryRibbonUI::onUILoaded()
{
    on("onBg", [this] { onBg(); });
    NodeUtil::coverScreen(m_bg);
}

void MasteryRibbonUI::setMapObject(int objectId, int count)
{
    m_objectId = objectId;
    m_count = count;
    const Object* kind = DataMgr::instance()->getObject(objectId);
    m_total = kind ? kind->ribbonCount : 0;
    m_name->setString(fillText(STR::get("MASTERY_RIBBON"), {kind ? kind->getName() : std::string()}));
}

bool MasteryRibbonUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("start");
    return true;
}

void MasteryRibbonUI::onBg()
{
    // A tap is ignored while the opening animation still runs.
    if (player()->running() != "start")
        close();
}

bool MasteryRibbonUI::close()
{
    if (!UILayerModal::close())
        return false;
    const Size screen = View::designSize();
    const Object* kind = DataMgr::instance()->getObject(m_objectId);
    // With 7 noted and only 5 in the record now, nothing flies.
    const bool isTakenBack = kind && kind->ribbonCount < m_total; // the server has refused the order's reward
    if (Stage* stage = Stage::g_stage; stage && !isTakenBack)
        stage->showRibbonOutput({screen.width / 2, screen.height / 2}, m_objectId, m_count, 0);
    return true;
}

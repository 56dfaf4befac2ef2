/*
 * Leads a tap on the board to the residents' screen or to a notice of the level that it takes, and
 * keeps at most one balloon over the board.
 */
#include "Residents/ResidentList.h"

#include "Base/EnvMgr.h"
#include "Base/SoundMgr.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Residents/yard.h"
#include "engine/Touch.h"

namespace {

constexpr int kUnlockLevel = 4;
constexpr Point kMarkPlace{0, 30};

} // namespace

void ResidentList::onTouched(Touch* touch)
{
    Stage* stage = Stage::g_stage;
    if (!stage || stage->isLoading())
        return;
    SoundMgr::instance()->playEff("ui_touch_bill.mp3");
    if (InventoryMgr::instance()->getLevel() >= kUnlockLevel)
        stage->openResidentUI();
    else
        UnlockInfoUI::show(kUnlockLevel, this, toLocal(touch->location()));
}

bool ResidentList::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

int ResidentList::calcZOrder()
{
    const int own = MapObject::calcZOrder();
    // Without a map or a house the board keeps its own depth. With the house at 10, an own depth
    // of 7 becomes 11, while one of 15 stays.
    const MapObject* house = farmMap() ? farmMap()->m_house : nullptr;
    // Where it stands further forward than the house, what lies between them must not cover it.
    return house ? std::max(house->z() + 1, own) : own;
}

void ResidentList::showResidentMark(bool show)
{
    if (!show) {
        // The member is emptied before the removal, so hiding twice does no harm.
        if (const Weak<ResidentReward> mark = std::exchange(m_mark, nullptr))
            mark->removeFromParent();
        return;
    }
    if (!m_mark)
        m_mark = ResidentReward::over(this, kMarkPlace);
    if (m_mark)
        m_mark->playByImageName("new_mark.png");
}

/*
 * Shows a building's five grades, its ribbons and its master, explains a bonus under the finger,
 * and helps the player to a ribbon order. setBuilding() must come before open(), which closes the
 * screen again if the kind lacks a full set of grades. The building is held weakly, so the code
 * that needs its kind asks kind() anew and tests for null. onGetRibbonOrder() leads to a message,
 * to the order board or to the popup that sells an order.
 */
#include "Progress/MasteryUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "Progress/MasteryOrderBuyPopup.h"
#include "Progress/mastery.h"
#include "Toolkit/GeometryUtil.h"
#include "Toolkit/MsgBox.h"
#include "engine/Touch.h"
#include "engine/View.h"

#include <algorithm>

namespace {

// The bar is 6 wide when empty and 6 + 109 = 115 when full.
constexpr float kEmptyBar = 6, kBarGrowth = 109, kBarHeight = 18;

// The key serves for title and description alike. A type that is neither ORDER_EXP nor ORDER_COIN
// counts as a time bonus.
const char* textKeyOf(const MasteryGrade& row)
{
    return row.bonusType == "ORDER_EXP"    ? "MASTERY_EXP_BONUS"
           : row.bonusType == "ORDER_COIN" ? "MASTERY_COIN_BONUS"
                                           : "MASTERY_TIME_BONUS";
}

/// 0 when none hangs there.
int slotOfRibbonOrder(const Object& kind)
{
    // Slots count from 1, which leaves 0 free to mean none; onGetRibbonOrder() uses the result as
    // a condition.
    for (int slot = 1; slot <= OrderMgr::kBoardSlots; ++slot)
        if (OrderMgr::instance()->boardOrder(slot).getRibbonRewardTargetId() == kind.id)
            return slot;
    return 0;
}

} // namespace

Ref<MasteryUI> MasteryUI::createFromUIFile()
{
    auto screen = readUI<MasteryUI>("mastery_popup");
    if (!screen)
        logAssert("MasteryUI loading failed.");
    return screen;
}

void MasteryUI::onUILoaded()
{
    on("close", [this] { close(); });
    on("on_get_ribbon_order", [this] { onGetRibbonOrder(); });
    on("upgrade", [this] {
        if (m_building)
            m_building->upgradeMastery();
    });
    // The balloon waits hidden above the rest. If it fails to load, the screen works without it,
    // for pbTouchBegan() then takes no touch.
    if ((m_info = ItemInfo::createFromUIFile())) {
        m_info->setVisible(false);
        addChild(m_info, kHighestZ);
    }
}

void MasteryUI::setBuilding(Building* building)
{
    m_building = building;
}

const Object* MasteryUI::kind() const
{
    return m_building ? m_building->object() : nullptr;
}

bool MasteryUI::open()
{
    if (!UILayerModal::open())
        return false;
    const Object* shown = kind();
    // A row for the top grade proves that the rows below it exist too, so showGrades() may use
    // each without a test for null.
    if (!shown || !mastery::gradeOf(*shown, mastery::kTopGrade)) {
        close();
        return false;
    }
    player()->run("open");
    showGrades(*shown);
    showRibbons(*shown);
    const NamedText& texts = STR::getMastery(shown->id);
    m_title->setString(texts.name);
    m_description->setString(texts.description);
    mastery::showMaster(*m_npcNode, *shown);
    return true;
}

void MasteryUI::showGrades(const Object& kind)
{
    for (int grade = 1; grade <= mastery::kTopGrade; ++grade) {
        const char* look = grade <= kind.masteryGrade ? "" : "_dimmed";
        const int value = mastery::gradeOf(kind, grade)->bonusValue;
        m_stars[grade - 1]->swapPicture(make_string::format("mastery_tobbin_level_up_star%s.png", look));
        m_bonusIcons[grade - 1]->swapPicture(make_string::format("mastery_bonus_%02d%s.png", grade, look));
        // 15 gives "+15%"; a negative value brings its own sign, as in "-20%".
        m_bonusLabels[grade - 1]->setString((value > 0 ? "+" : "") + std::to_string(value) + "%");
    }
}

void MasteryUI::showRibbons(const Object& kind)
{
    const MasteryGrade* next = mastery::nextGradeOf(kind);
    m_masterNode->setVisible(!next);
    m_gaugeNode->setVisible(next);
    if (!next)
        return;
    const int need = next->needRibonCount;
    // Ribbons beyond the need are not shown: 12 of 10 reads 10/10. With 4 of 10 the bar is 6 + 0.4
    // * 109 = 49.6 wide. A need of 0 counts as full, which avoids a division by zero.
    const int shown = std::min(kind.ribbonCount, need);
    const float filled = need > 0 ? static_cast<float>(shown) / static_cast<float>(need) : 1;
    m_count->setString(make_string::format("%d/%d", shown, need));
    m_gauge->setSize({kEmptyBar + filled * kBarGrowth, kBarHeight});
    m_gauge->setVisible(filled > 0);
    m_upgradeBtn->setVisible(shown == need);
}

// --- The balloon -------------------------------------------------------------------------------------------

bool MasteryUI::pbTouchBegan(Touch* touch)
{
    for (int grade = 1; m_info && kind() && grade <= mastery::kTopGrade; ++grade) {
        const Picture* icon = m_bonusIcons[grade - 1];
        const MasteryGrade* row = mastery::gradeOf(*kind(), grade);
        if (!row || !icon->hit(touch->location()))
            continue;
        m_info->refresh(fillText(STR::get(textKeyOf(*row)), {row->bonusValue}),
                        fillText(STR::getDescription(textKeyOf(*row)), {kind()->getName()}));
        const Size board = m_info->boardSize();
        // On a screen 1000 wide, a balloon 300 wide stops at x = 850, so that its right half still
        // fits. It is raised by half its own height and half the icon's, to stay clear of the
        // finger.
        m_info->setPosition(std::min(touch->location().x, View::designSize().width - board.width / 2),
                            touch->location().y + (board.height + icon->size().height) / 2);
        m_info->setVisible(true);
        return true;
    }
    return false;
}

bool MasteryUI::pbTouchMoved(Touch* touch)
{
    if (MeasureUtil::isDrag(touch->startLocation(), touch->location()))
        m_info->setVisible(false);
    return m_info->isVisible(); // the end of the touch must still be heard
}

bool MasteryUI::pbTouchEnded(Touch*)
{
    m_info->setVisible(false);
    return true;
}

// --- Asking for a ribbon order -----------------------------------------------------------------------------

void MasteryUI::onGetRibbonOrder()
{
    Stage* stage = Stage::g_stage;
    const MasteryGrade* next = kind() ? mastery::nextGradeOf(*kind()) : nullptr;
    if (!stage || !next)
        return;
    const auto tell = [stage](const std::string& text) { stage->showMessage(text, 0, 0); };
    const int unlockLevel = DataMgr::factors().masteryRibonGetUnlockLevel;
    // With 10 needed and 9 booked, the order just delivered brings the tenth, so another would be
    // one too many.
    const bool isLastOnItsWay =
        kind()->ribbonCount == next->needRibonCount - 1 &&
        OrderMgr::instance()->deliveredOrder().getRibbonRewardTargetId() == kind()->id;

    // The first test that holds decides. A request under way is tested first, so that no second
    // order is bought meanwhile.
    if (Comm::instance()->m_ribbonCostRequested) {
        tell(STR::get("MASTERY_ORDER_TAKE_CANCEL"));
    } else if (InventoryMgr::instance()->getLevel() < unlockLevel) {
        tell(fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {unlockLevel}));
    } else if (mastery::hasRibbonsForNextGrade(*kind())) {
        tell(STR::get("MASTERY_NEED_LEVELUP"));
        close();
    } else if (isLastOnItsWay) {
        tell(STR::get("MASTERY_ORDER_TAKE_CANCEL"));
    } else if (const int slot = slotOfRibbonOrder(*kind())) {
        leadToBoard(slot);
    } else if (const auto popup = MasteryOrderBuyPopup::createFromUIFile()) {
        popup->setMapObject(m_building);
        popup->setOwner(this);
        stage->presentOnTop(popup);
    }
}

void MasteryUI::leadToBoard(int slot)
{
    OrderBoardUI::setSelectedSlot(slot);
    // This screen closes without waiting for the answer, so the callback captures nothing of it
    // and looks the stage up again.
    MsgBox::show(STR::get("MASTERY_ORDER_TAKE_FAILED"), MsgBox::OK, [] {
        if (Stage* stage = Stage::g_stage)
            stage->openOrderBoardUIAndMapCenter();
    });
    close();
}

/*
 * Runs the popup from which a tool or a help tag is dragged onto an obstacle. setMapObject() fills
 * both icons; a drag then goes from getIconSelected() through onIconTaken() and onIconDragged() to
 * offerToTarget(), where the target itself decides what happens. The tile indicator is a separate
 * layer, hung on the map during the drag and taken off in putBack(). The target is held weakly, so
 * the steps of the drag test it before use.
 */
#include "MapObjects/RemoveUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Growing/SeedIcon.h"

namespace {

// Whatever is neither a rock nor a puddle gets the axe, so a new kind with another tool needs its
// own case here.
const char* toolFor(const MapObject& obstacle)
{
    if (obstacle.is(MapObjectKind::Rock))
        return "pickaxe";
    return obstacle.is(MapObjectKind::Puddle) ? "shovel" : "axe";
}

} // namespace

Ref<RemoveUI> RemoveUI::createFromUIFile()
{
    auto popup = readUI<RemoveUI>("tree_cut_hj", ClassTable().add<SeedIcon>("SeedIcon"));
    if (popup)
        popup->m_tileIndicator = readUI<Layer>("map_object_indicator_1x1");
    // Both layouts are required: without the indicator the popup is given up too, and later code
    // uses m_tileIndicator without a test.
    if (popup && popup->m_tileIndicator)
        return popup;
    logAssert("Failed to create RemoveUI.");
    return nullptr;
}

RemoveUI::RemoveUI() : m_tool(this, "icon"), m_helpTag(this, "help_icon") {}

RemoveUI::~RemoveUI() = default;

void RemoveUI::onUILoaded()
{
    UILayerModaless::onUILoaded();
    m_tool->setGemPriceMode(true);
    for (Node* background : m_backgrounds)
        background->setZ(-1);
}

void RemoveUI::setMapObject(MapObject* target)
{
    m_target = target;
    m_tool->setItem(DataMgr::instance()->getItem(toolFor(*target)));
    m_tool->setVisible(true);
    m_tool->setCount();
    m_tool->runTouchAnimation();

    m_helpTag->setImage("tree_help_tag_icon.png");
    m_helpTag->hideCount();
    m_helpTag->runTouchAnimation();
}

// --- The drag ----------------------------------------------------------------------------------------------

DragIcon* RemoveUI::getIconSelected(Point world) const
{
    // The tool is tested first and wins where the two icons overlap.
    for (SeedIcon* icon : {m_tool.get(), m_helpTag.get()})
        if (icon->isShown() && icon->isSelected(world))
            return icon;
    return nullptr;
}

bool RemoveUI::isOnSubject(Touch* touch)
{
    return m_target && m_target->isSelected(touch->location());
}

void RemoveUI::onIconTaken(Touch* touch)
{
    static_cast<SeedIcon*>(heldIcon())->pickUp(touch, this, false);
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
    markTarget();
}

void RemoveUI::onIconDragged(Touch* touch)
{
    auto* icon = static_cast<SeedIcon*>(heldIcon());
    close();
    icon->follow(touch);
    // The target's isSelected() measures from the stage's touched tile, so that tile must be up to
    // date before the offer below.
    Stage::g_stage->refreshTouchedTilePos(touch->location());
    // One that was taken is not offered again while a tree waits for its lock.
    if (!icon->isVisible() || !offerToTarget(touch))
        return;
    if (icon->isPickedUp()) // else a shortfall dialog has put it back
        icon->setVisible(false);
    m_tileIndicator->setVisible(false);
}

void RemoveUI::putBack(DragIcon& icon)
{
    m_tileIndicator->removeFromParent();
    static_cast<SeedIcon&>(icon).putBack();
}

void RemoveUI::markTarget()
{
    if (!m_target || !m_target->parent())
        return;
    // Added as a sibling of the target, so that the target's position can be used unchanged.
    m_target->parent()->addChild(m_tileIndicator, kHighestZ);
    m_tileIndicator->setPosition(m_target->position());
    m_tileIndicator->setVisible(true);
    Player::of(m_tileIndicator)->run("idle");
}

bool RemoveUI::offerToTarget(Touch* touch)
{
    if (!m_target || !m_target->parent())
        return false;
    // The tool works on any target through onDragRemove(). The help tag works only on a fruit
    // tree, and any other target answers false.
    if (heldIcon() == m_tool)
        return m_target->onDragRemove(touch, m_tool->item());
    auto* tree = dynamic_cast<FruitTree*>(m_target.get());
    return tree && tree->onDragHelpRequest(touch);
}

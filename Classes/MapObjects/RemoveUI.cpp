#include "MapObjects/RemoveUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Growing/SeedIcon.h"

#include <utility>

namespace {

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
    if (popup && popup->m_tileIndicator)
        return popup;
    logAssert("Failed to create RemoveUI.");
    return nullptr;
}

RemoveUI::RemoveUI() : m_tool(this, "icon"), m_helpTag(this, "help_icon")
{
    m_ownListener = true;
}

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

bool RemoveUI::pbTouchBegan(Touch* touch)
{
    if (!isOpen())
        return false;
    revertSelectedIcon();
    m_dragged = iconAt(touch);
    if (!m_dragged)
        return staysFor(touch);
    m_dragged->pickUp(touch, this, false);
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
    markTarget();
    return true;
}

bool RemoveUI::pbTouchMoved(Touch* touch)
{
    close();
    if (!parent() || !m_dragged)
        return false;
    m_dragged->follow(touch);
    Stage::g_stage->refreshTouchedTilePos(touch->location());
    // A shortfall dialog has put the icon back already.
    // One that was taken is not offered again while a tree waits for its lock.
    if (m_dragged->isVisible() && offerToTarget(touch) && m_dragged) {
        m_dragged->setVisible(false);
        m_tileIndicator->setVisible(false);
    }
    return true;
}

bool RemoveUI::pbTouchEnded(Touch* touch)
{
    if (!m_dragged)
        return staysFor(touch);
    Stage::g_stage->setFocusedLayer(nullptr);
    revertSelectedIcon();
    return false;
}

bool RemoveUI::pbTouchCancelled(Touch*)
{
    Stage::g_stage->setFocusedLayer(nullptr);
    onTouchLost();
    return false;
}

void RemoveUI::onTouchLost()
{
    revertSelectedIcon();
    close();
}

void RemoveUI::revertSelectedIcon()
{
    m_tileIndicator->removeFromParent();
    if (SeedIcon* icon = std::exchange(m_dragged, nullptr))
        icon->putBack();
}

SeedIcon* RemoveUI::iconAt(Touch* touch) const
{
    for (SeedIcon* icon : {m_tool.get(), m_helpTag.get()})
        if (icon->isShown() && icon->isSelected(touch->location()))
            return icon;
    return nullptr;
}

bool RemoveUI::staysFor(Touch* touch)
{
    if (m_target && m_target->isSelected(touch->location()))
        return true;
    close();
    return false;
}

void RemoveUI::markTarget()
{
    if (!m_target || !m_target->parent())
        return;
    m_target->parent()->addChild(m_tileIndicator, kHighestZ);
    m_tileIndicator->setPosition(m_target->position());
    m_tileIndicator->setVisible(true);
    Player::of(m_tileIndicator)->run("idle");
}

bool RemoveUI::offerToTarget(Touch* touch)
{
    if (!m_target || !m_target->parent())
        return false;
    if (m_dragged == m_tool)
        return m_target->onDragRemove(touch, m_tool->item());
    auto* tree = dynamic_cast<FruitTree*>(m_target.get());
    return tree && tree->onDragHelpRequest(touch);
}

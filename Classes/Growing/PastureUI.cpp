#include "Growing/PastureUI.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"

#include <utility>

// --- The icons ---------------------------------------------------------------------------------------------

Ref<PastureIcon> PastureIcon::createFromUIFile()
{
    auto icon = readUI<PastureIcon>("pasture_icon_hj");
    if (!icon)
        logAssert("Failed to load pasture icon.");
    return icon;
}

void PastureIcon::onUILoaded()
{
    m_particles->stop();
    m_particles->setVisible(false);
}

void PastureIcon::setItem(Item* feed)
{
    m_item = feed;
    if (!feed)
        return logAssert("item is NULL.");
    m_image->swapPicture(feed->iconFile());
}

void PastureIcon::setHarvestMode(const std::string& toolImage)
{
    m_number->setVisible(false);
    m_image->swapPicture(toolImage);
}

void PastureIcon::setCount()
{
    if (m_item)
        m_count->setString(std::to_string(m_item->getInventoryCount()));
}

// --- The popup ---------------------------------------------------------------------------------------------

Ref<PastureUI> PastureUI::createFromUIFile()
{
    auto popup = readUI<PastureUI>("pasture_inven_hj", ClassTable().add<PastureIcon>("PastureIcon"));
    if (!popup)
        logAssert("Failed to load pasture ui.");
    return popup;
}

PastureUI::PastureUI()
{
    m_ownListener = true;
}

PastureUI::~PastureUI() = default;

void PastureUI::setPasture(Pasture* pasture)
{
    revertSelectedIcon();
    m_pasture = pasture;
    if (!pasture)
        return logAssert("Unknown pasture!");
    m_tool->setHarvestMode(pasture->species().toolImage);
    m_feed->setItem(DataMgr::instance()->getItem(pasture->species().feedCode));
    m_feed->setCount();
    for (PastureIcon* icon : {m_tool.get(), m_feed.get()})
        icon->runAnimation("touch");
    refresh();
}

void PastureUI::refresh()
{
    if (isVisible())
        player()->run(m_pasture && m_pasture->isHarvestable() ? "arc_02" : "arc_01");
}

// --- The drag ----------------------------------------------------------------------------------------------

bool PastureUI::pbTouchBegan(Touch* touch)
{
    m_touchClaimed = false;
    if (!isOpen())
        return false;
    revertSelectedIcon();
    if (PastureIcon* icon = getIconSelected(touch->location()); icon && icon->leavePopup(touch, this)) {
        m_selectedIcon = icon;
        m_allowBuy = true;
        icon->onDragStart();
    } else if (!isOnPasture(touch)) {
        close();
        return false;
    }
    return m_touchClaimed = true;
}

bool PastureUI::pbTouchMoved(Touch* touch)
{
    if (!m_touchClaimed)
        return false;
    if (!m_selectedIcon)
        Stage::g_stage->closeProgressUI();
    close();
    if (!m_selectedIcon)
        return false;
    m_selectedIcon->setPosition(m_selectedIcon->placeFor(touch));
    offerToAnimals(touch);
    m_feed->setCount();
    return true;
}

void PastureUI::offerToAnimals(Touch* touch)
{
    const bool isFeed = m_selectedIcon == m_feed;
    if (!m_pasture || (isFeed && !m_feed->item())) // or it would pass for the tool
        return;
    DragInfo drag{m_pasture->object(), m_selectedIcon->item(), m_allowBuy};
    if (Stage::recursiveParticularDispatch(Stage::g_stage->heldChildren(), &Livestock::onDragPastureIcon,
                                           touch, &drag))
        m_allowBuy = false;
}

bool PastureUI::pbTouchEnded(Touch* touch)
{
    if (!std::exchange(m_touchClaimed, false))
        return false;
    if (m_selectedIcon) {
        Stage::g_stage->setFocusedLayer(nullptr);
        revertSelectedIcon();
    } else if (!isOnPasture(touch)) {
        close();
    } else if (Livestock* animal = m_pasture->getSelectedLivestock(touch)) {
        Stage::g_stage->openUIModaless(this, m_pasture, animal);
    }
    return false;
}

bool PastureUI::pbTouchCancelled(Touch*)
{
    if (std::exchange(m_touchClaimed, false)) {
        Stage::g_stage->setFocusedLayer(nullptr);
        onTouchLost();
    }
    return false;
}

void PastureUI::onTouchLost()
{
    revertSelectedIcon();
    close();
}

bool PastureUI::isSwallowTouch(Touch* touch)
{
    return getIconSelected(touch->location()) != nullptr;
}

void PastureUI::revertSelectedIcon()
{
    if (PastureIcon* icon = std::exchange(m_selectedIcon, nullptr); icon && icon->goHome())
        icon->onDragEnd();
}

PastureIcon* PastureUI::getIconSelected(Point world) const
{
    for (PastureIcon* icon : {m_tool.get(), m_feed.get()})
        if (icon->isShown() && icon->isSelected(world))
            return icon;
    return nullptr;
}

bool PastureUI::isOnPasture(Touch* touch) const
{
    return m_pasture && m_pasture->isSelected(touch->location());
}

/*
 * Runs the popup from which feed or a collecting tool is dragged over animals. setPasture() fills
 * both icons from the pasture's species, and refresh() picks the clip that fits its state. During
 * a drag each move goes through offerToAnimals(), which hands the livestock a DragInfo with the
 * feed, or with a null item for the tool. m_allowBuy is shared by the steps of one drag: it is set
 * when an icon is taken and cleared once an animal accepts.
 */
#include "Growing/PastureUI.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"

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
    // Stored before the check, so a null feed also clears the item of an earlier pasture, and
    // setCount() then leaves the label alone.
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

PastureUI::PastureUI() = default;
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
    // A hidden popup starts no clip. Having no pasture counts as having nothing to harvest.
    if (isVisible())
        player()->run(m_pasture && m_pasture->isHarvestable() ? "arc_02" : "arc_01");
}

// --- The drag ----------------------------------------------------------------------------------------------

PastureIcon* PastureUI::getIconSelected(Point world) const
{
    // The tool is tried first, so it wins where the two icons overlap.
    for (PastureIcon* icon : {m_tool.get(), m_feed.get()})
        if (icon->isShown() && icon->isSelected(world))
            return icon;
    return nullptr;
}

void PastureUI::onIconTaken(Touch* touch)
{
    m_allowBuy = true;
    heldIcon()->leavePopup(touch, this);
    static_cast<PastureIcon*>(heldIcon())->onDragStart();
}

void PastureUI::onIconDragged(Touch* touch)
{
    // Runs on every move, not just the first. heldIcon() is read again right after it, so closing
    // must not let go of the icon.
    close();
    heldIcon()->setPosition(heldIcon()->placeFor(touch));
    if (heldIcon() == m_tool)
        offerToAnimals(touch, nullptr);
    else if (m_feed->item()) // or it would pass for the tool
        offerToAnimals(touch, m_feed->item());
    // Read again after the offer, so that a change in stock shows during the drag.
    m_feed->setCount();
}

void PastureUI::offerToAnimals(Touch* touch, Item* feed)
{
    if (!m_pasture)
        return;
    // It lives on the stack and is passed by address, so no receiver may keep the pointer after
    // the dispatch.
    DragInfo drag{m_pasture->object(), feed, m_allowBuy};
    // If the first of three animals accepts, the other two are offered the same drag with buying
    // off.
    if (Stage::recursiveParticularDispatch(Stage::g_stage->heldChildren(), &Livestock::onDragPastureIcon,
                                           touch, &drag))
        m_allowBuy = false;
}

void PastureUI::putBack(DragIcon& icon)
{
    // The result is not looked at, so the touch clip runs even if the icon had not left the popup.
    icon.goHome();
    static_cast<PastureIcon&>(icon).onDragEnd();
}

// --- Touches on the pasture --------------------------------------------------------------------------------

bool PastureUI::isOnSubject(Touch* touch)
{
    return m_pasture && m_pasture->isSelected(touch->location());
}

void PastureUI::onSubjectTapped(Touch* touch)
{
    // m_pasture is used unchecked: call this only after isOnSubject() has returned true.
    if (Livestock* animal = m_pasture->getSelectedLivestock(touch))
        Stage::g_stage->openUIModaless(this, m_pasture, animal);
}

void PastureUI::onSlidAway()
{
    Stage::g_stage->closeProgressUI();
    close();
}

/*
 * Lets the player drag a tool out of a popup and offers it to the objects on the stage, which
 * decide for themselves whether to be harvested. The popup closes as soon as the finger moves,
 * while the tool and the remembered object last until it is put back. Letting go then sends the
 * fields' collected harvests in one request.
 */
#include "Growing/HarvestUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Field.h"

namespace {

// Taking the handler as a member pointer lets moving and dropping share one way through the
// stage's objects.
void offerToAll(bool (MapObject::*offer)(Touch*, Node*), Touch* touch, Node* popup)
{
    Stage::recursiveParticularDispatch<MapObject, Node>(Stage::g_stage->heldChildren(), offer, touch, popup);
}

} // namespace

// --- The tool ----------------------------------------------------------------------------------------------

Ref<HarvestIcon> HarvestIcon::createFromUIFile()
{
    auto icon = readUI<HarvestIcon>("farm_icon");
    if (!icon)
        logAssert("Failed to create HarvestIcon.");
    return icon;
}

void HarvestIcon::setItem(Item* item)
{
    if (!item)
        return logAssert("item is NULL.");
    m_image->swapPicture(item->iconFile());
}

void HarvestIcon::onDragStart()
{
    runAnimation("drag");
    m_particles->restart();
}

void HarvestIcon::onDragEnd()
{
    runAnimation("touch");
    m_particles->stop();
}

// --- The popup ---------------------------------------------------------------------------------------------

Ref<HarvestUI> HarvestUI::createFromUIFile()
{
    auto popup = readUI<HarvestUI>("farm_get_hj", ClassTable().add<HarvestIcon>("HarvestIcon"));
    if (!popup)
        logAssert("Failed to create HarvestUI.");
    return popup;
}

HarvestUI::HarvestUI() = default;
HarvestUI::~HarvestUI() = default;

void HarvestUI::setMapObject(MapObject* object)
{
    if (m_object)
        logAssert("invalid map object information.");
    m_object = object;
    // The cast decides the tool: fields get the sickle and a glow, which close takes away again.
    if (auto* field = dynamic_cast<Field*>(object)) {
        m_tool->setSickleMode();
        field->setSelectedMark(true);
    } else {
        m_tool->setBasketMode();
    }
    m_tool->runAnimation("touch");
    player()->run("open");
}

// Empty when there is no object. Fields and fruit trees compare it with their own code, so a tool
// taken for one crop field does not cut an apple tree.
std::string HarvestUI::getObjectCode() const
{
    return m_object && m_object->object() ? m_object->object()->code : "";
}

bool HarvestUI::close()
{
    if (!UILayerModaless::close())
        return false;
    Field::mark(m_object, false);
    // A tool in the hand still needs the object for getObjectCode, so putBack clears it later.
    if (!m_tool->isPickedUp())
        m_object = nullptr;
    return true;
}

// --- The drag ----------------------------------------------------------------------------------------------

HarvestIcon* HarvestUI::getIconSelected(Point world) const
{
    return m_tool->isSelected(world) ? m_tool.get() : nullptr;
}

bool HarvestUI::isOnSubject(Touch* touch)
{
    return m_object && m_object->isSelected(touch->location());
}

void HarvestUI::onIconTaken(Touch* touch)
{
    m_tool->leavePopup(touch, this);
    m_tool->onDragStart();
    SoundMgr::instance()->playEff("touch_sickle.mp3");
}

bool HarvestUI::pbTouchMoved(Touch* touch)
{
    close();
    return DragPopup::pbTouchMoved(touch);
}

void HarvestUI::onIconDragged(Touch* touch)
{
    m_tool->setPosition(m_tool->placeFor(touch));
    // The offer depends on the stage's answer about the touched tile, so not every small movement
    // goes through all objects.
    if (Stage::g_stage->refreshTouchedTilePos(touch->location()))
        offerToAll(&MapObject::onDragHarvest, touch, this);
}

void HarvestUI::onIconDropped(Touch* touch)
{
    offerToAll(&MapObject::onDropHarvest, touch, nullptr);
}

void HarvestUI::putBack(DragIcon&)
{
    // The drag's harvests are sent here, whether the popup was opened for a field or not; with
    // nothing collected the call does nothing.
    Field::onDragEndHarvest();
    m_tool->goHome();
    m_tool->onDragEnd();
    if (!isOpen())
        m_object = nullptr;
}

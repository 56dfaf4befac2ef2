/*
 * Fills a popup with the title, text and picture of one kind of building. setMapObject() keeps
 * just the kind's id, and open() looks the kind up and fills the labels. Title and description
 * fall back separately to the kind's general texts where the mastery text is empty.
 */
#include "Buildings/MachineInfoUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "MapObjects/MapObject.h"

Ref<MachineInfoUI> MachineInfoUI::createFromUIFile()
{
    auto popup = readUI<MachineInfoUI>("mastery_machine_info");
    if (!popup)
        logAssert("MachineInfoUI loading failed.");
    return popup;
}

void MachineInfoUI::onUILoaded()
{
    on("close", [this] { close(); });
}

void MachineInfoUI::setMapObject(const MapObject* object)
{
    m_objectId = object ? object->objectId() : 0;
}

bool MachineInfoUI::open()
{
    if (!UILayerModal::open())
        return false;
    const Object* kind = DataMgr::instance()->getObject(m_objectId);
    if (!kind) {
        // The base class has opened the popup by now, so it must be closed again before failure is
        // reported.
        close();
        return false;
    }
    player()->run("open");
    const NamedText& mastery = STR::getMastery(kind->id);
    m_title->setString(mastery.name.empty() ? kind->getName() : mastery.name);
    m_description->setString(mastery.description.empty() ? STR::getDescription(kind->id)
                                                         : mastery.description);
    showPicture(kind->code);
    return true;
}

void MachineInfoUI::showPicture(const std::string& code)
{
    // These two show an animated figure, such as npc_master_mine; another code, say "mill", would
    // show mill_icon.png.
    const bool hasMaster = code == "mine" || code == "fisher_tobbin";
    m_icon->setVisible(!hasMaster);
    m_master->setVisible(hasMaster);
    m_masterShadow->setVisible(hasMaster);
    if (!hasMaster) {
        m_icon->swapPicture(code + "_icon.png");
    } else if (const auto figure = readUI<Layer>("npc_master_" + code)) {
        m_master->addChild(figure);
        Player::of(figure)->run("idle");
    }
}

/*
 * Offers a locked box for gems: setBox() ties the dialog to the box that was touched, and close()
 * unties it, whether the player pays or declines.
 */
#include "Mystery/MysteryBoxOpenUI.h"

#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/oneTapDeals.h"
#include "Mystery/MysteryObject.h"

Ref<MysteryBoxOpenUI> MysteryBoxOpenUI::createFromUIFile()
{
    return readUI<MysteryBoxOpenUI>("mystery_box_open");
}

void MysteryBoxOpenUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    m_price->setString(std::to_string(DataMgr::factors().mysteryBoxOpenGem));
    on("onClose", [this] { close(); });
    on("onOpen", [this] {
        if (!isOpen() || oneTapDeals::areResting())
            return;
        // close() empties m_box and sets isTouched to false, so the box is remembered first and
        // opened last. The other way round, close() would wipe the flag that open() has just set.
        const Weak<MysteryBox> box = m_box;
        close();
        if (box)
            box->open();
    });
}

void MysteryBoxOpenUI::setBox(MysteryBox* box)
{
    m_box = box;
}

bool MysteryBoxOpenUI::close()
{
    if (m_box)
        m_box->isTouched = false;
    m_box = nullptr;
    return UILayerModal::close();
}

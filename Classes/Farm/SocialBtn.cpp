/*
 * Keeps the button's mark in step with the player's level and the requests for help.
 */
#include "Farm/SocialBtn.h"

#include "Inventory/InventoryMgr.h"
#include "Social/SocialMgr.h"
#include "engine/Player.h"

void SocialBtn::setEnabled(bool enabled)
{
    JellButton::setEnabled(enabled);
    refreshNewMark();
}

void SocialBtn::refreshNewMark()
{
    Node* mark = newMark();
    const bool isUnlocked = InventoryMgr::instance()->getLevel() >= kUnlockLevel;
    // Unlocked but disabled, the mark stays as it was; setEnabled(true) catches up. Below the
    // level it is hidden either way.
    if (!mark || (isUnlocked && !isEnabled()))
        return;
    mark->setVisible(isUnlocked && SocialMgr::instance()->getHelpRequestedExist());
    if (Player* player = Player::of(mark); player && mark->isVisible())
        player->run("new");
}

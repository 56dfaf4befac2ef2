/*
 * Passes the player's yes or no to the platform manager, after starting its own removal.
 */
#include "Shell/MigrationPopup.h"

#include "Platform/KoravelManager.h"
#include "Toolkit/readUI.h"

Ref<MigrationPopup> MigrationPopup::createFromUIFile()
{
    return readUI<MigrationPopup>("setting_migration_popup");
}

void MigrationPopup::answer(bool load)
{
    leave();
    KoravelManager::instance()->migrationLogin(load);
}

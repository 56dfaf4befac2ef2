/*
 * Shows two dialogs, the question and its help, each read from a UI file, with its buttons bound
 * in onUILoaded(). OK switches to fishing and then requests the player's fishing data; the help
 * button lays the second dialog over the first.
 */
#include "Tsuri/TsuriEntranceUI.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Shell/GameApp.h"

// --- The question ------------------------------------------------------------------------------------------

Ref<TsuriEntranceUI> TsuriEntranceUI::createFromUIFile()
{
    // The class table has the inner "OrderCharacterUI" built as the type that m_npc expects.
    const auto dialog = readUI<TsuriEntranceUI>("tsuri_entrance_ui",
                                                ClassTable().add<NPCOrderCharacterUI>("OrderCharacterUI"));
    if (!dialog)
        logAssert("TsuriEntranceUI loading failed.");
    return dialog;
}

void TsuriEntranceUI::onUILoaded()
{
    onceOpen("ok", [this] { onOkBtn(); });
    onceOpen("help", [this] { onHelpBtn(); });
    onceOpen("wait", [this] { close(); });
}

bool TsuriEntranceUI::open()
{
    // When the base refuses to open, no animation starts and the caller gets false.
    if (!UILayerModal::open())
        return false;
    m_npc->play("01");
    popUp("open");
    return true;
}

void TsuriEntranceUI::onOkBtn()
{
    ScreenLog::instance()->log(kLogTrace, "TsuriEntranceUI::onOkBtn");
    GameApp::instance()->gotoTsuri();
    Comm::instance()->getUserTsuri();
}

void TsuriEntranceUI::onHelpBtn()
{
    if (const auto help = TsuriHelpUI::createFromUIFile()) {
        // As a child of the question, the help leaves the screen together with it.
        addChild(help);
        help->open();
    }
}

// --- What is there -----------------------------------------------------------------------------------------

Ref<TsuriHelpUI> TsuriHelpUI::createFromUIFile()
{
    const auto help = readUI<TsuriHelpUI>("help_ingame_tsuri");
    // A failed load is logged and gives null, which onHelpBtn() checks before it adds the help.
    if (!help)
        logAssert("TsuriHelpUI loading failed.");
    return help;
}

void TsuriHelpUI::onUILoaded()
{
    on("close", [this] { close(); });
}

bool TsuriHelpUI::open()
{
    if (!UILayer::open())
        return false;
    popUp("open");
    return true;
}

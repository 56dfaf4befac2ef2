/*
 * Runs the dialog for a line of text: the current text is filled in, OK sends a changed one to the
 * server, and the screen stays open for the answer. Meanwhile a lock on OK keeps a second request
 * back. It falls when showUnavailable reports a refusal, or after five seconds. By overriding
 * fill, currentText and send, a subclass edits another text in the same way.
 */
#include "Social/FarmNameUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"

#include <utility>

namespace {
constexpr float kOkLockSeconds = 5;
}

Ref<Node> FarmTextUI::read(const char* file, const NodeLoader* root)
{
    Ref<Node> screen = readUI(file, root, ClassTable().add<FarmNameEdit>("FarmNameEdit"));
    if (!screen)
        logAssert("Failed to load farm_name_ui.");
    return screen;
}

void FarmTextUI::setUp(const std::string& text, const char* refusalKey)
{
    m_edit->setFarmName(text);
    m_edit->setDelegate(this);
    m_refusal->setString(STR::get(refusalKey));
}

bool FarmTextUI::lockOk()
{
    // The exchange sets the lock and tells its former state at once, so a call while locked does
    // not restart the timer.
    if (std::exchange(m_okLocked, true))
        return false;
    stopActions(); // the lock of a text that was refused
    run(sequence({delay(kOkLockSeconds), call(this, &FarmTextUI::enableOkPush)}));
    return true;
}

void FarmTextUI::showUnavailable()
{
    m_refusal->setVisible(true);
    m_okLocked = false;
}

void FarmNameUI::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    fill();
}

void FarmNameUI::fill()
{
    m_title->setString(STR::getDescription("FARM_NAME"));
    setUp(currentText(), "PROHIBIT_FARMNAME");
}

const std::string& FarmNameUI::currentText() const
{
    return EnvMgr::instance()->myNickname;
}

void FarmNameUI::send(const std::string& text) const
{
    Comm::instance()->userNicknameSave(text);
}

bool FarmNameUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    m_edit->openKeyboard();
    return true;
}

void FarmNameUI::onOk()
{
    if (m_okLocked)
        return;
    const std::string text = m_edit->getFarmName();
    if (text == currentText() || (text.empty() && mayBeEmpty())) {
        if (Stage* stage = Stage::g_stage)
            stage->closeFarmNameUI();
    } else if (text.empty()) {
        showUnavailable();
    } else {
        // The result can be ignored, because onOk has already returned if the lock was set.
        lockOk();
        send(text);
    }
}

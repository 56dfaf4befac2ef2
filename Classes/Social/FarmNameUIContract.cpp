/*
 * Asks for the farm's name with the lock of FarmTextUI. Unlike FarmNameUI it also sends a name
 * that was not changed, and OK never closes the screen: that takes a call of animatedClose.
 */
#include "Social/FarmNameUIContract.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"

void FarmNameUIContract::onUILoaded()
{
    on("ok", [this] { onOk(); });
    setUp(EnvMgr::instance()->myNickname, "PROHIBIT_FARMNAME");
}

bool FarmNameUIContract::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    player()->onEnd([this] {
        m_edit->openKeyboard();
        m_edit->selectAll();
    });
    return true;
}

void FarmNameUIContract::onOk()
{
    const std::string name = m_edit->getFarmName();
    if (name.empty())
        return showUnavailable();
    if (!lockOk())
        return;
    m_refusal->setVisible(false);
    Comm::instance()->userNicknameSave(name);
}

void FarmNameUIContract::animatedClose()
{
    m_okBtn->setEnabled(false);
    m_edit->closeKeyboard();
    // Whatever was typed after OK gives way to the stored name before the screen is seen closing.
    m_edit->setFarmName(EnvMgr::instance()->myNickname);
    player()->run("close");
    player()->onEnd([this] { close(); });
}

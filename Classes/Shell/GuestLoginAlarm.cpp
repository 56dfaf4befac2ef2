#include "Shell/GuestLoginAlarm.h"

#include "Platform/KoravelManager.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"

Ref<GuestLoginAlarm> GuestLoginAlarm::createFromUIFile()
{
    return readUI<GuestLoginAlarm>("guest_login_alarm");
}

void GuestLoginAlarm::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onCancel", [this] { onCancel(); });
    enableTouch();
    NodeUtil::coverScreen(m_bg);
}

void GuestLoginAlarm::onOk()
{
    run(removeSelf());
    KoravelManager::instance()->showTermview(KoravelManager::LOGIN_GUEST);
}

void GuestLoginAlarm::onCancel()
{
    run(removeSelf());
}

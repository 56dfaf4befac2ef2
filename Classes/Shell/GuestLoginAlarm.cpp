/*
 * Builds the question from its UI file and, on OK, closes it before the platform's terms for a
 * guest login open.
 */
#include "Shell/GuestLoginAlarm.h"

#include "Platform/KoravelManager.h"
#include "Toolkit/readUI.h"

Ref<GuestLoginAlarm> GuestLoginAlarm::createFromUIFile()
{
    return readUI<GuestLoginAlarm>("guest_login_alarm");
}

void GuestLoginAlarm::onOk()
{
    leave();
    KoravelManager::instance()->showTermview(KoravelManager::LOGIN_GUEST);
}

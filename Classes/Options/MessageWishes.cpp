#include "Options/MessageWishes.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Options/Option.h"

MessageWishes& MessageWishes::ofSession()
{
    return StageInterface::m_instance->stageState<MessageWishes>();
}

void MessageWishes::ask()
{
    if (!m_areAsked)
        m_areAsked = Comm::instance()->userPushGet(EnvMgr::instance()->userId);
}

void MessageWishes::onAnswer(bool isGood)
{
    m_areKnown = m_areAsked = isGood;
    if (auto* options = StageInterface::m_instance->shown<Option>())
        options->refresh();
}

void MessageWishes::sendChanges()
{
    if (StageInterface::m_instance && ofSession().m_haveChanged)
        ofSession().send();
}

void MessageWishes::send()
{
    if (!m_areKnown)
        return;
    m_haveChanged = false;
    const EnvMgr* wishes = EnvMgr::instance();
    Comm::instance()->userPushConfigSet(wishes->pushActivate, wishes->pushOff);
    Comm::instance()->userLinkMessageSet(wishes->linkMessage);
}

/*
 * Sends one test request to the server apart from Comm and then makes the player log in again.
 * send hangs a node on the stage; its update waits for Comm to finish, start runs the fetch as a
 * task, and update asks for the result until tell can report it. A failure restarts with the fault
 * as text, a success shows a box that leads to shutDown.
 */
#include "Options/TestCall.h"

#include "Base/DeveloperSettings.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Net/zunoDefaults.h"
#include "Toolkit/MsgBox.h"

namespace {

constexpr double kLongestCall = 20;

} // namespace

void TestCall::send(std::string address, int z)
{
    StageInterface* stage = StageInterface::m_instance;
    // One call at a time: a second is dropped while the first is still on the stage.
    if (!stage || stage->firstChild<TestCall>())
        return;
    if (!DeveloperSettings::instance()->testOperations)
        return void(MsgBox::show(STR::get("TEST_CALL_OFF")));
    const auto call = make<TestCall>(std::move(address), z);
    stage->addChild(call);
    stage->holdPacketLoading();
    call->scheduleUpdate();
}

void TestCall::update(float)
{
    if (m_isStarted) {
        // Nothing comes back while the task runs. An empty text then means success, any other is
        // the fault.
        if (const auto fault = m_task.take())
            tell(*fault);
        return;
    }
    Comm::instance()->flush();
    if (Comm::instance()->isIdle())
        start();
}

void TestCall::start()
{
    m_isStarted = true;
    // Copied before uninit, because the request below needs the login.
    const Cookies login = Comm::instance()->getCookies();
    Comm::instance()->uninit();
    const std::string url = zunoDefaults::ZUNOCURL_BASE_URL() + "/farm_vlumo/api/" + m_address;
    m_task.start([url, login](zunoCurl& client, const std::stop_token&) {
        client.setCookies(login);
        return client.performFetch(url, kLongestCall) ? "" : url + ": " + client.getLastCurlError();
    });
}

void TestCall::tell(const std::string& fault)
{
    StageInterface* stage = StageInterface::m_instance;
    removeFromParent();
    stage->hidePacketLoading();
    if (!fault.empty())
        return stage->msgAndRestart(STR::get("TEST_CALL_FAILED"), fault);
    if (const auto box = MsgBox::createWithFormat(STR::get("PLEASE_RELOGIN"))) {
        box->setSelector([stage] { stage->shutDown(); });
        stage->addChild(box, m_z);
    }
}

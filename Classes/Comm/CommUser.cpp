// The player and his farm.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Log.h"

namespace {

// How long the home title stays before it is blanked again.
constexpr float kTitleSeconds = 1;

// Without a stage there is nothing to show, and the request that follows goes out all the same.
// The sequence is run by the stage whose title it blanks.
void showHomeLoading()
{
    StageInterface* stage = StageInterface::m_instance;
    if (!stage)
        return;
    stage->showLoading(false);
    stage->setLoadingTitle(STR::get("LOADING_TEXT_2"));
    stage->run(sequence({delay(kTitleSeconds), call([stage] { stage->setLoadingTitle(""); })}));
}

} // namespace

bool Comm::getUserStatus()
{
    return sendFarmAction("user_status_get", listOf("user_list", EnvMgr::instance()->userId));
}

bool Comm::getUserCurrency()
{
    return sendFarmAction("user_currency_get", listOf("user_list", EnvMgr::instance()->userId));
}

// The reply comes later, so the id asked for is kept in m_requestedHomeId until then. The result
// is true in every case.
bool Comm::getUserHome(std::int64_t userId, bool first)
{
    showHomeLoading();
    sendFarmAction(first ? "user_home_first_get" : "user_home_get", listOf("user_list", userId));
    TimeUtil::tick();
    m_userHomeRequested = true;
    m_requestedHomeId = userId;
    return true;
}

bool Comm::req_user_home_data_get()
{
    // Unless homeDataUse is exactly 1, the && ends before the send: nothing is queued and the
    // caller gets false.
    return DataMgr::factors().homeDataUse == 1 && sendFarmAction("user_home_data_get", aboutPlayer());
}

bool Comm::userNicknameSave(const std::string& nickname)
{
    // The attachment gives the reply's handler the new name, even where the server does not repeat
    // it.
    return sendAttached("user_nickname_save", listOf("nickname_list", nickname), nickname);
}

bool Comm::userProfileMsgSave(const std::string& comments)
{
    Json::Value data;
    data["comments"] = comments;
    return sendAttached("user_profile_comments_save", data, comments);
}

bool Comm::userUnlock(const std::string& name)
{
    if (name.empty())
        return false;
    sendFarmAction("user_unlock", listOf("unlock_list", name));
    // Known at once, before the server answers.
    if (name == "ORDER_NPC")
        InventoryMgr::instance()->unlock(UNLOCK_ORDER_NPC);
    else if (name == "COUPON")
        InventoryMgr::instance()->unlock(UNLOCK_COUPON);
    // Any other name is only sent; the inventory is not told of it here.
    return true;
}

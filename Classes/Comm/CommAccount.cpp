// What the server should know of the device, and the end of an account.
#include "Base/EnvMgr.h"
#include "Base/base64.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"

bool Comm::userPushDeviceSet()
{
    const std::string token = ApiCaller::getInstance()->getDeviceToken();
    if (token.empty())
        return false;
    AdjustCaller::Instance()->setDeviceToken(token);
    Json::Value device;
    device["device_type"] = "gcm";
    device["device_id"] = token;
    return sendFarmAction("user_push_device_set", listOf("user_push_config_list", device));
}

bool Comm::userPushConfigSet(bool activate, int pushOff)
{
    Json::Value settings;
    settings["activate"] = activate;
    settings["push_off"] = pushOff;
    return sendFarmAction("user_push_config_set", listOf("user_push_config_list", settings));
}

bool Comm::userPushGet(std::int64_t userId)
{
    return sendFarmAction("user_push_get", listOf("user_list", userId));
}

bool Comm::userLinkMessageSet(bool on)
{
    return sendFarmAction("user_link_message_set", listOf("link_message_list", on));
}

bool Comm::userAdSet()
{
    if (DataMgr::instance()->factors().adReceive < 1)
        return false;
    const std::string id = ApiCaller::getInstance()->getADId();
    if (id.empty())
        return false;
    Json::Value settings;
    settings["mid"] = EnvMgr::instance()->mid;
    settings["ad_type"] = "ADID";
    settings["ad_id"] = id;
    return sendFarmAction("user_ad_config_set", listOf("ad_config_list", settings));
}

bool Comm::userTargetGroupGet()
{
    return sendFarmAction("user_target_group_get");
}

bool Comm::errorWrite(const std::string& message, bool flush)
{
    Json::Value data;
    data["user_id"] = EnvMgr::instance()->userId;
    data["error_msg"] = base64_encode(message);
    return sendFarmAction("error_write", data, flush);
}

bool Comm::getUserInfo()
{
    return EnvMgr::instance()->isOwnHome() && sendFarmAction("user_info_get");
}

bool Comm::withdrawal()
{
    Json::Value data;
    data["mid"] = EnvMgr::instance()->mid;
    return sendFarmAction("user_delete_account", data, false);
}

bool Comm::withdrawalCancel()
{
    const std::string key = KoravelManager::instance()->getUserKey(KoravelManager::USER_KEY);
    if (key.empty()) {
        GameApp::instance()->relogin();
        return false;
    }
    Json::Value body;
    body["mid"] = key;
    request(zunoDefaults::ZUNOCURL_ACCOUNT_RESTORE_URL(), body, true);
    return true;
}

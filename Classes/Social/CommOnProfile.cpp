// Replies about the player's name, message and settings. Most only confirm what the game has done already.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Farm/Stage.h"
#include "House/Rooms/HouseHUD.h"
#include "Options/MessageWishes.h"
#include "Progress/Level.h"
#include "Social/homeOwner.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

bool isGood(const Json::Value& entry)
{
    return json::flag(entry, "result");
}

bool hasGoodEntry(const Json::Value& reply)
{
    const Json::Value& entries = json::list(reply, "result_list");
    // One good entry is enough; an empty or missing list has none.
    return std::any_of(entries.begin(), entries.end(), isGood);
}

/// The text that was sent has come back as the attachment of its request. A reply without results: the server
/// had taken it before, and tells that only once.
void keepIfAccepted(const Json::Value& reply, void (*keep)(EnvMgr&, const std::string&))
{
    // A reply whose only entry has a false result is refused, and so is one with an empty
    // result_list. If the key is missing altogether, the text counts as accepted.
    const bool isAccepted = hasGoodEntry(reply) || !reply.isMember("result_list");
    if (isAccepted)
        for (const Json::Value& attachment : json::list(reply, "attachment"))
            keep(*EnvMgr::instance(), json::text(attachment));
    // Without a farm stage the text is still kept, and just the window is left out.
    if (Stage* stage = Stage::g_stage)
        isAccepted ? stage->closeFarmNameUI() : stage->showProfileUnavilable();
}

} // namespace

void Comm::processUserNicknameSave(Json::Value& value)
{
    traceReply(__func__, value);
    keepIfAccepted(value, [](EnvMgr& env, const std::string& name) {
        // The player's own name changes wherever he is. homeNickname belongs to the home on show,
        // so on a visit it has to stay the host's.
        env.myNickname = name;
        if (env.isOwnHome())
            env.homeNickname = name;
    });
}

void Comm::processUserProfileMsgSave(Json::Value& value)
{
    traceReply(__func__, value);
    keepIfAccepted(value, [](EnvMgr& env, const std::string& message) {
        // On a visit nothing is kept, or the host's home would show the player's message.
        if (env.isOwnHome())
            env.homeComment = message;
    });
}

void Comm::processUserUnlock(Json::Value& value)
{
    confirm(__func__, value, {"UserUnlock failure."});
}

void Comm::processUserLike(Json::Value& value)
{
    if (check(__func__, value, {"UserLike failed"}))
        return;
    // The user_id is the one that Comm::userLike() attached to its request. This comes before the
    // refreshes, so that the farm panel and the house HUD are redrawn after the change.
    homeOwner::takeBackLike(json::integer(attachmentOf(value), "user_id"));
    if (Level* panel = Stage::g_stage ? Stage::g_stage->levelPanel() : nullptr)
        panel->refreshLikeBtn();
    if (HouseHUD* hud = HouseHUD::g_houseHUD)
        hud->refreshLike();
}

void Comm::processUserPushDeviceSet(Json::Value& value)
{
    check(__func__, value, {"UserPushDeviceSet failed"});
}

void Comm::processUserAdSet(Json::Value& value)
{
    check(__func__, value, {"UserADIdSet failed"});
}

void Comm::processUserTimelineSend(Json::Value& value)
{
    traceReply(__func__, value);
    // The player hears of the success alone, and only on the farm; a failed share passes without a
    // message.
    if (!Stage::g_stage || !hasGoodEntry(value))
        return;
    if (const auto box = MsgBox::createWithFormat(STR::get("TIMELINE_SHARE_COMPLETED")))
        Stage::g_stage->addChild(box, stageZ::kOverlay);
}

void Comm::processUserPushGet(Json::Value& value)
{
    traceReply(__func__, value);
    for (const Json::Value& entry : json::list(value, "result_list")) {
        // A failed entry leaves the settings as they were. Of several good ones the last counts.
        if (!isGood(entry))
            continue;
        EnvMgr::instance()->pushActivate = json::flag(entry, "activate");
        EnvMgr::instance()->pushOff = json::number(entry, "push_off");
    }
    // Called after the settings are stored, and for a failed reply as well, with false, so that
    // the wishes learn of either outcome.
    if (StageInterface::m_instance)
        MessageWishes::ofSession().onAnswer(hasGoodEntry(value));
}

void Comm::processUserPushConfigSet(Json::Value& value)
{
    traceReply(__func__, value);
}

void Comm::processUserLinkMessageSet(Json::Value& value)
{
    traceReply(__func__, value);
}

// Requests about mail, and their replies.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "Inventory/award.h"
#include "Mail/MailMgr.h"
#include "Progress/Level.h"
#include "Toolkit/MsgBox.h"

bool Comm::mailGet()
{
    return sendFarmAction("mail_get");
}

bool Comm::mailTakeAttach(std::int64_t mailId)
{
    return mailTakeAttachAll({mailId});
}

bool Comm::mailTakeAttachAll(const std::vector<std::int64_t>& mailIds)
{
    // With no ids nothing is sent, and the result is false.
    return !mailIds.empty() && sendFarmAction("mail_take_attach", listOfAll("mail_id_list", mailIds));
}

bool Comm::mailTakeAttachHouse(std::int64_t mailId)
{
    sendFarmAction("house_mail_take_attach", listOf("mail_id_list", mailId));
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
    return true;
}

// --- Replies -----------------------------------------------------------------------------------------------

void Comm::processMailGet(Json::Value& value)
{
    const auto take = [](const Json::Value& result) {
        MailMgr* box = MailMgr::instance();
        // Emptied first, so that the box ends up with the mails of this reply alone; sorted once,
        // after the last is in.
        box->clear();
        for (const Json::Value& entry : json::list(result, "mail_list"))
            box->insertMailInfo(MailInfo::read(entry));
        box->sortMailInfos();
    };
    // Unless the reply is confirmed, the mail screen and the mark on the level panel are left
    // alone.
    if (!confirmEach(__func__, value, {}, take))
        return;
    if (Stage* stage = Stage::g_stage) {
        stage->refreshMailUI(true);
        if (Level* panel = stage->levelPanel())
            panel->showMailNewMark(true);
    }
}

void Comm::processMailTakeAttach(Json::Value& value)
{
    if (hasResults(__func__, value, "Take Mail Fail"))
        confirm(__func__, value);
}

void Comm::processMailTakeAttachHouse(Json::Value& value)
{
    if (!hasResults("processMailTakeAttach", value, "Take House Mail Fail"))
        return;
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        endWait();
        const Reward mailed = Reward::read(json::member(result, "original_product"));
        const Reward instead = Reward::read(json::member(result, "replace_product"));
        // A replacement with a value above 0 takes the place of the mailed prize, which is then
        // not credited. The mailed one goes straight to payment::credit(), because award() credits
        // nothing for kinds that come by mail, such as HOUSE_OBJECT.
        if (instead.value > 0)
            award(instead, {});
        else
            payment::credit(mailed); // the house marks it as new
        // Both rewards are captured by value, since the message box may run this after the reply
        // is gone. For the same reason the stage is looked up again inside.
        const auto show = [mailed, instead] {
            if (Stage::g_stage)
                Stage::g_stage->onMailAttachHouse(mailed, instead);
        };
        const char* why = mailed.type == "HOUSE_RESIDENT" ? "MAIL_RESIDENT_LEVEL_MAX" : "ROOM_DECO_MAX";
        // The result is shown at once if nothing was replaced, if there is no farm, or if the box
        // did not open. With a replacement of value 5 on the farm and an open box, all three tests
        // are false and showing is left to the box.
        if (instead.value < 1 || !Stage::g_stage || !MsgBox::show(STR::get(why), MsgBox::OK, show))
            show();
    });
}

void Comm::processMailTakeAttachAll(Json::Value& value)
{
    logAssert("this function is not available now.");
    confirm(__func__, value);
}

void Comm::proc_mail_after_ad(Json::Value& value)
{
    confirmEach("mail_after_ad", value, {.detail = kErrorName}, [](const Json::Value& result) {
        const Reward reward = Reward::read(result);
        // The reward lives only until this function ends, so the screen must not keep the pointer.
        if (Stage::g_stage)
            Stage::g_stage->showMainADRewardDetailUI(&reward);
        endWait();
    });
}

// Pulls with a ticket that came by mail.
#include "Base/STR.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Mail/MailMgr.h"
#include "engine/Log.h"

namespace {
constexpr int kPullRefused = 90004;
}

void Comm::processPickupGachaPick(Json::Value& value)
{
    traceReply(__func__, value);
    for (const Json::Value& result : json::list(value, "result_list")) {
        if (json::flag(result, "result")) {
            PENDING("gacha: what Comm::processPickupGachaPick shows and credits");
            continue;
        }
        if (json::number(result, "error_code") != kPullRefused)
            return restartSession("processPickupGachaPick failure.", json::text(result, "message"));
        MailMgr::instance()->onTicketRefused();
        if (Stage* stage = Stage::g_stage) {
            stage->hidePacketLoading();
            stage->refreshMailUI(false);
            stage->showMessage(STR::getError(kPullRefused).description, 0, 0);
        }
        return;
    }
}

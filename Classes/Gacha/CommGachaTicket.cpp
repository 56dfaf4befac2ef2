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
    if (!refusalOf(__func__, value, {kPullRefused})) {
        if (!firstRefused(value))
            PENDING("gacha: what Comm::processPickupGachaPick shows and credits");
        return;
    }
    // Comes before refreshMailUI(), so that the mail screen is drawn from the state after the
    // refusal.
    MailMgr::instance()->onTicketRefused();
    // The wait ends even when no stage is there to show the message.
    endWait();
    if (Stage* stage = Stage::g_stage) {
        stage->refreshMailUI(false);
        stage->showMessage(STR::getError(kPullRefused).description, 0, 0);
    }
}

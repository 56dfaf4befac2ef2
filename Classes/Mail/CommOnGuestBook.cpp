// Replies about the guest book. They come on the farm and in the house, and none restarts the game.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Mail/GuestBookMgr.h"
#include "Modes/StageInterface.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Social/ProfileUI.h"
#include "Toolkit/MsgBox.h"

namespace {

/// The timer may ask for a farm's book while the player is on his way to the next farm.
bool isOfAnotherFarm(const Json::Value& record)
{
    const std::int64_t owner = json::integer(record, "user_id");
    return owner != 0 && owner != EnvMgr::instance()->homeUserId;
}

} // namespace

void Comm::processGuestBookGet(Json::Value& value)
{
    StageInterface* stage = StageInterface::m_instance;
    GuestBookMgr* book = GuestBookMgr::instance();
    auto* profile = book->savedUIs.empty() ? nullptr : dynamic_cast<ProfileUI*>(book->savedUIs.front().get());
    if (stage && profile) // else it was the timer that asked, and the overlay waits for something else
        stage->hidePacketLoading();
    checkEach(__func__, value, {}, [&](const Json::Value& result) {
        const Json::Value& page = json::list(result, "guest_book_list");
        if (isOfAnotherFarm(page.empty() ? result : page[0]))
            return;
        book->setGuestBookInfos(page);
        if (stage && EnvMgr::instance()->isOwnHome())
            stage->showGuestBookNew(book->getNewCnt() > 0);
        if (profile)
            profile->onGetGuestBook(true);
    });
}

void Comm::processGuestBookWrite(Json::Value& value)
{
    traceReply(__func__, value);
    StageInterface* stage = StageInterface::m_instance;
    if (!stage)
        return;
    stage->hidePacketLoading();
    for (const Json::Value& result : json::list(value, "result_list")) {
        if (json::flag(result, "result")) {
            const std::int64_t id = json::integer(result, "book_id");
            GuestBookMgr* book = GuestBookMgr::instance();
            book->addGuestBookInfo(id, json::text(result, "msg_id"), json::number(result, "sticker_id"));
            book->refreshGuestBookId(id);
            if (auto* profile = dynamic_cast<ProfileUI*>(stage->getCurUI()))
                profile->onGetGuestBook(false);
            WelcomeMissionMgr::instance()->onGuestBookWrite();
        } else if (json::text(result, "error_name") == "GUEST_BOOK_WRITE_BLOCK") {
            stage->showMessage(STR::get("BLOCK_CANNOT_SEND_MESSAGE"), 0, 0);
        } else {
            logRefusal(__func__, {});
            stage->showMessage(STR::get("REQUEST_REFUSED"), 0, 0);
        }
    }
}

void Comm::processGuestBookDelete(Json::Value& value)
{
    if (check(__func__, value))
        return;
    MsgBox::show(STR::get("REQUEST_REFUSED"));
    GuestBookMgr::instance()->clear(); // the note is gone here, but not there
    guestBookGet(EnvMgr::instance()->homeUserId, 0);
}

void Comm::processGuestBookRead(Json::Value& value)
{
    check(__func__, value);
}

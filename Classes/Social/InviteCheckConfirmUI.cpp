/*
 * Shows the farm that belongs to an entered code and, on OK, asks the server to follow it. The
 * result key given to setInfo decides what OK does: it sends the request if the farm can be
 * followed, and otherwise just closes. setInfo also stores the code and the picture's address,
 * which onOK and refresh use, so it has to come first.
 */
#include "Social/InviteCheckConfirmUI.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Social/PortraitMgr.h"
#include "Social/showPeople.h"

namespace {

constexpr int kWidestCode = 180;

} // namespace

Ref<InviteCheckConfirmUI> InviteCheckConfirmUI::createFromUIFile()
{
    return readUI<InviteCheckConfirmUI>("friend_confirm_popup");
}

void InviteCheckConfirmUI::onUILoaded()
{
    on("onOk", [this] { onOK(); });
    on("cancel", [this] { close(); });
}

void InviteCheckConfirmUI::setInfo(const std::string& resultKey, const std::string& pictureUrl,
                                   const std::string& displayName, const std::string& friendCode)
{
    m_pictureUrl = pictureUrl;
    m_friendCode = friendCode;
    m_canFollow = resultKey == "FIND_FRIEND_RESULT_TEXT";
    make_string::trunc(m_code, friendCode, kWidestCode);
    // Any other key leaves the description empty and starts no animation; OK then only closes.
    if (!m_canFollow && resultKey != "FIND_FRIEND_RESULT_OVERLAP")
        return m_desc->setString("");
    m_desc->setString(fillText(STR::get(resultKey), {shortFarmName(displayName)}));
    player()->run(m_canFollow ? "open_success" : "open_already_friends");
}

void InviteCheckConfirmUI::refresh()
{
    PortraitMgr* portraits = PortraitMgr::instance();
    portraits->show(m_portrait, portraits->getPortrait(m_pictureUrl, false));
}

void InviteCheckConfirmUI::refreshPortraits()
{
    // The address is looked up again, because getPortrait gives the default picture until the
    // download is in the cache.
    refresh();
}

void InviteCheckConfirmUI::onOK()
{
    StageInterface* stage = StageInterface::m_instance;
    if (!m_canFollow) {
        close();
    } else if (!stage->isPacketLoadingVisible()) {
        Comm::instance()->req_following_friend_code_add(m_friendCode);
        stage->showPacketLoading();
    }
}

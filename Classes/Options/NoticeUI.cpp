/*
 * Shows one notice and leads on to the next. setNotice() must come before open(), which then
 * either waits for the download or shows the content at once. showPicture() hides the loading
 * sign, and only from then on does close() go through, note the dismissal and call the stage
 * again.
 */
#include "Options/NoticeUI.h"

#include "Base/make_guid.h"
#include "Base/make_string.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Options/NoticeMgr.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Texture.h"

#include <filesystem>

namespace {

constexpr float kPauseAfterDownload = 1;
constexpr int kHeightOfWords = 190;
constexpr const char* kCheck = "checkDownload";

} // namespace

Ref<NoticeUI> NoticeUI::createFromUIFile()
{
    auto popup = readUI<NoticeUI>("notice_ui");
    if (!popup)
        logAssert("NoticeUI loading failed.");
    return popup;
}

void NoticeUI::onUILoaded()
{
    on("close", [this] { close(); });
    on("on_no_more_btn", [this] { m_check->setVisible(!m_check->isVisible()); });
    on("on_link_btn", [this] { Device::openWebAddress(m_notice->link_url); });
}

void NoticeUI::setNotice(const NoticeInfo& notice, bool startup)
{
    m_notice = notice;
    m_isOfStartup = startup;
}

bool NoticeUI::open()
{
    if (!m_notice || !UILayerModal::open())
        return false;
    m_check->setVisible(false);
    m_link->setVisible(m_notice->noticeType == "LINK");
    m_picture.load(*m_notice);
    if (m_picture.isPending())
        schedule(kCheck, everyFrame(), [this](float) { checkDownload(); });
    else
        showPicture();
    return true;
}

void NoticeUI::checkDownload()
{
    if (m_picture.isPending())
        return;
    // The check ends first, so the delayed call is queued once. The loading sign stays up during
    // that delay, and close() is still refused.
    unschedule(kCheck);
    run(sequence({delay(kPauseAfterDownload), call([this] { showPicture(); })}));
}

void NoticeUI::showPicture()
{
    m_loading->setVisible(false);
    const Ref<Texture> picture = m_picture.take();
    make_string::truncLines(m_words, m_notice->words(), kHeightOfWords);
    // Read from the label after it was filled: the sign for a missing picture appears only if
    // there are no words either.
    m_noPicture->setVisible(!picture && m_words->text().empty());
    if (picture)
        m_image->swapPicture(picture);
}

bool NoticeUI::close()
{
    if (!isOpen() || m_loading->isVisible())
        return false;
    // m_notice is a copy, so the mark goes to the record in NoticeMgr, which may be gone after a
    // new initInfo(). Closing without the check writes 0, which clears an earlier dismissal.
    // Nothing is written to disk here.
    if (NoticeInfo* notice = NoticeMgr::instance()->getNoticeById(m_notice->noticeId))
        notice->dismissedAt = m_check->isVisible() ? EnvMgr::instance()->serverNow() : 0;
    const bool hasClosed = UILayerModal::close();
    if (Stage* stage = Stage::g_stage)
        stage->openNoticeUI(m_isOfStartup);
    return hasClosed;
}

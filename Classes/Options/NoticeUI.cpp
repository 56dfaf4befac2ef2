#include "Options/NoticeUI.h"

#include "Base/make_guid.h"
#include "Base/make_string.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Options/NoticeMgr.h"
#include "Options/NoticeRounds.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Texture.h"

#include <filesystem>

namespace {

constexpr double kLongestDownload = 60;
constexpr float kPauseAfterDownload = 1;
constexpr int kHeightOfWords = 190;
constexpr const char* kCheck = "checkDownload";

/// The file is there whole or not at all.
bool downloadNotice(zunoCurl& client, const std::string& address, const std::string& file,
                    const std::string& temporary)
{
    std::error_code fault;
    const bool hasArrived = client.performFetch(address, kLongestDownload) &&
                            Files::write(temporary, client.getLastWebResponse());
    if (hasArrived)
        std::filesystem::rename(temporary, file, fault);
    const bool isThere = hasArrived && !fault;
    std::filesystem::remove(temporary, fault);
    return isThere;
}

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

std::string NoticeUI::fileName() const
{
    return std::string(NoticeMgr::kFolder) + "/" + std::to_string(m_notice->noticeId) + ".png";
}

bool NoticeUI::open()
{
    if (!m_notice || !UILayerModal::open())
        return false;
    m_check->setVisible(false);
    m_link->setVisible(m_notice->noticeType == "LINK");
    if (m_notice->isPicture() && !FileMgr::instance()->isExist("", fileName()))
        startDownload();
    else
        showPicture();
    return true;
}

void NoticeUI::startDownload()
{
    FileMgr::instance()->makeDir(NoticeMgr::kFolder);
    const std::string file = Files::writablePath() + fileName();
    const std::string temporary = file + "." + make_guid::getGuid() + ".tmp";
    ScreenLog::instance()->trace("download notice FROM %s TO %s", m_notice->contents.c_str(),
                                 temporary.c_str());
    m_download.start([address = m_notice->contents, file, temporary](zunoCurl& client, std::stop_token) {
        return downloadNotice(client, address, file, temporary);
    });
    schedule(kCheck, everyFrame(), [this](float) { checkDownload(); });
}

void NoticeUI::checkDownload()
{
    if (m_download.isRunning())
        return;
    unschedule(kCheck);
    ScreenLog::instance()->trace("download notice %s",
                                 m_download.take().value_or(false) ? "COMPLETE" : "FAILURE");
    run(sequence({delay(kPauseAfterDownload), call([this] { showPicture(); })}));
}

void NoticeUI::showPicture()
{
    m_loading->setVisible(false);
    // Not by its name: the same one may stand for another picture after the next login.
    const std::string bytes = m_notice->isPicture() ? FileMgr::instance()->loadFile(fileName()) : "";
    const Ref<Texture> picture = bytes.empty() ? nullptr : Textures::fromBytes(bytes);
    make_string::truncLines(m_words, m_notice->words(), kHeightOfWords);
    m_noPicture->setVisible(!picture && m_words->text().empty());
    if (picture)
        m_image->swapPicture(picture);
    else if (!bytes.empty())
        FileMgr::instance()->removeFile(fileName()); // the next opening tries again
}

bool NoticeUI::close()
{
    if (!isOpen() || m_loading->isVisible())
        return false;
    if (NoticeInfo* notice = NoticeMgr::instance()->getNoticeById(m_notice->noticeId))
        notice->dismissedAt = m_check->isVisible() ? EnvMgr::instance()->serverNow() : 0;
    const bool hasClosed = UILayerModal::close();
    if (Stage* stage = Stage::g_stage)
        stage->openNoticeUI(stage->sessionState<NoticeRounds>().isStartup);
    return hasClosed;
}

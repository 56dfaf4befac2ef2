/*
 * Fetches the picture of a notice in the background and hands it out as a texture. load() settles
 * the file name and starts a download only if that file is missing; take() reads the file, whether
 * it was just fetched or kept from before.
 */
#include "Options/NoticePicture.h"

#include "Base/ScreenLog.h"
#include "Base/make_guid.h"
#include "Data/FileMgr.h"
#include "Options/NoticeInfo.h"
#include "Options/NoticeMgr.h"
#include "engine/Files.h"
#include "engine/Texture.h"

#include <filesystem>

namespace {

constexpr double kLongestDownload = 60;

/// The file is there whole or not at all.
bool downloadNotice(zunoCurl& client, const std::string& address, const std::string& file,
                    const std::string& temporary)
{
    std::error_code fault;
    const bool hasArrived = client.performFetch(address, kLongestDownload) &&
                            Files::write(temporary, client.getLastWebResponse());
    if (hasArrived)
        std::filesystem::rename(temporary, file, fault);
    // Settled before the clean-up, since remove() overwrites fault. After a successful rename
    // there is nothing left to remove.
    const bool isThere = hasArrived && !fault;
    std::filesystem::remove(temporary, fault);
    return isThere;
}

} // namespace

void NoticePicture::load(const NoticeInfo& notice)
{
    // Notice 12 gives "notice/12.png". The empty name of other kinds makes take() return null.
    m_file = notice.isPicture()
                 ? std::string(NoticeMgr::kFolder) + "/" + std::to_string(notice.noticeId) + ".png"
                 : "";
    if (m_file.empty() || FileMgr::instance()->isExist("", m_file))
        return;
    FileMgr::instance()->makeDir(NoticeMgr::kFolder);
    const std::string file = Files::writablePath() + m_file;
    // The unique part keeps two downloads of the same notice from writing into one file.
    const std::string temporary = file + "." + make_guid::getGuid() + ".tmp";
    ScreenLog::instance()->trace("download notice FROM %s TO %s", notice.contents.c_str(), temporary.c_str());
    // The task gets copies only, so it does not depend on the notice or on this object's m_file
    // while it runs.
    m_download.start([address = notice.contents, file, temporary](zunoCurl& client, std::stop_token) {
        return downloadNotice(client, address, file, temporary);
    });
}

Ref<Texture> NoticePicture::take()
{
    if (const auto outcome = m_download.take())
        ScreenLog::instance()->trace("download notice %s", *outcome ? "COMPLETE" : "FAILURE");
    // Not by its name: the same one may stand for another picture after the next login.
    const std::string bytes = m_file.empty() ? "" : FileMgr::instance()->loadFile(m_file);
    Ref<Texture> picture = bytes.empty() ? nullptr : Textures::fromBytes(bytes);
    // load() goes by the existence of the file alone, so an unreadable one would block each later
    // download.
    if (!picture && !bytes.empty())
        FileMgr::instance()->removeFile(m_file);
    return picture;
}

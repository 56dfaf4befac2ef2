/*
 * Finds, caches and shows portraits, and keeps the player's own choice. getPortrait turns an
 * address into a name that show can display: a packaged picture, a cached file, or the default
 * picture while a download is queued. shrinkImage takes the image stored under the cache path plus
 * "_temp", brings it to at most 72 points a side and puts it at the cache path;
 * PortraitQueue::signalReady follows. show loads cached files later, and m_awaited tells which
 * file each picture is still waiting for.
 */
#include "Social/PortraitMgr.h"

#include "Base/DeveloperSettings.h"
#include "Base/ScreenLog.h"
#include "Base/plainNames.h"
#include "Comm/Comm.h"
#include "Net/zunoDefaults.h"
#include "Social/SocialMgr.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Durations.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Picture.h"
#include "engine/View.h"

#include <openssl/sha.h>
#include <sys/stat.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

constexpr std::int64_t kKeptSeconds = 14 * kDay;
constexpr std::string_view kPackagedMark = "img_";
constexpr float kShrunkSide = 72;

const std::map<std::int64_t, std::string> kFigures{{SocialMgr::kStaffId, "staff.png"},
                                                   {SocialMgr::kFishingMasterId, "tsuri_staff.png"},
                                                   {EnvMgr::kUncleId, "uncle.png"}};

bool contains(std::string_view text, std::string_view part)
{
    // An empty part counts as not contained, although find would report it at 0. Otherwise an
    // empty network setting would match every domain.
    return !part.empty() && text.find(part) != std::string_view::npos;
}

/// The pattern takes one int.
std::string formatted(const char* pattern, int number)
{
    // The longest pattern, "profile_%04d_icon.png", gives at most 28 characters for an int, so 40
    // are enough.
    char text[40];
    std::snprintf(text, sizeof text, pattern, number);
    return text;
}

std::string folder()
{
    return Files::writablePath() + "portrait/";
}

void makeFolder()
{
    ::mkdir(folder().c_str(), S_IRWXU);
}

std::string cacheFile(const std::string& url)
{
    // The name is the SHA-1 of the address as 40 hex digits. The same address thus always finds
    // the same file, and none of its slashes gets into the path.
    unsigned char digest[SHA_DIGEST_LENGTH];
    SHA1(reinterpret_cast<const unsigned char*>(url.data()), url.size(), digest);
    std::string path = folder();
    for (const unsigned char byte : digest)
        path += formatted("%02X", byte);
    return path;
}

} // namespace

void PortraitMgr::cleanUp()
{
    ScreenLog* log = ScreenLog::instance();
    log->trace("Checking portrait files in %s", folder().c_str());
    std::error_code fault;
    fs::directory_iterator file(folder(), fault);
    if (fault)
        log->trace("Portrait directory open failed.");
    // If the folder could not be opened, the iterator already equals the end, and the loop does
    // not run. A failed increment ends it in the same way.
    for (; file != fs::directory_iterator(); file.increment(fault)) {
        const char* path = file->path().c_str();
        struct stat status;
        // The age counts from the last change of the file, not from its last use. A file whose
        // state cannot be read is left alone.
        if (::lstat(path, &status) != 0 || Clock::seconds() - status.st_mtime <= kKeptSeconds)
            continue;
        log->trace("Deleting portrait file... %s", path);
        fs::remove(file->path(), fault);
    }
}

void PortraitMgr::init()
{
    makeFolder();
    ::chmod(folder().c_str(), S_IRWXU); // it may have been there
}

void PortraitMgr::uninit()
{
    m_pendingShrinks.clear();
    m_downloadQueue.dropWaiting();
}

// --- Looking up --------------------------------------------------------------------------------------------

std::string PortraitMgr::getPortrait(const std::string& url, bool)
{
    // The number is read from the fifth character on, so the mark has to stand at the start:
    // "img_12" gives "profile_0012_icon.png". An address with "http" in it is never taken for a
    // packaged picture, even if it contains the mark.
    if (!contains(url, "http") && contains(url, kPackagedMark)) {
        const auto number = static_cast<int>(std::strtol(url.c_str() + kPackagedMark.size(), nullptr, 10));
        return formatted("profile_%04d_icon.png", number);
    }
    if (!isWebAddress(url))
        return kDefault;
    const std::string path = cacheFile(url);
    if (Files::exists(path))
        return path;
    // The folder may have gone since init, and the download needs it; if it is there, the call
    // changes nothing.
    makeFolder();
    m_downloadQueue.add(url, path);
    return kDefault;
}

std::string PortraitMgr::getPortrait(std::int64_t userId)
{
    if (const auto figure = kFigures.find(userId); figure != kFigures.end())
        return figure->second;
    const std::string domain = zunoDefaults::ZUNOCURL_DOMAIN();
    const bool isInternal = contains(domain, DeveloperSettings::instance()->network);
    // Portraits by user id are fetched only from the internal, "dev" and "alpha" domains;
    // elsewhere such a user gets the default picture.
    if (!isInternal && !contains(domain, "dev") && !contains(domain, "alpha"))
        return kDefault;
    const std::string base =
        isInternal ? zunoDefaults::ZUNOCURL_DEV_URL() : zunoDefaults::ZUNOCURL_BASE_URL();
    return getPortrait(base + "/images/" + std::to_string(userId) + ".png");
}

void PortraitMgr::show(Picture* picture, const std::string& name)
{
    // Cached files have absolute paths, and so begin with a slash. Any other name is a packaged
    // picture, which is set at once.
    if (!name.starts_with('/')) {
        // A load that is still under way for this picture must not replace the packaged one when
        // it arrives.
        m_awaited.erase(picture);
        picture->swapPicture(Files::exists(name) ? name : kDefault);
        return;
    }
    const bool isShown = picture->texture() && picture->texture()->name() == name;
    // The exchange notes the new name and returns the former one. If both are the same, that load
    // is already running and no second one is started.
    if (isShown || std::exchange(m_awaited[picture], name) == name)
        return;
    picture->swapPicture(kDefault); // a row that is used again must not show the last man's face meanwhile
    // The Ref keeps the picture alive until the callback, so its address, which is the key in
    // m_awaited, cannot pass to another picture meanwhile.
    Textures::loadLater(name, [picture = Ref<Picture>(picture), name](Ref<Texture> texture) {
        auto& awaited = instance()->m_awaited;
        const auto entry = awaited.find(picture.get());
        // If a row asked for A and then for B, the entry says B when A arrives: A is dropped, and
        // the entry stays for B.
        if (entry == awaited.end() || entry->second != name)
            return;
        // Erased even if the texture is null, so that a later show can try again.
        awaited.erase(entry);
        if (texture)
            picture->swapPicture(std::move(texture));
    });
}

// --- The player's own choice -------------------------------------------------------------------------------

void PortraitMgr::setProfileImageList(const Json::Value& list)
{
    // An empty list keeps the pictures and the selection that are there.
    if (list.empty())
        return;
    profileImages.clear();
    selectedImageId = 0;
    for (const Json::Value& number : list)
        profileImages.push_back({json::number(number), {}});
}

const PortraitItem* PortraitMgr::getPortraitItem(int index) const
{
    // The pointer leads into profileImages, and is valid only until setProfileImageList fills that
    // anew.
    return index >= 0 && index < std::ssize(profileImages) ? profileImages.data() + index : nullptr;
}

void PortraitMgr::showOwn(Picture* picture)
{
    const EnvMgr* env = EnvMgr::instance();
    // The portrait that was chosen comes first; the account's picture stands in while there is
    // none.
    show(picture, getPortrait(env->myImageUrl.empty() ? env->profileImageUrl : env->myImageUrl, true));
}

std::string PortraitMgr::getSelectImg() const
{
    const auto item = std::ranges::find(profileImages, selectedImageId, &PortraitItem::id);
    return item == profileImages.end() ? kDefault : item->name;
}

void PortraitMgr::selectImageSave(bool useAccountPicture)
{
    EnvMgr* env = EnvMgr::instance();
    if (useAccountPicture) {
        selectedImageId = 0; // any of the others may be chosen again
        // The addresses change before the server has answered, so views refreshed right after this
        // show the new portrait.
        env->homeImageUrl = env->myImageUrl = env->profileImageUrl;
        Comm::instance()->useProfileURL();
    } else if (chosenImageId != selectedImageId) {
        // Choosing the picture already in use sends nothing. Otherwise the id becomes an address
        // that getPortrait can read: 7 gives "img_7".
        selectedImageId = chosenImageId;
        env->homeImageUrl = env->myImageUrl = std::string(kPackagedMark) + std::to_string(selectedImageId);
        Comm::instance()->profileImgChoice(selectedImageId);
    }
}

// --- Shrinking ---------------------------------------------------------------------------------------------

void PortraitMgr::shrinkImage(const std::string& path)
{
    if (m_pendingShrinks.contains(path))
        return;
    const std::string source = path + "_temp";
    const Ref<Texture> texture = Textures::fromBytes(Files::read(source));
    if (!texture)
        return;
    const Size size = texture->sizeInPoints();
    // A small image needs no redrawing and is just moved to the cache path. Readiness is signalled
    // only if the move succeeded.
    if (std::max(size.width, size.height) <= kShrunkSide) {
        if (std::rename(source.c_str(), path.c_str()) == 0)
            PortraitQueue::signalReady();
        return;
    }

    // Of a wide picture the middle is kept, of a tall one the top: that is where the face is.
    const float scale = kShrunkSide / std::min(size.width, size.height);
    const auto picture = make<Picture>(texture);
    picture->setScale(scale);
    // The shorter side always becomes 72. An image of 200 by 100 is drawn as 144 by 72 around x =
    // 36, and loses 36 on the left and right. One of 100 by 200 becomes 72 by 144 around y = 0:
    // its top edge lies at 72, the canvas's own, and the lower half is cut off.
    picture->setPosition({kShrunkSide / 2, kShrunkSide - size.height * scale / 2});
    const auto canvas = make<Canvas>(Size{kShrunkSide, kShrunkSide});
    if (!canvas->begin())
        return;
    canvas->draw(picture);
    canvas->end();
    // Noted before save is called, so that the callback finds the entry whenever it comes. If save
    // refuses, the entry is taken out again, or this path could not be shrunk later.
    m_pendingShrinks.insert(path);
    // save is given the path relative to the writable folder, here "portrait/" and the hashed
    // name.
    const std::string file = fs::path(path).lexically_relative(Files::writablePath());
    if (!canvas->save(file, Canvas::Format::Jpeg, [path](const auto&) { instance()->onSavePortrait(path); }))
        m_pendingShrinks.erase(path);
}

void PortraitMgr::onSavePortrait(const std::string& path)
{
    m_pendingShrinks.erase(path);
    PortraitQueue::signalReady();
}

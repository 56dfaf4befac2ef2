/*
 * Reads and writes small files under the writable folder and moves options between such files and
 * the globals that use them. Relative names pass through pathOf(), which puts those with a
 * beginning from kOfPlayer into the folder of the current player and the rest beside it. Player
 * files need setPlayer() first; written earlier, they land in the shared folder and go to the next
 * player who is set. loadVoiceOption() reads STR::g_locale, so loadLangOption() has to run before
 * it.
 */
#include "Data/FileMgr.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/base64.h"
#include "Base/languages.h"
#include "Base/plainNames.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Device.h"
#include "engine/Disk.h"
#include "engine/Files.h"
#include "engine/Texture.h"

#include <algorithm>
#include <filesystem>
#include <string_view>
#include <vector>

namespace fs = std::filesystem;

namespace {

// Changing one of these names makes its loader find nothing and fall back. None begins like an
// entry of kOfPlayer, so the options stay the same for whoever plays on the phone.
constexpr const char* kLangFile = "lang";
constexpr const char* kAutoRunFile = "autorun";
constexpr const char* kSoundFile = "option";
constexpr const char* kVoiceFile = "voice";
constexpr const char* kVoicePacksFile = "voicedowloaded";

/// How the names begin of what a player has seen, and of what he has claimed and not got yet. All else
/// belongs to the phone.
constexpr std::string_view kOfPlayer[] = {"tutorial_",
                                          "TsuriBig",
                                          "TsuriBoss",
                                          "cutsceneq",
                                          "new_levels",
                                          "flags",
                                          "eventboard",
                                          "dailymission",
                                          "UserClicked",
                                          "UserEventRewardCheck",
                                          "user_event_reward_check",
                                          "secretshop_stamp",
                                          "secretShopNew",
                                          "ranking_event_shown",
                                          "contribution_ranking_shown",
                                          "target_package_event",
                                          "welcome_mission_event",
                                          "new_marked_list",
                                          "house_new_marked_list",
                                          "shop_new_obj",
                                          "historynew",
                                          "guestbook_lasttap",
                                          "usertodayroomvisitorcount"};

auto& g_playersFolder = classWide<std::string>(); ///< with its "/"; empty before the first login

bool isOfPlayer(std::string_view name)
{
    // The start of the whole relative path decides, folder included: "flags_gacha/seen" matches
    // "flags", while "option" matches nothing.
    return std::ranges::any_of(kOfPlayer, [name](std::string_view start) { return name.starts_with(start); });
}

std::string pathOf(const std::string& name)
{
    return Files::writablePath() + (isOfPlayer(name) ? g_playersFolder : "") + name;
}

void trace(const std::string& line)
{
    // The "%s" keeps a percent sign in a path from being read as a format.
    ScreenLog::instance()->log(kLogTrace, "%s", line.c_str());
}

/// Read first, so that files can be deleted while walking.
template <class Iterator>
std::vector<fs::directory_entry> entriesOf(const std::string& folder)
{
    std::vector<fs::directory_entry> entries;
    std::error_code fault;
    // A fault ends the walk and what was found so far is returned; a missing folder gives an empty
    // list.
    for (Iterator i(pathOf(folder), fault), end; !fault && i != end; i.increment(fault))
        entries.push_back(*i);
    return entries;
}

} // namespace

// --- Files -------------------------------------------------------------------------------------------------

void FileMgr::setPlayer(const std::string& userKey) const
{
    // Cleared first, so that a refused key or a folder that cannot be made does not leave the
    // earlier player's files in use.
    g_playersFolder.clear();
    const std::string folder = "player_" + userKey;
    if (!isPlainFileName(folder) || !makeDir(folder))
        return;
    g_playersFolder = folder + "/";
    std::error_code fault;
    // pathOf() already points to the new folder here, so "flags" moves to "player_7/flags". A
    // rename that fails, for instance onto a folder that is not empty, leaves the entry where it
    // was and the loop goes on.
    for (const fs::directory_entry& entry : entriesOf<fs::directory_iterator>(""))
        if (const std::string name = entry.path().filename(); isOfPlayer(name))
            fs::rename(entry, pathOf(name), fault);
}

bool FileMgr::isExist(const std::string& folder, const std::string& name) const
{
    const std::string path = pathOf(folder.empty() ? name : folder + "/" + name);
    std::error_code fault;
    const bool isFile = fs::is_regular_file(path, fault);
    const bool isEmpty = isFile && fs::file_size(path, fault) == 0;
    if (isEmpty)
        trace("FILE SIZE IS ZERO : " + path);
    trace("FILE EXIST : " + path + (isFile && !isEmpty ? " : T" : " : F"));
    return isFile && !isEmpty;
}

bool FileMgr::isExist(const std::string& folder) const
{
    std::error_code fault;
    const bool exists = fs::is_directory(pathOf(folder), fault);
    trace("DIR:" + pathOf(folder) + (exists ? ":exist:true" : ":exist:false"));
    return exists;
}

bool FileMgr::makeDir(const std::string& folder) const
{
    std::error_code fault;
    // Answers false without a fault when the folder is already there, which still counts as
    // success; the rights are set on a new one only. It makes one level, so the parent must exist.
    if (fs::create_directory(pathOf(folder), fault))
        fs::permissions(pathOf(folder), fs::perms::owner_all, fault);
    return !fault;
}

bool FileMgr::saveFile(const std::string& folder, const std::string& name, std::string_view content) const
{
    // The answer is not needed: without the folder the write below fails and is reported.
    if (!folder.empty())
        makeDir(folder);
    const std::string path = pathOf(folder.empty() ? name : folder + "/" + name);
    trace("SAVE FILE : " + path);
    if (Files::write(path, content))
        return true;
    trace("can not create file " + path);
    return false;
}

std::string FileMgr::loadFile(const std::string& name) const
{
    trace(pathOf(name));
    return Files::read(pathOf(name));
}

void FileMgr::removeFile(const std::string& name) const
{
    std::error_code fault;
    fs::remove(pathOf(name), fault);
}

void FileMgr::removeAllFilesInFolder(const std::string& folder) const
{
    std::error_code fault;
    for (const fs::directory_entry& entry : entriesOf<fs::directory_iterator>(folder))
        fs::remove(entry, fault); // refuses a folder that is not empty
}

void FileMgr::removeZeroFilesInFolder(const std::string& folder) const
{
    std::error_code fault;
    for (const fs::directory_entry& entry : entriesOf<fs::recursive_directory_iterator>(folder)) {
        const bool isNamed = entry.path().filename().string().find('.') != std::string::npos;
        if (isNamed && entry.is_regular_file(fault) && entry.file_size(fault) == 0)
            fs::remove(entry, fault);
    }
}

std::string FileMgr::explainFailedDownload(const std::string& networkKey, std::int64_t bytes,
                                           const std::string& folder) const
{
    // Tests the disk after the failure and blames the network only if the disk can take the bytes.
    // DdrMgr asks for twice the pack, so one of 50 MB needs room for 100 MB.
    const DiskState disk = tryDisk(pathOf(folder), bytes);
    if (disk == DiskState::Good)
        return STR::get(networkKey);
    return STR::get(disk == DiskState::Full ? "DISK_FULL" : "DISK_UNWRITABLE");
}

std::string FileMgr::convertFileToStringEncode(const std::string& path) const
{
    return base64_encode(Files::read(path));
}

void FileMgr::convertStringToTexture(const std::string& text, Texture* texture) const
{
    Image image = Image::decode(base64_decode(text));
    if (image.isEmpty())
        trace("String convert to Image faild.");
    else
        texture->setImage(std::move(image));
}

// --- Options -----------------------------------------------------------------------------------------------

void FileMgr::loadSoundOption() const
{
    const std::string option = loadFile(kSoundFile);
    // Looks at the lowest bit, so byte 1 and the character '1' (0x31) mean on, 0 and '0' (0x30)
    // off. A byte that is not there means on, so without a file music and effects are both on.
    const auto isOn = [&](std::size_t byte) { return byte >= option.size() || (option[byte] & 1) != 0; };
    SoundMgr::instance()->setBgm(isOn(0), true);
    SoundMgr::instance()->eff(isOn(1));
}

void FileMgr::saveSoundOption() const
{
    const SoundMgr* sound = SoundMgr::instance();
    // Off is a zero byte, so the content must keep its length and not pass through a C string.
    saveFile(kSoundFile,
             std::string{static_cast<char>(sound->isBgmOn()), static_cast<char>(sound->isEffOn())});
}

void FileMgr::loadVoiceOption() const
{
    SoundMgr::g_voice = loadFile(kVoiceFile);
    // Without a valid choice the voice follows the text language: locale "ko" gives "en".
    if (SoundMgr::g_voice != "ja" && SoundMgr::g_voice != "en") // none chosen, or junk
        SoundMgr::g_voice = STR::g_locale == "ja" || STR::g_locale == "zh-tw" ? "ja" : "en";
}

void FileMgr::saveVoiceOption() const
{
    saveFile(kVoiceFile, SoundMgr::g_voice);
}

void FileMgr::loadVoiceDownloaded() const
{
    const std::string packs = loadFile(kVoicePacksFile);
    if (packs.size() < 2)
        return;
    // Can only switch on: "10" sets the first flag and leaves the second as it is, even if that is
    // already true.
    SoundMgr::g_voiceJPdownloaded |= packs[0] == '1';
    SoundMgr::g_voiceENdownloaded |= packs[1] == '1';
}

void FileMgr::saveVoiceDownloaded() const
{
    saveFile(kVoicePacksFile, std::string{SoundMgr::g_voiceJPdownloaded ? '1' : '0',
                                          SoundMgr::g_voiceENdownloaded ? '1' : '0'});
}

void FileMgr::loadLangOption() const
{
    const std::string chosen = loadFile(kLangFile);
    STR::g_locale = spokenLanguage(chosen.empty() || Device::isLanguageFixed() ? Device::language() : chosen);
}

void FileMgr::saveLangOption() const
{
    saveFile(kLangFile, STR::g_locale);
}

void FileMgr::loadTutorialAutoRunOption() const
{
    // Any content means on, so off is stored by removing the file, not by another word in it.
    TutorialMgr::g_autoRun = !loadFile(kAutoRunFile).empty();
}

void FileMgr::saveTutorialAutoRunOption(bool on) const
{
    if (on)
        saveFile(kAutoRunFile, "auto");
    else
        removeFile(kAutoRunFile);
}

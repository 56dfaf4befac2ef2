// Small files of the game in its writable folder, and the player's options that are kept there. Names are
// relative to that folder. An empty file counts as missing.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <cstdint>
#include <string>
#include <string_view>

class FileMgr : public Singleton<FileMgr>
{
public:
    /// Who plays on this phone now. What he has seen or claimed lies in a folder of his own, under the same
    /// names. Such files that lie beside the settings are from before there were these folders, and his.
    void setPlayer(const std::string& userKey) const;

    bool isExist(const std::string& folder, const std::string& name) const;
    bool isExist(const std::string& folder) const;
    bool makeDir(const std::string& folder) const;
    /// Makes the folder when it is missing.
    bool saveFile(const std::string& folder, const std::string& name, std::string_view content) const;
    bool saveFile(const std::string& name, std::string_view content) const
    {
        return saveFile("", name, content);
    }
    /// The whole file; empty when there is none.
    std::string loadFile(const std::string& name) const;
    void removeFile(const std::string& name) const;
    /// Folders inside stay, unless they are empty.
    void removeAllFilesInFolder(const std::string& folder) const;
    /// Deletes empty files whose name has a ".", in the folders inside too.
    void removeZeroFilesInFolder(const std::string& folder) const;
    /// What to tell the player: that the disk is at fault, if the folder cannot take these bytes, else this
    /// text.
    std::string explainFailedDownload(const std::string& networkKey, std::int64_t bytes = 0,
                                      const std::string& folder = {}) const;

    /// A packaged file, or one by its whole path, as Base64.
    std::string convertFileToStringEncode(const std::string& path) const;
    /// Shows a Base64 picture in the texture. One that cannot be read leaves it as it was.
    void convertStringToTexture(const std::string& text, Texture* texture) const;

    // --- Options -------------------------------------------------------------------------------------------

    void loadSoundOption() const;
    void saveSoundOption() const;
    void loadLangOption() const;
    void saveLangOption() const;
    void loadVoiceOption() const;
    void saveVoiceOption() const;
    void loadVoiceDownloaded() const;
    void saveVoiceDownloaded() const;

    /// Whether tutorials of all modes play by themselves.
    void loadTutorialAutoRunOption() const;
    void saveTutorialAutoRunOption(bool on) const;

    /// The tab that a screen showed last.
    std::string loadDailyMissionTag() const { return loadFile("dailymission"); }
    void saveDailyMissionTag(const std::string& tag) const { saveFile("dailymission", tag); }
    std::string loadEventBoardTag() const { return loadFile("eventboard"); }
    void saveEventBoardTag(const std::string& tag) const { saveFile("eventboard", tag); }
};

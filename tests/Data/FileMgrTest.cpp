/*
 * Runs the file manager against a scratch folder and checks both the files on disk and the
 * settings it loads from them. A test writes through the manager or straight into the folder, then
 * reads back the other way, so that saving and loading are not merely tested against each other.
 * The sound, voice, locale and tutorial settings are global and outlive a single test.
 */
#include "Data/FileMgr.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Data/FileFlagUtil.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Texture.h"
#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

class FileMgrTest : public EngineTest
{
protected:
    // Members are initialised before this body runs, so the folder already has its path when the
    // manager is pointed at it.
    FileMgrTest() { Files::setWritablePath(folder.path); }

    // Asks the file system itself, because isExist reports an empty file as absent. The name is
    // joined straight on to the path, which therefore has to end in a separator.
    bool has(const std::string& name) const { return std::filesystem::exists(folder.path + name); }

    TestFolder folder;
    FileMgr* const files = FileMgr::instance();
};

TEST_F(FileMgrTest, KeepsFilesInFolders)
{
    // The length is given because a plain literal would end at the zero byte and leave only "a".
    const std::string bytes("a\0b", 3);
    EXPECT_TRUE(files->saveFile("notice", "hen.png", bytes));
    EXPECT_TRUE(files->isExist("notice"));
    EXPECT_TRUE(files->isExist("notice", "hen.png"));
    EXPECT_EQ(files->loadFile("notice/hen.png"), bytes);
    EXPECT_FALSE(files->isExist("", "hen.png"));
    EXPECT_FALSE(files->isExist("notice/hen.png")) << "a file is no folder";
    // Saving made the missing folder "notice" above, but two missing levels are refused.
    EXPECT_FALSE(files->saveFile("absent/deeper", "hen.png", bytes));

    folder.put("empty", "");
    EXPECT_FALSE(files->isExist("", "empty"));
    files->removeFile("empty");
    EXPECT_FALSE(has("empty"));
}

TEST_F(FileMgrTest, ClearsFolders)
{
    folder.put("ddr/full.png", "x");
    folder.put("ddr/broken.png", "");
    folder.put("ddr/marker", "");
    folder.put("ddr/art/broken.png", "");
    // Both the ending and the size count: the empty marker stays, while an empty picture goes even
    // from a sub-folder.
    files->removeZeroFilesInFolder("ddr");
    EXPECT_TRUE(has("ddr/full.png") && has("ddr/marker"));
    EXPECT_FALSE(has("ddr/broken.png") || has("ddr/art/broken.png"));

    folder.put("ddr/kept/hen.png", "x");
    // Goes for the files directly in the folder; ddr/art, with no file left in it, must vanish
    // too, but ddr/kept still holds one and stays.
    files->removeAllFilesInFolder("ddr");
    EXPECT_FALSE(has("ddr/full.png") || has("ddr/marker") || has("ddr/art"));
    EXPECT_TRUE(has("ddr/kept/hen.png"));
}

TEST_F(FileMgrTest, PicturesTravelAsText)
{
    Image red(2, 3, {255, 0, 0});
    ASSERT_TRUE(red.savePng(folder.path + "red.png"));
    const Ref<Texture> texture = make<Texture>(Image(1, 1));
    // Text that is no picture must leave the texture as it was, one pixel wide.
    files->convertStringToTexture("no picture", texture);
    EXPECT_EQ(texture->width(), 1);
    files->convertStringToTexture(files->convertFileToStringEncode(folder.path + "red.png"), texture);
    EXPECT_EQ(texture->width(), 2);
    EXPECT_EQ(texture->height(), 3);
}

TEST_F(FileMgrTest, RemembersSoundSwitches)
{
    const SoundMgr* sound = SoundMgr::instance();
    // The braces hold raw bytes, not digits: first music, then effects. A missing byte means on,
    // so a single zero byte silences the music alone.
    const std::vector<std::tuple<std::string, bool, bool>> options = {
        {{0, 1}, false, true}, {{1, 0}, true, false}, {std::string(1, '\0'), false, true}, {"", true, true}};
    for (const auto& [option, music, effects] : options) {
        folder.put("option", option);
        files->loadSoundOption();
        EXPECT_EQ(sound->isBgmOn(), music) << testing::PrintToString(option);
        EXPECT_EQ(sound->isEffOn(), effects) << testing::PrintToString(option);
    }

    SoundMgr::instance()->eff(false);
    files->saveSoundOption();
    // Switched back on in between, so that the false below can only come from the file.
    SoundMgr::instance()->eff(true);
    files->loadSoundOption();
    EXPECT_TRUE(sound->isBgmOn());
    EXPECT_FALSE(sound->isEffOn());
}

TEST_F(FileMgrTest, VoiceFollowsTheLanguageUntilChosen)
{
    const std::map<std::string, std::string> voices = {
        {"ja", "ja"}, {"zh-tw", "ja"}, {"ko", "en"}, {"en", "en"}};
    for (const auto& [language, voice] : voices) {
        STR::g_locale = language;
        files->loadVoiceOption();
        EXPECT_EQ(SoundMgr::g_voice, voice) << language;
    }
    SoundMgr::g_voice = "en";
    files->saveVoiceOption();
    // Japanese would by itself choose "ja", so "en" proves that the saved choice wins.
    STR::g_locale = "ja";
    files->loadVoiceOption();
    EXPECT_EQ(SoundMgr::g_voice, "en");
}

TEST_F(FileMgrTest, KnowsWhichVoicesAreDownloaded)
{
    folder.put("voicedowloaded", "1");
    files->loadVoiceDownloaded();
    EXPECT_FALSE(SoundMgr::g_voiceJPdownloaded) << "half a file was believed";

    SoundMgr::g_voiceENdownloaded = true;
    files->saveVoiceDownloaded();
    // Digits this time, Japanese before English; the lone "1" above was too short to count for
    // either.
    EXPECT_EQ(files->loadFile("voicedowloaded"), "01");
    SoundMgr::g_voiceENdownloaded = false;
    files->loadVoiceDownloaded();
    EXPECT_TRUE(SoundMgr::g_voiceENdownloaded);
    EXPECT_FALSE(SoundMgr::g_voiceJPdownloaded);
}

TEST_F(FileMgrTest, TutorialsRunByThemselvesOnlyWhenAsked)
{
    files->saveTutorialAutoRunOption(true);
    files->loadTutorialAutoRunOption();
    EXPECT_TRUE(TutorialMgr::g_autoRun);
    files->saveTutorialAutoRunOption(false);
    // Off is stored as the absence of the file.
    EXPECT_FALSE(has("autorun"));
    files->loadTutorialAutoRunOption();
    EXPECT_FALSE(TutorialMgr::g_autoRun);
}

TEST_F(FileMgrTest, FlagsLastInTheirGroup)
{
    EXPECT_FALSE(FileFlagUtil::readFlag("", "gacha_new"));
    FileFlagUtil::writeFlag("", "gacha_new");
    FileFlagUtil::writeFlag("shop", "seen");
    EXPECT_TRUE(FileFlagUtil::readFlag("", "gacha_new"));
    EXPECT_TRUE(FileFlagUtil::readFlag("shop", "seen"));
    // Each group has a folder of its own, "flags" for the unnamed one and "flags_shop" for the
    // shop, so equal names do not meet.
    EXPECT_FALSE(FileFlagUtil::readFlag("", "seen"));
    EXPECT_EQ(files->loadFile("flags/gacha_new"), "1");
    EXPECT_EQ(files->loadFile("flags_shop/seen"), "1");
    FileFlagUtil::removeFlag("", "gacha_new");
    EXPECT_FALSE(FileFlagUtil::readFlag("", "gacha_new"));
}

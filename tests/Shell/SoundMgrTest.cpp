/*
 * Checks which track SoundMgr chooses for each mode, how it pauses and resumes music, and how loud
 * effects are. The tracks are short silent files in a temporary folder, so the tests tell them
 * apart by the name that Music reports, and read an effect's loudness from OpenAL.
 */
#include "Base/SoundMgr.h"
#include "engine/View.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <AL/al.h>
#include <sndfile.h>

namespace {

class SoundMgrTest : public EngineTest
{
protected:
    SoundMgrTest()
    {
        // Tracks for single fishing areas are missing here on purpose; the tests that need them
        // add them.
        for (const char* file : {"bgm", "bgm_loading", "bgm_fishingMain", "bgm_qx_house", "bgm_battle",
                                 "bgm_raid_laboratory", "tutorial", "cow_touch", "ui_ok"})
            addSound(file);
        sounds.setBgm(true, true); // as the saved options do at the start
    }

    /// Silence; the sound library knows it for what it is whatever its name.
    void addSound(const std::string& name) const
    {
        // 8000 frames at 8000 a second make one second of mono sound.
        SF_INFO info{};
        info.samplerate = 8000;
        info.channels = 1;
        info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
        SNDFILE* file = sf_open((folder.path + name + ".mp3").c_str(), SFM_WRITE, &info);
        const std::vector<short> silence(8000);
        sf_writef_short(file, silence.data(), 8000);
        sf_close(file);
        // A track may have been looked for before it was written, so the lookups must start
        // afresh.
        Files::forgetLookups();
    }

    /// How loud the only effect is.
    static float heard()
    {
        // OpenAL has no call that lists its sources, so the names 1 to 255 are tried. With several
        // sources the last would win, and -1 means that none was found.
        constexpr ALuint kMostSources = 256;
        float gain = -1;
        for (ALuint source = 1; source < kMostSources; ++source)
            if (alIsSource(source))
                alGetSourcef(source, AL_GAIN, &gain);
        return gain;
    }

    TestFolder folder;
    SoundMgr sounds;
};

} // namespace

TEST_F(SoundMgrTest, EachModeHasItsMusic)
{
    // The fixture's setBgm(true, true) chose the loading track; with false as the second argument
    // it is the ordinary one.
    EXPECT_EQ(Music::playing(), "bgm_loading.mp3");
    sounds.setBgm(true, false);
    EXPECT_EQ(Music::playing(), "bgm.mp3");
    EXPECT_FLOAT_EQ(Music::volume(), 0.6f);

    sounds.playOtherBgm("tutorial.mp3");
    sounds.setBgm(true, false);
    EXPECT_EQ(Music::playing(), "tutorial.mp3") << "nothing has changed";

    sounds.setHouseBgm(false, false);
    EXPECT_EQ(Music::playing(), "");
    sounds.setHouseBgm(true, false);
    EXPECT_EQ(Music::playing(), "bgm_qx_house.mp3");
}

TEST_F(SoundMgrTest, FishingTakesTheClosestTrackThereIs)
{
    const auto playingAt = [this](int area, int spot, int kind) {
        sounds.setTsuriBgm(true, false, area, spot, kind, true);
        return Music::playing();
    };
    EXPECT_EQ(playingAt(0, 0, 0), "bgm_fishingMain.mp3");

    // Each new track fits area 3, spot 2, kind 2 better than those before and is taken at once:
    // first the area, then the area with "_sea", then area and spot, then both with "_sea".
    for (const char* track : {"bgm_3_normal", "bgm_3_normal_sea", "bgm_3_2", "bgm_3_2_sea"}) {
        addSound(track);
        EXPECT_EQ(playingAt(3, 2, 2), std::string(track) + ".mp3");
    }
    // Kind 1 passes over the "_sea" tracks, and spot 9 has no track of its own, so it falls back
    // to that of the area.
    EXPECT_EQ(playingAt(3, 2, 1), "bgm_3_2.mp3");
    EXPECT_EQ(playingAt(3, 9, 1), "bgm_3_normal.mp3");

    EXPECT_EQ(playingAt(4, 1, 1), "bgm_3_normal.mp3") << "without any track the old one goes on";
    EXPECT_EQ(linesWith("Assert failed: no BGM"), 1);
}

TEST_F(SoundMgrTest, PresentationsInterruptTheMusic)
{
    sounds.setBgm(true, false);
    sounds.pauseBgm();
    EXPECT_EQ(Music::playing(), "");
    sounds.resumeBgm();
    EXPECT_EQ(Music::playing(), "bgm.mp3");

    sounds.playOtherBgm("tutorial.mp3");
    sounds.resumeBgm();
    EXPECT_EQ(Music::playing(), "tutorial.mp3") << "nothing was paused";

    sounds.setBattleBgm();
    EXPECT_EQ(Music::playing(), "bgm_battle.mp3");
    sounds.setBattleLabBgm();
    EXPECT_EQ(Music::playing(), "bgm_raid_laboratory.mp3");
    // The house track starts here although this test never set it before.
    sounds.resumeHouseBgm();
    EXPECT_EQ(Music::playing(), "bgm_qx_house.mp3");

    // The file must exist before setTsuriBgm looks for it; area 1 and spot 1 lead to this name.
    addSound("bgm_1_1");
    sounds.setTsuriBgm(true, false, 1, 1, 0, true);
    sounds.pauseBgm();
    sounds.resumeTsuriBgm();
    EXPECT_EQ(Music::playing(), "bgm_1_1.mp3");
}

TEST_F(SoundMgrTest, NothingPlaysWhileMusicIsOff)
{
    sounds.setBgm(false, false);
    sounds.setBattleBgm();
    sounds.pauseBgm();
    sounds.resumeBgm();
    sounds.resumeTsuriBgm();
    sounds.resumeHouseBgm();
    sounds.playOtherBgm("tutorial.mp3");
    EXPECT_EQ(Music::playing(), "");
}

TEST_F(SoundMgrTest, SoundsOfTheMapFadeWithTheirDistance)
{
    const Point middle{View::designSize().width / 2, View::designSize().height / 2};
    const auto gainAt = [&](const char* file, float distance) {
        // heard() can tell the gain of a single source only, so whatever still plays is stopped
        // first.
        sounds.stopAllEff();
        Music::stop();
        EXPECT_TRUE(sounds.isEffPlaying(sounds.playEff(file, middle + Point{0, distance})));
        return heard();
    };
    // The effect is at full gain at 100 from the middle, at half at 250 and silent at 400, here on
    // the other side. The button's sound ignores its place.
    EXPECT_FLOAT_EQ(gainAt("cow_touch.mp3", 100), 1);
    EXPECT_FLOAT_EQ(gainAt("cow_touch.mp3", 250), 0.5f);
    EXPECT_FLOAT_EQ(gainAt("cow_touch.mp3", -400), 0);
    EXPECT_FLOAT_EQ(gainAt("ui_ok.mp3", 400), 1);

    // The map's volume multiplies the fading: 0.5 for the distance times 0.5 gives 0.25.
    sounds.setMapEffVolume(0.5f);
    EXPECT_FLOAT_EQ(gainAt("cow_touch.mp3", 250), 0.25f);
    EXPECT_FLOAT_EQ(gainAt("ui_ok.mp3", 250), 1) << "the map's zoom does not hush the buttons";
    // Effects that are switched off still count as playing, as gainAt() checks; just their gain is
    // 0.
    sounds.eff(false);
    EXPECT_FLOAT_EQ(gainAt("ui_ok.mp3", 0), 0);
}

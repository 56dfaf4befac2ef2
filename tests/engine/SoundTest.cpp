/*
 * Plays generated tones as effects and as music, and checks what the engine says of them and, in
 * some tests, what is really heard. The fixture writes the same tone of one second in three
 * formats, plus a broken file. The answers follow the engine's clock, which frames() moves on,
 * whereas recording takes real time and needs sleeps. Tests that need another sound card run in a
 * child process, whose recording the parent reads afterwards.
 */
#include "engine/Sound.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"
#include "tests/engine/HeardSound.h"

#include <filesystem>
#include <numbers>
#include <thread>

namespace {

constexpr int kRate = HeardSound::kRate;
constexpr int kWavePeriod = 100; // samples

// Writes a mono sine of amplitude 0.5. With a length of whole periods the end runs smoothly into
// the beginning, which the loop test relies on.
void writeTone(const std::string& path, int samples, int format)
{
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = 1;
    info.format = format;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    ASSERT_TRUE(file) << path << ": " << sf_strerror(nullptr);
    std::vector<float> tone(static_cast<std::size_t>(samples));
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone[i] = 0.5f *
                  std::sin(static_cast<float>(i % kWavePeriod) / kWavePeriod * 2 * std::numbers::pi_v<float>);
    sf_writef_float(file, tone.data(), static_cast<sf_count_t>(tone.size()));
    sf_close(file);
}

class SoundTest : public EngineTest
{
protected:
    SoundTest()
    {
        writeTone(folder.path + "tone.wav", kRate, SF_FORMAT_WAV | SF_FORMAT_PCM_16);
        writeTone(folder.path + "tone.ogg", kRate, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
        writeTone(folder.path + "tone.mp3", kRate, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III);
        folder.put("broken.mp3", "no sound at all");
    }

    /// All that must hold with a sound card and without one.
    static void checkAnswers()
    {
        const EffectId id = Effects::play("tone.wav");
        EXPECT_NE(id, 0u);
        // The tone lasts 30 frames: it still plays after 29 and is over after 31. Its id may be
        // asked for and stopped even then.
        frames(29);
        EXPECT_TRUE(Effects::isPlaying(id));
        frames(2);
        EXPECT_FALSE(Effects::isPlaying(id));
        Effects::stop(id);

        Music::play("tone.ogg");
        EXPECT_EQ(Music::playing(), "tone.ogg");
        Music::pause();
        EXPECT_EQ(Music::playing(), "tone.ogg");
        Music::resume();
        Music::play("tone.mp3");
        EXPECT_EQ(Music::playing(), "tone.mp3");
        Music::stop();
        EXPECT_EQ(Music::playing(), "");
    }

    const TestFolder folder;
};

using SoundDeathTest =
    SoundTest; // for the name: each check with another sound card needs a process of its own

} // namespace

TEST_F(SoundTest, AnswersAsUsual)
{
    checkAnswers();
}

TEST_F(SoundTest, EveryFormatPlays)
{
    for (const char* file : {"tone.wav", "tone.ogg", "tone.mp3"}) {
        const EffectId id = Effects::play(file, {.pitch = 2});
        frames(14);
        EXPECT_TRUE(Effects::isPlaying(id)) << file;
        frames(3);
        EXPECT_FALSE(Effects::isPlaying(id)) << file << " at double pitch lasts half as long";
    }
}

TEST_F(SoundTest, MissingAndBrokenFilesAreLoggedOnce)
{
    // The second try as an effect adds no line, but the try as music adds one of its own. The
    // failed music also ends the tone that was playing.
    for (const char* file : {"missing.mp3", "broken.mp3"}) {
        EXPECT_EQ(Effects::play(file), 0u);
        EXPECT_EQ(Effects::play(file), 0u);
        EXPECT_EQ(linesWith(file), 1) << file;
        Music::play("tone.mp3");
        Music::play(file);
        EXPECT_EQ(Music::playing(), "") << file;
        EXPECT_EQ(linesWith(file), 2) << file;
    }
}

TEST_F(SoundTest, TheOldestOfTooManyVoicesFallsSilent)
{
    std::vector<EffectId> ids;
    for (int i = 0; i < 30; ++i)
        ids.push_back(Effects::play("tone.wav"));
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 30u);
    EXPECT_FALSE(Effects::isPlaying(ids.front()));
    // If the last ones, as many as still play, all play, then none of the older ones does: voices
    // are taken strictly by age.
    const auto playing = std::count_if(ids.begin(), ids.end(), Effects::isPlaying);
    EXPECT_GE(playing, 16);
    EXPECT_TRUE(std::all_of(ids.end() - playing, ids.end(), Effects::isPlaying));
    Effects::stopAll();
    EXPECT_EQ(std::count_if(ids.begin(), ids.end(), Effects::isPlaying), 0);
}

TEST_F(SoundTest, PausedEffectsWait)
{
    const EffectId id = Effects::play("tone.wav");
    frames(15);
    Effects::pauseAll();
    frames(100);
    // Started during the pause, it has played only 16 frames at the end. The first one has 15
    // behind it before the pause and ends after 15 more, however long the pause was.
    const EffectId later = Effects::play("tone.mp3");
    Effects::resumeAll();
    frames(14);
    EXPECT_TRUE(Effects::isPlaying(id));
    frames(2);
    EXPECT_FALSE(Effects::isPlaying(id));
    EXPECT_TRUE(Effects::isPlaying(later));
}

TEST_F(SoundTest, UnloadingSilencesWhatPlays)
{
    const EffectId id = Effects::play("tone.wav");
    const EffectId other = Effects::play("tone.mp3");
    // The second round finds nothing left to unload and must do no harm to the other sound.
    for (int i = 0; i < 2; ++i)
        Effects::unload("tone.wav");
    EXPECT_FALSE(Effects::isPlaying(id));
    EXPECT_TRUE(Effects::isPlaying(other));
    Effects::preload("tone.wav");
    EXPECT_NE(Effects::play("tone.wav"), 0u);
}

TEST_F(SoundDeathTest, AnswersAsUsualWithoutSoundCard)
{
    // This style starts the program afresh for the child, so no sound card is open yet when the
    // environment is changed.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Failed checks in the child don't reach the parent by themselves, so HasFailure() becomes the
    // exit code, and 0 means that all of them held.
    EXPECT_EXIT(
        {
            setenv("ALSOFT_DRIVERS", "none", 1);
            checkAnswers();
            EXPECT_EQ(linesWith("no sound card"), 1);
            Engine::reset();
            std::exit(HasFailure());
        },
        testing::ExitedWithCode(0), "");
}

TEST_F(SoundDeathTest, MusicLoopsWithoutGap)
{
    const HeardSound heard(folder.path);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(
        {
            heard.record();
            writeTone(folder.path + "short.wav", 200 * kWavePeriod, SF_FORMAT_WAV | SF_FORMAT_PCM_16);
            Music::play("short.wav");
            std::this_thread::sleep_for(std::chrono::milliseconds(1500));
            Engine::reset();
            std::exit(HasFailure());
        },
        testing::ExitedWithCode(0), "");

    const std::vector<float> sound = heard.read();
    // One round is 20000 samples. A sine of amplitude 0.5 with 100 samples to the period rises by
    // at most 0.5 * 2 * pi / 100, about 0.031, from one sample to the next, so a step of 0.04 can
    // only come from a bad joint.
    ASSERT_GT(sound.size(), 2u * 200 * kWavePeriod) << "it has to come round at least twice";
    EXPECT_LT(HeardSound::longestSilence(sound), 5);
    float highestStep = 0;
    for (std::size_t i = 1; i < sound.size(); ++i)
        highestStep = std::max(highestStep, std::abs(sound[i] - sound[i - 1]));
    EXPECT_LT(highestStep, 0.04f) << "a click";
}

TEST_F(SoundDeathTest, ALostSoundCardIsReplacedWithTheNextSoundOnceThereIsOne)
{
    const HeardSound heard(folder.path);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // First the card opens but can't be written to, then it can't be opened at all, because its
    // folder is missing. Once the way is free, sounds stay silent until the wait between two tries
    // is over; Clock::advance() skips that wait. All the while the music keeps its name.
    EXPECT_EXIT(
        {
            heard.record();
            const std::string card = folder.path + "heard.wav";
            std::filesystem::create_symlink("/dev/full", card); // it fails as soon as it is played to
            Effects::play("tone.wav");
            Music::play("tone.ogg");
            std::this_thread::sleep_for(std::chrono::milliseconds(300));
            std::filesystem::remove(card);
            std::filesystem::create_symlink(folder.path + "missing/card", card);
            Effects::play("tone.wav");
            EXPECT_EQ(linesWith("no sound card"), 1);
            std::filesystem::remove(card);
            Effects::play("tone.wav"); // too early for the next try
            Clock::advance(11);
            Effects::play("tone.wav");
            EXPECT_EQ(Music::playing(), "tone.ogg");
            Music::stop();
            std::this_thread::sleep_for(std::chrono::milliseconds(1200));
            Engine::reset();
            std::exit(HasFailure());
        },
        testing::ExitedWithCode(0), "");
    // Just the last effect is heard, for its one second. The earlier sounds are not made up for,
    // and the music was stopped.
    EXPECT_NEAR(static_cast<double>(heard.read().size()) / kRate, 1, 0.1);
}

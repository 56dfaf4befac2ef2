/*
 * Plays one piece of music and up to 24 effects at a time through OpenAL, with libsndfile as the
 * decoder. Music is streamed in small pieces by a thread that lives as long as its Track; effects
 * are decoded whole, kept by path and played on a fixed set of voices. Both kinds of play() first
 * replace a device that was lost, which drops all samples and voices. Apart from the feeding
 * thread, the functions share their state without locks.
 */
#include "engine/Sound.h"

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/SoundDevice.h"
#include "engine/Warnings.h"

#include <AL/al.h>
#include <AL/alext.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <numbers>
#include <thread>
#include <unordered_map>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t kVoices = 24;
constexpr double kLongestEffect = 60; // seconds; longer sounds are music
constexpr double kMusicPiece = 0.25;  // seconds decoded at a time
constexpr auto kMusicRest = std::chrono::milliseconds(100);
constexpr int kHighestRate = 192'000;

using Samples = std::vector<std::int16_t>;

/// A sound file of any usual format, in one or two channels.
class SoundFile
{
public:
    // Opening fills m_info while m_file is being initialised, so m_info has to be declared first;
    // the other way round its own initialiser would wipe what was read.
    explicit SoundFile(const std::string& path) : m_file(sf_open(path.c_str(), SFM_READ, &m_info), sf_close)
    {
        if (m_file && m_info.channels <= 2 && m_info.samplerate <= kHighestRate)
            return;
        warn("Sound: cannot play " + path + ": " + (m_file ? "unusual format" : sf_strerror(nullptr)));
        m_file.reset();
    }

    bool isOpen() const { return m_file != nullptr; }
    int channels() const { return m_info.channels; }
    int rate() const { return m_info.samplerate; }

    /// The next samples, fewer at the end and none behind it.
    Samples read(double seconds)
    {
        // Counts in frames, one sample for each channel: 0.25 seconds at 44100 are 11025 frames,
        // or 22050 samples in stereo. The limit to the file's length keeps a short effect from
        // allocating a whole minute.
        const auto wanted = std::min(m_info.frames, static_cast<sf_count_t>(seconds * rate()));
        Samples samples(static_cast<std::size_t>(wanted * channels()));
        const sf_count_t frames = sf_readf_short(m_file.get(), samples.data(), wanted);
        samples.resize(static_cast<std::size_t>(frames * channels()));
        return samples;
    }
    void rewind() { sf_seek(m_file.get(), 0, SEEK_SET); }

private:
    SF_INFO m_info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> m_file;
};

// --- Music ------------------------------------------------------------------------------------------------

/// Plays one file over and over, decoded on a thread of its own so that a slow frame leaves no gap.
class Track
{
public:
    // The stream takes its format from m_file, not from the parameter, which has been moved from
    // by then. The thread starts last, when the volume is set.
    Track(SoundFile file, float volume) : m_file(std::move(file)), m_stream(m_file.channels(), m_file.rate())
    {
        m_stream.setVolume(volume);
        m_feeder = std::jthread([this](const std::stop_token& stop) { feed(stop); });
    }

    SoundStream& stream() { return m_stream; }

private:
    // Fills the stream as long as it has room, then rests. A piece lasts longer than the rest
    // between two looks, so the feeder can keep ahead.
    void feed(const std::stop_token& stop)
    {
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any stopped;
        while (!stop.stop_requested()) {
            while (m_stream.hasRoom()) {
                const Samples samples = nextPiece();
                // Still empty after a rewind means that the file yields nothing; going on would
                // spin forever.
                if (samples.empty())
                    return;
                m_stream.add(samples);
            }
            // The predicate is always false, so the wait ends after the rest or at once when a
            // stop is requested. The mutex guards no data; the wait just needs one.
            stopped.wait_for(lock, stop, kMusicRest, [] { return false; });
        }
    }

    // The rewind happens when a read yields nothing, so a short last piece is played first and the
    // next call starts over.
    Samples nextPiece()
    {
        Samples samples = m_file.read(kMusicPiece);
        if (!samples.empty())
            return samples;
        m_file.rewind();
        return m_file.read(kMusicPiece);
    }

    SoundFile m_file;
    SoundStream m_stream;
    std::jthread m_feeder; // last: it uses the others
};

struct MusicState
{
    std::string file;
    std::unique_ptr<Track> track;
    float volume = 1;
};

MusicState& music()
{
    static MusicState state;
    return state;
}

// --- Effects ----------------------------------------------------------------------------------------------

struct Sample
{
    ALuint buffer = 0;
    double seconds = 0; // 0: the file is missing or broken
};

/// It ends by the clock, not when the sound card says so: thus it also ends without one, and in tests.
struct Sounding
{
    // 0 marks a voice that is free.
    EffectId id = 0;
    ALuint source = 0;
    // Points into the map of samples. Its elements stay in place when it grows, but voices must be
    // silenced before their entry is erased.
    const Sample* sample = nullptr;
    float gain = 1;
    // On the clock of now(), in seconds; while paused it is out of date and "left" holds what
    // remains.
    double end = 0;
    double left = 0;
    bool paused = false;
};

struct EffectsState
{
    std::array<Sounding, kVoices> voices;
    std::unordered_map<std::string, Sample> samples; // by path; by name for what is missing
    EffectId lastId = 0;
    float volume = 1;
};

EffectsState& effects()
{
    static EffectsState state;
    return state;
}

double now()
{
    return static_cast<double>(Clock::monotonicNanoseconds()) * 1e-9;
}

bool isHeard(const Sounding& voice)
{
    // A paused voice counts as heard even when its end has passed, so it is not taken for a silent
    // one.
    return voice.id != 0 && (voice.paused || now() < voice.end);
}

Sounding* findVoice(EffectId id)
{
    auto& voices = effects().voices;
    const auto found = std::ranges::find(voices, id, &Sounding::id);
    // Id 0 has to be ruled out, as it would match a free voice.
    return id != 0 && found != voices.end() && isHeard(*found) ? &*found : nullptr;
}

/// A silent one, or else the one that was started first.
Sounding& freeVoice()
{
    auto& voices = effects().voices;
    const auto silent = std::ranges::find_if_not(voices, isHeard);
    // Ids rise with each start, so the smallest belongs to the oldest sound: of 7, 5 and 9, the
    // voice with 5 is taken.
    return silent != voices.end() ? *silent : *std::ranges::min_element(voices, {}, &Sounding::id);
}

// Makes the voice free again. One that has merely run out keeps its source and sample until this
// is called.
void silence(Sounding& voice)
{
    alDeleteSources(1, &voice.source);
    voice = {};
}

void forget(Sample& sample)
{
    // OpenAL refuses to delete a buffer that a source still uses, so its voices go first,
    // including those that have already run out.
    for (Sounding& voice : effects().voices)
        if (voice.sample == &sample)
            silence(voice);
    alDeleteBuffers(1, &sample.buffer);
}

void forgetSamples()
{
    for (auto& [path, sample] : effects().samples)
        forget(sample);
    effects().samples.clear();
}

Sample decode(const std::string& path)
{
    SoundFile file(path);
    if (!file.isOpen())
        return {};
    // Comes before the first OpenAL call, as those need a current context.
    soundDevice();
    const Samples pcm = file.read(kLongestEffect);
    Sample sample;
    // Samples divided by channels and rate: 88200 in stereo at 44100 last 1 second. Sounds are cut
    // at kLongestEffect.
    sample.seconds = static_cast<double>(pcm.size()) / file.channels() / file.rate();
    alGenBuffers(1, &sample.buffer);
    alBufferData(sample.buffer, file.channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, pcm.data(),
                 static_cast<ALsizei>(pcm.size() * sizeof(pcm[0])), file.rate());
    return sample;
}

const Sample& sampleOf(const std::string& file)
{
    const std::string path = Files::find(file);
    // A missing file gets an entry too, with 0 seconds, so the warning comes once. If the file
    // turns up later, its path is a new key and it is decoded then.
    const auto [entry, isNew] = effects().samples.try_emplace(path.empty() ? file : path);
    if (isNew && path.empty())
        warn("Sound: there is no " + file);
    else if (isNew)
        entry->second = decode(path);
    return entry->second;
}

/// Music that was playing begins again.
void replaceLostDevice()
{
    if (!isSoundDeviceLost())
        return;
    // A copy, because stop() clears the name. When Music::play() is the caller it has already
    // stopped the music, so the old tune does not come back.
    const std::string tune = Music::playing();
    Music::stop(); // it holds the device
    forgetSamples();
    closeSoundDevice();
    if (!tune.empty())
        Music::play(tune);
}

/// One channel is placed in front of the listener, two are turned around him.
void setPan(ALuint source, float pan)
{
    pan = std::clamp(pan, -1.0f, 1.0f);
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    // The point stays at distance 1, so panning does not change the loudness by distance: 0 gives
    // (0, 0, -1), 0.6 gives (0.6, 0, -0.8). The clamp keeps the root real.
    alSource3f(source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
    constexpr float kSpread = std::numbers::pi_v<float> / 6;
    // Angles of the left and right channel in radians, counted to the left from the front: 30 and
    // -30 degrees at pan 0, -30 and -90 at pan 1.
    const float angles[] = {kSpread - 2 * kSpread * pan, -kSpread - 2 * kSpread * pan};
    alSourcefv(source, AL_STEREO_ANGLES, angles);
}

} // namespace

// --- Music ------------------------------------------------------------------------------------------------

void Music::play(const std::string& file)
{
    stop();
    replaceLostDevice();
    const std::string path = Files::find(file);
    if (path.empty())
        return warn("Sound: there is no " + file);
    SoundFile sound(path);
    if (!sound.isOpen())
        return;
    // The name as asked for, not the path, so that playing() returns it and replaceLostDevice()
    // can play it again.
    music().file = file;
    music().track = std::make_unique<Track>(std::move(sound), music().volume);
}

void Music::stop()
{
    // Destroying the track asks its thread to stop and waits for it, before the stream and the
    // file go.
    music().track.reset();
    music().file.clear();
}

void Music::pause()
{
    if (music().track)
        music().track->stream().setPaused(true);
}

void Music::resume()
{
    if (music().track)
        music().track->stream().setPaused(false);
}

void Music::setVolume(float volume)
{
    music().volume = std::clamp(volume, 0.0f, 1.0f);
    if (music().track)
        music().track->stream().setVolume(music().volume);
}

float Music::volume()
{
    return music().volume;
}

std::string Music::playing()
{
    return music().file;
}

// --- Effects ----------------------------------------------------------------------------------------------

EffectId Effects::play(const std::string& file, Voice wanted)
{
    // Must precede sampleOf(): it may empty the map and leave the reference dangling.
    replaceLostDevice();
    const Sample& sample = sampleOf(file);
    if (sample.seconds == 0)
        return 0;

    Sounding& voice = freeVoice();
    silence(voice);
    const float pitch = std::clamp(wanted.pitch, 0.1f, 10.0f);
    voice.id = ++effects().lastId;
    voice.sample = &sample;
    voice.gain = wanted.gain;
    // Pitch shortens the sound: 2 seconds at pitch 2 end after 1. The lower limit of the pitch
    // also rules out a division by zero.
    voice.end = now() + sample.seconds / pitch;

    alGenSources(1, &voice.source);
    alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(sample.buffer));
    alSourcef(voice.source, AL_PITCH, pitch);
    alSourcef(voice.source, AL_GAIN, voice.gain * effects().volume);
    setPan(voice.source, wanted.pan);
    alSourcePlay(voice.source);
    return voice.id;
}

bool Effects::isPlaying(EffectId id)
{
    return findVoice(id);
}

void Effects::stop(EffectId id)
{
    if (Sounding* voice = findVoice(id))
        silence(*voice);
}

void Effects::stopAll()
{
    for (Sounding& voice : effects().voices)
        silence(voice);
}

void Effects::pauseAll()
{
    for (Sounding& voice : effects().voices) {
        if (voice.paused || !isHeard(voice))
            continue;
        voice.paused = true;
        // Keeps what remains, since the clock runs on: with an end at 12, paused at 10 and resumed
        // at 50, the voice ends at 52.
        voice.left = voice.end - now();
        alSourcePause(voice.source);
    }
}

void Effects::resumeAll()
{
    for (Sounding& voice : effects().voices) {
        if (!std::exchange(voice.paused, false))
            continue;
        voice.end = now() + voice.left;
        alSourcePlay(voice.source);
    }
}

void Effects::setVolume(float volume)
{
    effects().volume = std::clamp(volume, 0.0f, 1.0f);
    // The gain of the voice is kept apart from the common volume, so the product can be formed
    // anew at each change.
    for (const Sounding& voice : effects().voices)
        alSourcef(voice.source, AL_GAIN, voice.gain * effects().volume);
}

float Effects::volume()
{
    return effects().volume;
}

void Effects::preload(const std::string& file)
{
    sampleOf(file);
}

void Effects::unload(const std::string& file)
{
    const auto entry = effects().samples.find(Files::find(file));
    if (entry == effects().samples.end())
        return;
    // Before the entry is erased, because voices may still point to it.
    forget(entry->second);
    effects().samples.erase(entry);
}

// Stops everything and restores both volumes. The counter of ids goes on, so an id from before
// does not match a later effect.
void resetSound()
{
    Music::stop();
    Music::setVolume(1);
    forgetSamples();
    Effects::setVolume(1);
}

} // namespace engine

/*
 * Opens the sound card through OpenAL, keeps one shared device for the process and feeds decoded
 * sound to it in pieces. A SoundStream takes the device as it is built and holds it until it ends,
 * so the device is not closed under it. The stream's buffers go round: add() fills a free one and
 * queues it, and takeBack() collects those that were heard. After a loss, closeSoundDevice() must
 * let go of the old device before soundDevice() opens another.
 */
#include "engine/SoundDevice.h"

#include "engine/Clock.h"
#include "engine/Log.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <fcntl.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr int kBuffers = 4;
constexpr std::int64_t kBetweenTries = 10'000'000'000; // nanoseconds

/// Without a sound card, the drivers fill the terminal with their search for one.
ALCdevice* openQuietly()
{
    // The drivers write to the descriptor itself, so the descriptor is swapped; this copy brings
    // the terminal back.
    const int terminal = ::dup(STDERR_FILENO);
    const int nowhere = ::open("/dev/null", O_WRONLY | O_CLOEXEC);
    ::dup2(nowhere, STDERR_FILENO);
    ALCdevice* device = alcOpenDevice(nullptr);
    ::dup2(terminal, STDERR_FILENO);
    ::close(nowhere);
    ::close(terminal);
    return device;
}

} // namespace

class SoundDevice
{
public:
    SoundDevice() : m_device(openQuietly())
    {
        if (m_device)
            m_context = alcCreateContext(m_device, nullptr);
        alcMakeContextCurrent(m_context);
        if (m_context)
            s_hasWorked = true;
        else
            Log::write("Sound: there is no sound card");
    }
    ~SoundDevice()
    {
        // A context must not be current when it is destroyed, and a device closes only once its
        // contexts are gone.
        alcMakeContextCurrent(nullptr);
        if (m_context)
            alcDestroyContext(m_context);
        if (m_device)
            alcCloseDevice(m_device);
    }
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    bool isOpen() const { return m_context; }
    bool isLost() const
    {
        // A failed try counts as lost only if a card has worked before, and after ten seconds. The
        // next try makes a new object, whose m_triedAt starts the wait again.
        if (!isOpen())
            return s_hasWorked && Clock::monotonicNanoseconds() - m_triedAt > kBetweenTries;
        // Starts as connected, so that a library that cannot answer does not make the card look
        // lost.
        ALCint isConnected = 1;
        alcGetIntegerv(m_device, ALC_CONNECTED, 1, &isConnected);
        return !isConnected;
    }

private:
    static inline bool s_hasWorked = false; ///< else there is nothing to wait for

    const std::int64_t m_triedAt = Clock::monotonicNanoseconds();
    ALCdevice* m_device;
    ALCcontext* m_context = nullptr;
};

namespace {

std::shared_ptr<SoundDevice>& device()
{
    static std::shared_ptr<SoundDevice> device;
    return device;
}

} // namespace

std::shared_ptr<SoundDevice> soundDevice()
{
    // A device that failed to open is kept too, so later calls get null without another search.
    if (!device())
        device() = std::make_shared<SoundDevice>();
    return device()->isOpen() ? device() : nullptr;
}

bool isSoundDeviceLost()
{
    return device() && device()->isLost();
}

void closeSoundDevice()
{
    if (device().use_count() == 1)
        device() = nullptr;
}

SoundStream::SoundStream(int channels, int rate)
    : m_format(channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16), m_rate(rate), m_freeBuffers(kBuffers)
{
    alGenSources(1, &m_source);
    alGenBuffers(kBuffers, m_freeBuffers.data());
    alSourcei(m_source, AL_SOURCE_RELATIVE, AL_TRUE);
}

SoundStream::~SoundStream()
{
    // Stopping marks all queued buffers as played, so takeBack() gets them back and none is still
    // queued when it is deleted.
    alSourceStop(m_source);
    takeBack();
    alDeleteSources(1, &m_source);
    alDeleteBuffers(static_cast<ALsizei>(m_freeBuffers.size()), m_freeBuffers.data());
}

void SoundStream::takeBack()
{
    ALint played = 0;
    alGetSourcei(m_source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(m_source, 1, &buffer);
        m_freeBuffers.push_back(buffer);
    }
    if (!isInState(AL_PLAYING) && !isInState(AL_PAUSED))
        alSourceRewind(m_source); // or what is fed while it is paused would count as played
}

bool SoundStream::isInState(int wanted) const
{
    ALint state = AL_INITIAL;
    alGetSourcei(m_source, AL_SOURCE_STATE, &state);
    return state == wanted;
}

bool SoundStream::hasRoom()
{
    if (m_device && m_device->isLost()) // there, all that it is fed counts as played at once
        return false;
    std::lock_guard lock(m_mutex);
    takeBack();
    return !m_freeBuffers.empty();
}

void SoundStream::add(std::span<const std::int16_t> samples)
{
    std::lock_guard lock(m_mutex);
    takeBack();
    // The list must not be empty here. With one feeding thread, room that hasRoom() saw is still
    // there, for nothing else takes buffers out.
    const ALuint buffer = m_freeBuffers.back();
    m_freeBuffers.pop_back();
    alBufferData(buffer, m_format, samples.data(), static_cast<ALsizei>(samples.size_bytes()), m_rate);
    alSourceQueueBuffers(m_source, 1, &buffer);
    if (!m_paused && !isInState(AL_PLAYING)) // at the start, and when the feeding was late
        alSourcePlay(m_source);
}

void SoundStream::setPaused(bool paused)
{
    std::lock_guard lock(m_mutex);
    // Playing a source that already plays would start its queue over, so a repeated resume stops
    // here.
    if (paused == m_paused)
        return;
    m_paused = paused;
    if (paused)
        alSourcePause(m_source);
    else
        alSourcePlay(m_source);
}

void SoundStream::setVolume(float volume)
{
    alSourcef(m_source, AL_GAIN, volume);
}

} // namespace engine

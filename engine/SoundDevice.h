// The sound card, and streams for sound that is decoded while it is heard. Music and films stand on this; the
// game uses engine/Sound.h.
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace engine {

class SoundDevice;

/// Opened at first use. Null without a sound card; the sound library then ignores all calls, so that only
/// those who would wait for sound need to ask.
std::shared_ptr<SoundDevice> soundDevice();
/// Whether the card or its server has gone away. As long as none can be opened again, this is true now and
/// then: when it is time for the next try.
bool isSoundDeviceLost();
/// The next use opens one anew, which knows nothing of what was made with the old one. Nothing happens while
/// a stream holds that.
void closeSoundDevice();

/// Plays what it is fed, piece by piece. One thread feeds; any may pause it or change its volume.
class SoundStream
{
public:
    SoundStream(int channels, int rate);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    bool hasRoom();
    /// Interleaved samples. Only when there is room.
    void add(std::span<const std::int16_t> samples);

    void setPaused(bool paused);
    void setVolume(float volume);

private:
    void takeBack();
    bool isInState(int wanted) const;

    std::shared_ptr<SoundDevice> m_device = soundDevice();
    int m_format;
    int m_rate;
    unsigned m_source = 0;
    std::vector<unsigned> m_freeBuffers;
    std::mutex m_mutex; // feeding and pausing both start the source
    bool m_paused = false;
};

} // namespace engine

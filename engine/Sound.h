// Music and sound effects. Without a sound card everything answers as usual.
#pragma once

#include <string>

namespace engine {

/// One track at a time, again and again.
class Music
{
public:
    static void play(const std::string& file);
    static void stop();
    static void pause();
    static void resume();
    static void setVolume(float volume); ///< 0 to 1
    static float volume();
    /// The file that plays or is paused; empty when none does.
    static std::string playing();
};

using EffectId = unsigned; ///< 0: nothing plays

class Effects
{
public:
    struct Voice
    {
        float pitch = 1;
        float pan = 0; ///< −1 left to 1 right
        float gain = 1;
    };

    static EffectId play(const std::string& file) { return play(file, Voice{}); }
    static EffectId play(const std::string& file, Voice voice);
    static bool isPlaying(EffectId id);
    static void stop(EffectId id);
    static void stopAll();
    static void pauseAll();
    static void resumeAll();
    /// Acts on playing effects too.
    static void setVolume(float volume);
    static float volume();

    static void preload(const std::string& file);
    static void unload(const std::string& file);
};

/// Silence, full volumes, and nothing decoded. Engine::reset() does this.
void resetSound();

} // namespace engine

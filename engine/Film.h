// A film that a thread of its own decodes a few pictures ahead. It runs by the engine's clock, with its sound
// in step. Video nodes show it.
#pragma once

#include "engine/SoundDevice.h"
#include "engine/Texture.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

namespace engine {

class FilmReader;

struct FilmPicture
{
    Image image;
    double start = 0; ///< seconds from the beginning of the film
    double end = 0;
};

class Film
{
public:
    /// Opens the file in the background.
    explicit Film(const std::string& file);

    enum class State
    {
        Opening,
        Begins, ///< once, with the first picture
        Runs,
        Over,
        Failed
    };
    /// Once a frame, except while it is paused. Replaces the picture when a new one is due.
    State step(Image& picture);

    void pause();
    void resume();

private:
    void decode(const std::stop_token& stop);
    bool addPicture(FilmReader& reader);
    bool addSound(FilmReader& reader);
    bool knowsNext(std::unique_lock<std::mutex>& lock);

    const std::string m_name;
    const std::string m_path;
    SoundStream m_sound;
    std::atomic<double> m_time = 0;
    double m_zero = 0; // this and the next on the engine's clock
    double m_pausedAt = 0;
    bool m_begun = false;

    std::mutex m_mutex; // guards the rest
    std::condition_variable_any m_changed;
    std::deque<FilmPicture> m_ahead;
    double m_length = 0; // of what has been decoded
    bool m_allDecoded = false;

    std::jthread m_decoder; // last: it uses the others
};

} // namespace engine

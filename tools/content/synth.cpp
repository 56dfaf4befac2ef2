// Plays a tune file into an MP3: synth TUNE OUTPUT. Effects and music are written the same way:
//
//     tempo 100                 beats a minute
//     loop                      what rings on after the end is heard at the beginning
//     level 0.5                 the loudest moment, 0 to 1
//     room 0.2                  how much it echoes
//     name c  C3 . G3 E3        a phrase; further lines may use its name
//     play marimba 0.6 -0.3     an instrument, its volume and its place from -1 (left) to 1 (right)
//       C5 . E5 - | c c         its notes, four steps a beat
//
// "." is silence, "-" holds on, "|" is for the eye, "C5>G5" slides, "C5+E5" sounds together, "C5!" is louder.
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr int kRate = 44100;
constexpr int kStepsPerBeat = 4;
constexpr float kSilence = 0.0005f;
constexpr float kTwoPi = 2 * std::numbers::pi_v<float>;

struct Note
{
    float from, to; ///< hertz; they differ when it slides
    float seconds;
    float level;
};

using Samples = std::vector<float>;
using Instrument = std::function<Samples(const Note&)>;

class Noise
{
public:
    // The unsigned state wraps at 2^32, and reading it as signed gives values from -1 to 1. Each
    // generator starts from the same state, so a note sounds the same at every run.
    float next()
    {
        m_state = m_state * 1664525 + 1013904223;
        return static_cast<float>(static_cast<std::int32_t>(m_state)) / 2147483648.0f;
    }

private:
    std::uint32_t m_state = 1;
};

// --- Instruments ---------------------------------------------------------------------------------------

struct Partial
{
    float ratio, level;
    float life; ///< seconds until it has nearly faded; 0: as long as the note is held
};

struct Tone
{
    std::vector<Partial> partials;
    float attack = 0.003f;
    float release = 0.08f;
    float vibrato = 0; ///< share of the pitch
    float breath = 0;  ///< share of noise
};

// Adds up sine waves, one for each partial. The settings are captured by value because the
// instrument is called long after the argument is gone.
Instrument tone(const Tone& tone)
{
    return [tone](const Note& note) {
        float length = 0;
        // The longest partial sets the length. A marimba note thus lasts 0.9 s however long it is
        // held, while a flute held for 0.3 s gets 0.42 s with its release.
        for (const Partial& partial : tone.partials)
            length = std::max(length, partial.life > 0 ? partial.life : note.seconds + tone.release);
        Samples samples(static_cast<std::size_t>(length * kRate));
        std::vector<float> phases(tone.partials.size());
        Noise noise;
        float breath = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const float t = static_cast<float>(i) / kRate;
            const float slide = std::min(1.0f, t / note.seconds);
            const float wave = 1 + tone.vibrato * std::min(1.0f, t * 3) * std::sin(kTwoPi * 5 * t);
            // Sliding by powers covers equal intervals in equal times: from 440 to 880 hertz, half
            // the way is 622 and not 660. After note.seconds the pitch stays at note.to.
            const float pitch = note.from * std::pow(note.to / note.from, slide) * wave;
            const float held = std::clamp((note.seconds + tone.release - t) / tone.release, 0.0f, 1.0f);
            float value = 0;
            for (std::size_t p = 0; p < phases.size(); ++p) {
                const auto& [ratio, level, life] = tone.partials[p];
                // The phase is summed step by step, so that a moving pitch bends the wave without
                // a jump; fmod keeps it small, where a float is still precise.
                phases[p] = std::fmod(phases[p] + kTwoPi * pitch * ratio / kRate, kTwoPi);
                // A partial with a life has dropped to exp(-5), about 0.7 %, when that life is
                // over. The factor of 50 takes the last 0.02 s of the sound down to zero, which
                // avoids a click.
                const float fade =
                    life > 0 ? std::exp(-5 * t / life) * std::min(1.0f, (length - t) * 50) : held;
                value += level * fade * std::sin(phases[p]);
            }
            breath += 0.2f * (noise.next() - breath);
            samples[i] = (value + tone.breath * breath * held) * std::min(1.0f, t / tone.attack) * note.level;
        }
        return samples;
    };
}

/// A plucked string: a short burst of noise runs round a loop that dulls it.
Instrument string(float life, float dullness)
{
    // Only note.from and note.level count here: a string does not slide, and it rings for its life
    // however long the note is held.
    return [=](const Note& note) {
        // Averaging two neighbours in the loop delays by half a sample, which is taken off here.
        // For 440 hertz the period is 99.73: the loop has 100 places, and the fraction 0.73 weighs
        // the values 100 and 99 samples old to hit the pitch between them.
        const float period = kRate / note.from - 0.5f;
        const auto whole = static_cast<std::size_t>(period);
        const float part = period - static_cast<float>(whole);
        // The loss applies once a round, and there are life * note.from rounds, so by itself it
        // leaves exp(-5) at the end.
        const float loss = std::exp(-5 / (life * note.from));
        Samples loop(whole + 1);
        Noise noise;
        float soft = 0;
        for (float& value : loop)
            value = soft += (1 - dullness) * (noise.next() - soft);

        Samples samples(static_cast<std::size_t>(life * kRate));
        std::size_t at = 0;
        float last = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const std::size_t next = (at + 1) % loop.size();
            const float value = loop[at] * part + loop[next] * (1 - part);
            loop[at] = loss * 0.5f * (value + last);
            last = value;
            at = next;
            const float ends =
                std::min({1.0f, static_cast<float>(i) / 60, static_cast<float>(samples.size() - i) / 2000});
            samples[i] = 1.5f * value * note.level * ends;
        }
        return samples;
    };
}

/// Noise around the note's pitch: shakers, brushes, wind.
Instrument hiss(float attack, float life, float width)
{
    return [=](const Note& note) {
        Samples samples(static_cast<std::size_t>((attack + life) * kRate));
        Noise noise;
        float low = 0, band = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const float t = static_cast<float>(i) / kRate;
            // The slide spans the whole sound and not note.seconds, which has no influence here.
            const float pitch = note.from * std::pow(note.to / note.from, t / (attack + life));
            // A filter of this kind becomes unstable when tuned too high, so the pitch is capped
            // at 7000 hertz, where tuning is about 0.96.
            const float tuning = 2 * std::sin(kTwoPi / 2 * std::min(pitch, 7000.0f) / kRate);
            // low must be moved on before band, which uses the new value. A small width lets the
            // filter ring close to the pitch; the factor width below evens out the loudness.
            low += tuning * band;
            band += tuning * (noise.next() - low - width * band);
            const float fade = t < attack ? t / attack : std::exp(-5 * (t - attack) / life);
            samples[i] = band * width * fade * note.level;
        }
        return samples;
    };
}

// Partials with a life of 0 follow the note's length, the others ring out by themselves. The two
// lowest of the pad lie so close that they beat: at 440 hertz the second has 441.76, which makes
// 1.76 swells a second.
const std::map<std::string, Instrument> kInstruments = {
    {"marimba",
     tone({.partials = {{1, 0.8f, 0.9f}, {3.9f, 0.18f, 0.25f}, {9.2f, 0.05f, 0.08f}}, .attack = 0.002f})},
    {"bell",
     tone({.partials = {{1, 0.5f, 1.6f}, {2.01f, 0.25f, 1.1f}, {3.01f, 0.12f, 0.6f}, {5.4f, 0.08f, 0.3f}}})},
    {"flute", tone({.partials = {{1, 0.7f, 0}, {2, 0.16f, 0}, {3, 0.05f, 0}},
                    .attack = 0.05f,
                    .release = 0.12f,
                    .vibrato = 0.004f,
                    .breath = 0.05f})},
    {"voice", tone({.partials = {{1, 0.5f, 0}, {2, 0.35f, 0}, {3, 0.22f, 0}, {4, 0.06f, 0}, {5, 0.08f, 0}},
                    .attack = 0.02f,
                    .release = 0.04f,
                    .vibrato = 0.015f,
                    .breath = 0.03f})},
    {"pad", tone({.partials = {{1, 0.4f, 0}, {1.004f, 0.4f, 0}, {2.003f, 0.12f, 0}, {3, 0.05f, 0}},
                  .attack = 0.35f,
                  .release = 0.6f})},
    {"bass", tone({.partials = {{1, 0.9f, 0.9f}, {2, 0.25f, 0.5f}, {3, 0.08f, 0.2f}}, .attack = 0.006f})},
    {"pop", tone({.partials = {{1, 0.9f, 0.12f}, {2, 0.15f, 0.05f}}, .attack = 0.001f})},
    {"drop", tone({.partials = {{1, 0.9f, 0}}, .attack = 0.004f, .release = 0.05f})},
    {"ukulele", string(1.1f, 0.72f)},
    {"harp", string(2.2f, 0.8f)},
    {"hiss", hiss(0.03f, 0.09f, 0.5f)},
    {"shaker", hiss(0.012f, 0.07f, 0.8f)},
    {"brush", hiss(0.03f, 0.18f, 0.9f)},
    {"wind", hiss(0.12f, 0.4f, 0.35f)},
    {"drum", tone({.partials = {{1, 1, 0.16f}, {1.6f, 0.3f, 0.07f}}, .attack = 0.002f})},
};

// --- Tunes ---------------------------------------------------------------------------------------------

using Steps = std::vector<std::string>;

struct Voice
{
    Instrument instrument;
    float volume = 1, pan = 0;
    Steps steps;
};

struct Tune
{
    float tempo = 120, level = 0.5f, room = 0;
    bool loops = false;
    std::vector<Voice> voices;

    // At tempo 100 a beat takes 0.6 s and a step 0.15 s.
    float stepSeconds() const { return 60 / tempo / kStepsPerBeat; }
};

class TuneReader
{
public:
    // Good for one tune only, since the result is moved out of the reader.
    Tune read(std::istream& file)
    {
        for (std::string line; std::getline(file, line);) {
            std::istringstream words(line.substr(0, line.find("//")));
            // The leading space alone tells notes from settings. An empty line counts as a setting
            // and does nothing.
            if (line.starts_with(' '))
                readNotes(words);
            else
                readSetting(words);
        }
        return std::move(m_tune);
    }

private:
    void readNotes(std::istream& words)
    {
        if (m_tune.voices.empty())
            throw std::runtime_error("notes without an instrument");
        addSteps(words, m_tune.voices.back().steps);
    }

    void readSetting(std::istream& words)
    {
        std::string setting, name;
        words >> setting;
        if (setting == "tempo")
            words >> m_tune.tempo;
        else if (setting == "level")
            words >> m_tune.level;
        else if (setting == "room")
            words >> m_tune.room;
        else if (setting == "loop")
            m_tune.loops = true;
        else if (setting == "name" && words >> name)
            addPhrase(words, name);
        else if (setting == "play" && words >> name)
            addVoice(words, name);
        else if (!setting.empty())
            throw std::runtime_error("'" + setting + "' is unknown");
    }

    // Names are replaced as the line is read, so a phrase may use those defined before it, and
    // defining one again changes only the lines that follow.
    void addPhrase(std::istream& words, const std::string& name)
    {
        Steps steps;
        addSteps(words, steps);
        m_phrases[name] = std::move(steps);
    }

    void addVoice(std::istream& words, const std::string& name)
    {
        const auto instrument = kInstruments.find(name);
        if (instrument == kInstruments.end())
            throw std::runtime_error("there is no instrument '" + name + "'");
        Voice& voice = m_tune.voices.emplace_back();
        voice.instrument = instrument->second;
        if (float volume, pan; words >> volume) {
            voice.volume = volume;
            if (words >> pan)
                voice.pan = pan;
        }
    }

    void addSteps(std::istream& words, Steps& steps) const
    {
        // Phrases are looked up first, so one named like a note hides that note. Other words are
        // kept unchecked; pitchOf rejects a wrong one when it is played.
        for (std::string word; words >> word;)
            if (const auto phrase = m_phrases.find(word); phrase != m_phrases.end())
                steps.insert(steps.end(), phrase->second.begin(), phrase->second.end());
            else if (word != "|")
                steps.push_back(word);
    }

    Tune m_tune;
    std::map<std::string, Steps> m_phrases;
};

/// "A4" is 440 hertz; "#" raises, "b" lowers.
float pitchOf(const std::string& name)
{
    // Semitones from A within an octave that begins at C. C5 gives -9 / 12 + 1 = 0.25 octaves
    // above A4, which is 523.25 hertz.
    static const std::map<char, int> kSteps = {{'C', -9}, {'D', -7}, {'E', -5}, {'F', -4},
                                               {'G', -2}, {'A', 0},  {'B', 2}};
    const auto step = kSteps.find(name.empty() ? ' ' : name[0]);
    if (step == kSteps.end() || name.size() < 2 || !std::isdigit(static_cast<unsigned char>(name.back())))
        throw std::runtime_error("'" + name + "' is no note");
    const int shift = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
    return 440 * std::pow(2.0f, static_cast<float>(step->second + shift) / 12 +
                                    static_cast<float>(name.back() - '4'));
}

std::vector<std::string> split(const std::string& text, char by)
{
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, by);)
        parts.push_back(part);
    return parts;
}

std::vector<Note> notesOf(std::string step, float seconds)
{
    float level = 0.75f;
    // The mark stands at the end of the whole step and counts for all its notes: "C5+E5!" gives
    // two at level 1.
    if (step.ends_with('!')) {
        level = 1;
        step.pop_back();
    }
    std::vector<Note> notes;
    for (const std::string& sound : split(step, '+')) {
        const auto ends = split(sound, '>');
        notes.push_back({pitchOf(ends.front()), pitchOf(ends.back()), seconds, level});
    }
    return notes;
}

// --- Mixing --------------------------------------------------------------------------------------------

class Mix
{
public:
    Mix(std::size_t length, bool loops) : m_left(length), m_right(length), m_loops(loops) {}

    void add(const Samples& samples, std::size_t start, float volume, float pan)
    {
        // The squares of both sides add up to that of volume, so a sound is equally strong
        // wherever it stands; in the middle each side gets 0.71 of it. pan must stay from -1 to 1,
        // as the root of a negative number is NaN.
        const float left = volume * std::sqrt((1 - pan) / 2), right = volume * std::sqrt((1 + pan) / 2);
        // A loop keeps its length, and what rings on comes round: in 1000 samples, one at 1050 is
        // added at 50. Otherwise the buffers grow and the modulo changes nothing.
        if (!m_loops && start + samples.size() > m_left.size()) {
            m_left.resize(start + samples.size());
            m_right.resize(start + samples.size());
        }
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const std::size_t at = (start + i) % m_left.size();
            m_left[at] += left * samples[i];
            m_right[at] += right * samples[i];
        }
    }

    /// A few echoes that grow softer and duller.
    void addRoom(float amount)
    {
        if (amount <= 0)
            return;
        // The echoes are taken from copies, otherwise each would echo those before it.
        const Samples left = m_left, right = m_right;
        constexpr float kDelays[] = {0.031f, 0.047f, 0.071f, 0.097f, 0.139f, 0.191f, 0.257f};
        bool swap = false;
        for (const float delay : kDelays) {
            const float level = amount * std::exp(-4 * delay);
            // Each side gets its own echo and the other's by turns, and the right a little later,
            // so that the two sides differ.
            addEcho(swap ? right : left, m_left, delay, level);
            addEcho(swap ? left : right, m_right, delay * 1.07f, level);
            swap = !swap;
        }
    }

    /// Both sides by turns, at the wanted level and without the silence at the end.
    Samples finish(float level)
    {
        // Starting above zero keeps a silent mix from being divided by zero.
        float peak = kSilence;
        for (std::size_t i = 0; i < m_left.size(); ++i)
            peak = std::max({peak, std::abs(m_left[i]), std::abs(m_right[i])});
        std::size_t length = m_left.size();
        // A loop is not shortened, as its length carries the beat.
        while (!m_loops && length > 1 &&
               std::abs(m_left[length - 1]) + std::abs(m_right[length - 1]) < kSilence * peak)
            --length;
        Samples both;
        both.reserve(2 * length);
        for (std::size_t i = 0; i < length; ++i) {
            both.push_back(m_left[i] * level / peak);
            both.push_back(m_right[i] * level / peak);
        }
        return both;
    }

private:
    void addEcho(const Samples& from, Samples& to, float delay, float level) const
    {
        const auto shift = static_cast<std::size_t>(delay * kRate);
        float dull = 0;
        for (std::size_t i = 0; i < from.size(); ++i) {
            dull += 0.3f * (from[i] - dull);
            if (m_loops || i + shift < to.size())
                to[(i + shift) % to.size()] += level * dull;
        }
    }

    Samples m_left, m_right;
    bool m_loops;
};

void playVoice(const Voice& voice, float stepSeconds, Mix& mix)
{
    const Steps& steps = voice.steps;
    for (std::size_t i = 0; i < steps.size(); ++i) {
        if (steps[i] == "." || steps[i] == "-")
            continue;
        // "C5 - -" is one note of three steps. A "-" with no note before it is silence, like ".".
        std::size_t end = i + 1;
        while (end < steps.size() && steps[end] == "-")
            ++end;
        const auto start = static_cast<std::size_t>(static_cast<float>(i) * stepSeconds * kRate);
        for (const Note& note : notesOf(steps[i], static_cast<float>(end - i) * stepSeconds))
            mix.add(voice.instrument(note), start, voice.volume, voice.pan);
    }
}

Samples play(const Tune& tune)
{
    std::size_t steps = 0;
    for (const Voice& voice : tune.voices)
        steps = std::max(steps, voice.steps.size());
    if (steps == 0)
        throw std::runtime_error("there are no notes");
    // The longest voice sets the length, and shorter ones are silent for the rest. 32 steps at
    // tempo 100 make 4.8 s, or 211680 samples a side.
    Mix mix(static_cast<std::size_t>(static_cast<float>(steps) * tune.stepSeconds() * kRate), tune.loops);
    for (const Voice& voice : tune.voices)
        playVoice(voice, tune.stepSeconds(), mix);
    // The room comes after the last voice, since it echoes what is in the mix at that moment.
    mix.addRoom(tune.room);
    return mix.finish(tune.level);
}

void write(const Samples& samples, const char* path)
{
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = 2;
    info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* file = sf_open(path, SFM_WRITE, &info);
    if (!file)
        throw std::runtime_error(sf_strerror(nullptr));
    // Counts single samples, not pairs, and needs an even number of them for two channels.
    const auto written = sf_write_float(file, samples.data(), static_cast<sf_count_t>(samples.size()));
    // Closed before the check, so the throw below does not leave the file open.
    sf_close(file);
    if (written != static_cast<sf_count_t>(samples.size()))
        throw std::runtime_error("the file could not be written whole");
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 3)
        throw std::runtime_error("synth TUNE OUTPUT");
    std::ifstream file(arguments[1]);
    if (!file)
        throw std::runtime_error("cannot be read");
    // The tune is read and played before the output is opened, so an error in it leaves an older
    // file untouched.
    write(play(TuneReader().read(file)), arguments[2]);
} catch (const std::exception& error) {
    std::cerr << (count > 1 ? arguments[1] : "") << ": " << error.what() << '\n';
    return 1;
}

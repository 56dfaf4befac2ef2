/*
 * Plays a film with two threads: one decodes, the main one takes what is due. decode() runs on its
 * own thread and fills a short queue of pictures and the sound output through a FilmReader that no
 * other thread touches. The main thread calls step() once per frame, which measures the time since
 * the first picture and hands over the latest one due. The queue and the flag for the end of
 * decoding are shared under m_mutex, and m_changed wakes either side. Time starts with the first
 * picture, so opening a film slowly skips nothing.
 */
#include "engine/Film.h"

#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Warnings.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <chrono>
#include <stdexcept>
#include <utility>

namespace engine {
namespace {

// Bounds the memory: a picture of 1920 by 1080 takes about 8.3 MB, so six take about 50 MB.
constexpr std::size_t kPicturesAhead = 6;
constexpr std::size_t kMostWaitingPackets = 500; // of one kind, while the other is looked for
constexpr std::int64_t kMostPixels = 4096 * 2304;
constexpr int kSoundRate = 44'100;
// 17640 samples, which are 8820 for each ear.
constexpr std::size_t kSoundPiece = 2 * kSoundRate / 5; // a fifth of a second for both ears
constexpr double kLateSound = 0.15;                     // seconds behind the pictures
constexpr auto kRest = std::chrono::milliseconds(20);

/// Never leaves this file.
using Broken = std::runtime_error;

// Several of these functions want the address of the pointer in order to null it; here that is the
// parameter, a copy.
struct Free
{
    void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
    void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(SwsContext* converter) const { sws_freeContext(converter); }
    void operator()(SwrContext* converter) const { swr_free(&converter); }
};
template <class T>
using Owned = std::unique_ptr<T, Free>;

struct SoundPiece
{
    std::vector<std::int16_t> samples; // for both ears in turn
    double start = 0;                  // seconds from the beginning of the film
};

/// One stream of the file, with its packets that came while others were looked for.
struct Track
{
    const AVStream* stream = nullptr;
    Owned<AVCodecContext> codec; // null when there is no such stream
    std::deque<Owned<AVPacket>> packets;
    bool ended = false;

    bool has(const AVPacket& packet) const { return codec && packet.stream_index == stream->index; }
};

// A missing stream or one that cannot be opened gives a track without a codec, which decodeNext()
// treats as one at its end. A film without sound thus still plays.
Track openTrack(AVFormatContext* file, AVMediaType type)
{
    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(file, type, -1, -1, &decoder, 0);
    if (index < 0)
        return {};
    Track track;
    track.stream = file->streams[index];
    track.codec.reset(avcodec_alloc_context3(decoder));
    track.codec->max_pixels = kMostPixels;
    if (avcodec_parameters_to_context(track.codec.get(), track.stream->codecpar) < 0 ||
        avcodec_open2(track.codec.get(), decoder, nullptr) < 0)
        return {};
    return track;
}

double now()
{
    return static_cast<double>(Clock::monotonicNanoseconds()) * 1e-9;
}

} // namespace

/// The pictures and the sound of a film file, each in order.
class FilmReader
{
public:
    explicit FilmReader(const std::string& path)
    {
        av_log_set_level(AV_LOG_QUIET); // a fault gets one line in our own log
        AVFormatContext* file = nullptr;
        // On failure the library has freed the file itself, so m_file takes it over only
        // afterwards.
        if (avformat_open_input(&file, path.c_str(), nullptr, nullptr) < 0)
            throw Broken("not a film");
        m_file.reset(file);
        avformat_find_stream_info(file, nullptr);
        m_pictures = openTrack(file, AVMEDIA_TYPE_VIDEO);
        m_sound = openTrack(file, AVMEDIA_TYPE_AUDIO);
    }

    /// False at the end.
    bool read(FilmPicture& picture)
    {
        const AVFrame* frame = decodeNext(m_pictures);
        if (!frame)
            return false;
        const double rate = av_q2d(m_pictures.stream->avg_frame_rate);
        picture.start = startOf(frame, m_pictures, m_picturesEnd);
        // At 25 pictures a second each lasts 0.04 seconds. When the rate is unknown, one frame of
        // the game is assumed. The end also serves as the start of the next picture if that has no
        // time of its own.
        picture.end = m_picturesEnd = picture.start + (rate > 0 ? 1 / rate : kFrameSeconds);
        picture.image = converted(frame);
        return true;
    }

    /// Empty at the end.
    SoundPiece readSound()
    {
        SoundPiece piece;
        while (piece.samples.size() < kSoundPiece) {
            AVFrame* frame = decodeNext(m_sound);
            if (!frame)
                break;
            if (piece.samples.empty())
                piece.start = startOf(frame, m_sound, 0);
            append(piece.samples, frame);
        }
        return piece;
    }

private:
    /// Null at the end. What cannot be decoded is left out.
    AVFrame* decodeNext(Track& track)
    {
        while (track.codec) {
            const int result = avcodec_receive_frame(track.codec.get(), m_frame.get());
            if (result == 0)
                return m_frame.get();
            if (track.ended)
                break;
            const Owned<AVPacket> packet = nextPacket(track);
            track.ended = !packet;
            avcodec_send_packet(track.codec.get(), packet.get());
        }
        return nullptr;
    }

    // Packets of both kinds lie mixed in the file, so those of the other track are put aside for
    // its own turn. Null means that this track has no more.
    Owned<AVPacket> nextPacket(Track& track)
    {
        while (track.packets.empty()) {
            Owned<AVPacket> packet(av_packet_alloc());
            // Can hold only while sound is looked for, as the loop runs with an empty queue for
            // the track itself. Without this limit, a sound that ends early would pull the rest of
            // the film into memory.
            const bool soundIsLongOver = m_pictures.packets.size() >= kMostWaitingPackets;
            if (soundIsLongOver || av_read_frame(m_file.get(), packet.get()) < 0)
                return nullptr;
            if (m_pictures.has(*packet))
                m_pictures.packets.push_back(std::move(packet));
            else if (m_sound.has(*packet))
                m_sound.packets.push_back(std::move(packet));
            if (m_sound.packets.size() > kMostWaitingPackets) // without a sound card nobody takes them
                m_sound.packets.pop_front();
        }
        Owned<AVPacket> packet = std::move(track.packets.front());
        track.packets.pop_front();
        return packet;
    }

    double startOf(const AVFrame* frame, const Track& track, double otherwise) const
    {
        if (frame->best_effort_timestamp == AV_NOPTS_VALUE)
            return otherwise;
        // Some files do not begin at zero. A timestamp of 90000 in units of 1/90000 second is 1
        // second; with a file start of 500000 microseconds, the picture belongs at 0.5.
        const double zero =
            m_file->start_time == AV_NOPTS_VALUE ? 0 : static_cast<double>(m_file->start_time) / AV_TIME_BASE;
        return static_cast<double>(frame->best_effort_timestamp) * av_q2d(track.stream->time_base) - zero;
    }

    Image converted(const AVFrame* frame)
    {
        const int width = frame->width;
        const int height = frame->height;
        const SwsContext* before = m_toImage.get();
        // The call either returns the old converter or frees it and makes another, so ownership is
        // released to it first. A second free would follow otherwise.
        m_toImage.reset(sws_getCachedContext(m_toImage.release(), width, height,
                                             static_cast<AVPixelFormat>(frame->format), width, height,
                                             AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        if (!m_toImage)
            throw Broken("unknown kind of pictures");
        // Tells the converter the film's colour matrix and whether its values use the full range;
        // the picture always gets the full range. The last three leave brightness, contrast and
        // saturation unchanged, with 1 << 16 standing for 1.
        if (m_toImage.get() != before)
            sws_setColorspaceDetails(m_toImage.get(), sws_getCoefficients(frame->colorspace),
                                     frame->color_range == AVCOL_RANGE_JPEG,
                                     sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16, 1 << 16);
        Image image;
        image.width = width;
        image.height = height;
        const std::size_t size = static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
        image.pixels.reserve(size + 64); // the converter may write a little behind the last row
        image.pixels.resize(size);
        std::uint8_t* const target[] = {image.pixels.data()};
        const int stride[] = {width * 4};
        sws_scale(m_toImage.get(), frame->data, frame->linesize, 0, height, target, stride);
        return image;
    }

    void append(std::vector<std::int16_t>& samples, AVFrame* frame)
    {
        if (frame->ch_layout.order == AV_CHANNEL_ORDER_UNSPEC) // the converter wants to know who hears what
            av_channel_layout_default(&frame->ch_layout, frame->ch_layout.nb_channels);
        const Owned<AVFrame> stereo(av_frame_alloc());
        stereo->format = AV_SAMPLE_FMT_S16;
        stereo->sample_rate = kSoundRate;
        av_channel_layout_default(&stereo->ch_layout, 2);
        // The converter sets itself up from the two frames at its first use and allocates the
        // samples of the target.
        if (swr_convert_frame(m_toStereo.get(), stereo.get(), frame) != 0) {
            swr_close(m_toStereo.get()); // another kind of sound: the next frame sets it up anew
            return;
        }
        const auto* first = reinterpret_cast<const std::int16_t*>(stereo->data[0]);
        // Both ears lie in turn in the first plane, hence twice the number of samples.
        samples.insert(samples.end(), first, first + 2 * stereo->nb_samples);
    }

    // Declared before the tracks and so destroyed after them, since their streams point into it.
    Owned<AVFormatContext> m_file;
    Track m_pictures;
    Track m_sound;
    double m_picturesEnd = 0;
    Owned<AVFrame> m_frame{av_frame_alloc()};
    Owned<SwsContext> m_toImage;
    Owned<SwrContext> m_toStereo{swr_alloc()};
};

// --- Playing, on the main thread ---------------------------------------------------------------------------

Film::Film(const std::string& file) : m_name(file), m_path(Files::find(file)), m_sound(2, kSoundRate)
{
    // Sound is decoded ahead while the film opens, and must stay silent until the first picture is
    // shown.
    m_sound.setPaused(true);
    // Started last, when the path has been found: a relative name may be looked up on the main
    // thread only.
    m_decoder = std::jthread([this](const std::stop_token& stop) { decode(stop); });
}

// Leaves the picture as it is when no new one is due. Opening lasts until the first picture is
// there; if decoding ends without one, the film has failed.
Film::State Film::step(Image& picture)
{
    std::unique_lock lock(m_mutex);
    if (!knowsNext(lock))
        return m_begun ? State::Runs : State::Opening;
    const bool begins = !std::exchange(m_begun, true);
    if (begins && m_ahead.empty())
        return State::Failed;
    if (begins) {
        m_zero = now();
        m_sound.setPaused(false);
    }
    m_time = now() - m_zero;
    // Half a frame early, or those of a film as fast as the game would now be skipped, now be shown twice.
    const double due = m_time + kFrameSeconds / 2;
    // Takes all that are due and keeps the last, so a slow game skips pictures instead of falling
    // behind. With starts at 0, 0.04 and 0.08 and a due time of 0.09, the third is shown.
    while (knowsNext(lock) && !m_ahead.empty() && m_ahead.front().start <= due) {
        picture = std::move(m_ahead.front().image);
        m_ahead.pop_front();
        // There is room again, for which the decoder may be resting.
        m_changed.notify_all();
    }
    if (begins)
        return State::Begins;
    // The last picture stays for its full length: an empty queue alone does not end the film.
    return m_allDecoded && m_ahead.empty() && m_length <= due ? State::Over : State::Runs;
}

/// Whether the next picture is there, or certain not to come.
bool Film::knowsNext(std::unique_lock<std::mutex>& lock)
{
    const auto known = [this] { return m_allDecoded || !m_ahead.empty(); };
    if (Clock::isHeld()) // tests and scripts see every picture, however fast they step the frames
        m_changed.wait(lock, known);
    return known();
}

void Film::pause()
{
    m_pausedAt = now();
    m_sound.setPaused(true);
}

void Film::resume()
{
    // Moves the beginning by the length of the pause. With a start at 10, a pause at 13 and a
    // return at 18, the start becomes 15 and the film goes on at 3 seconds.
    m_zero += now() - m_pausedAt;
    // A film that has not begun stays silent; step() starts its sound.
    m_sound.setPaused(!m_begun);
}

// --- Decoding, on a thread of its own ----------------------------------------------------------------------

void Film::decode(const std::stop_token& stop)
{
    try {
        if (m_path.empty())
            throw Broken("no such file");
        FilmReader reader(m_path);
        while (!stop.stop_requested()) {
            const bool addedPicture = addPicture(reader);
            // Sound is tried in each round, whatever happened to the pictures, and the thread
            // rests only when neither had anything to do.
            if (addSound(reader) || addedPicture)
                continue;
            std::unique_lock lock(m_mutex);
            // Room for pictures or a request to stop ends the rest early. Room for sound is not
            // announced through m_changed, so the time limit is what brings the thread back for
            // it.
            m_changed.wait_for(lock, stop, kRest,
                               [this] { return !m_allDecoded && m_ahead.size() < kPicturesAhead; });
        }
    } catch (const std::exception& fault) {
        warn("Video: cannot play " + m_name + ": " + fault.what());
    }
    std::lock_guard lock(m_mutex);
    // Reached after a fault too, so that a main thread waiting in knowsNext() goes on.
    m_allDecoded = true;
    m_changed.notify_all();
}

// Decodes without the lock, so that step() does not wait for it. The room seen before is still
// there afterwards, because no other thread adds pictures. True also for the round that finds the
// end.
bool Film::addPicture(FilmReader& reader)
{
    {
        std::lock_guard lock(m_mutex);
        if (m_allDecoded || m_ahead.size() >= kPicturesAhead)
            return false;
    }
    FilmPicture picture;
    const bool isThere = reader.read(picture);
    // The length is still zero when no picture has come before, which makes this a fault and not
    // the end.
    if (!isThere && m_length == 0)
        throw Broken("no pictures that can be decoded");
    std::lock_guard lock(m_mutex);
    if (isThere) {
        m_length = picture.end;
        m_ahead.push_back(std::move(picture));
    }
    m_allDecoded = !isThere;
    m_changed.notify_all();
    return true;
}

bool Film::addSound(FilmReader& reader)
{
    if (!m_sound.hasRoom())
        return false;
    const SoundPiece piece = reader.readSound();
    // Sound that comes too late is dropped to catch up with the pictures: at 2 seconds, a piece
    // from 1.8 is left out and one from 1.9 is played.
    if (piece.start > m_time - kLateSound && !piece.samples.empty())
        m_sound.add(piece.samples);
    // True for a dropped piece as well, so the next one is decoded without a rest.
    return !piece.samples.empty();
}

} // namespace engine

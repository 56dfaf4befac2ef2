/*
 * Checks a film node against films that are written on the spot. The fixture writes three films
 * and one broken file to a folder, points View at an off-screen surface of 32 by 32 and lays a
 * video node over all of it. A test names a file with play(), steps the engine by frames and reads
 * one grey value from the surface to learn which picture is shown, while the node's handler
 * collects the events in order. The last test runs in real time in a process of its own and
 * examines the recorded sound.
 */
#include "engine/Video.h"

#include "engine/Surface.h"
#include "engine/View.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"
#include "tests/engine/HeardSound.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <chrono>
#include <cstring>
#include <thread>

using Event = VideoNode::Event;

namespace {

constexpr int kWidth = 32;
constexpr int kHeight = 16;
constexpr int kSamplesAPicture = HeardSound::kRate / 30;

/// The picture with this number is that grey all over.
constexpr int greyOf(int picture)
{
    // Picture 0 is 8 and picture 29 is 124, so none is mistaken for the 0 of an empty surface.
    // From picture 62 on the value would not fit a byte.
    return 4 * picture + 8;
}

/// Plain pictures, thirty a second, and a tone as long as they last.
class FilmFile
{
public:
    FilmFile(const std::string& path, bool hasPictures, bool hasSound)
    {
        avformat_alloc_output_context2(&m_film, nullptr, "nut", path.c_str());
        if (hasPictures) {
            m_pictures = addTrack(AVMEDIA_TYPE_VIDEO, AV_CODEC_ID_RAWVIDEO, {1, 30});
            // Raw pictures carry no header of their own; the tag tells the reader how the pixels
            // are laid out.
            m_pictures->codecpar->codec_tag = avcodec_pix_fmt_to_codec_tag(AV_PIX_FMT_RGB24);
            m_pictures->codecpar->width = kWidth;
            m_pictures->codecpar->height = kHeight;
        }
        if (hasSound) {
            m_sound = addTrack(AVMEDIA_TYPE_AUDIO, AV_CODEC_ID_PCM_S16LE, {1, HeardSound::kRate});
            m_sound->codecpar->sample_rate = HeardSound::kRate;
            av_channel_layout_default(&m_sound->codecpar->ch_layout, 1);
        }
        avio_open(&m_film->pb, path.c_str(), AVIO_FLAG_WRITE);
        // The tracks must be complete by now, and the muxer may replace their time bases here.
        EXPECT_GE(avformat_write_header(m_film, nullptr), 0);
    }
    // The trailer needs the open file, and the file hangs on the context, hence this order. A
    // temporary FilmFile is finished at the end of its statement, before anything plays it.
    ~FilmFile()
    {
        av_write_trailer(m_film);
        avio_closep(&m_film->pb);
        avformat_free_context(m_film);
    }
    FilmFile(const FilmFile&) = delete;

    void add(int pictures)
    {
        std::vector<std::int16_t> tone(kSamplesAPicture);
        // A square wave of 98 samples without a single zero, so that silence in a recording can
        // only be a gap.
        for (std::size_t i = 0; i < tone.size(); ++i)
            tone[i] = i % 98 < 49 ? 8000 : -8000;
        for (int i = 0; i < pictures; ++i) {
            const std::vector<std::uint8_t> grey(kWidth * kHeight * 3, static_cast<std::uint8_t>(greyOf(i)));
            write(m_pictures, i, {1, 30}, grey.data(), grey.size());
            // Both tracks advance by a thirtieth of a second per round. The size is in bytes, two
            // for each sample.
            write(m_sound, i * kSamplesAPicture, {1, HeardSound::kRate}, tone.data(), tone.size() * 2);
        }
    }

private:
    AVStream* addTrack(AVMediaType type, AVCodecID codec, AVRational unit)
    {
        AVStream* track = avformat_new_stream(m_film, nullptr);
        track->codecpar->codec_type = type;
        track->codecpar->codec_id = codec;
        track->time_base = unit;
        return track;
    }

    void write(const AVStream* track, int time, AVRational unit, const void* data, std::size_t size)
    {
        // A film without pictures or without sound has no such track, which lets add() write both
        // regardless.
        if (!track)
            return;
        AVPacket* packet = av_packet_alloc();
        av_new_packet(packet, static_cast<int>(size));
        std::memcpy(packet->data, data, size);
        packet->stream_index = track->index;
        packet->flags = AV_PKT_FLAG_KEY;
        // The time is converted because the track's time base need not be the unit that addTrack()
        // asked for.
        packet->pts = packet->dts = av_rescale_q(time, unit, track->time_base);
        EXPECT_GE(av_interleaved_write_frame(m_film, packet), 0);
        // The muxer has taken over the data; only the emptied packet is left to free.
        av_packet_free(&packet);
    }

    AVFormatContext* m_film = nullptr;
    AVStream* m_pictures = nullptr;
    AVStream* m_sound = nullptr;
};

/// One point of the world for each pixel of the film.
class VideoTest : public EngineTest
{
protected:
    // The sizes in use are saved before they are changed, for the destructor to put back. The node
    // is twice as high as the film, which leaves room for a bar of 8 rows above and below it.
    VideoTest() : frame(View::frameSize()), design(View::designSize())
    {
        const Size screen{kWidth, 2 * kHeight};
        View::setFrameSize(screen);
        View::setDesignSize(screen, View::Fit::Stretch);
        surface = Surface::offScreen(screen);
        FilmFile(folder.path + "film", true, true).add(30);
        FilmFile(folder.path + "only-sound", false, true).add(30);
        FilmFile(folder.path + "empty", true, false).add(0);
        folder.put("broken", "no film at all");

        video = inScene<VideoNode>();
        video->setSize(screen);
        video->setPosition(screen.width / 2, screen.height / 2);
        video->setHandler([this](Event event) { events.push_back(event); });
    }
    ~VideoTest() override
    {
        View::setFrameSize(frame);
        View::setDesignSize(design, View::Fit::Stretch);
    }

    void play(const std::string& file)
    {
        video->setFile(file);
        video->play();
    }
    int greyInTheMiddle() const { return surface->picture().at(kWidth / 2, kHeight).r; }

    const TestFolder folder;
    const Size frame, design;
    std::unique_ptr<Surface> surface;
    Ref<VideoNode> video;
    std::vector<Event> events;
};

using VideoDeathTest = VideoTest;

} // namespace

TEST_F(VideoTest, PicturesFollowTheClock)
{
    play("film");
    for (int picture = 0; picture < 30; ++picture) {
        frames(1);
        ASSERT_EQ(greyInTheMiddle(), greyOf(picture));
    }
    // Thirty frames show pictures 0 to 29; the end is reported only once the last one has had its
    // time.
    EXPECT_EQ(events, std::vector{Event::Playing});
    frames(2);
    EXPECT_EQ(events, (std::vector{Event::Playing, Event::Completed}));
    EXPECT_EQ(greyInTheMiddle(), greyOf(29)) << "the last picture stays";

    play("film");
    frames(1);
    // Half a second is 15 pictures, so picture 0 is followed by picture 15.
    Engine::frame(0.5);
    EXPECT_EQ(greyInTheMiddle(), greyOf(15)) << "a slow frame leaves pictures out";
    video->stop();
    frames(2);
    EXPECT_EQ(events.back(), Event::Stopped);
    EXPECT_EQ(greyInTheMiddle(), 0);
}

TEST_F(VideoTest, ShapeIsKeptUnlessItMayFillTheNode)
{
    play("film");
    frames(10);
    // The film fills rows 8 to 23 of 32: row 7 is still bar, row 8 is already picture.
    EXPECT_EQ(surface->picture().at(0, kHeight / 2 - 1).r, 0);
    EXPECT_EQ(surface->picture().at(0, kHeight / 2).r, greyOf(9));
    video->setKeepsAspectRatio(false);
    EXPECT_EQ(surface->picture().at(0, 0).r, greyOf(9));
}

TEST_F(VideoTest, UnplayableFilmsFailInALaterFrame)
{
    for (const char* file : {"missing", "broken", "only-sound", "empty"}) {
        events.clear();
        play(file);
        // play() itself must not report the failure, so that a caller is not called back in the
        // middle of starting a film.
        EXPECT_TRUE(events.empty()) << file;
        frames(5);
        EXPECT_EQ(events, std::vector{Event::Failed}) << file;
        EXPECT_EQ(linesWith(file), 1) << file;
    }
}

TEST_F(VideoTest, PausedFilmsGoOnWhereTheyStood)
{
    play("film");
    frames(10);
    video->pause();
    // The second pause, like the second resume below, must neither add an event nor disturb the
    // position.
    video->pause();
    frames(100);
    EXPECT_EQ(greyInTheMiddle(), greyOf(9));
    video->resume();
    video->resume();
    frames(1);
    EXPECT_EQ(greyInTheMiddle(), greyOf(10));
    frames(30);
    EXPECT_EQ(events, (std::vector{Event::Playing, Event::Paused, Event::Playing, Event::Completed}));
}

TEST_F(VideoTest, LeavingTheSceneEndsTheFilmSilently)
{
    play("film");
    frames(5);
    video->removeFromParent();
    frames(50);
    scene->addChild(video);
    frames(50);
    // Neither Stopped nor Completed may arrive, and coming back to the scene does not start the
    // film again.
    EXPECT_EQ(events, std::vector{Event::Playing});
    EXPECT_EQ(greyInTheMiddle(), 0);
}

TEST_F(VideoTest, HandlersMayReplaceThemselvesAndRemoveTheFilm)
{
    // The handler drops itself while it runs, and then the test's hold on the node. Reading the
    // held 7 afterwards shows that its captures have outlived the call; otherwise Failed would be
    // noted.
    video->setHandler([this, held = std::make_shared<int>(7)](Event event) {
        video->setHandler({});
        video->removeFromParent();
        video = nullptr;
        events.push_back(*held == 7 ? event : Event::Failed);
    });
    play("film");
    frames(50);
    EXPECT_EQ(events, std::vector{Event::Playing});
}

TEST_F(VideoDeathTest, SoundIsHeardWithoutGap)
{
    const HeardSound heard(folder.path);
    // In this style the child process starts the test program afresh instead of going on from a
    // fork, which matters when other threads are running.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(
        {
            heard.record();
            Clock::runFreely();
            play("film");
            while (events.empty() || events.back() != Event::Completed) {
                frames(1);
                std::this_thread::sleep_for(std::chrono::milliseconds(10));
            }
            Engine::reset();
            std::exit(HasFailure());
        },
        testing::ExitedWithCode(0), "");
    const std::vector<float> sound = heard.read();
    // Thirty pictures' worth of tone is one second; starting and ending may shift it by a fifth.
    EXPECT_NEAR(static_cast<double>(sound.size()) / HeardSound::kRate, 1, 0.2);
    EXPECT_LT(HeardSound::longestSilence(sound), 5);
}

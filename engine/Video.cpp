/*
 * Plays a film inside a node by taking one step of it per frame and drawing the latest picture.
 * The film and the schedule together are the state: both are there while it plays, the film alone
 * while it is paused, and neither once it has ended. Events are posted to the main thread instead
 * of being handed over at once, so the handler runs outside the method that caused them.
 */
#include "engine/Video.h"

#include "engine/Film.h"
#include "engine/MainThread.h"
#include "engine/Renderer.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr const char* kSchedule = "film"; // runs while the film does
constexpr float kLeastBorder = 2;         // points; less would look like a fault

} // namespace

VideoNode::VideoNode()
{
    setAnchor({0.5f, 0.5f});
}

VideoNode::~VideoNode() = default;

void VideoNode::play()
{
    m_film = std::make_unique<Film>(m_file);
    schedule(kSchedule, everyFrame(), [this](float) { showNext(); });
}

void VideoNode::pause()
{
    if (!isScheduled(kSchedule))
        return;
    unschedule(kSchedule);
    m_film->pause();
    report(Event::Paused);
}

void VideoNode::resume()
{
    if (!m_film || isScheduled(kSchedule))
        return;
    schedule(kSchedule, everyFrame(), [this](float) { showNext(); });
    m_film->resume();
    report(Event::Playing);
}

void VideoNode::stop()
{
    m_picture = nullptr;
    if (!m_film)
        return;
    end();
    report(Event::Stopped);
}

void VideoNode::onExit()
{
    // Ends the film without a Stopped event, unlike stop().
    end();
    m_picture = nullptr;
    Node::onExit();
}

void VideoNode::end()
{
    unschedule(kSchedule);
    m_film.reset();
}

void VideoNode::showNext()
{
    Image image;
    const Film::State state = m_film->step(image);
    // A picture that exists already gets the new image, so a texture is made only for the first
    // one.
    if (!image.isEmpty() && m_picture)
        m_picture->setImage(std::move(image));
    else if (!image.isEmpty())
        m_picture = make<Texture>(std::move(image));

    if (state == Film::State::Begins)
        report(Event::Playing);
    if (state != Film::State::Over && state != Film::State::Failed)
        return;
    // The last picture stays on view after the end, as only stop() and onExit() clear it.
    end();
    report(state == Film::State::Over ? Event::Completed : Event::Failed);
}

void VideoNode::report(Event event)
{
    // Held weakly, because the node may be gone by the time this runs.
    MainThread::post([node = Weak<VideoNode>(this), event] {
        if (!node || !node->isRunning())
            return;
        // Keeps the node alive through the call, in case the handler drops the last other
        // reference to it.
        const Ref<VideoNode> held(node);
        const auto handler = node->m_handler; // it may be replaced in its own call
        if (handler)
            handler(event);
    });
}

void VideoNode::draw(Renderer& renderer, const DrawState& state)
{
    if (!m_picture || size().isEmpty())
        return;
    Size shown = size();
    if (m_keepsAspectRatio) {
        const auto width = static_cast<float>(m_picture->width());
        const auto height = static_cast<float>(m_picture->height());
        const float scale = std::min(shown.width / width, shown.height / height);
        const Size fitting{width * scale, height * scale};
        // One of the two differences is zero, so the sum is the whole border. A 1600 x 900 film in
        // a 100 x 57 node would leave 0.75 points and is stretched over them.
        if (shown.width - fitting.width + shown.height - fitting.height > kLeastBorder)
            shown = fitting;
    }
    const Rect place{(size().width - shown.width) / 2, (size().height - shown.height) / 2, shown.width,
                     shown.height};
    const auto alpha = static_cast<std::uint8_t>(std::lround(255 * state.opacity));
    renderer.box(m_picture, place, state.toWorld, {255, 255, 255, alpha});
}

} // namespace engine

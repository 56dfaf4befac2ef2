// A film in the barn, and what is shown when there is none.
#include "engine/Label.h"
#include "engine/Video.h"
#include "gallery/Page.h"

namespace gallery {

using namespace engine;

namespace {

// The buttons only instruct the film. The text on the page follows the events that the film sends
// back, so it also changes when the film ends or fails by itself.
class Cinema : public Page
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        on("play", [this] { onPlay(); });
        on("pause", [this] { onPause(); });
        m_film = make<VideoNode>();
        m_film->setSize(m_screen->size());
        // VideoNode sets its anchor to the middle, so this centres it on the screen node.
        m_film->setPosition(m_screen->size().width / 2, m_screen->size().height / 2);
        m_film->setFile("intro.mp4");
        m_film->setHandler([this](VideoNode::Event event) { onFilm(event); });
        m_screen->addChild(m_film);
    }
    void onEnter() override
    {
        Page::onEnter();
        m_film->play();
    }

private:
    void onPlay() { m_film->play(); }
    void onPause() { m_isPaused ? m_film->resume() : m_film->pause(); }
    void onFilm(VideoNode::Event event)
    {
        // Set from the event and not in onPause(), so it changes a little after the button is
        // pressed. Any other event clears it; once the film is over the button therefore calls
        // pause(), which does nothing without a running film.
        m_isPaused = event == VideoNode::Event::Paused;
        switch (event) {
        case VideoNode::Event::Playing:
            return m_state->setString("Now showing");
        case VideoNode::Event::Paused:
            return m_state->setString("A short break");
        case VideoNode::Event::Stopped:
        case VideoNode::Event::Completed:
            return m_state->setString("The end");
        case VideoNode::Event::Failed:
            return m_state->setString("The reel is lost");
        }
    }

    Named<Node> m_screen{this, "screen"};
    Named<Label> m_state{this, "state"};
    Ref<VideoNode> m_film;
    bool m_isPaused = false;
};

} // namespace

void addCinema(ClassTable& classes)
{
    classes.add<Cinema>("Cinema");
}

} // namespace gallery

// A node that plays a film.
#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

class Film;

class VideoNode : public Node
{
public:
    enum class Event
    {
        Playing,
        Paused,
        Stopped,
        Completed,
        Failed
    };

    VideoNode();
    ~VideoNode() override;

    void setFile(const std::string& file) { m_file = file; }
    /// It does at first; otherwise the film fills the whole node.
    void setKeepsAspectRatio(bool keeps) { m_keepsAspectRatio = keeps; }
    /// From the beginning. The film waits until the node is in the scene, and ends when it leaves.
    void play();
    void pause();
    void resume();
    void stop();
    /// Called in a later frame than what caused the event, so it may replace itself or the scene.
    void setHandler(std::function<void(Event)> handler) { m_handler = std::move(handler); }

    void onExit() override;

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    void showNext();
    void end();
    void report(Event event);

    std::string m_file;
    bool m_keepsAspectRatio = true;
    std::function<void(Event)> m_handler;
    std::unique_ptr<Film> m_film;
    Ref<Texture> m_picture;
};

} // namespace engine

// A node that plays a film.
#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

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

    void setFile(const std::string& file);
    void setKeepsAspectRatio(bool keeps);
    void play();
    void pause();
    void resume();
    void stop();
    /// Called in a later frame than what caused the event, so it may replace itself or the scene.
    void setHandler(std::function<void(Event)> handler);

    void onExit() override;

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    struct Film;
    void report(Event event);

    std::string m_file;
    bool m_keepsAspectRatio = true;
    std::function<void(Event)> m_handler;
    std::shared_ptr<Film> m_film;
};

} // namespace engine

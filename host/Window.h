// A window on the desk, in place of a phone's screen. The mouse is a finger; with Ctrl held down a second
// finger mirrors it about the middle of the screen, for pinches; the wheel scrolls and pinches too. Escape is
// the Back key.
#pragma once

#include "engine/Surface.h"
#include "host/Wheel.h"

#include <memory>
#include <string>
#include <utility>

struct SDL_Window;
union SDL_Event;

namespace host {

/// For a window of this size: in the middle of the desk, with its title bar. What is too large for it
/// shrinks, and keeps its proportions.
engine::Rect placeOnDesk(engine::Size wanted, const engine::Rect& desk);

class Window : public engine::Surface
{
public:
    /// Null when the machine has no display.
    static std::unique_ptr<Window> open(const std::string& title, engine::Size pixels);
    ~Window() override;
    void setIcon(engine::Image icon);

    engine::Size pixels() const override;
    void makeCurrent() override;
    void present() override;

    /// Hands the engine what the player did since the last call.
    void readEvents();
    /// For no longer than these seconds.
    void waitForEvent(double seconds);
    /// Whether it was uncovered or changed since the last call.
    bool takeNeedOfPicture() { return std::exchange(m_needsPicture, false); }
    /// In front of the player, and neither hidden nor shrunk to an icon.
    bool isActive() const { return m_focused && m_shown; }
    bool isClosed() const { return m_closed; }

private:
    Window(SDL_Window* window, void* context);
    void handle(const SDL_Event& event);
    void handleChange(int change);
    void handleMouse(const SDL_Event& event);
    void handleWheel(const SDL_Event& event);
    void handleFinger(const SDL_Event& event);
    void handleKey(int key, bool withControl);
    engine::Point shareOf(int x, int y) const;

    SDL_Window* m_window;
    void* m_context;
    bool m_focused = true;
    bool m_shown = true;
    bool m_closed = false;
    bool m_pinching = false;
    bool m_needsPicture = false;
    Wheel m_wheel;
};

/// Serves clipboard, web addresses and the on-screen keyboard through the desktop.
void connectDesktop();

} // namespace host

/*
 * Opens an SDL window with an OpenGL ES context and turns its events into the engine's input.
 * readEvents() empties the queue through handle(), which sorts events to the mouse, wheel, finger
 * and key handlers, and then lets the wheel take its step. Places travel as shares of the window,
 * from 0 to 1, until toWorld() makes them points of the scene. Focus and visibility are kept from
 * window events; they tell the caller whether to draw, and the wheel whether to answer.
 */
#include "host/Window.h"

#include "engine/Device.h"
#include "engine/EditBox.h"
#include "engine/Touch.h"
#include "engine/Warnings.h"
#include "host/DeveloperKey.h"
#include "host/PhoneWindow.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

namespace host {

using namespace engine;

namespace {

// Fingers of a touch screen count from 0.
constexpr int kMouse = -2;
// Each source has numbers of its own, as the engine tells fingers apart by them; the wheel uses -7
// and -6.
constexpr int kMirrored = -3;
// Keeps the player from dragging the window down to nothing; shareOf() divides by its sides.
constexpr int kSmallestSide = 64;
constexpr float kTitleBar = 48; // more than that of any usual desktop

constexpr std::pair<SDL_Keycode, TextInput::Key> kEditKeys[] = {
    {SDLK_BACKSPACE, TextInput::Key::Backspace}, {SDLK_DELETE, TextInput::Key::Delete},
    {SDLK_LEFT, TextInput::Key::Left},           {SDLK_RIGHT, TextInput::Key::Right},
    {SDLK_HOME, TextInput::Key::Home},           {SDLK_END, TextInput::Key::End},
    {SDLK_RETURN, TextInput::Key::Return},       {SDLK_KP_ENTER, TextInput::Key::Return}};

/// The search for one that is not there fills the terminal with complaints.
bool isDisplayNamed()
{
    // A driver named by hand is enough to go on; open() then still turns away those that show
    // nothing.
    return SDL_getenv("DISPLAY") || SDL_getenv("WAYLAND_DISPLAY") || SDL_getenv("SDL_VIDEODRIVER");
}

/// Without a display, these make windows that exist only in memory.
bool isSeenBySomeone(std::string_view driver)
{
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

/// The part of the desk that no bar covers. Nothing when it is not known.
Rect freeDesk()
{
    // Starts as zeros, which remain when SDL cannot tell the bounds; placeOnDesk() reads them as
    // an unknown desk.
    SDL_Rect desk{};
    SDL_GetDisplayUsableBounds(0, &desk);
    return {static_cast<float>(desk.x), static_cast<float>(desk.y), static_cast<float>(desk.w),
            static_cast<float>(desk.h)};
}

std::string clipboardText()
{
    // SDL allocates the text and wants it back through SDL_free, not delete.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void reportFinger(std::uint32_t type, int finger, Point at)
{
    switch (type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_FINGERDOWN:
        return Input::fingerDown(finger, at);
    case SDL_MOUSEMOTION:
    case SDL_FINGERMOTION:
        return Input::fingerMove(finger, at);
    // Callers pass only presses, moves and releases, so what is left is a release of the button or
    // the finger.
    default:
        return Input::fingerUp(finger, at);
    }
}

} // namespace

// On a desk of 1920 x 1080 at 0, 0 a window of 640 x 1136 has 1032 points of height left below the
// title bar. The scale is 1032 / 1136, the size 581 x 1032, and the place 669, 48.
Rect placeOnDesk(Size wanted, const Rect& desk)
{
    const Size room{desk.size.width, desk.size.height - kTitleBar};
    // With no known desk the window keeps its size, and stands just low enough for its title bar
    // to show.
    if (room.isEmpty())
        return {0, kTitleBar, wanted.width, wanted.height};
    // The 1 in the list keeps a small window from being enlarged.
    const float scale = std::min({1.f, room.width / wanted.width, room.height / wanted.height});
    const Size size{std::round(wanted.width * scale), std::round(wanted.height * scale)};
    return {desk.minX() + std::floor((room.width - size.width) / 2),
            desk.minY() + kTitleBar + std::floor((room.height - size.height) / 2), size.width, size.height};
}

std::unique_ptr<Window> Window::open(const std::string& title, Size pixels)
{
    // Hints count only if they are set before the video starts. The first leaves Ctrl+C in the
    // terminal to end the program as usual; the second stops SDL from reporting each touch as a
    // mouse too, which would make two fingers of one.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    if (!isDisplayNamed() || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return nullptr;
    // SDL may have started a driver without a screen. The subsystem is closed again here, as each
    // successful start needs one SDL_QuitSubSystem().
    if (!isSeenBySomeone(SDL_GetCurrentVideoDriver())) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }

    // The attributes must stand before the window is created, since SDL chooses its pixel format
    // by them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const Rect place = placeOnDesk(pixels, freeDesk());
    SDL_Window* window =
        SDL_CreateWindow(title.c_str(), static_cast<int>(place.minX()), static_cast<int>(place.minY()),
                         static_cast<int>(place.size.width), static_cast<int>(place.size.height),
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        // The error is read before the cleaning up, which could replace it. Both failures end
        // here, so the window may be null.
        warn(std::string("No window: ") + SDL_GetError());
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_SetWindowMinimumSize(window, kSmallestSide, kSmallestSide);
    // The constructor is private, out of reach of std::make_unique. From here on the Window owns
    // both handles and the video subsystem.
    return std::unique_ptr<Window>(new Window(window, context));
}

Window::Window(SDL_Window* window, void* context) : m_window(window), m_context(context) {}

Window::~Window()
{
    // In the reverse order of open(): the context belongs to the window, and both need the video
    // subsystem.
    SDL_GL_DeleteContext(m_context);
    SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::setIcon(Image icon)
{
    if (icon.isEmpty())
        return;
    // The surface borrows the pixels of the icon and does not copy them, so it must be freed
    // before the icon goes. A row is 4 bytes for each pixel, with no padding.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels.data(), icon.width, icon.height, 32,
                                                              4 * icon.width, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(m_window, surface);
    SDL_FreeSurface(surface);
}

Size Window::pixels() const
{
    int width = 0, height = 0;
    // Counts pixels to draw on, which can differ from the units of SDL_GetWindowSize() that
    // shareOf() works with.
    SDL_GL_GetDrawableSize(m_window, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::makeCurrent()
{
    SDL_GL_MakeCurrent(m_window, m_context);
}

void Window::present()
{
    SDL_GL_SwapWindow(m_window);
}

void Window::readEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        handle(event);
    // After the events, so that a notch read just now already moves the fingers in this frame.
    m_wheel.step();
}

void Window::waitForEvent(double seconds)
{
    // Given no place to put the event, SDL leaves it in the queue for the next readEvents(). Parts
    // of a millisecond are cut off: 0.25 seconds are 250, 0.0005 are 0.
    SDL_WaitEventTimeout(nullptr, static_cast<int>(seconds * 1000));
}

void Window::handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        m_closed = true;
        break;
    case SDL_WINDOWEVENT:
        handleChange(event.window.event);
        break;
    case SDL_MOUSEWHEEL:
        handleWheel(event);
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEMOTION:
        handleMouse(event);
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        handleFinger(event);
        break;
    case SDL_TEXTINPUT:
        TextInput::type(event.text.text);
        break;
    case SDL_KEYDOWN:
        // Editing keys act on the press, which SDL repeats while a key is held, so that Backspace
        // goes on deleting.
        handleKey(event.key.keysym.sym, event.key.keysym.mod & KMOD_CTRL);
        break;
    case SDL_KEYUP:
        // Back acts on the release, which comes once however long the key was held.
        if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK)
            PhoneWindow::pressBack();
        else if (event.key.keysym.sym == SDLK_F2)
            Input::keyReleased(kDeveloperKey);
        break;
    }
}

void Window::handleChange(int change)
{
    switch (change) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
        m_focused = change == SDL_WINDOWEVENT_FOCUS_GAINED;
        break;
    case SDL_WINDOWEVENT_HIDDEN:
    case SDL_WINDOWEVENT_MINIMIZED:
        m_shown = false;
        break;
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
        m_shown = true;
        break;
    }
    // Any change of the window asks for a new picture, also those not named above, such as a new
    // size. While it is hidden, a need that was noted before is dropped; being shown again brings
    // a new one.
    m_needsPicture = m_shown;
}

void Window::handleMouse(const SDL_Event& event)
{
    const bool moved = event.type == SDL_MOUSEMOTION;
    // A mouse without its left button down is no finger: moves count only while it is held, and
    // other buttons not at all.
    if (moved ? !(event.motion.state & SDL_BUTTON_LMASK) : event.button.button != SDL_BUTTON_LEFT)
        return;
    const Point share =
        moved ? shareOf(event.motion.x, event.motion.y) : shareOf(event.button.x, event.button.y);
    if (event.type == SDL_MOUSEBUTTONDOWN) {
        // The wheel's fingers must be gone before the mouse puts down its own, or the two gestures
        // would mix.
        m_wheel.letGo();
        // Settled at the press and kept until the next one. If Ctrl is let go halfway, the second
        // finger still moves and is lifted with the first.
        m_pinching = SDL_GetModState() & KMOD_CTRL;
    }
    reportFinger(event.type, kMouse, toWorld(share));
    // A share of 0.25, 0.4 is mirrored to 0.75, 0.6, so both fingers keep the same distance from
    // the middle.
    if (m_pinching)
        reportFinger(event.type, kMirrored, toWorld(Point{1, 1} - share));
}

void Window::handleWheel(const SDL_Event& event)
{
    int x = 0, y = 0;
    // Not while the left button drags, as turn() would add fingers to that gesture. A sideways
    // wheel counts too: SDL reports right as positive, and it is subtracted to lead towards the
    // end of a list.
    if (isActive() && !(SDL_GetMouseState(&x, &y) & SDL_BUTTON_LMASK))
        m_wheel.turn(toWorld(shareOf(x, y)), event.wheel.preciseY - event.wheel.preciseX);
}

void Window::handleFinger(const SDL_Event& event)
{
    const auto& finger = event.tfinger;
    // SDL already gives touches as shares from 0 to 1, so they need no shareOf().
    reportFinger(event.type, static_cast<int>(finger.fingerId), toWorld({finger.x, finger.y}));
}

void Window::handleKey(int key, bool withControl)
{
    // Pasted text takes the same way into the engine as typed text.
    if (key == SDLK_v && withControl)
        TextInput::type(clipboardText());
    for (const auto& [code, editKey] : kEditKeys)
        if (key == code)
            TextInput::press(editKey);
}

// Mouse events come in the units of the window's size, not in pixels, and must be divided by that
// size.
Point Window::shareOf(int x, int y) const
{
    int width = 0, height = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    return {static_cast<float>(x) / static_cast<float>(width),
            static_cast<float>(y) / static_cast<float>(height)};
}

void connectDesktop()
{
    Device::setClipboardAccess(clipboardText,
                               [](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
    Device::setBrowser([](const std::string& address) { SDL_OpenURL(address.c_str()); });
    // While text input is stopped, SDL sends no SDL_TEXTINPUT events; key presses still reach
    // handleKey().
    TextInput::setKeyboard([](bool shown) { shown ? SDL_StartTextInput() : SDL_StopTextInput(); });
}

} // namespace host

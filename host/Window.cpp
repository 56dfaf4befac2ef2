#include "host/Window.h"

#include "engine/Device.h"
#include "engine/EditBox.h"
#include "engine/Log.h"
#include "engine/Touch.h"
#include "engine/View.h"
#include "host/PhoneWindow.h"

#include <SDL.h>

namespace host {

using namespace engine;

namespace {

// Fingers of a touch screen count from 0.
constexpr int kMouse = -2;
constexpr int kMirrored = -3;

/// Without a display, these make windows that exist only in memory.
bool isSeenBySomeone(std::string_view driver)
{
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

std::string clipboardText()
{
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void reportFinger(std::uint32_t type, int finger, Point pixels)
{
    const Point at = View::fromFrame(pixels);
    switch (type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_FINGERDOWN:
        return Input::fingerDown(finger, at);
    case SDL_MOUSEMOTION:
    case SDL_FINGERMOTION:
        return Input::fingerMove(finger, at);
    default:
        return Input::fingerUp(finger, at);
    }
}

} // namespace

std::unique_ptr<Window> Window::open(const std::string& title, Size pixels)
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return nullptr;
    if (!isSeenBySomeone(SDL_GetCurrentVideoDriver())) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_Window* window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                         static_cast<int>(pixels.width), static_cast<int>(pixels.height), SDL_WINDOW_OPENGL);
    SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        Log::write(std::string("No window: ") + SDL_GetError());
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    return std::unique_ptr<Window>(new Window(window, context));
}

Window::Window(SDL_Window* window, void* context) : m_window(window), m_context(context) {}

Window::~Window()
{
    SDL_GL_DeleteContext(m_context);
    SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size Window::pixels() const
{
    int width = 0, height = 0;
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
}

void Window::handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        m_closed = true;
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST ||
            event.window.event == SDL_WINDOWEVENT_MINIMIZED)
            m_active = false;
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
            m_active = true;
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
        handleKey(event.key.keysym.sym, event.key.keysym.mod & KMOD_CTRL);
        break;
    case SDL_KEYUP:
        if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK)
            PhoneWindow::pressBack();
        break;
    }
}

void Window::handleMouse(const SDL_Event& event)
{
    const bool moved = event.type == SDL_MOUSEMOTION;
    if (moved ? !(event.motion.state & SDL_BUTTON_LMASK) : event.button.button != SDL_BUTTON_LEFT)
        return;
    const Point at = moved ? Point{static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)}
                           : Point{static_cast<float>(event.button.x), static_cast<float>(event.button.y)};
    if (event.type == SDL_MOUSEBUTTONDOWN)
        m_pinching = SDL_GetModState() & KMOD_CTRL;

    reportFinger(event.type, kMouse, at);
    if (m_pinching)
        reportFinger(event.type, kMirrored, Point{pixels().width, pixels().height} - at);
}

void Window::handleFinger(const SDL_Event& event)
{
    const auto& finger = event.tfinger;
    reportFinger(event.type, static_cast<int>(finger.fingerId),
                 {finger.x * pixels().width, finger.y * pixels().height});
}

void Window::handleKey(int key, bool withControl)
{
    if (key == SDLK_BACKSPACE)
        TextInput::press(TextInput::Key::Backspace);
    else if (key == SDLK_RETURN || key == SDLK_KP_ENTER)
        TextInput::press(TextInput::Key::Return);
    else if (key == SDLK_v && withControl)
        TextInput::type(clipboardText());
}

void connectDesktop()
{
    Device::setClipboardAccess(clipboardText,
                               [](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
    Device::setBrowser([](const std::string& address) { SDL_OpenURL(address.c_str()); });
    TextInput::setKeyboard([](bool shown) { shown ? SDL_StartTextInput() : SDL_StopTextInput(); });
}

} // namespace host

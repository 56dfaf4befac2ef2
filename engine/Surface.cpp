/*
 * Draws the running scene to a window, to memory or into an Image, all by way of drawScene(). That
 * function takes a size and a framebuffer, and worldOf() decides which part of the world fills
 * them; toWorld() uses the same area, so points and pictures agree. Whatever creates or draws GL
 * objects needs a current context first, either the attached surface's or the shared
 * MemoryContext.
 */
#include "engine/Surface.h"

#include "engine/Framebuffer.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "engine/TexturePages.h"
#include "engine/View.h"
#include "engine/Warnings.h"

#define EGL_NO_X11
#define MESA_EGL_NO_X11_HEADERS
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>

namespace engine {
namespace {

Surface* g_attached = nullptr;

/// The context of all off-screen pictures. It lives as long as the process, so textures and programs outlive
/// the surfaces that they were first drawn on.
struct MemoryContext
{
    EGLDisplay display = EGL_NO_DISPLAY;
    EGLContext context = EGL_NO_CONTEXT;

    MemoryContext()
    {
        const auto openDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        if (openDisplay)
            display = openDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        constexpr EGLint kVersion[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
        // If the platform function is missing, display is still EGL_NO_DISPLAY and eglInitialize()
        // fails, which leaves the context null. The context needs no config, as it is made current
        // without any EGL surface.
        if (eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API))
            context = eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, kVersion);
        if (!context)
            warn("This machine cannot draw without a display");
    }

    bool makeCurrent() const
    {
        if (!context)
            return false;
        return eglGetCurrentContext() == context ||
               eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context);
    }

    static const MemoryContext& instance()
    {
        // Built on the first call, so the warning about a machine that cannot draw comes once at
        // most.
        static const MemoryContext context;
        return context;
    }
};

class MemorySurface : public Surface
{
public:
    explicit MemorySurface(Size pixels)
        : m_page(static_cast<int>(pixels.width), static_cast<int>(pixels.height)), m_framebuffer(m_page)
    {
    }

    Size pixels() const override
    {
        return {static_cast<float>(m_page.width), static_cast<float>(m_page.height)};
    }
    void makeCurrent() override { MemoryContext::instance().makeCurrent(); }
    // There is nothing to swap; this waits until the drawing is complete.
    void present() override { glFinish(); }
    unsigned framebuffer() const override { return m_framebuffer.id(); }

private:
    // The framebuffer is built on the page, so the page has to be declared first.
    TexturePage m_page;
    Framebuffer m_framebuffer;
};

/// What of the world the pixels cover: the visible area, with a margin where they have other proportions than
/// the frame.
Rect worldOf(Size pixels)
{
    const Size frame = View::frameSize(), visible = View::visibleSize();
    // Proportions of the pixels divided by those of the frame. For a frame of 1000 × 500, 2000 ×
    // 500 pixels give 2 and double the width; 1000 × 1000 pixels give 0.5 and double the height.
    const float wider = (pixels.width * frame.height) / (pixels.height * frame.width);
    const Size all{visible.width * std::max(wider, 1.f), visible.height / std::min(wider, 1.f)};
    return {View::visibleOrigin() - Point{all.width - visible.width, all.height - visible.height} * 0.5f,
            all};
}

void drawScene(Size pixels, unsigned framebuffer)
{
    const Rect visible(View::visibleOrigin(), View::visibleSize());
    const Rect world = worldOf(pixels);
    Renderer& renderer = Renderer::instance();
    renderer.begin({world, pixels, framebuffer});
    // Margins exist only when the sizes differ. They are blackened before the clip is set, which
    // then keeps the scene and its background colour out of them.
    if (world.size != visible.size)
        renderer.clear({0, 0, 0, 255});
    renderer.pushClip(visible);
    renderer.clear(View::clearColor());
    if (const Ref<Scene> scene = Scene::running())
        scene->visit(renderer, {});
    renderer.popClip();
    renderer.end();
}

} // namespace

Surface::~Surface()
{
    // attach() does not own the surface, so a dying one must detach itself or the pointer would
    // dangle.
    if (g_attached == this)
        g_attached = nullptr;
}

Point Surface::toWorld(Point share) const
{
    const Rect world = worldOf(pixels());
    // Shares count downwards and the world upwards, hence 1 - share.y: a share of (0, 0) gives the
    // top left corner, (0.5, 0.5) the centre.
    return world.origin + Point{share.x * world.size.width, (1 - share.y) * world.size.height};
}

void Surface::drawFrame()
{
    makeCurrent();
    drawScene(pixels(), framebuffer());
    present();
}

Image Surface::picture()
{
    makeCurrent();
    // A page of its own, so that the surface's framebuffer stays untouched and nothing is
    // presented. It needs the context made current above.
    const TexturePage page(static_cast<int>(pixels().width), static_cast<int>(pixels().height));
    const Framebuffer framebuffer(page);
    drawScene(pixels(), framebuffer.id());
    return framebuffer.read();
}

std::unique_ptr<Surface> Surface::offScreen(Size pixels)
{
    if (!MemoryContext::instance().makeCurrent())
        return nullptr;
    return std::make_unique<MemorySurface>(pixels);
}

void Surface::attach(Surface* surface)
{
    g_attached = surface;
}

Surface* Surface::attached()
{
    return g_attached;
}

bool Surface::makeAnyCurrent()
{
    if (!g_attached)
        return MemoryContext::instance().makeCurrent();
    g_attached->makeCurrent();
    return true;
}

} // namespace engine

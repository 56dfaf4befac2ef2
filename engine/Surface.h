// Where the frames go. Without one, everything but the drawing works.
#pragma once

#include "engine/Texture.h"

#include <memory>

namespace engine {

/// All surfaces of a process must draw through one context, or through contexts that share their textures.
class Surface
{
public:
    virtual ~Surface();
    virtual Size pixels() const = 0;
    virtual void makeCurrent() = 0;
    virtual void present() = 0;
    /// 0: the window's own.
    virtual unsigned framebuffer() const { return 0; }

    /// The point that is drawn at these shares of its width and height, from the upper left. On a surface of
    /// another size than the frame the picture is scaled, and keeps its proportions.
    Point toWorld(Point share) const;

    /// Draws the running scene and shows it.
    void drawFrame();
    /// What drawFrame() would show now. The surface need not be attached.
    Image picture();

    /// One in memory, for machines without a display. Null when the machine has no graphics library for it.
    static std::unique_ptr<Surface> offScreen(Size pixels);

    /// The surface that Engine::frame() draws to. Null detaches it.
    static void attach(Surface* surface);
    static Surface* attached();
    /// Makes drawing possible, in memory where no surface is attached. False: this machine cannot draw.
    static bool makeAnyCurrent();
};

} // namespace engine

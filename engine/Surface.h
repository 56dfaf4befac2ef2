// Where the frames go. Without one, everything but the drawing works.
#pragma once

#include "engine/Texture.h"

#include <memory>

namespace engine {

class Surface
{
public:
    virtual ~Surface() = default;
    virtual Size pixels() const = 0;
    virtual void makeCurrent() = 0;
    virtual void present() = 0;

    /// Draws the running scene and shows it.
    void drawFrame();
    /// The last frame drawn.
    Image picture();

    /// One in memory, for machines without a display. Null when the machine has no graphics library for it.
    static std::unique_ptr<Surface> offScreen(Size pixels);

    /// The surface that Engine::frame() draws to. Null detaches it.
    static void attach(Surface* surface);
    static Surface* attached();
};

} // namespace engine

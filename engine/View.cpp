/*
 * Converts between pixels of the frame and design points, from settings that are kept once for the
 * whole program. The frame size is atomic because other threads may ask for it; the remaining
 * settings are plain variables. The conversions are worked out anew from these settings at each
 * call, so a change of size or fit needs no further step.
 */
#include "engine/View.h"

#include <algorithm>
#include <atomic>

namespace engine {
namespace {

std::atomic<float> g_frameWidth = 1136;
std::atomic<float> g_frameHeight = 640;
Size g_design{568, 320};
View::Fit g_fit = View::Fit::Stretch;
int g_pixelFactor = 1;
Color g_clear{0, 0, 0, 255};

} // namespace

void View::setFrameSize(Size pixels)
{
    g_frameWidth = pixels.width;
    g_frameHeight = pixels.height;
}

Size View::frameSize()
{
    return {g_frameWidth, g_frameHeight};
}

void View::setDesignSize(Size points, Fit fit)
{
    g_design = points;
    g_fit = fit;
}

Size View::designSize()
{
    return g_design;
}

Point View::pixelsPerPoint()
{
    const Size frame = frameSize();
    const Point stretched{frame.width / g_design.width, frame.height / g_design.height};
    if (g_fit == Fit::Stretch)
        return stretched;
    // The larger scale fills the frame. A 1024 x 768 frame with a 568 x 320 design gives 2.4, so
    // about 427 x 320 points are visible.
    const float scale = std::max(stretched.x, stretched.y);
    return {scale, scale};
}

Size View::visibleSize()
{
    if (g_fit == Fit::Stretch)
        return g_design;
    const Point scale = pixelsPerPoint();
    return {frameSize().width / scale.x, frameSize().height / scale.y};
}

Point View::visibleOrigin()
{
    const Size visible = visibleSize();
    // Half of what is cut off lies on either side; in that example the origin is about 71, 0.
    return {(g_design.width - visible.width) / 2, (g_design.height - visible.height) / 2};
}

int View::pixelFactor()
{
    return g_pixelFactor;
}

void View::setPixelFactor(int factor)
{
    g_pixelFactor = std::max(factor, 1);
}

Point View::fromFrame(Point pixels)
{
    const Point scale = pixelsPerPoint();
    // The y is turned over, as the frame counts from the top and the design from the bottom.
    return visibleOrigin() + Point{pixels.x / scale.x, (frameSize().height - pixels.y) / scale.y};
}

Point View::toFrame(Point points)
{
    const Point scale = pixelsPerPoint();
    const Point seen = points - visibleOrigin();
    return {seen.x * scale.x, frameSize().height - seen.y * scale.y};
}

Color View::clearColor()
{
    return g_clear;
}

void View::setClearColor(Color color)
{
    g_clear = color;
}

} // namespace engine

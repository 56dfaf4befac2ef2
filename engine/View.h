// How the screen is measured: the frame in pixels, and the design size in points that the game is laid out in.
#pragma once

#include "engine/Geometry.h"

namespace engine {

class View
{
public:
    enum class Fit
    {
        Stretch, ///< the design area covers the frame exactly
        Crop     ///< the design area keeps its proportions and fills the frame; what stands over is cut off
    };

    static void setFrameSize(Size pixels);
    static Size frameSize(); ///< Any thread may ask.
    static void setDesignSize(Size points, Fit fit);
    static Size designSize();

    /// The part of the design area that can be seen. The whole of it unless it is cropped.
    static Size visibleSize();
    static Point visibleOrigin();
    static Point pixelsPerPoint();

    /// Pixels of artwork per point: 1, or 2 with high-resolution pictures.
    static int pixelFactor();
    static void setPixelFactor(int factor);

    /// From a place in the frame, origin at the upper left, to design points.
    static Point fromFrame(Point pixels);
    static Point toFrame(Point points);

    static Color clearColor();
    static void setClearColor(Color color);
};

} // namespace engine

// Draws the scene of a test into memory and tells what can be seen there.
#pragma once

#include "engine/Surface.h"
#include "engine/View.h"
#include "tests/EngineTest.h"

class DrawingTest : public EngineTest
{
protected:
    DrawingTest(Size points, int pixelsPerPoint) : m_frame(View::frameSize()), m_design(View::designSize())
    {
        const auto factor = static_cast<float>(pixelsPerPoint);
        View::setFrameSize({points.width * factor, points.height * factor});
        View::setDesignSize(points, View::Fit::Stretch);
        surface = Surface::offScreen(View::frameSize());
    }
    ~DrawingTest() override
    {
        View::setFrameSize(m_frame);
        View::setDesignSize(m_design, View::Fit::Stretch);
    }

    /// What a player sees there, y upwards as everywhere in the scene.
    Color seenAt(int x, int y) const
    {
        const Point pixel = View::toFrame({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
        return surface->picture().at(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    }

    /// In points, around the pixels that are at least this red, green and blue.
    Rect areaOf(Color color) const
    {
        const Image picture = surface->picture();
        const Size pixel{1 / View::pixelsPerPoint().x, 1 / View::pixelsPerPoint().y};
        Rect area;
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x) {
                const Color seen = picture.at(x, y);
                if (seen.r < color.r || seen.g < color.g || seen.b < color.b)
                    continue;
                const Rect here(View::fromFrame({static_cast<float>(x), static_cast<float>(y + 1)}), pixel);
                area = area.size.isEmpty() ? here : area.unitedWith(here);
            }
        return area;
    }

    std::unique_ptr<Surface> surface;

private:
    Size m_frame, m_design;
};

// A surface that spares the software driver the filling of pixels, which is a graphics card's work. The
// renderer takes it for one of full size, so it sends the very same quads, textures and calls; the linker
// leads the calls that name pixels through here, and they shrink.
#pragma once

#include "engine/Surface.h"

class FewPixels : public engine::Surface
{
public:
    explicit FewPixels(engine::Size pretended);
    ~FewPixels() override;

    engine::Size pixels() const override { return m_pretended; }
    void makeCurrent() override { m_real->makeCurrent(); }
    void present() override { m_real->present(); }
    unsigned framebuffer() const override { return m_real->framebuffer(); }

private:
    engine::Size m_pretended;
    std::unique_ptr<Surface> m_real;
};

/*
 * Stands in for glViewport and glScissor and divides their numbers by 71 while the framebuffer of
 * the living FewPixels is bound. Constructor and destructor set and clear the one pointer that
 * both wrappers ask, so only one such surface can count at a time.
 */
#include "bench/FewPixels.h"

#include <GLES2/gl2.h>

namespace {

constexpr int kShrunkBy = 71; // 1136 x 640 become 16 x 9

const FewPixels* g_surface = nullptr;

int divisor()
{
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    // Other framebuffers keep their full size.
    return g_surface && g_surface->framebuffer() == static_cast<unsigned>(bound) ? kShrunkBy : 1;
}

} // namespace

extern "C" {

decltype(glViewport) __real_glViewport;
decltype(glScissor) __real_glScissor;

void __wrap_glViewport(GLint x, GLint y, GLsizei width, GLsizei height)
{
    const int by = divisor();
    __real_glViewport(x / by, y / by, width / by, height / by);
}

void __wrap_glScissor(GLint x, GLint y, GLsizei width, GLsizei height)
{
    const int by = divisor();
    __real_glScissor(x / by, y / by, width / by, height / by);
}
}

FewPixels::FewPixels(engine::Size pretended)
    : m_pretended(pretended), m_real(offScreen({pretended.width / kShrunkBy, pretended.height / kShrunkBy}))
{
    g_surface = this;
}

FewPixels::~FewPixels()
{
    g_surface = nullptr;
}

/*
 * Keeps one pointer to the stage that became current last. A stage that is destroyed after a newer
 * one took over leaves the pointer alone.
 */
#include "Toolkit/ScreenHost.h"

namespace {
ScreenHost* g_current = nullptr;
}

ScreenHost* ScreenHost::current()
{
    return g_current;
}

void ScreenHost::becomeCurrent()
{
    g_current = this;
}

ScreenHost::~ScreenHost()
{
    if (g_current == this)
        g_current = nullptr;
}

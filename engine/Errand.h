// Work that another thread does for the main one, such as a transfer, lasts as long as its Errand. Tests and
// scripts wait for all errands between two frames, so that game time does not depend on the machine's load.
#pragma once

#include <stop_token>

namespace engine {

class Errand
{
public:
    Errand();
    ~Errand();
    Errand(const Errand&) = delete;
    Errand& operator=(const Errand&) = delete;

    /// False when more than `but` are still under way after these seconds of real time.
    static bool waitForAll(double seconds, int but = 0);

    /// Tests and scripts step a frame through this. How much of it another thread sees then no longer depends
    /// on which of them is faster, if that thread calls awaitEndOfStep() first.
    static void step(void (*frame)());
    /// Returns at once in a game that runs by itself. Whoever joins the thread must ask it to stop.
    static void awaitEndOfStep(const std::stop_token& stop = {});
};

} // namespace engine

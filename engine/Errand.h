// Work that another thread does for the main one, such as a transfer, lasts as long as its Errand. Tests and
// scripts wait for all errands between two frames, so that game time does not depend on the machine's load.
#pragma once

namespace engine {

class Errand
{
public:
    Errand();
    ~Errand();
    Errand(const Errand&) = delete;
    Errand& operator=(const Errand&) = delete;

    /// False when one is still under way after these seconds of real time.
    static bool waitForAll(double seconds);
};

} // namespace engine

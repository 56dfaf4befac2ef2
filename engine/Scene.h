// The root of what is on the screen. One scene runs at a time.
#pragma once

#include "engine/Node.h"

namespace engine {

class Scene : public Node
{
public:
    bool init() override;

    /// The running scene; null before the first.
    static Scene* running();
    /// The first scene counts at once. A later one takes over at its place in the frame, after actions and
    /// schedules; until then the old scene is the running one. The last one asked for wins.
    static void show(Scene* scene);

    /// Carries out a replacement. The frame loop does this.
    static void replacePending();
    static void clear();
};

} // namespace engine

/*
 * Holds the running scene and at most one that waits to replace it, and stops the old scene before
 * it starts the next.
 */
#include "engine/Scene.h"

#include "engine/View.h"

#include <utility>

namespace engine {
namespace {

Ref<Scene>& runningScene()
{
    static auto* scene = new Ref<Scene>;
    return *scene;
}

Ref<Scene>& pendingScene()
{
    static auto* scene = new Ref<Scene>;
    return *scene;
}

void swapIn(Ref<Scene> next)
{
    const Ref<Scene> old = runningScene();
    if (old == next)
        return;
    if (old)
        old->stopAlone();
    runningScene() = next;
    if (next)
        next->startAlone();
}

} // namespace

bool Scene::init()
{
    setSize(View::designSize());
    return true;
}

Scene* Scene::running()
{
    return runningScene();
}

void Scene::show(Scene* scene)
{
    if (runningScene())
        pendingScene() = scene;
    else
        swapIn(scene);
}

void Scene::replacePending()
{
    // Emptied before the swap, so a scene that is asked for while the next one starts stays
    // pending for the following call.
    if (pendingScene())
        swapIn(std::exchange(pendingScene(), nullptr));
}

void Scene::clear()
{
    pendingScene() = nullptr;
    swapIn(nullptr);
}

} // namespace engine

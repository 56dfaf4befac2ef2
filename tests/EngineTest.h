// A fresh engine for each test: the clock stands still, chance is seeded, and frames are stepped by hand.
#pragma once

#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Scene.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

using namespace engine;

class EngineTest : public testing::Test
{
protected:
    EngineTest()
    {
        Files::setWritablePath(Files::writablePath()); // the last test may have taken the folder with it
        Engine::reset();
        Log::setEcho(false);
        Log::clear();
        Clock::hold(1'700'000'000'000'000);
        Random::seed(1);
        scene = make<Scene>();
        Scene::show(scene);
    }
    /// Here, not in the destructor: nodes of a test may still look at members of its fixture.
    void TearDown() override
    {
        scene = nullptr;
        Engine::reset();
        Clock::runFreely();
    }

    static void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Engine::frame();
    }

    static int linesWith(std::string_view part)
    {
        const auto lines = Log::lines();
        return static_cast<int>(std::count_if(lines.begin(), lines.end(), [&](const std::string& line) {
            return line.find(part) != std::string::npos;
        }));
    }

    /// A node of the type in the scene.
    template <class T, class... Args>
    Ref<T> inScene(Args&&... args)
    {
        Ref<T> node = make<T>(std::forward<Args>(args)...);
        scene->addChild(node);
        return node;
    }

    Ref<Scene> scene;
};

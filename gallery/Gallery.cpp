#include "gallery/Gallery.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/View.h"
#include "gallery/Meadow.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <vector>

namespace gallery {

using namespace engine;

namespace {

constexpr float kDesignHeight = 320;
constexpr Size kFallbackDesign{480, 320};
constexpr float kHighResolutionWidth = 1024;

/// All of them, for the gallery shows pictures from everywhere.
std::vector<std::string> packagedFolders()
{
    namespace fs = std::filesystem;
    const char* otherResolution = View::pixelFactor() == 2 ? "resources-iphone" : "resources-iphonehd";
    std::vector<std::string> folders;
    std::error_code missing;
    for (const auto& entry : fs::recursive_directory_iterator(Files::packagePath(), missing))
        if (entry.is_directory() && entry.path().filename() != otherResolution)
            folders.push_back(entry.path());
    return folders;
}

float evenBelow(float length)
{
    return 2 * std::floor(length / 2);
}

} // namespace

void fitDesignToFrame()
{
    const Size frame = View::frameSize();
    // Screens taller than 3:2 show more of the farm above and below instead of larger pictures.
    const float scale =
        frame.height / kDesignHeight - std::max(0.f, 1.5f * frame.height - frame.width) / kDesignHeight;
    if (scale > 0)
        View::setDesignSize({evenBelow(frame.width / scale), evenBelow(frame.height / scale)},
                            View::Fit::Stretch);
    else
        View::setDesignSize(kFallbackDesign, View::Fit::Crop);
    View::setPixelFactor(frame.width > kHighResolutionWidth ? 2 : 1);
}

bool Gallery::onLaunch()
{
    fitDesignToFrame();
    Files::setSearchPaths(packagedFolders());
    const Ref<Meadow> meadow = Meadow::create();
    if (!meadow) {
        Log::write("The content is missing in " + Files::packagePath());
        return false;
    }
    const auto scene = make<Scene>();
    scene->addChild(meadow);
    Scene::show(scene);
    return m_page.empty() || meadow->open(m_page);
}

void Gallery::onBackground()
{
    Music::pause();
    Effects::pauseAll();
}

void Gallery::onForeground()
{
    Music::resume();
    Effects::resumeAll();
}

} // namespace gallery

/*
 * Starts the gallery: it prepares the measures and search paths, builds the meadow, shows it in a
 * scene and opens the page asked for, if there is one. Launching fails with a warning when the
 * meadow cannot be made or the page is unknown. Music and effects pause in the background and
 * resume together.
 */
#include "gallery/Gallery.h"

#include "Base/EnvMgr.h"
#include "Shell/GameApp.h"
#include "engine/Files.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/View.h"
#include "engine/Warnings.h"
#include "gallery/Meadow.h"

#include <algorithm>
#include <filesystem>
#include <vector>

namespace gallery {

using namespace engine;

namespace {

constexpr const char* kOwnFolder = "/gallery";

/// All of them, for the gallery shows pictures from everywhere. Its own files come first.
std::vector<std::string> packagedFolders()
{
    namespace fs = std::filesystem;
    const char* otherResolution = View::pixelFactor() == 2 ? "resources-iphone" : "resources-iphonehd";
    std::vector<std::string> folders;
    std::error_code missing;
    // With the error code, a package folder that cannot be opened gives an empty list instead of
    // an exception.
    for (const auto& entry : fs::recursive_directory_iterator(Files::packagePath(), missing))
        if (entry.is_directory() && entry.path().filename() != otherResolution)
            folders.push_back(entry.path());
    // Stable, so the order within both groups stays as it was found.
    std::stable_partition(folders.begin(), folders.end(), [](const std::string& folder) {
        return folder.find(kOwnFolder) != std::string::npos;
    });
    return folders;
}

} // namespace

bool Gallery::onLaunch()
{
    GameApp::fitDesignToFrame();
    // Has to come before packagedFolders(), which chooses by this factor the resolution to leave
    // out.
    View::setPixelFactor(EnvMgr::isHd() ? 2 : 1);
    Files::setSearchPaths(packagedFolders());
    const Ref<Meadow> meadow = Meadow::create();
    if (!meadow) {
        warn("The content is missing in " + Files::packagePath());
        return false;
    }
    const auto scene = make<Scene>();
    scene->addChild(meadow);
    Scene::show(scene);
    if (m_page.empty() || meadow->open(m_page))
        return true;
    warn("The gallery has no page " + m_page);
    return false;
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

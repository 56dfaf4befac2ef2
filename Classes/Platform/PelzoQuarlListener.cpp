/*
 * Answers the community widget by posting work to MainThread: a click draws the running scene into
 * a PNG and offers it for upload, while a finished recording is passed on by its path.
 */
#include "Platform/PelzoQuarlListener.h"

#include "Engine.h"
#include "engine/Canvas.h"
#include "engine/Files.h"
#include "engine/MainThread.h"
#include "engine/Scene.h"

namespace {

constexpr const char* kPicture = "captured_image.png";

void showPicture()
{
    Scene* scene = Scene::running();
    if (!scene)
        return;
    const auto canvas = make<Canvas>(scene->size());
    // Without a running scene, a begun canvas or a saved file, the click ends silently.
    if (!canvas->begin())
        return;
    canvas->draw(scene);
    canvas->end();
    // The community reads the file at once, so the picture is written before the call returns.
    if (canvas->save(kPicture, Canvas::Format::Png))
        quarl::QuarlSdk::startImageWrite(Files::writablePath() + kPicture);
}

} // namespace

void PelzoQuarlListener::onQuarlSdkWidgetScreenshotClick()
{
    MainThread::post(showPicture);
}

void PelzoQuarlListener::onQuarlSdkOnRecordFinished(const std::string& path)
{
    MainThread::post([path] { quarl::QuarlSdk::startVideoWrite(path); });
}

/*
 * Shows one picture in a scene of its own and, once endSplash() is called, waits before it starts
 * the intro.
 */
#include "Shell/Splash.h"

#include "Shell/GameApp.h"
#include "engine/Picture.h"
#include "engine/Scene.h"
#include "engine/View.h"

Weak<Splash> Splash::g_splash;

namespace {

constexpr const char* kPicture = "zuno_splash.png";
constexpr float kSeconds = 1;

} // namespace

Ref<Scene> Splash::scene()
{
    const auto scene = make<Scene>();
    const auto splash = make<Splash>();
    g_splash = splash;
    scene->addChild(splash);
    return scene;
}

bool Splash::init()
{
    const Size window = View::designSize();
    const auto picture = make<Picture>(kPicture);
    // An empty size would mean a division by zero. Only the height is fitted: a picture 480 high
    // in a window 960 high is doubled, whatever width that gives.
    if (!picture->size().isEmpty())
        picture->setScale(window.height / picture->size().height);
    picture->setPosition(window.width / 2, window.height / 2);
    addChild(picture);
    return true;
}

void Splash::endSplash()
{
    run(sequence({delay(kSeconds), call([] { GameApp::instance()->playIntro(); })}));
}

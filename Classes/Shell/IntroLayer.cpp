/*
 * Plays the intro film across the visible area and then hands over to the title. The video's
 * events, a lifted finger and an EndNode made visible all lead to end(), where m_ended lets only
 * the first through. Background music pauses while the layer is on stage.
 */
#include "Shell/IntroLayer.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/readUI.h"
#include "engine/Scene.h"
#include "engine/View.h"

#include <utility>

namespace {

constexpr const char* kFile = "intro_movie_temp";
constexpr const char* kFilm = "intro_video/intro.mp4";

} // namespace

Ref<Scene> IntroLayer::scene()
{
    const auto intro = createFromUIFile();
    if (!intro)
        return nullptr;
    const auto scene = make<Scene>();
    scene->addChild(intro, 0, 0);
    return scene;
}

Ref<IntroLayer> IntroLayer::createFromUIFile()
{
    return readUI<IntroLayer>(kFile, ClassTable().add<EndNode>("EndNode"));
}

void IntroLayer::onUILoaded()
{
    const Size visible = View::visibleSize();
    m_video = make<VideoNode>();
    m_video->setSize(visible);
    m_video->setPosition(visible.width / 2, visible.height / 2);
    m_video->setHandler([this](VideoNode::Event event) { onVideoEnd(event); });
    m_video->setFile(kFilm);
    m_video->play();
    addChild(m_video);
}

void IntroLayer::onVideoEnd(VideoNode::Event event)
{
    // Every other event ends the film, so a fault leads on to the title too and does not leave the
    // player on a dead picture.
    if (event != VideoNode::Event::Playing && event != VideoNode::Event::Paused)
        end();
}

void IntroLayer::end()
{
    if (std::exchange(m_ended, true))
        return;
    // The handler holds a bare this, and the layer is about to remove itself, so the video must
    // not call it again.
    m_video->setHandler({});
    run(removeSelf());
    GameApp::instance()->showTitle();
}

void IntroLayer::pause()
{
    ScreenLog::instance()->log(kLogTrace, "introlayer pause");
    m_video->pause();
}

void IntroLayer::resume()
{
    ScreenLog::instance()->log(kLogTrace, "introlayer resume");
    m_video->resume();
}

void IntroLayer::onEnter()
{
    Layer::onEnter();
    if (SoundMgr::instance()->isBgmOn())
        SoundMgr::instance()->pauseBgm();
}

void IntroLayer::onExit()
{
    if (SoundMgr::instance()->isBgmOn())
        SoundMgr::instance()->resumeBgm();
    Layer::onExit();
}

void EndNode::setVisible(bool visible)
{
    // The cast gives null for a missing parent or one of another type, so the node works only as a
    // direct child of the intro.
    auto* intro = dynamic_cast<IntroLayer*>(parent());
    if (visible && intro)
        intro->end();
}

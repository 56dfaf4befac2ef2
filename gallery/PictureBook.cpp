// Pictures, panels that stretch, gauges that fill, and a camera that takes a photo of the whole meadow.
#include "engine/Canvas.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "gallery/Page.h"

#include <array>

namespace gallery {

using namespace engine;

namespace {

constexpr float kFillSeconds = 3;

class PictureBook : public Page, public LoadedListener
{
public:
    void onUIFileLoaded(Node*) override
    {
        m_fullWidth = m_gauge->size().width;
        schedule("fill", everyFrame(), [this](float seconds) { fill(seconds); });
    }
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override
    {
        return Page::onAssignUIFileMember(target, name, node) || assignMember(name, node,
                                                                              {{"gauge", m_gauge},
                                                                               {"photo", m_photo},
                                                                               {"tab", m_tabs},
                                                                               {"album", m_album},
                                                                               {"camera", m_camera}});
    }
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override
    {
        if (PressHandler handler = Page::onResolveUIFileSelector(target, name))
            return handler;
        return findSelector(name, this, {{"photo", &PictureBook::takePhoto}, {"tab", &PictureBook::onTab}});
    }

private:
    void fill(float seconds)
    {
        m_filled += seconds / kFillSeconds;
        if (m_filled > 1)
            m_filled = 0;
        m_gauge->setWidth(m_fullWidth * m_filled);
    }
    void onTab(int number)
    {
        Effects::play("ui_tab_touch.mp3");
        m_tabs[0]->setEnabled(number != 1);
        m_tabs[1]->setEnabled(number != 2);
        m_album->setVisible(number == 1);
        m_camera->setVisible(number == 2);
    }
    void takePhoto()
    {
        const auto canvas = make<Canvas>(Scene::running()->size());
        setVisibleFlag(false); // the book itself stays out of the picture
        canvas->begin();
        canvas->draw(Scene::running());
        canvas->end();
        setVisibleFlag(true);
        m_photo->swapPicture(canvas->texture());
        Player::of(this)->run("flash");
    }

    Ref<Panel> m_gauge;
    Ref<Picture> m_photo;
    std::array<Ref<ImageButton>, 2> m_tabs;
    Ref<Node> m_album;
    Ref<Node> m_camera;
    float m_fullWidth = 0;
    float m_filled = 0;
};

} // namespace

void addPictureBook(ClassTable& classes)
{
    classes.add<PictureBook>("PictureBook");
}

} // namespace gallery

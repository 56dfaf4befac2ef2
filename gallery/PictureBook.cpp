// Pictures, panels that stretch, gauges that fill, and a camera that takes a photo of the whole meadow.
#include "engine/Canvas.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "gallery/Page.h"

namespace gallery {

using namespace engine;

namespace {

constexpr float kFillSeconds = 3;

class PictureBook : public Page
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        on("photo", [this] { takePhoto(); });
        on("tab{n}", [this](int number) { onTab(number); });
        // Has to be read before fill() first runs, since that overwrites the width of the gauge.
        m_fullWidth = m_gauge->size().width;
        schedule("fill", everyFrame(), [this](float seconds) { fill(seconds); });
    }

private:
    void fill(float seconds)
    {
        // A frame of 0.03 seconds adds 0.01. Past 1 the gauge starts again from empty, so it is
        // never wider than m_fullWidth.
        m_filled += seconds / kFillSeconds;
        if (m_filled > 1)
            m_filled = 0;
        m_gauge->setWidth(m_fullWidth * m_filled);
    }
    void onTab(int number)
    {
        Effects::play("ui_tab_touch.mp3");
        // The tab that is open cannot be pressed again: number 1 disables m_tabs[0], enables
        // m_tabs[1] and shows the album.
        m_tabs[0]->setEnabled(number != 1);
        m_tabs[1]->setEnabled(number != 2);
        m_album->setVisible(number == 1);
        m_camera->setVisible(number == 2);
    }
    void takePhoto()
    {
        // As large as the running scene, which is drawn into it whole.
        const auto canvas = make<Canvas>(Scene::running()->size());
        setVisibleFlag(false); // the book itself stays out of the picture
        canvas->begin();
        canvas->draw(Scene::running());
        canvas->end();
        // Back on within the same call that hid it. The flash starts only after the drawing, so it
        // is not in the photo either.
        setVisibleFlag(true);
        m_photo->swapPicture(canvas->texture());
        Player::of(this)->run("flash");
    }

    Named<Panel> m_gauge{this, "gauge"};
    Named<Picture> m_photo{this, "photo"};
    Numbered<ImageButton, 2> m_tabs{this, "tab{n}"};
    Named<Node> m_album{this, "album"};
    Named<Node> m_camera{this, "camera"};
    float m_fullWidth = 0;
    float m_filled = 0;
};

} // namespace

void addPictureBook(ClassTable& classes)
{
    classes.add<PictureBook>("PictureBook");
}

} // namespace gallery

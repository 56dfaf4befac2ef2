// Buttons of every kind, and the menu that can be switched off with all that is in it.
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/Sound.h"
#include "gallery/Page.h"

namespace gallery {

using namespace engine;

namespace {

constexpr int kLockedOpacity = 110;

class Workshop : public Page
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        // The handlers capture this, and each one changes the labels, menu or button found through
        // the Named members below.
        on("press", [this] { onPress(); });
        on("lock", [this] { onLock(); });
        on("quiet", [this] { onQuiet(); });
    }

private:
    void onPress()
    {
        Effects::play("ui_common_touch.mp3");
        ++m_presses;
        // One press reads "Pressed 1 time", two read "Pressed 2 times".
        m_count->setString("Pressed " + std::to_string(m_presses) + (m_presses == 1 ? " time" : " times"));
    }
    void onLock()
    {
        // The menu itself holds the state, so there is no separate flag to keep in step. The new
        // state is the opposite of what it has now.
        const bool unlocked = !m_tools->isEnabled();
        m_tools->setEnabled(unlocked);
        m_tools->setOpacity(unlocked ? 255 : kLockedOpacity);
        m_lockText->setString(unlocked ? "Lock the tools" : "Unlock them");
    }
    void onQuiet()
    {
        // The volume serves as the switch: anything above 0 counts as sound on. A level of 0.5
        // therefore goes to 0 and comes back as 1.
        const bool quiet = Effects::volume() > 0;
        Effects::setVolume(quiet ? 0 : 1);
        m_quiet->setNormalImage(make<Picture>(quiet ? "common_button_check_square_on.png"
                                                    : "common_button_check_square_off.png"));
    }

    int m_presses = 0;
    Named<Label> m_count{this, "count"};
    Named<Label> m_lockText{this, "lock_text"};
    Named<Menu> m_tools{this, "tools"};
    Named<ImageButton> m_quiet{this, "quiet"};
};

} // namespace

void addWorkshop(ClassTable& classes)
{
    classes.add<Workshop>("Workshop");
}

} // namespace gallery

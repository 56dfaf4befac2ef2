// Buttons of every kind, and the menu that can be switched off with all that is in it.
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Player.h"
#include "gallery/Page.h"

namespace gallery {

using namespace engine;

namespace {

class Workshop : public Page
{
public:
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override
    {
        return Page::onAssignUIFileMember(target, name, node) ||
               assignMember(name, node,
                            {{"count", m_count}, {"tools", m_tools}, {"switch_text", m_switchText}});
    }
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override
    {
        if (PressHandler handler = Page::onResolveUIFileSelector(target, name))
            return handler;
        return findSelector(
            name, this,
            {{"press", &Workshop::onPress}, {"tab", &Workshop::onTab}, {"switch", &Workshop::onSwitch}});
    }

private:
    void onPress() { m_count->setString("Pressed " + std::to_string(++m_presses) + " times"); }
    void onTab(int number) { Player::of(this)->run("tab" + std::to_string(number)); }
    void onSwitch()
    {
        m_tools->setEnabled(!m_tools->isEnabled());
        m_tools->setOpacity(m_tools->isEnabled() ? 255 : 128);
        m_switchText->setString(m_tools->isEnabled() ? "Lock them" : "Unlock them");
    }

    int m_presses = 0;
    Ref<Label> m_count;
    Ref<Label> m_switchText;
    Ref<Menu> m_tools;
};

} // namespace

void addWorkshop(ClassTable& classes)
{
    classes.add<Workshop>("Workshop");
}

} // namespace gallery

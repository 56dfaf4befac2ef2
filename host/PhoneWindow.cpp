/*
 * Decides who gets the Back key: the text box being edited, else one window of the phone, else the
 * game's own input.
 */
#include "host/PhoneWindow.h"

#include "engine/EditBox.h"
#include "engine/Scene.h"
#include "engine/Touch.h"

namespace host {

using namespace engine;

void PhoneWindow::pressBack()
{
    if (EditBox* box = TextInput::editedBox())
        return box->endEditing();
    if (const Scene* scene = Scene::running()) {
        const auto& children = scene->children();
        // From the last child backwards, as later ones lie on top.
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (const Ref<PhoneWindow> window = dynamic_cast<PhoneWindow*>(&**child))
                return window->goBack();
    }
    Input::keyReleased(Key::Back);
}

void PhoneWindow::closeAll()
{
    // goBack() may take a window out of the scene during this loop, hence the held children and
    // not children().
    if (const Scene* scene = Scene::running())
        for (const Ref<Node>& child : scene->heldChildren())
            if (auto* window = dynamic_cast<PhoneWindow*>(child.get()))
                window->goBack();
}

} // namespace host

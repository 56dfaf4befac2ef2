/*
 * Keeps open and visible the same by sending both open() and close() through setVisible(). Opening
 * shows the screen before it refreshes it, and both calls do nothing but return false when there
 * is no change to make.
 */
#include "Toolkit/UILayer.h"

#include "Toolkit/ScreenHost.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Texture.h"

UILayer::UILayer()
{
    setVisibleFlag(false);
}

bool UILayer::open()
{
    if (isOpen())
        return false;
    dropUnusedTextures();
    setVisible(true);
    refresh();
    return true;
}

bool UILayer::close()
{
    if (!isOpen())
        return false;
    // Told before the screen is hidden, so the stage still finds it open.
    tellStageOfClosing();
    setVisible(false);
    return true;
}

void UILayer::setVisible(bool visible)
{
    LayerTouch::setVisible(visible);
    m_open = visible;
}

void UILayer::dropUnusedTextures()
{
    if (m_keepTextures)
        return;
    Textures::dropUnused();
}

void UILayer::tellStageOfClosing()
{
    // Only a screen directly on a stage is reported; one inside another screen closes without this
    // call.
    if (dynamic_cast<ScreenHost*>(parent()) && ScreenHost::current())
        ScreenHost::current()->onCloseUI(this);
}

void UILayerLoader::setText(Node* node, const std::string& name, const std::string& value) const
{
    auto* screen = dynamic_cast<UILayerModal*>(node);
    if (screen && name == "class_id")
        screen->setTriggerName(value);
}

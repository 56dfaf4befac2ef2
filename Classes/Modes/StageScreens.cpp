// Any stage: which screen is the current one, and how screens come and go.
#include "Modes/StageInterface.h"

#include "Base/ScreenLog.h"
#include "Inventory/oneTapDeals.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/UILayerModaless.h"

#include <vector>

namespace {

struct DeferredCloses
{
    std::vector<Ref<UILayer>> screens;
};

/// What stands beside the screen that the player leaves.
void closeCompanions(const Node& stage, const UILayer* butThis)
{
    for (const Ref<Node>& child : stage.heldChildren())
        if (auto* screen = dynamic_cast<UILayer*>(child.get());
            screen && screen != butThis && screen->isCompanion())
            screen->close();
}

} // namespace

void StageInterface::addChild(Node* child)
{
    addChild(child, stageZ::kScreen);
}

// --- Opening -----------------------------------------------------------------------------------------------

void StageInterface::present(UILayer* screen, int z)
{
    if (!screen)
        return;
    if (screen->parent() != this)
        addChild(screen, z);
    openUI(screen);
}

void StageInterface::presentOnTop(UILayer* screen, int z, int tag)
{
    if (!screen)
        return;
    if (screen->parent() != this)
        addChild(screen, z, tag);
    openOrWithdraw(screen);
}

void StageInterface::openUI(UILayer* screen)
{
    if (!screen)
        return logAssert("Openning UI is NULL.");
    if (screen->closesByItself())
        logAssert(className(*screen) + " is used in openUI.");

    if (auto* popup = dynamic_cast<UILayerModaless*>(m_curUI.get()))
        popup->revertSelectedIcon();
    closeCurUI();
    m_curUI = screen;
    openOrWithdraw(screen);

    // A screen that cannot be shown has closed again, or opened another in its place.
    if (m_curUI == screen)
        onScreenOpened(screen);
    closeCompanions(*this, screen);
}

/// A screen that cannot be shown goes again: left on the stage, it would keep the HUD and the map at rest.
void StageInterface::openOrWithdraw(UILayer* screen)
{
    std::erase(farmState<DeferredCloses>().screens, screen);
    const bool wasOpen = screen->isOpen();
    if (screen->open())
        return oneTapDeals::rest(); // the second of two quick taps was not meant for its buttons
    if (wasOpen || screen->waitsForItsTurn() || screen->close())
        return;
    if (m_curUI == screen)
        onCloseUI(screen);
    if (dynamic_cast<UILayerModal*>(screen))
        screen->removeFromParent();
}

void StageInterface::refreshCurUI()
{
    if (m_curUI)
        m_curUI->refresh();
}

// --- Closing -----------------------------------------------------------------------------------------------

void StageInterface::onCloseUI(UILayer* screen)
{
    if (screen)
        screen->onLeaving();
    const bool wasCurrent = screen == m_curUI;
    if (wasCurrent)
        m_curUI = nullptr;
    onScreenClosed(screen, wasCurrent);
}

void StageInterface::closeSoon(UILayer* screen)
{
    farmState<DeferredCloses>().screens.emplace_back(screen);
    run(call([this, held = Ref<UILayer>(screen)] {
        if (std::erase(farmState<DeferredCloses>().screens, held) > 0)
            held->close();
    }));
}

void StageInterface::closeCurUI()
{
    if (m_curUI)
        closeSoon(m_curUI);
}

void StageInterface::closeModaless()
{
    const Ref<UILayer> popup = dynamic_cast<UILayerModaless*>(m_curUI.get());
    if (!popup || popup->closesByItself())
        return;
    popup->close();
    if (m_curUI == popup)
        m_curUI = nullptr;
    closeCompanions(*this, nullptr);
}

bool StageInterface::closeAllUI()
{
    cancelMove();
    bool isFree = true;
    for (const Ref<Node>& child : children()) {
        auto* screen = dynamic_cast<UILayer*>(child.get());
        if (!screen)
            continue;
        if (screen->mustBeAnswered())
            isFree = false;
        else if (screen->isOpen() && !screen->closesByItself() && !screen->showsHelpers())
            closeSoon(screen);
    }
    return isFree;
}

bool StageInterface::closeUIByCamera()
{
    cancelMove();
    for (const Ref<Node>& child : heldChildren())
        if (auto* screen = dynamic_cast<UILayer*>(child.get()); screen && screen->closesForCamera())
            screen->close();
    return true;
}

/// Only the notices that wait for an answer outlast a place.
void StageInterface::takeDownScreens()
{
    for (const Ref<Node>& child : heldChildren()) {
        auto* screen = dynamic_cast<UILayer*>(child.get());
        if (auto* popup = dynamic_cast<UILayerModaless*>(screen))
            popup->revertSelectedIcon();
        if (screen && (screen->showsHelpers() || screen->opensNext()))
            child->removeFromParent();
        else if (screen && !screen->mustBeAnswered())
            screen->close();
        if (child->tag() == stageTag::kGauge)
            child->setVisible(false);
    }
}

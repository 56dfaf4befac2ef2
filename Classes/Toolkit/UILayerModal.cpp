/*
 * Takes every touch while visible and passes on to the pbTouch methods only one that begins on the
 * board; one that begins beside it closes the screen. Entering the scene brings the dim background
 * and tells the stage, leaving takes both back. open() and close() also report to the named
 * triggers.
 */
#include "Toolkit/UILayerModal.h"

#include "Base/ScreenLog.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/UILayerEventMgr.h"

#include <utility>

bool UILayerModal::init()
{
    if (!UILayer::init())
        return false;
    // Touches are enabled here only, so a subclass must have settled m_modalTouch before init()
    // runs.
    if (m_modalTouch)
        enableTouch();
    return true;
}

void UILayerModal::onEnter()
{
    // Kept as a member so that onExit() takes out the same name that was added here.
    m_className = className(*this);
    AliveScreens::add(m_className);
    ScreenLog::instance()->log(kLogTrace, "%s onEnter", m_className.c_str());
    UILayer::onEnter();

    if (!m_customBackground) {
        m_dimBackground = make<Picture>("dummy.png");
        NodeUtil::coverScreen(m_dimBackground);
        m_dimBackground->setAnchor({0, 0});
        addChild(m_dimBackground, kLowestZ);
    }
    if (ScreenHost* stage = ScreenHost::current())
        stage->onUIShown();
}

void UILayerModal::onExit()
{
    UILayer::onExit();
    if (m_dimBackground) {
        removeChild(m_dimBackground);
        m_dimBackground = nullptr;
    }
    if (ScreenHost* stage = ScreenHost::current())
        stage->onUIHidden();
    AliveScreens::remove(m_className);
    ScreenLog::instance()->log(kLogTrace, "%s onExit", m_className.c_str());
}

bool UILayerModal::open()
{
    if (!UILayer::open())
        return false;
    // A finger left over from an earlier showing would keep the next one from counting as the
    // first.
    touches().clear();

    // The parent and the dim background exist only once the screen has been added, so it has to be
    // added before it is opened for this to work.
    const auto* behind = dynamic_cast<UILayerModal*>(parent());
    if (behind && behind->dimsForChildren()) {
        if (m_dimBackground)
            m_dimBackground->setVisible(false);
        if (m_customBackground)
            m_customBackground->setVisible(false);
    }
    if (!m_triggerName.empty())
        UILayerEventMgr::instance()->checkEventTrigger(m_triggerName, true);
    return true;
}

bool UILayerModal::close()
{
    if (!UILayer::close())
        return false;
    // Comes before the removal, which may drop the last reference to the screen; no member is
    // touched after that.
    if (!m_triggerName.empty())
        UILayerEventMgr::instance()->checkEventTrigger(m_triggerName, false);
    removeFromParent();
    return true;
}

bool UILayerModal::isBoardTouched(Touch* touch)
{
    return m_board && m_board->hit(touch->location());
}

void UILayerModal::onBg()
{
    if (m_modalTouch)
        close();
}

bool UILayerModal::onTouchBegan(Touch* touch, TouchEvent*)
{
    if (!isVisible())
        return false;
    touches().add(touch);
    // The first finger alone decides whether the touch belongs to the board; later ones are taken
    // but start nothing. A PoppingDialog says yes for any place while it pops up, so a tap beside
    // it does not close it then.
    if (touches().count() == 1) {
        m_beganOnBoard = isBoardTouched(touch);
        m_boardTouchAccepted = m_beganOnBoard && pbTouchBegan(touch);
    }
    return true;
}

void UILayerModal::onTouchMoved(Touch* touch, TouchEvent*)
{
    // Once pbTouchMoved() returns false, the board hears no more of this touch, not even its end.
    if (touches().count() <= 1 && m_boardTouchAccepted)
        m_boardTouchAccepted = pbTouchMoved(touch);
}

void UILayerModal::onTouchEnded(Touch* touch, TouchEvent*)
{
    touches().remove(touch);
    if (touches().count() > 0)
        return;
    // Both flags are reset before the calls below, since these may close the screen and remove it.
    const bool beganOnBoard = std::exchange(m_beganOnBoard, false);
    const bool isAccepted = std::exchange(m_boardTouchAccepted, false);
    // Where the touch began decides, not where it lifts: sliding off the board does not close the
    // screen.
    if (!beganOnBoard)
        onBg();
    else if (isAccepted)
        pbTouchEnded(touch);
}

void UILayerModal::onTouchCancelled(Touch* touch, TouchEvent*)
{
    touches().remove(touch);
    if (touches().count() > 0)
        return;
    // A cancelled touch never counts as a tap on the background, so the screen stays open.
    m_beganOnBoard = false;
    if (std::exchange(m_boardTouchAccepted, false))
        pbTouchCancelled(touch);
}

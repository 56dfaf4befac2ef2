// A screen built from a UI file. It can be opened, closed and refreshed; open always equals visible.
#pragma once

#include "Toolkit/LayerTouch.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

class UILayerLoader;

class UILayer : public LayerTouch
{
public:
    using Loader = UILayerLoader;

    UILayer();

    /// False when it is open already. Drops unused textures first, unless the screen keeps them.
    virtual bool open();
    virtual bool isOpen() { return m_open; }
    /// False when it is closed already. Tells the stage when it stands on one.
    virtual bool close();
    /// Shows the present data.
    virtual void refresh() {}

    void setVisible(bool visible) override;
    bool pbTouchBegan(Touch*) override { return false; }
    bool pbTouchMoved(Touch*) override { return true; }
    bool pbTouchEnded(Touch*) override { return false; }
    bool pbTouchCancelled(Touch*) override { return false; }
    bool isDispatchable() override { return isOpen() && m_dispatchable; }

    /// Runs the sequences of the screen's UI file.
    Player* player() const { return Player::of(this); }
    /// What it shows, measured from its position.
    Rect contentsRect() const { return m_contentsRect; }

protected:
    void dropUnusedTextures();
    /// The stage when the screen stands on one, or null.
    void tellStageOfClosing();

    bool m_open = false;
    bool m_dispatchable = true;
    bool m_keepTextures = false;
    Rect m_contentsRect;
};

/// The base of every screen's loader: reads the trigger name of modal screens, and no other text.
class UILayerLoader : public NodeLoader
{
public:
    void setText(Node* node, const std::string& name, const std::string& value) const override;
};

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

    // --- What a stage asks of its screens ------------------------------------------------------------------
    /// The player must answer it: nothing closes it for him, not even a journey.
    virtual bool mustBeAnswered() const { return false; }
    /// When it cannot open now, it stays on the stage and tries again by itself.
    virtual bool waitsForItsTurn() const { return false; }
    /// A gauge that comes and goes by itself, and is never the current screen.
    virtual bool closesByItself() const { return false; }
    /// It shows who has helped, for as long as the help lasts, whatever opens beside it.
    virtual bool showsHelpers() const { return false; }
    /// Closing it opens the next of a chain.
    virtual bool opensNext() const { return false; }
    /// It stands beside the current screen, and goes with it.
    virtual bool isCompanion() const { return false; }
    virtual bool closesForCamera() const { return false; }
    /// Whether the HUD rests while it is the current screen.
    virtual bool keepsHudAtRest() const { return false; }
    /// It lies over the HUD's buttons at the left edge, which would look out from under it.
    virtual bool coversLeftEdge() const { return false; }
    /// The player spends money there, and may want more.
    virtual bool keepsMoneyInUse() const { return false; }
    /// Who is told there that he lacks gems can still choose something cheaper.
    virtual bool outlastsLackOfGems() const { return false; }
    /// It is about to close: the place catches up with what was done there.
    virtual void onLeaving() {}
    /// The player was away: asks again for what others may have changed meanwhile.
    virtual void askForNews() {}
    /// New portraits have come.
    virtual void refreshPortraits() {}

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

// The game's button. It gives way when pressed and swings when let go; its action follows one step later,
// while it still swings. It can fire again and again while held, and show a tutorial's pointing finger.
#pragma once

#include "Engine.h"
#include "Toolkit/NodeIndicator.h"
#include "engine/Menu.h"
#include "engine/UIFile.h"

#include <string>

class JellButtonLoader;

class JellButton : public ImageButton
{
public:
    using Loader = JellButtonLoader;

    using ImageButton::ImageButton;
    /// One picture for all looks, and no touch sound.
    static Ref<JellButton> create(const std::string& image, PressHandler handler);

    void onUILoaded() override;
    void selected() override;
    void unselected() override;
    void activate() override;
    void update(float seconds) override;

    /// Swings once, and fires if the button was pressed.
    virtual void highlight();
    virtual void revertScale();
    /// Seconds since the press, for actions that grow faster the longer the button is held.
    float heldTime() const { return m_heldTime; }

    /// Shows or removes the finger that points at the button.
    void indicate(bool show, Point position = {}, const std::string& key = {});
    void createIndicator(Point position, const std::string& key) { indicate(true, position, key); }
    void destroyIndicator() { indicate(false); }
    bool isIndicating() const { return m_indicator; }

private:
    friend class JellButtonLoader;
    void checkActivation();

    float m_baseScale = 1;
    int m_elasticCount = 4;
    bool m_autoRepeat = false;
    float m_heldTime = 0;
    std::string m_touchSound;
    bool m_activationPending = false;
    Ref<NodeIndicator> m_indicator;
};

/// Reads "sound", "elastic_cnt" and "auto_btn".
class JellButtonLoader : public NodeLoader
{
public:
    void setInteger(Node* node, const std::string& name, int value) const override;
    void setText(Node* node, const std::string& name, const std::string& value) const override;
};

/// Shows its selected look while it is checked. Its action decides about that; it does not toggle by itself.
class CheckButton : public JellButton
{
public:
    using JellButton::JellButton;

    void setChecked(bool checked);
    bool isChecked() const { return m_checked; }
    void selected() override;
    void unselected() override;

private:
    bool m_checked = false;
};

/*
 * Turns a press into a shrink and a release into a swing that carries the action. selected()
 * shrinks the button, plays the sound and starts the repeat; unselected() ends both and calls
 * highlight(), which queues checkActivation(). activate() only sets a flag, and the queued check
 * fires the real action if it finds the flag. All scaling starts from the scale that the button
 * had when its file was loaded.
 */
#include "Toolkit/JellButton.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/NodeUtil.h"
#include "engine/View.h"

#include <utility>

namespace {

constexpr float kPressScale = 0.9f;
constexpr float kPressSeconds = 0.066f;
constexpr float kRepeatSeconds = 0.1f;
constexpr const char* kUsualSound = "ui_common_touch.mp3";

/// On a narrow screen a window reaches from edge to edge, and the button at its corner would be cut off.
void keepInSight(JellButton& button)
{
    const Node* window = button.parent();
    const Rect place = button.boundingBox();
    if (!window || place.maxX() <= window->size().width)
        return;
    // With a screen 640 wide and the right edge at 660, the button moves 20 to the left. One that
    // lies wholly beyond the screen stays where it is.
    const float hidden = window->toWorld({place.maxX(), 0}).x - View::designSize().width;
    if (hidden > 0 && hidden < place.size.width)
        button.setPosition(button.position() - Point{hidden, 0});
}

} // namespace

Ref<JellButton> JellButton::create(const std::string& image, PressHandler handler)
{
    return make<JellButton>(image, std::move(handler));
}

void JellButton::onUILoaded()
{
    m_baseScale = scale();
    if (!normalImage())
        logAssert("JellButton's normal image should exist.");
    if (m_touchSound.empty())
        m_touchSound = kUsualSound;
    keepInSight(*this);
}

void JellButton::selected()
{
    ImageButton::selected();
    stopActions(); // a press that follows a release at once cancels its action
    // A base scale of 1.2 shrinks to 1.08.
    run(scaleTo(kPressSeconds, m_baseScale * kPressScale));
    if (!m_touchSound.empty())
        SoundMgr::instance()->playEff(m_touchSound);
    if (m_autoRepeat) {
        m_heldTime = 0;
        schedule("repeat", every(kRepeatSeconds), [this](float seconds) { update(seconds); });
    }
    // A flag left over from a cancelled release would otherwise fire with the next swing, even if
    // this press is not completed.
    m_activationPending = false;
}

void JellButton::update(float seconds)
{
    m_heldTime += seconds;
    // The copy keeps the function alive if the handler is replaced while it runs.
    if (const PressHandler handler = m_handler)
        handler(this);
}

void JellButton::unselected()
{
    stopActions();
    unschedule("repeat");
    ImageButton::unselected();
    if (isEnabled())
        highlight();
    else
        revertScale(); // its own action switched it off while it was held
}

void JellButton::activate()
{
    m_activationPending = true;
}

void JellButton::highlight()
{
    NodeUtil::highlight(this, m_baseScale, m_elasticCount);
    // Runs with the button's actions, one step later, when activate() has had its turn. Stopping
    // the actions before then also drops the click.
    run(call(this, &JellButton::checkActivation));
}

void JellButton::checkActivation()
{
    // The flag is cleared before the action runs, so one click fires once.
    if (std::exchange(m_activationPending, false))
        ImageButton::activate();
}

void JellButton::revertScale()
{
    setScale(m_baseScale);
}

void JellButton::indicate(bool show, Point position, const std::string& key)
{
    if (!show) {
        // The button stops counting as indicated at once, whatever the finger still does to
        // retire.
        if (const Ref<NodeIndicator> finger = std::exchange(m_indicator, nullptr))
            finger->retire();
        return;
    }
    // A finger already shown stays as it is; the new position and key are ignored.
    if (m_indicator)
        return;
    m_indicator = NodeIndicator::createFromUIFile(position, key);
    if (m_indicator)
        addChild(m_indicator);
}

// --- Loader ------------------------------------------------------------------------------------------------

void JellButtonLoader::setInteger(Node* node, const std::string& name, int value) const
{
    auto* button = dynamic_cast<JellButton*>(node);
    if (name.empty())
        logAssert("Property name is NULL.");
    if (button && name == "elastic_cnt")
        button->m_elasticCount = value;
    else if (button && name == "auto_btn")
        button->m_autoRepeat = value != 0;
    else
        NodeLoader::setInteger(node, name, value);
}

void JellButtonLoader::setText(Node* node, const std::string& name, const std::string& value) const
{
    auto* button = dynamic_cast<JellButton*>(node);
    if (name.empty())
        logAssert("Property name is NULL.");
    if (button && name == "sound")
        button->m_touchSound = value;
    else
        NodeLoader::setText(node, name, value);
}

// --- CheckButton -------------------------------------------------------------------------------------------

void CheckButton::setChecked(bool checked)
{
    // Set first, because unselected() reads it. Unchecking goes through the whole release, so an
    // enabled button swings; checking only changes the look.
    m_checked = checked;
    if (checked)
        showSelectedLook();
    else
        unselected();
}

void CheckButton::selected()
{
    JellButton::selected();
    // The selected look is kept for the checked state, so a mere press does not show it.
    if (!m_checked)
        showNormalLook();
}

void CheckButton::unselected()
{
    JellButton::unselected();
    if (m_checked)
        showSelectedLook();
}

#include "Tutorial/TutorialSignpost.h"

#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialMode.h"
#include "Tutorial/TutorialPopup.h"
#include "engine/View.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr int kUnderAllScreens = 0;
constexpr Size kBehindHud{56, 36};    // so near to the edge the target is as good as gone
constexpr Size kButtonInset{104, 84}; // clear of the HUD's buttons
constexpr float kGlideSeconds = 0.4f;

Point middleOfScreen()
{
    return Rect({}, View::designSize()).center();
}

/// Above 1 when the way from the middle comes nearer to an edge than the inset.
float reach(Point way, Size inset)
{
    const Point half = middleOfScreen();
    return std::max(std::abs(way.x) / (half.x - inset.width), std::abs(way.y) / (half.y - inset.height));
}

/// What the finger says, and the hint beside it, would lie half under the button and the HUD.
void showTexts(const TutorialMode& mode, Node& finger, bool show)
{
    const int opacity = show ? 255 : 0;
    finger.setOpacity(opacity);
    if (const Node* ground = mode.ground())
        for (Node* child : ground->children())
            if (dynamic_cast<TutorialPopup*>(child) && NodeUtil::getNamedNode(child, "comment"))
                child->setOpacity(opacity);
}

} // namespace

Ref<TutorialSignpost> TutorialSignpost::putUp(TutorialMode& mode, Node* target)
{
    const auto signpost = mode.stage() ? readUI<TutorialSignpost>("tutorial_signpost") : nullptr;
    if (!signpost)
        return nullptr;
    signpost->m_mode = &mode;
    signpost->m_target = target;
    mode.stage()->addChild(signpost, kUnderAllScreens);
    return signpost;
}

void TutorialSignpost::onUILoaded()
{
    on("onSignpost", [this] { m_glideLeft = kGlideSeconds; });
    schedule("pointTheWay", everyFrame(), [this](float seconds) {
        if (!m_target)
            return;
        glide(seconds);
        pointTheWay();
    });
}

void TutorialSignpost::pointTheWay()
{
    const Point way = wayToTarget();
    m_button->setVisible(m_glideLeft == 0 && reach(way, kBehindHud) > 1);
    showTexts(*m_mode, *m_target, !m_button->isVisible());
    if (!m_button->isVisible())
        return;
    m_button->setPosition(middleOfScreen() + way / reach(way, kButtonInset));
    m_needle->setRotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
}

void TutorialSignpost::glide(float seconds)
{
    if (m_glideLeft == 0)
        return;
    m_mode->scrollGround(wayToTarget() * -std::min(2 * seconds / m_glideLeft, 1.0f));
    m_glideLeft = std::max(m_glideLeft - seconds, 0.0f);
}

Point TutorialSignpost::wayToTarget() const
{
    return m_target->toWorld({}) - middleOfScreen();
}

/*
 * Lets an object pulse by drawing its pictures with a glow shader. startBling() registers the
 * batch or the single pictures and schedules onBling(), which moves m_glowValue up and down and
 * passes it on through showGlow(). m_glowing remembers each picture with its former blend, so that
 * stopBling() can put it back. The shader program is shared, so the values set last hold for
 * whatever glows.
 */
#include "Map/PlacedObject.h"
#include "engine/Picture.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kGlowPerSecond = 0.25f;
constexpr float kDimmest = 0.1f;
constexpr float kBrightest = 0.3f;
constexpr int kLowestGlowingOpacity = 2;

/// One for pictures and batches alike. All that glows at one time glows the same.
ShaderProgram* glowProgram()
{
    return ShaderProgram::load("glow", "glow.fsh");
}

} // namespace

void PlacedObject::startBling()
{
    // With a batch, the batch alone gets the shader; otherwise each visible picture below the top
    // node does.
    if (m_batch)
        registerShader(m_batch);
    else if (m_top)
        recursiveRegisterShader(m_top);
    else
        return;
    schedule("onBling", everyFrame(), [this](float seconds) { onBling(seconds); });
}

void PlacedObject::stopBling()
{
    unschedule("onBling");
    unregisterAllBlingSprites();
    m_glowValue = 0;
}

void PlacedObject::onBling(float seconds)
{
    // Starts at 0 and reaches 0.3 after 1.2 seconds, then swings between 0.3 and 0.1 in about 0.8
    // seconds each way. Between the limits the direction stays as it was.
    if (m_glowValue > kBrightest)
        m_glowRising = false;
    else if (m_glowValue < kDimmest)
        m_glowRising = true;
    m_glowValue += (m_glowRising ? seconds : -seconds) * kGlowPerSecond;
    if (!m_glowing.empty())
        showGlow(std::fmod(m_glowValue, 1.f));
}

void PlacedObject::showGlow(float strength) const
{
    if (ShaderProgram* program = glowProgram()) {
        program->setFloat("u_time", strength);
        program->setFloat("u_red", m_invalidPos ? 1 : 0);
    }
}

void PlacedObject::registerShader(Node* node)
{
    auto* picture = dynamic_cast<Drawable*>(node);
    ShaderProgram* program = glowProgram();
    // A picture that already glows must not be entered twice, or the glow's own blend would be
    // saved as the one to restore.
    if (!picture || !program || picture->program() == program)
        return;
    m_glowing.push_back({picture, picture->blend()});
    picture->setBlend(Blend::normal());
    picture->setProgram(program);
    showGlow(0);
}

void PlacedObject::recursiveRegisterShader(Node* node)
{
    for (const Ref<Node>& child : node->children()) {
        // Skips the whole branch below a hidden node or a batch.
        if (!child->isVisible() || dynamic_cast<PictureBatch*>(child.get()))
            continue;
        recursiveRegisterShader(child);
        if (!dynamic_cast<Picture*>(child.get()))
            continue;
        // When this runs again during a glow, a picture that has faded to opacity 0 or 1 loses the
        // shader.
        if (child->opacity() >= kLowestGlowingOpacity)
            registerShader(child);
        else
            unregisterShader(child);
    }
}

void PlacedObject::unregisterShader(Node* node)
{
    const auto glowing =
        std::ranges::find_if(m_glowing, [=](const Glowing& entry) { return entry.picture.get() == node; });
    if (glowing == m_glowing.end())
        return;
    glowing->picture->setProgram(nullptr);
    glowing->picture->setBlend(glowing->blendBefore);
    m_glowing.erase(glowing);
}

void PlacedObject::unregisterAllBlingSprites()
{
    // The first entry is always found and erased, so the list shrinks with each round.
    while (!m_glowing.empty())
        unregisterShader(m_glowing.front().picture);
}

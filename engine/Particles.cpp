/*
 * Emits, moves and draws small pictures that live in the node's own space. Once the node has
 * entered, update() shifts the particles if they leave a trail, moves them, drops those whose life
 * is over and only then emits, so that room just freed can be filled. emit() lets newborns catch
 * up on the part of the frame they have already lived. setLook() starts again from nothing, and
 * draw() only reads.
 */
#include "engine/Particles.h"

#include "engine/Clock.h"
#include "engine/Renderer.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace engine {
namespace {

constexpr float kShortestLife = 1e-3f;
constexpr float kRadians = std::numbers::pi_v<float> / 180;

/// −1 to 1.
float chance()
{
    return static_cast<float>(Random::next()) / 2147483648.0f - 1;
}

float pick(Spread spread)
{
    return spread.variance == 0 ? spread.value : spread.value + spread.variance * chance();
}

Color between(Color a, Color b, float share)
{
    const auto mix = [share](int from, int to) {
        return static_cast<std::uint8_t>(
            std::lround(static_cast<float>(from) + static_cast<float>(to - from) * share));
    };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

} // namespace

ParticleSystem::ParticleSystem(ParticleLook look)
{
    setLook(std::move(look));
}

void ParticleSystem::setLook(ParticleLook look)
{
    m_look = std::move(look);
    m_texture = Textures::load(m_look.picture);
    setBlend(m_look.blend);
    restart();
}

void ParticleSystem::stop()
{
    m_emitting = false;
}

void ParticleSystem::restart()
{
    m_particles.clear();
    m_emitting = true;
    m_emissionTime = 0;
    m_due = 0;
}

void ParticleSystem::onEnter()
{
    Drawable::onEnter();
    scheduleUpdate();
}

void ParticleSystem::update(float seconds)
{
    const Point past = m_look.trail ? keepPlaces() : Point();
    for (Particle& particle : m_particles)
        move(particle, seconds);
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });
    if (m_emitting)
        emit(seconds, past);
}

Point ParticleSystem::keepPlaces()
{
    const Transform place = toWorldTransform();
    // Leads from the old local space to the new one. If the system went from x 100 to 110, a
    // particle at local 5 goes to −5 and so stays at 105 in the world; the answer is −10, 0.
    const Transform back = std::exchange(m_place, place).within(place.inverted());
    // On the first update m_place is still its default and no real earlier place. Answering no
    // offset lets the first newborns start at the node.
    if (m_particles.empty())
        return {};
    for (Particle& particle : m_particles)
        particle.position = back.apply(particle.position);
    return back.apply(Point());
}

void ParticleSystem::move(Particle& particle, float seconds) const
{
    particle.age += seconds;
    particle.velocity += m_look.gravity * seconds;
    particle.position += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
}

void ParticleSystem::emit(float seconds, Point past)
{
    if (m_look.duration >= 0) {
        // The last frame emits only for what remains: with a duration of 1 and 0.98 gone, 0.05
        // seconds become 0.02.
        seconds = std::min(seconds, m_look.duration - m_emissionTime);
        m_emissionTime += seconds;
        m_emitting = m_emissionTime < m_look.duration;
    }
    const float rate = m_look.rate > 0
                           ? m_look.rate
                           : static_cast<float>(m_look.count) / std::max(m_look.life.value, kShortestLife);
    // At 50 a second, 0.05 seconds and 0.5 left over make 3 due, born with ages 0.04, 0.02 and 0.
    for (m_due += rate * seconds; m_due >= 1 && aliveCount() < m_look.count; --m_due) {
        // Born between two frames, so that fast streams and trails have no gaps.
        const float age = (m_due - 1) / rate;
        Particle particle = makeParticle();
        // A particle aged 0.04 in a frame of 0.05 starts 0.8 of the way back to the old place.
        // With 0 seconds m_due stays below 1, so this division is not reached.
        particle.position += past * (age / seconds);
        move(particle, age);
        m_particles.push_back(particle);
    }
    m_due -= std::floor(m_due); // what found no room is not born later
}

ParticleSystem::Particle ParticleSystem::makeParticle() const
{
    const float angle = pick(m_look.angle) * kRadians;
    const float speed = pick(m_look.speed);
    Particle particle{};
    particle.position = {pick(m_look.startX), pick(m_look.startY)};
    particle.velocity = {std::cos(angle) * speed, std::sin(angle) * speed};
    // Kept above 0 because draw() divides by it.
    particle.life = std::max(pick(m_look.life), kShortestLife);
    particle.startSize = pick(m_look.startSize);
    particle.endSize = pick(m_look.endSize);
    particle.spin = pick(m_look.spin);
    particle.startColor = m_look.startColor;
    particle.endColor = m_look.endColor;
    for (auto channel : {&Color::r, &Color::g, &Color::b}) {
        // One change serves both ends, so a particle keeps its shift of tint for life. Alpha is
        // left alone.
        const float change = pick({0, m_look.colorVariance});
        for (Color* color : {&particle.startColor, &particle.endColor})
            color->*channel = static_cast<std::uint8_t>(std::clamp(color->*channel + change, 0.0f, 255.0f));
    }
    return particle;
}

void ParticleSystem::draw(Renderer& renderer, const DrawState& state)
{
    if (!m_texture)
        return;
    // A particle's size is its width, and the height follows the picture: 64 × 32 at size 16 gives
    // 16 × 8.
    const float shape = static_cast<float>(m_texture->height()) / static_cast<float>(m_texture->width());
    for (const Particle& particle : m_particles) {
        const float age = particle.age / particle.life;
        // Variance can take a size below 0; such a particle shrinks to nothing instead of being
        // turned over.
        const float width = std::max(std::lerp(particle.startSize, particle.endSize, age), 0.0f);
        const Color color = between(particle.startColor, particle.endColor, age).tinted(this->color());
        const float turn = -particle.rotation * kRadians;
        const Transform place{std::cos(turn), std::sin(turn),      -std::sin(turn),
                              std::cos(turn), particle.position.x, particle.position.y};
        renderer.box(m_texture, {-width / 2, -width * shape / 2, width, width * shape},
                     place.within(state.toWorld), color.faded(state.opacity), {0, 0, 1, 1}, blend(),
                     program());
    }
}

} // namespace engine

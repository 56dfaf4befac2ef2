// A fountain of small pictures: sparks, leaves, smoke.
#pragma once

#include "engine/Picture.h"

#include <vector>

namespace engine {

/// A value and how far it may differ from particle to particle.
struct Spread
{
    float value = 0;
    float variance = 0;
};

struct ParticleLook
{
    std::string picture;
    int count = 50;        ///< alive at once
    float rate = 0;        ///< new ones a second; 0: count ÷ life
    float duration = -1;   ///< seconds of emission; below 0: for ever
    Spread life{1, 0};     ///< seconds
    Spread speed{60, 0};   ///< points a second
    Spread angle{90, 0};   ///< degrees, 0 to the right, counter-clockwise
    Spread startX, startY; ///< where they appear, from the node's position
    Point gravity;
    Spread startSize{16, 0}, endSize{16, 0};
    Spread spin; ///< degrees a second
    Color startColor, endColor;
    float colorVariance = 0; ///< how far each channel of a particle may differ
    Blend blend;
    bool trail = false; ///< particles stay where they were born while the node moves on
};

class ParticleSystem : public Drawable
{
public:
    ParticleSystem() = default;
    explicit ParticleSystem(ParticleLook look);

    void setLook(ParticleLook look);
    const ParticleLook& look() const { return m_look; }
    Texture* texture() const { return m_texture; }

    /// Emission ends; what is alive fades out.
    void stop();
    /// From the beginning, with nothing alive.
    void restart();
    bool isEmitting() const { return m_emitting; }
    int aliveCount() const { return static_cast<int>(m_particles.size()); }

    void onEnter() override;
    void update(float seconds) override;

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    struct Particle
    {
        Point position, velocity;
        float age, life, startSize, endSize, rotation, spin;
        Color startColor, endColor;
    };
    /// Past: where the system was before these seconds.
    void emit(float seconds, Point past);
    Particle makeParticle() const;
    void move(Particle& particle, float seconds) const;
    /// Undoes for the particles what has moved the system. Answers where it was.
    Point keepPlaces();

    ParticleLook m_look;
    Ref<Texture> m_texture;
    std::vector<Particle> m_particles;
    bool m_emitting = true;
    float m_emissionTime = 0;
    float m_due = 0;   // particles to be born, the last one in part
    Transform m_place; // of the node when the particles last moved
};

/// Holds particle systems that share a picture. The renderer batches by itself, so this is an ordinary node;
/// a system that moves in keeps its live particles.
class ParticleBatch : public Node
{
public:
    explicit ParticleBatch(Ref<Texture> texture) : m_texture(std::move(texture)) {}
    Texture* texture() const { return m_texture; }

private:
    Ref<Texture> m_texture;
};

} // namespace engine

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
    Blend blend;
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
    };
    void emit();

    ParticleLook m_look;
    Ref<Texture> m_texture;
    std::vector<Particle> m_particles;
    bool m_emitting = true;
    float m_emissionTime = 0;
    float m_due = 0;
};

/// Holds particle systems that share a picture. Moving one in keeps its live particles.
class ParticleBatch : public Node
{
public:
    explicit ParticleBatch(Ref<Texture> texture, int capacity = 500);

private:
    Ref<Texture> m_texture;
    int m_capacity;
};

} // namespace engine

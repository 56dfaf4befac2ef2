// Particles: petals, smoke and rain that can be switched, rockets that burst where the sky is touched, and a
// medal that shines through a program of its own.
#include "engine/Clock.h"
#include "engine/Particles.h"
#include "engine/Picture.h"
#include "gallery/Page.h"

#include <array>
#include <cmath>

namespace gallery {

using namespace engine;

namespace {

// Flight time of a rocket, whatever the distance, so higher targets are reached at a greater
// speed.
constexpr float kRocketSeconds = 0.5f;
constexpr float kBurstSeconds = 2;
constexpr float kShineEvery = 2.5f;
constexpr std::array<Color, 5> kColors{
    {{255, 212, 71}, {255, 159, 180}, {184, 230, 250}, {181, 227, 122}, {255, 160, 51}}};

ParticleLook burstLook(Color color)
{
    ParticleLook look;
    look.picture = "spark.png";
    look.count = 60;
    // 1200 a second for 0.05 seconds comes to the 60 of the count, which makes it a single burst.
    look.rate = 1200;
    look.duration = 0.05f;
    look.life = {1.1f, 0.4f};
    look.speed = {95, 45};
    look.angle = {90, 180};
    look.gravity = {0, -60};
    look.startSize = {14, 4};
    look.endSize = {2, 2};
    look.startColor = color;
    // The same colour with alpha 0, so that sparks fade without changing their hue.
    look.endColor = {color.r, color.g, color.b, 0};
    look.blend = Blend::additive();
    return look;
}

class Fireworks : public Page
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        on("weather{n}", [this](int number) { onWeather(number); });
        m_shine = ShaderProgram::load("shine", "shine.fsh");
        m_medal->setProgram(m_shine);
        schedule("shine", everyFrame(), [this](float seconds) { shine(seconds); });
        // The page opens with these two switched off and the first one left as it was; onWeather()
        // turns them on.
        m_weather[1]->stop();
        m_weather[2]->stop();
        schedule("rocket", every(1.3f).startingAfter(0.4f), [this](float) { launchSomewhere(); });
    }
    bool onTouchBegan(Touch* touch, TouchEvent* event) override
    {
        // A touch in the sky launches a rocket and is still passed on to the page, so the controls
        // go on working.
        if (m_sky->hit(touch->location()))
            launch(m_sky->toLocal(touch->location()));
        return Page::onTouchBegan(touch, event);
    }

private:
    void shine(float seconds)
    {
        // Runs from 0 up to 1 and begins again, one round in 2.5 seconds: a frame of 0.05 seconds
        // adds 0.02.
        m_time = std::fmod(m_time + seconds / kShineEvery, 1.f);
        if (m_shine)
            m_shine->setFloat("u_time", m_time);
    }
    void onWeather(int number)
    {
        // The numbers in the names count from 1 and the array from 0, so number has to be 1 to 3.
        ParticleSystem* system = m_weather[number - 1];
        system->isEmitting() ? system->stop() : system->restart();
    }
    void launchSomewhere()
    {
        // Gives 0.15 to 0.843, which keeps rockets away from the sides. Scaled again for the
        // height, it puts targets between 0.475 and about 0.82 of the sky.
        const auto share = [] { return 0.15f + 0.7f * static_cast<float>(Random::below(100)) / 100; };
        launch({m_sky->size().width * share(), m_sky->size().height * (0.4f + 0.5f * share())});
    }
    void launch(Point target)
    {
        const auto rocket = make<Picture>("spark.png");
        rocket->setScale(0.6f);
        rocket->setPosition(target.x, 0);
        m_sky->addChild(rocket);
        const Color color = kColors[Random::below(kColors.size())];
        // The steps run in order: the rocket flies, is removed, and then the burst appears at its
        // target. Target and colour are copied into the call, as launch() has long returned by
        // then.
        rocket->run(sequence({ease(Ease::Out, moveTo(kRocketSeconds, target)), removeSelf(),
                              call([this, target, color] { burst(target, color); })}));
    }
    void burst(Point at, Color color)
    {
        const auto sparks = make<ParticleSystem>(burstLook(color));
        sparks->setPosition(at);
        m_sky->addChild(sparks);
        // Without this, each rocket would leave a spent particle system behind in the sky.
        sparks->run(sequence({delay(kBurstSeconds), removeSelf()}));
    }

    Named<Node> m_sky{this, "sky"};
    Named<Picture> m_medal{this, "medal"};
    Numbered<ParticleSystem, 3> m_weather{this, "weather{n}"};
    Ref<ShaderProgram> m_shine;
    float m_time = 0;
};

} // namespace

void addFireworks(ClassTable& classes)
{
    classes.add<Fireworks>("Fireworks");
}

} // namespace gallery

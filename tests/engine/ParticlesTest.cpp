/*
 * Lets particle systems run for set times and counts what is alive, or finds in the drawn picture
 * where it is. The counts follow from rate and life: ten a second that live half a second level
 * off at five. Stopping ends the emission but not the particles already there, which several tests
 * use to watch them run out.
 */
#include "engine/Particles.h"
#include "tests/DrawingTest.h"

#include <cstdio>

#include <unistd.h>

namespace {

class ParticlesTest : public DrawingTest
{
protected:
    ParticlesTest() : DrawingTest({100, 100}, 1) {}

    /// Ten a second, each alive for half a second.
    static ParticleLook sparks()
    {
        ParticleLook look;
        look.rate = 10;
        look.life = {0.5f, 0};
        return look;
    }
};

TEST_F(ParticlesTest, StoppedSystemsFadeOutAndStartAgain)
{
    auto system = inScene<ParticleSystem>(sparks());
    Engine::run(2);
    EXPECT_EQ(system->aliveCount(), 5);
    system->stop();
    // At the stop the five had ages spread over half a second; the two younger than 0.2 seconds
    // outlast another 0.3.
    Engine::run(0.3);
    EXPECT_EQ(system->aliveCount(), 2);
    Engine::run(0.3);
    EXPECT_EQ(system->aliveCount(), 0);
    system->restart();
    Engine::run(0.3);
    EXPECT_EQ(system->aliveCount(), 3);
}

TEST_F(ParticlesTest, EmissionKeepsToItsCountAndDuration)
{
    ParticleLook burst = sparks();
    // 0.1 seconds at this rate would give 100, so it is the count that holds them at 20. After 0.7
    // seconds all have died and none has taken their place.
    burst.rate = 1000;
    burst.count = 20;
    burst.duration = 0.1f;
    auto system = inScene<ParticleSystem>(burst);
    Engine::run(0.2);
    EXPECT_EQ(system->aliveCount(), 20);
    EXPECT_FALSE(system->isEmitting());
    Engine::run(0.5);
    EXPECT_EQ(system->aliveCount(), 0);
}

TEST_F(ParticlesTest, MovingIntoABatchKeepsWhatIsAlive)
{
    auto system = inScene<ParticleSystem>(sparks());
    Engine::run(1);
    auto batch = inScene<ParticleBatch>(system->texture());
    system->moveInto(batch);
    EXPECT_EQ(system->aliveCount(), 5);
    system->stop();
    Engine::run(1);
    EXPECT_EQ(system->aliveCount(), 0);
}

TEST_F(ParticlesTest, TrailsStayBehind)
{
    // The process number keeps test runs side by side from writing to and removing one another's
    // file.
    const std::string file = testing::TempDir() + "spark-" + std::to_string(getpid()) + ".png";
    Image(4, 4, {255, 255, 255, 255}).savePng(file);
    for (const bool trail : {false, true}) {
        ParticleLook still = sparks();
        still.picture = file;
        still.speed = {0, 0};
        still.trail = trail;
        auto system = inScene<ParticleSystem>(still);
        system->setPosition(20, 20);
        Engine::run(0.4);
        // Stopped before it moves, so nothing is born at the new place. With no speed, what is
        // seen at (20, 20) stayed behind, and what is seen at (80, 80) went along with the system.
        system->stop();
        system->setPosition(80, 80);
        Engine::frame();
        const Point seen = areaOf({255, 255, 255}).center();
        EXPECT_EQ(seen, (trail ? Point{20, 20} : Point{80, 80}));
        system->removeFromParent();
    }
    std::remove(file.c_str());
}

} // namespace

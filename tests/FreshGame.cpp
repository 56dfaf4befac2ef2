// After each test of the game, all that the process keeps is as it was at its start, so that no test depends
// on the one before it.
#include "Base/Singleton.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Faults.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "koravel/StandIn.h"

#include <gtest/gtest.h>

namespace {

using namespace engine;

class FreshGame : public testing::EmptyTestEventListener
{
    void OnTestProgramStart(const testing::UnitTest&) override
    {
        m_restore = [frame = View::frameSize(), design = View::designSize(), factor = View::pixelFactor(),
                     language = Device::language(), package = Files::packagePath(),
                     home = Files::writablePath()] {
            View::setFrameSize(frame);
            View::setDesignSize(design, View::Fit::Stretch);
            View::setPixelFactor(factor);
            Device::setLanguage(language);
            Device::fixLanguage(false);
            Files::setPackagePath(package);
            Files::setWritablePath(home);
            Files::setSearchPaths({""});
        };
    }

    void OnTestEnd(const testing::TestInfo&) override
    {
        velmorax::koravel::StandIn::instance().restart();
        Engine::reset();
        resetSingletons();
        Clock::runFreely();
        Faults::take();
        m_restore();
    }

    std::function<void()> m_restore;
};

const bool g_isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshGame), true);

} // namespace

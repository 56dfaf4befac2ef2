/*
 * Checks how a talk label reveals its text as frame time passes: one whole character for each 0.03
 * seconds, however many bytes it takes, and without losing any when the clock is set back.
 */
#include "Tutorial/LabelTalk.h"

#include "tests/EngineTest.h"

namespace {

class LabelTalkTest : public EngineTest
{
protected:
    LabelTalkTest() { scene->addChild(label); }

    const Ref<LabelTalk> label = LabelTalk::create();
};

TEST_F(LabelTalkTest, ItTypesWholeCharactersAtItsPace)
{
    // 0.29 seconds hold nine steps of 0.03 and 0.301 hold ten; 0.125 hold four, whatever the byte
    // lengths. Empty text still needs one step before it counts as shown.
    const struct
    {
        const char* text;
        double seconds;
        const char* shown;
        bool isAll;
    } cases[] = {{"0123456789", 0.29, "012345678", false},
                 {"0123456789", 0.301, "0123456789", true},
                 {"é농장🌾!", 0.125, "é농장🌾", false},
                 {"", 0.02, "", false},
                 {"", 0.04, "", true},
                 {"a\x80z", 1, "", false}};
    for (const auto& [text, seconds, shown, isAll] : cases) {
        label->setString(text);
        Engine::frame(seconds);
        EXPECT_EQ(label->text(), shown) << text;
        EXPECT_EQ(label->isAllShown(), isAll) << text;
    }
}

TEST_F(LabelTalkTest, AClockThatGoesBackTakesNothingAndAllShownStays)
{
    label->setString("0123456789");
    Engine::frame(0.1);
    // The 0.1 seconds before the jump gave three characters, and the 0.03 after it add the fourth.
    Clock::hold(Clock::microseconds() - 60'000'000);
    Engine::frame(0);
    Engine::frame(0.03);
    EXPECT_EQ(label->text(), "0123");
    label->showAll();
    Engine::frame(0.03);
    EXPECT_EQ(label->text(), "0123456789");
}

} // namespace

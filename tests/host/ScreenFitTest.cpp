/*
 * Lays labels, panels and buttons on a plain ground above the farm and compares the report of
 * misfits with what should be found there. The ground hides the farm, so only the things of the
 * test are judged. Each look at the screen also empties the ground, so every case starts afresh
 * and has to put its things down again. Translations come from a phrasebook made of the server's
 * data.
 */
#include "host/ScreenFit.h"

#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Picture.h"
#include "engine/Scene.h"
#include "engine/View.h"
#include "tests/FarmTest.h"

namespace {

// An order high enough to lie above whatever the farm shows.
constexpr int kOverAll = 1'000'000'000;

class ScreenFitTest : public FarmTest
{
protected:
    /// On nothing but its own ground.
    template <class Thing>
    Ref<Thing> put(const Ref<Thing>& thing, Point at)
    {
        thing->setPosition(at);
        m_ground->addChild(thing);
        return thing;
    }

    std::string misfits()
    {
        // Covers the whole screen, or parts of the farm would show through and be reported too.
        m_ground->setSize(View::designSize());
        Scene::running()->addChild(m_ground, kOverAll);
        host::playing::frame(); // in which actions begin
        auto phrasebook = server().use([](server::World& world) { return host::Phrasebook(world.data()); });
        const std::string faults = host::ScreenFit().misfits(phrasebook);
        m_ground->removeFromParent();
        // The ground itself is kept for the next call; only what was laid on it goes.
        m_ground->removeAllChildren();
        return faults;
    }

    /// The languages in which the text has no room on a panel of this width.
    std::string languagesThatLackRoom(const std::string& text, float width)
    {
        const auto panel = put(make<Panel>("row.png", Panel::Borders{11, 11, 11, 11}), {200, 150});
        panel->setSize({width, 30});
        const auto label = make<Label>(text);
        label->setPosition(width / 2, 15);
        panel->addChild(label);

        std::istringstream faults(misfits());
        std::string languages;
        // Each line of the report that has words begins with a language, which is all that is
        // kept. Empty lines give no word and are skipped.
        for (std::string line; std::getline(faults, line);)
            if (std::istringstream words(line); words >> line)
                languages += (languages.empty() ? "" : " ") + line;
        return languages;
    }

private:
    Ref<Node> m_ground = make<ColorLayer>(Color{0, 0, 0, 255});
};

TEST_F(ScreenFitTest, KnowsWhereATextIsTooWide)
{
    enterFarm();
    const struct
    {
        const char* text;
        float width;
        const char* languages;
    } cases[] = {
        {"Rarity", 100, ""},
        {"Rarity", 60, "th"},
        {"Rarity", 20, "en ja ko th zh-tw"},
        {"3h 12m left", 104, "th"}, // filled in
        {"No text of the game", 40, "en ja ko th zh-tw"},
    };
    // The narrower the panel, the more languages lack room: "Rarity" fits everywhere at 100, fails
    // in Thai at 60 and in all five at 20. A text outside the phrasebook has no translations, so
    // if it is too wide, it is so in every language.
    for (const auto& [text, width, languages] : cases)
        EXPECT_EQ(languagesThatLackRoom(text, width), languages) << text << " on " << width;
}

TEST_F(ScreenFitTest, KnowsWhatIsCutOffOrCovered)
{
    enterFarm();
    // Centred on the left edge, so half of the text is outside.
    put(make<Label>("Outside"), {0, 150});
    EXPECT_EQ(misfits(), "\n   (\"Outside\") is cut off by the edge of the screen");

    put(make<Label>("Lower"), {200, 150});
    put(make<Label>("Upper"), {210, 150});
    EXPECT_EQ(misfits(), "\n   (\"Upper\") lies on  (\"Lower\")");

    put(make<Label>("Under a panel"), {200, 150});
    // The panel is 40 wide around 230 and so begins at 210, where it covers just the end of the
    // text centred at 200. It has no name, hence the bare end of the report.
    put(make<Panel>("row.png", Panel::Borders{11, 11, 11, 11}), {230, 150})->setSize({40, 30});
    EXPECT_EQ(misfits(), "\n   (\"Under a panel\") lies partly under ");

    const auto button = [this](const char* name, float x) {
        put(make<ImageButton>("button_close.png"), {x, 150})->setName(name);
    };
    button("one", 200);
    // The buttons stand 20 apart and overlap; in the last case they are 100 apart and do not.
    button("other", 220);
    EXPECT_EQ(misfits(), "\n  other lies on one");

    button("one", 200);
    button("far", 300);
    const auto flying = put(make<Label>("Flying"), {0, 150});
    // It starts where "Outside" was reported, but a thing that is moving is not judged by where it
    // happens to be.
    flying->run(moveBy(1, {100, 0}));
    EXPECT_EQ(misfits(), "");
}

} // namespace

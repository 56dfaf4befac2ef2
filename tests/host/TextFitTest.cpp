/*
 * Puts one text on a panel of a given width and checks in which languages its translation would be
 * too wide. The panel joins the running scene for the length of one measurement, and the report is
 * boiled down to a list of language codes. The phrasebook is made from the server's data for each
 * measurement.
 */
#include "host/TextFit.h"

#include "engine/Label.h"
#include "engine/Picture.h"
#include "engine/Scene.h"
#include "tests/FarmTest.h"

namespace {

// Lies above all that the farm shows.
constexpr int kOverAll = 1'000'000'000;

class TextFitTest : public FarmTest
{
protected:
    /// The languages in which the text has no room on a panel of this width.
    std::string languagesThatLackRoom(const std::string& text, float width)
    {
        const auto panel = make<Panel>("row.png", Panel::Borders{11, 11, 11, 11});
        panel->setSize({width, 30});
        panel->setPosition(200, 150);
        const auto label = make<Label>(text);
        label->setPosition(width / 2, 15);
        panel->addChild(label);
        Scene::running()->addChild(panel, kOverAll);

        TextFit fit(server().use([](server::World& world) { return host::Phrasebook(world.data()); }));
        std::istringstream faults(fit.misfits());
        std::string languages;
        // Keeps the first word of each line, the language, and passes over lines without words.
        for (std::string line; std::getline(faults, line);)
            if (std::istringstream words(line); words >> line)
                languages += (languages.empty() ? "" : " ") + line;
        // Otherwise the next case would be measured together with this panel.
        panel->removeFromParent();
        return languages;
    }

    using TextFit = host::TextFit;
};

TEST_F(TextFitTest, KnowsWhereATextIsTooWide)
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
    // Thai is the first to run out of room, at 60 for "Rarity"; at 20 all five do. The text that
    // is not in the phrasebook is measured as it stands for each language.
    for (const auto& [text, width, languages] : cases)
        EXPECT_EQ(languagesThatLackRoom(text, width), languages) << text << " on " << width;
}

} // namespace

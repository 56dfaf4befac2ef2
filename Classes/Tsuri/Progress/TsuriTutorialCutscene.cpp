/*
 * Loads a cutscene for the fishing lessons, hands it the step that it plays for, and puts the
 * fixed texts on its labels.
 */
#include "Tsuri/Progress/TsuriTutorialCutscene.h"

#include "Base/ScreenLog.h"

namespace {

// An entry with {n} covers a numbered series: ingame_text2 takes INTRO_TEXT_2.
constexpr CutscenePlayer::FixedText kFixedTexts[] = {
    {"title_make_bait", "MAKE_BAIT"},
    {"title_fishing", "FISHING"},
    {"desc_coupon", "TUTO_COUPON", true},
    {"ingame_text{n}", "INTRO_TEXT_{n}"},
    {"title_gacha", "SPECIAL_GACHA_TITLE"},
    {"msg_gacha_{n}", "SPECIAL_GACHA_MESSAGE_{n}"},
    {"close_gacha", "CLOSE"},
};

} // namespace

Ref<TsuriTutorialCutscene> TsuriTutorialCutscene::createFromUIFile(const std::string& file,
                                                                   TutSeqCutscene* step)
{
    auto screen = readUI<TsuriTutorialCutscene>(file, classes());
    if (screen)
        screen->setTutSeqCutscene(step);
    else
        logAssert("Failed to load tutorial cutscene.");
    return screen;
}

void TsuriTutorialCutscene::onUILoaded()
{
    // The base class comes first, so the texts go onto a screen that it has set up.
    CutscenePlayer::onUILoaded();
    showFixedTexts(kFixedTexts);
}

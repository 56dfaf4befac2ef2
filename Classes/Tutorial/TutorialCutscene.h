// A cutscene over the farm. The HUD's menus and the map's zoom rest while it is there.
#pragma once

#include "Tutorial/CutscenePlayer.h"

#include <memory>

class TutorialCutscene : public CutscenePlayer
{
public:
    static Ref<TutorialCutscene> createFromUIFile(const std::string& file, TutSeqCutscene* step);
    TutorialCutscene();
    ~TutorialCutscene() override;

    /// Whether any cutscene stands over the farm.
    static bool isPlaying();

    void onEnter() override;
    void onExit() override;

private:
    class FarmAtRest;
    void onUILoaded() override;

    /// Shared with a cutscene that comes before this one has gone.
    std::shared_ptr<FarmAtRest> m_rest;
    static inline std::weak_ptr<FarmAtRest> s_rest;
};

// A cutscene over the farm. The HUD's menus and the map's zoom rest while it is there, and at its end it
// completes the step that it shows.
#pragma once

#include "Tutorial/CutscenePlayer.h"

#include <memory>

class TutSeqCutscene;

class TutorialCutscene : public CutscenePlayer
{
public:
    static Ref<TutorialCutscene> createFromUIFile(const std::string& file, TutSeqCutscene* step);
    TutorialCutscene();
    ~TutorialCutscene() override;

    /// The step shown before is not completed.
    void setTutSeqCutscene(TutSeqCutscene* step);
    std::string getUxfName() const;
    /// Whether any cutscene stands over the farm.
    static bool isPlaying();

    void onEnter() override;
    void onExit() override;

private:
    class FarmAtRest;
    void onUILoaded() override;

    Ref<TutSeqCutscene> m_tutSeqCutscene;
    /// Shared with a cutscene that comes before this one has gone.
    std::shared_ptr<FarmAtRest> m_rest;
    static inline std::weak_ptr<FarmAtRest> s_rest;
};

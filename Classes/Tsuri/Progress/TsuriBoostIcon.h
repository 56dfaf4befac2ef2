// The boost of experience on the fishing HUD. It counts down the one that runs, and else offers one.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <cstdint>
#include <string>

class TsuriBoostIcon : public Layer
{
public:
    /// Until a time of the server.
    void runStart(int boostId, std::int64_t endTime) { run("active_start", boostId, endTime); }
    void runRestart(int boostId, std::int64_t endTime) { run("active_repeat", boostId, endTime); }
    /// The HUD is hidden for a while. The boost goes on.
    void runPause();
    void runResume();
    void runStop();

    void showLock(bool isLocked) { m_lock->setVisible(isLocked); }
    /// 59:59, 25:00:00
    static std::string timeText(std::int64_t seconds);

private:
    using Layer::run;
    void onUILoaded() override;
    void run(const char* look, int boostId, std::int64_t endTime);
    void countDown();
    void onBoostUse();
    static void doExpBoostPopup();

    Named<Label> m_time{this, "time"};
    Named<Picture> m_lock{this, "lock"};
    int m_boostId = 0; ///< 0 while none runs
    std::int64_t m_endTime = 0;
};

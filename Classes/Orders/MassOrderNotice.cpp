/*
 * Loads the balloon from its UI file and starts its idle sequence; without a Player, play() only
 * traces and leaves isPlaying() as it was.
 */
#include "Orders/MassOrderNotice.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

Ref<MassOrderNotice> MassOrderNotice::createFromUIFile()
{
    const auto notice = readUI<MassOrderNotice>("station_help");
    if (!notice)
        logAssert("Failed to create MassOrderNotice.");
    return notice;
}

void MassOrderNotice::play()
{
    Player* player = Player::of(this);
    if (!player) {
        ScreenLog::instance()->trace("Animation manager is not loaded.");
        return;
    }
    player->run("idle");
    m_isPlaying = true;
}

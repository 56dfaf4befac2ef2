#pragma once

class StageInterface;

namespace host {

/// The stage on which the player can act, whatever the mode. Null while the game starts, logs in or loads.
StageInterface* playableStage();

} // namespace host

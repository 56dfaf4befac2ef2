// Whatever opens, flies or closes by itself asks this first, and waits.
#pragma once

class StageInterface;

/// False while he holds anything or has a window or popup open, somebody speaks to him, or he cannot touch
/// the place. What floats over the map by itself does not count.
bool isPlayerFree(StageInterface& stage);

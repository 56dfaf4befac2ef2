// How the boards, shows and popups of the login events present a reward.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Picture.h"

struct Reward;

namespace loginRewards {

/// For a cell or a popup. False for a type that they have no icon for; an unknown id is an assertion.
bool showIcon(const Reward& reward, Picture* icon);
/// For a show, which also knows experience. What cannot be told leaves the amount empty.
void showInFull(const Reward& reward, Picture* icon, Label* name, Label* amount);

} // namespace loginRewards

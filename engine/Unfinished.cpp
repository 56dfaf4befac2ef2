// Stands in for modules that are being written. Each function leaves with the arrival of its module.
#include "engine/Player.h"
#include "engine/UIFile.h"

namespace engine {
void Player::stepAll(double) {}
void UIFile::forgetAll() {}
} // namespace engine

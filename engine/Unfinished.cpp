// Stands in for modules that are being written. Each function leaves with the arrival of its module.
#include "engine/Player.h"
#include "engine/Surface.h"
#include "engine/UIFile.h"

namespace engine {
Surface* Surface::attached() { return nullptr; }
void Surface::drawFrame() {}
void Textures::dropAll() {}
void Player::stepAll(double) {}
void UIFile::forgetAll() {}
} // namespace engine

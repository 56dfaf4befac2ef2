#include "Tsuri/Core/TsuriAreaTableLayer.h"

void TsuriAreaTableItem::setAreaId(int) {}
void TsuriAreaTableLayer::reload() {}
void TsuriAreaTableLayer::activateIndicator(int) {}
void TsuriAreaTableLayer::deactivateIndicator() {}
void TsuriAreaTableLayer::onUILoaded() {}
void TsuriAreaTableLayer::open(int) {}

// The classes that any UI file of the game may use: buttons, menus and nodes of the toolkit. A screen adds
// its own and reads its file:
//
//     auto shop = UIFile::readAs<Shop>("shop", toolkitClasses().add<Shop>("shop"));
#pragma once

#include "Engine.h"
#include "engine/UIFile.h"

ClassTable toolkitClasses();

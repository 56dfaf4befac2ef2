// How the popups of the farm's shops show what they sell, and what they do not.
#pragma once

#include "Data/ObjectPrice.h"
#include "Engine.h"
#include "engine/Geometry.h"

/// A resident stands in the holder himself; all else is a picture.
void showProduct(const Reward& product, Picture* picture, Node* holder, Point feet, Label* name = nullptr);
/// There is room for one price: the last. Icon and amount stand side by side in the middle.
void showPriceTag(const PriceList& prices, Picture* icon, Label* amount);
/// Nobody pays for a resident who has reached the highest level: true after the player was told so.
bool refusesGrown(const Reward& product);

// For a row whose file has a place for the most that there can be.
#pragma once

#include "Engine.h"
#include "engine/Named.h"

/// Hides the places behind the first so many, and centres these on the origin of their parent.
template <class Place, int kPlaces>
void showFirst(int count, const Numbered<Place, kPlaces>& places)
{
    const Point step = places[1]->position() - places[0]->position();
    for (int i = 0; i < kPlaces; ++i) {
        places[i]->setVisible(i < count);
        places[i]->setPosition(step * (static_cast<float>(i) - static_cast<float>(count - 1) / 2));
    }
}

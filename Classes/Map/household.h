// Dwellers in lists, as ResidentMgr and HouseResidentMgr keep those who have a place and those in store.
#pragma once

#include "Map/Dweller.h"
#include "engine/Clock.h"

#include <algorithm>
#include <vector>

namespace household {

constexpr float kFirstHello = 1.65f;
constexpr float kBetweenHellos = 0.33f;
constexpr std::uint32_t kPercentFacingLeft = 45;

template <class Figure>
using Figures = std::vector<Ref<Figure>>;

/// Null when there is none.
template <class Figure, class Key>
Figure* find(const Figures<Figure>& figures, int value, Key key)
{
    const auto found = std::ranges::find(figures, value, key);
    return found != figures.end() ? found->get() : nullptr;
}

template <class Figure>
Figure* at(const Figures<Figure>& figures, int index)
{
    return index >= 0 && index < std::ssize(figures) ? figures[static_cast<std::size_t>(index)].get()
                                                     : nullptr;
}

template <class Figure>
bool holds(const Figures<Figure>& figures, const Figure* figure)
{
    return std::ranges::count(figures, figure, &Ref<Figure>::get) > 0;
}

template <class Figure>
void move(Figure* figure, Figures<Figure>& from, Figures<Figure>& to)
{
    to.emplace_back(figure);
    std::erase(from, figure);
}

/// They have been seen in a list. The flag of a kind outlasts a visit, which that of the figure does not.
template <class Figure>
void clearNewMarks(const Figures<Figure>& figures)
{
    for (Figure* figure : figures) {
        figure->isNew = false;
        if (auto* kind = figure->info())
            kind->isNew = false;
    }
}

/// All at once, or each a moment after the one before.
template <class Figure>
void sayHello(const Figures<Figure>& placed, bool oneByOne)
{
    float delay = kFirstHello;
    for (Figure* figure : placed)
        if (figure->sayHello(delay, oneByOne) && oneByOne)
            delay += kBetweenHellos;
}

inline void faceByChance(Dweller& figure)
{
    if (Random::below(100) < kPercentFacingLeft)
        figure.reverseScaleToLeft();
}

/// The last of the ever larger houses, from the present one on, that the level allows has more places.
template <class HouseAt>
bool canHaveMorePlaces(int grade, int level, HouseAt houseAt)
{
    const auto* own = houseAt(grade);
    int places = own ? own->slotCount : 0;
    for (const auto* house = own; house && house->unlockLevel <= level; house = houseAt(++grade))
        places = house->slotCount;
    return own && places > own->slotCount;
}

} // namespace household

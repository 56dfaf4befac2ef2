// Plays without sense, to find what crashes: taps, holds, drags, pinches, types and presses Back, mostly on
// things that react, goes away and lets time jump. The same seed makes the same moves.
#pragma once

#include "engine/Geometry.h"

#include <random>
#include <string>

namespace host {

class Phone;

class Monkey
{
public:
    /// With a phone it also goes away, and starts the game again when it has quit it.
    Monkey(std::uint32_t seed, Phone* phone) : m_chance(seed), m_phone(phone) {}

    /// One move and a pause. The move is noted in the log. False when the game does not start again.
    bool move();

private:
    void tap();
    void tapTwice();
    void hold();
    void drag();
    void pinch();
    void pressBack();
    void type();
    void letTimeJump();
    void goAway();

    std::size_t below(std::size_t count) { return m_chance() % count; }
    float between(float least, float most);
    engine::Point anywhere();
    engine::Point target();
    double someTime();

    std::mt19937 m_chance;
    Phone* m_phone;
    int m_moves = 0;
};

} // namespace host

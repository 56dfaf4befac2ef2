// Plays without sense, to find what crashes and where game and server part: taps, holds, drags, pinches,
// types and presses Back, goes away and lets time jump. So that it gets somewhere, it also seeks out objects,
// carries them about, pulls icons out of their popups and says yes to what it is asked, and mostly does what
// a tutorial shows. The same seed makes the same moves.
#pragma once

#include "engine/Geometry.h"

#include <deque>
#include <map>
#include <random>
#include <span>
#include <string>
#include <vector>

namespace host {

class Phone;
struct VisibleNode;

class Monkey
{
public:
    /// How often each button of each screen was pressed. It likes those best that it knows least.
    using Memory = std::map<std::string, int>;

    /// With a phone it also goes away, and starts the game again when it has quit it.
    Monkey(std::uint32_t seed, Phone* phone, Memory& memory)
        : m_seed(seed), m_chance(seed), m_phone(phone), m_memory(memory)
    {
    }

    /// One move and a pause. The move is noted in the log. False when the game does not start again.
    bool move();
    /// Its seed and its last moves, on lines of their own.
    std::string trail() const;

private:
    using Nodes = std::vector<VisibleNode>;

    struct Move
    {
        const char* name;
        void (Monkey::*make)();
        std::size_t weight;
    };

    const Move& choose();
    const Move& oneOf(std::span<const Move> moves);
    void tell(const std::string& detail);

    void tap();
    void tapTwice();
    void hold();
    void drag();
    void pinch();
    void pressBack();
    void type();
    void letTimeJump();
    void goAway();

    void tapObject();
    void tapVisitor();
    void tapResident();
    void tapLodger();
    void tapLandmark();
    void pressOnStage();
    void carryObject();
    void openShop();
    void openRoomSizes();

    void furnish();
    void carryThing();

    void obey();
    void returnToFarm();

    void agree();
    void tapInScreen();
    void scrollScreen();
    void pullIcon();
    void shiftObject();
    void setDown();

    std::size_t below(std::size_t count) { return m_chance() % count; }
    float between(float least, float most);
    engine::Point anywhere();
    engine::Point near(engine::Point place, float reach);
    engine::Point within(const VisibleNode& seen);
    engine::Point target();
    bool seekObject(bool movableOnly);
    void pressOneOf(const Nodes& buttons, const std::string& screen);
    void tapOnMap(const std::string& name);
    double someTime();

    std::uint32_t m_seed;
    std::mt19937 m_chance;
    Phone* m_phone;
    Memory& m_memory;
    int m_moves = 0;
    bool m_isLost = false;
    std::deque<std::string> m_lastMoves;
    std::string m_object; ///< the one that it sought last, as a script names it
};

} // namespace host

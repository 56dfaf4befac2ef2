// One who strolls along a short route on the farm while something is on, and rests at each of its points: the
// pedlar, the raid's robot. Where it leads, and what a tap brings, is his own.
//
//     class Pedlar : public StrollingGuest
//     {
//         std::vector<Point> findRoute(const MapLayer& map) const override;
//         bool pbTouchEnded(Touch* touch) override;
//     };
//
//     const auto pedlar = Actor::load<Pedlar>("pedlar");
//     map->addObject(pedlar);
//     pedlar->idle();
#pragma once

#include "Map/Actor.h"

#include <vector>

class MapLayer;

class StrollingGuest : public Actor
{
public:
    /// False without a farm to stroll on. He plays "open", "idle", "walk" and "fadeout" of his file.
    bool initWithTopNode(Node* topNode) override;

    /// From where he is, he strolls on after a rest.
    void hello() { restWith("animateOpen"); }
    void idle() { restWith("animateIdle"); }
    /// He fades, and leaves the map by himself.
    virtual void bye();
    bool isLeaving() const { return m_isLeaving; }

    void update(float seconds) override;
    int calcZOrder() override;
    bool pbTouchBegan(Touch* touch) override { return isSelected(touch->location()); }
    bool pbTouchMoved(Touch* touch) override { return isSelected(touch->location()); }

protected:
    explicit StrollingGuest(float speed) : m_speed(speed) {}

    virtual std::vector<Point> findRoute(const MapLayer& map) const = 0;
    /// On to the next point of his route.
    virtual void walk();
    /// What he does when he gets there, by its name.
    virtual const char* restingAction() const { return "idle"; }
    void insertAnimation(const char* action, const char* sequence);
    void restWith(const char* action);
    void remove();

private:
    float m_speed; ///< points per second
    std::vector<Point> m_route;
    std::size_t m_routeIndex = 0; ///< where he stands or walks to
    bool m_isLeaving = false;
};

// The steps that move and zoom the camera over the farm.
#pragma once

#include "Tutorial/TutSeq.h"

enum EASE_TYPE : int;

/// Glides to a point of the map, or brings the first object of a kind to the middle of the screen.
class TutSeqCamera : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void abandon() override;

    int objectId = 0;
    Point destination; ///< on the map; for an object, its offset from the middle of the screen
    float duration = 0;
    bool lockTouch = true;

private:
    void moveCamera(float seconds);
    void holdFarm(bool hold);

    Point m_way;
    float m_elapsed = 0;
};

class TutSeqZoom : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;

    float destinationZoom = 0;
    float duration = 0;
    bool lockTouch = true;

private:
    void zoom(float seconds);

    float m_remaining = 0;
};

class TutSeqEaseZoom : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void complete() override;

    float destinationZoom = 0;
    float duration = 0;
    EASE_TYPE easeType{};
    float rate = 2;
};

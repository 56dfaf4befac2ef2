// The steps that move and zoom the camera over a mode's map.
#pragma once

#include "Tutorial/TutSeq.h"

enum EASE_TYPE : int;

/// Glides to a point of the map, or brings a resident or the first object of a kind to the middle.
class TutSeqCamera : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void abandon() override;

    int objectId = 0;
    int residentId = 0;
    Point destination; ///< on the map; for a target, its offset from the middle of the screen
    float duration = 0;
    bool lockTouch = true;

private:
    void moveCamera(float seconds);
    void setGliding(bool isGliding);

    Point m_way;
    float m_elapsed = 0;
};

class TutSeqZoom : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void abandon() override;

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
    void abandon() override;

    float destinationZoom = 0;
    float duration = 0;
    EASE_TYPE easeType{};
    float rate = 2;
};

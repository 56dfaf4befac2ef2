// Small geometry that screens and map objects share.
#pragma once

#include "Engine.h"
#include "engine/Action.h"
#include "engine/Geometry.h"

class RotateUtil
{
public:
    /// Turns the node's place clockwise around the pivot, and sets its own rotation to the angle.
    static void rotateAroundPoint(Node* node, Point pivot, float degrees);
};

class BezierUtil
{
public:
    /// First to the height of the target, then level into it, faster and faster. The caller runs the action.
    static Action accelBezierTo(Node* node, float seconds, Point target, float rate);
};

class MeasureUtil
{
public:
    /// From design points to inches on the screen, for limits that fingers feel.
    static float convertDistanceFromPointToInch(float points);
    /// A finger that has come so far no longer taps.
    static bool isDrag(Point start, Point now);
};

class RectUtil
{
public:
    /// Makes a hold both. An empty rectangle still counts with its origin.
    static void unionRect(Rect& a, const Rect& b);
    /// Edges included.
    static bool containsRect(const Rect& outer, const Rect& inner);
};

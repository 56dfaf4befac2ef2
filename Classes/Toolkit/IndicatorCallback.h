// A list at one of whose items a tutorial points, as its items and its screen see it.
#pragma once

class IndicatorCallback
{
public:
    virtual ~IndicatorCallback() = default;
    /// The item under the finger of the tutorial was tapped.
    virtual void indicatorDissappeared() = 0;
    /// Another one was.
    virtual void disabledItemTouched() = 0;
};

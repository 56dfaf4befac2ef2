// Lets the conditions of tutorials wait until a named screen opens or closes.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Ref.h"

#include <string>
#include <vector>

/// A tutorial step that waits for a screen.
class ScreenCondition
{
public:
    virtual ~ScreenCondition() = default;
    virtual void complete() = 0;
    /// The screen it waits to see closed has opened: it must not complete by time any more.
    virtual void cancelTimeToEnd() = 0;
};

/// One waiting condition. Does not own it.
class UILayerEvent : public RefCounted
{
public:
    UILayerEvent(std::string screenName, bool onOpen, ScreenCondition* condition)
        : screenName(std::move(screenName)), onOpen(onOpen), condition(condition)
    {
    }
    std::string screenName;
    bool onOpen; ///< true waits for the opening, false for the closing
    ScreenCondition* condition;
};

class NamedTriggers
{
public:
    void addEventTrigger(const std::string& screenName, bool onOpen, ScreenCondition* condition);
    /// Conditions call it when they are destroyed.
    void removeEventTrigger(ScreenCondition* condition);
    void checkEventTrigger(const std::string& screenName, bool opened);
    void clear();

private:
    std::vector<Ref<UILayerEvent>> m_events;
};

class UILayerEventMgr : public NamedTriggers, public Singleton<UILayerEventMgr>
{
};

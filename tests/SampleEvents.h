// Events as the master file has them.
#pragma once

#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "tests/SampleData.h"

/// Collects events. Each change builds the registry anew.
class SampleEvents
{
public:
    SampleEvents() { clear(); }
    ~SampleEvents() { clear(); }

    /// Start and end count in seconds from now.
    void add(const char* type, int id, const char* condition = "{}", int start = -60, int end = 60)
    {
        const std::int64_t now = EnvMgr::instance()->serverNow();
        Json::Value& event = m_root["eventinfo"][type].append(Json::objectValue);
        event["event_id"] = id;
        event["event_type"] = type;
        event["start_time"] = Json::Int64{now + start};
        event["end_time"] = Json::Int64{now + end};
        event["device_type"].append("ANDROID");
        event["event_detail"][0]["condition"] = parsed(condition);
        EventMgr::instance()->initInfo(m_root);
    }
    void clear()
    {
        m_root = {};
        EventMgr::instance()->clear();
    }

private:
    Json::Value m_root;
};

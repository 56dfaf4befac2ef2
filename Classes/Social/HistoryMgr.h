// The lifetime counters of the player whose profile was asked for last, in the order of the master data.
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <cstdint>
#include <string>
#include <vector>

struct HistoryInfo
{
    std::string type; ///< the server's key, such as "cumulation_order_count"
    std::int64_t count = 0;
    int orderSeq = 0;
};

class HistoryMgr : public Singleton<HistoryMgr>
{
public:
    struct Row
    {
        std::string icon, title, text;
    };

    /// Takes one result of the server, and tells the profile.
    void setHistory(const Json::Value& element);
    const std::vector<HistoryInfo>& history() const { return m_history; }
    /// Empty for a counter that the game does not know.
    static Row getIFromType(const std::string& type, std::int64_t count);

    static bool getNewMark();
    static void saveNewMark();

private:
    std::vector<HistoryInfo> m_history;
};

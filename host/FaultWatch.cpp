/*
 * Takes the engine's faults and matches them by substring against the expected texts. Each check
 * uses up the faults it takes, while expectations and their came flags last as long as the watch.
 */
#include "host/FaultWatch.h"

#include "engine/Faults.h"

#include <set>

namespace host {

FaultWatch::FaultWatch()
{
    engine::Faults::take();
}

void FaultWatch::expect(std::string text)
{
    m_expected.push_back({std::move(text)});
}

std::string FaultWatch::unexpected()
{
    std::string lines;
    std::set<std::string> told;
    for (const std::string& fault : engine::Faults::take()) {
        bool isExpected = false;
        // The loop goes on after a match, so one fault can fulfil several expectations.
        for (Expected& expected : m_expected)
            if (fault.find(expected.text) != std::string::npos)
                isExpected = expected.came = true;
        if (!isExpected && told.insert(fault).second)
            lines += "\n    " + fault;
    }
    return lines;
}

std::string FaultWatch::verdict()
{
    std::string lines = unexpected();
    for (const Expected& expected : m_expected)
        if (!expected.came)
            lines += "\n    expected in vain: " + expected.text;
    return lines;
}

} // namespace host

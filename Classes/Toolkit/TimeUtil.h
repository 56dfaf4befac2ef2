// Times as texts for players, and a stopwatch for the log.
#pragma once

#include <cstdint>
#include <string>

class TimeUtil
{
public:
    /// How long something takes, in its two largest units: "2h 5m".
    static std::string toString(int seconds);
    /// How long something is still there, in one unit and never in seconds: "2h left".
    static std::string toLimitString(int seconds);
    /// The same down to seconds: "2h 5m left".
    static std::string toLimitStringDetail(int seconds);
    /// Date and time of day where the player lives: "2019/3/7 09:05:00".
    static std::string toTimeString(std::int64_t time);

    /// The local clock, in seconds; the name is an old one. EnvMgr knows the server's time.
    static std::int64_t nowInMillisecond();

    static void tick();
    /// Seconds since the last tick(); logs them too.
    static double tock();

private:
    static inline std::int64_t tickTime = 0; ///< microseconds
};

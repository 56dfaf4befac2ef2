// Who asks for a rewarded ad hears how it ended, unless he is gone by then.
#pragma once

#include <cstdint>
#include <memory>

enum eAdMobResultType : int
{
    ADMOB_REWARDED = 1,
    ADMOB_NOT_READY = 2,
    ADMOB_CLOSED = 3, ///< before the reward
    ADMOB_ERROR = 4
};

class IAdMobListener
{
public:
    IAdMobListener() = default;
    IAdMobListener(const IAdMobListener&) = delete;

    /// The start is in server seconds.
    virtual void onAdMobResult(eAdMobResultType result, std::int64_t startTime) = 0;
    virtual ~IAdMobListener() = default;

    /// For those who wait with the answer: it expires with the listener.
    std::weak_ptr<IAdMobListener> whileListening() { return {std::shared_ptr<IAdMobListener>(m_life, this)}; }

private:
    std::shared_ptr<char> m_life = std::make_shared<char>();
};

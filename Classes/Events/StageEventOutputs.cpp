// The stage: what events give.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::showEventItemOutput(Point, const std::string&, int, int, float)
{
    PENDING("events: Stage::showEventItemOutput");
}

void Stage::showEventItemEffect(Point, const std::string&, std::int64_t, int, float)
{
    PENDING("events: Stage::showEventItemEffect");
}

void Stage::showEventCurrencyEffect(Point, Point, int, int, float)
{
    PENDING("events: Stage::showEventCurrencyEffect");
}

void Stage::showEventShareDataEffect(Point, Point, EVENT_SHARE_DATA_TYPE, int, float)
{
    PENDING("events: Stage::showEventShareDataEffect");
}

void Stage::showEventInventoryGauge()
{
    PENDING("events: Stage::showEventInventoryGauge");
}

void Stage::showRankScoreOutput(Point, int, float)
{
    PENDING("events: Stage::showRankScoreOutput");
}

void Stage::showRankScoreGauge(int, int, float)
{
    PENDING("events: Stage::showRankScoreGauge");
}

void Stage::showContributionOutput(Point, int, float)
{
    PENDING("events: Stage::showContributionOutput");
}

void Stage::showContributionGauge(int, int, float)
{
    PENDING("events: Stage::showContributionGauge");
}

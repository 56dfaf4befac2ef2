// The stage: rewards, money and experience.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::showReward(Point, const Price&, int, float, bool)
{
    PENDING("effects: Stage::showReward");
}

void Stage::showExpEffect(Point, int, float)
{
    PENDING("effects: Stage::showExpEffect");
}

void Stage::showExpEffect(MapObject*, int, float)
{
    PENDING("effects: Stage::showExpEffect");
}

void Stage::showCoinEffect(Point, int, float, bool)
{
    PENDING("effects: Stage::showCoinEffect");
}

void Stage::showCoinEffect(MapObject*, int, float)
{
    PENDING("effects: Stage::showCoinEffect");
}

void Stage::showGemEffect(Point, int, float, bool)
{
    PENDING("effects: Stage::showGemEffect");
}

void Stage::showCouponEffect(Point, int, float, CURRENCY_TYPE)
{
    PENDING("effects: Stage::showCouponEffect");
}

// The stage: things that fly and sink.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::showInput(MapObject*, Item*, int, float)
{
    PENDING("effects: Stage::showInput");
}

void Stage::showInput(Point, Item*, int, float)
{
    PENDING("effects: Stage::showInput");
}

void Stage::showInput(Point, CURRENCY_TYPE, int, float)
{
    PENDING("effects: Stage::showInput");
}

void Stage::showFieldInput(MapObject*, Item*, float)
{
    PENDING("effects: Stage::showFieldInput");
}

void Stage::showOutput(MapObject*, Item*, float, bool)
{
    PENDING("effects: Stage::showOutput");
}

void Stage::showOutput(Point, Item*, int, int, float, bool)
{
    PENDING("effects: Stage::showOutput");
}

void Stage::showGetItemEffect(Point, float)
{
    PENDING("effects: Stage::showGetItemEffect");
}

void Stage::showInventoryGauge(const Item&, int, int, float, bool)
{
    PENDING("effects: Stage::showInventoryGauge");
}

void Stage::showKeepEffect(MapObject*, float)
{
    PENDING("effects: Stage::showKeepEffect");
}

void Stage::showSignDecoEffect()
{
    PENDING("effects: Stage::showSignDecoEffect");
}

void Stage::showFullScreenEffect(const std::string&, const std::string&, Point)
{
    PENDING("effects: Stage::showFullScreenEffect");
}

void Stage::showInfoMessage(const std::string&)
{
    PENDING("effects: Stage::showInfoMessage");
}

Ref<Layer> Stage::getAnimationLayerFromUIFile(const std::string&)
{
    PENDING("effects: Stage::getAnimationLayerFromUIFile");
    return nullptr;
}

// The stand at the roadside of every farm. Its balloon tells the owner that coins wait, and a visitor that
// something is on sale.
#pragma once

#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"

class RoadsideShopNotice : public ObjectBalloon
{
public:
    static Ref<RoadsideShopNotice> createFromUIFile();
    void play();
};

class RoadsideShop : public MapObject
{
public:
    static constexpr int kObjectId = 500040;

    void animateNotice();

    Kind kind() const override { return Kind::RoadsideShop; }
    bool isTouchable() override { return true; }
    bool isMovable() override { return false; }
    void onTouched(Touch* touch) override;
    void deserialize(const Json::Value& record) override;

private:
    Ref<RoadsideShopNotice> m_notice;
};

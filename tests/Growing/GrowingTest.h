// What the tests of crops and of animals share.
#pragma once

#include "Inventory/InventoryMgr.h"
#include "tests/Growing/Acre.h"
#include "tests/MapObjects/LandTest.h"

class GrowingTest : public LandTest
{
protected:
    void enterAcre(const std::function<void(server::Player me)>& layOut)
    {
        if (!phone.isGameRunning())
            enterFarm();
        settle();
        server().use([&](server::World& world) { layOut(acre::cleared(world)); });
        restart();
    }
    static void give(server::Player me, const char* code, int count)
    {
        me.credit({server::Goods::item(itemId(code), count)});
    }
    /// The finger comes down on an icon of the popup, once that stands still.
    static void pickUp(const std::string& icon)
    {
        untilShown(icon);
        wait(0.8);
        host::playing::press(node(icon)->toWorld({}));
    }
    static void tapAt(const Node* place, Point offset = {})
    {
        host::playing::tap(place->toWorld(offset));
        wait(0.8);
    }
    static int experience() { return InventoryMgr::instance()->getExp(); }
    void skip(int seconds)
    {
        play("clock +" + std::to_string(seconds));
        wait(0.6);
    }
};

// A farm whose player stands before the gachas.
#pragma once

#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Gacha/GachaShop.h"
#include "Inventory/InventoryMgr.h"
#include "Progress/Level.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

#include <algorithm>

class GachaTest : public FarmTest
{
protected:
    void enter(const std::string& events = "")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        EnvMgr::instance()->providerId = "GOOGLE"; // guests see no gachas of events
        Stage::g_stage->levelPanel()->openGachaShop();
        wait(0.5);
    }
    static InventoryMgr* wallet() { return InventoryMgr::instance(); }
    static void hold(CURRENCY_TYPE currency, int amount)
    {
        wallet()->addCurrency(currency, amount - wallet()->getCurrency(currency));
    }
    long sent(const char* action) { return settle(), std::ranges::count(server().actions(), action); }
    /// What a card says under its picture; empty when it says nothing.
    static std::string left(int gachaId)
    {
        Node* card = node("gacha_" + std::to_string(gachaId));
        return isShown(card, "count_left") ? textOf(card, "count_left") : "";
    }
    static void show(int gachaId)
    {
        shown<GachaShop>()->scrollToGachaId(gachaId);
        wait(0.1);
    }
};

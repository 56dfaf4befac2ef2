// The object shop: all that the player can buy for his farm or put up again. It charges nothing; it hands the
// chosen kind to the farm, where setting it down pays for it. It also keeps the marks on what is new.
//
// The stage has one, which keeps its place in the list while it is closed.
#pragma once

#include "Toolkit/UILayerModal.h"

#include <string>
#include <vector>

class MapObject;
class Object;
class ShopTableItem;
class ShopTableLayer;

class Shop : public UILayerModal
{
public:
    static Ref<Shop> createFromUIFile();
    Shop();
    ~Shop() override;

    bool open() override;
    bool close() override;
    /// Opens at the row of that kind, whose card bounces. Nothing happens for one that is not listed.
    void openObject(const std::string& code);
    /// For a changed shop list, and for changed counts.
    void reloadAllTableData();
    void refreshAllTableData();

    // --- What is new (ShopNewMarks.cpp) --------------------------------------------------------------------
    /// After the shop list has been built for the new level.
    void refreshOnLevelup();
    /// When the notice of a new level closes.
    void showUnlockCutscene(int level);

    // --- The way onto the farm (ShopPlacing.cpp) -----------------------------------------------------------
    /// Closes the shop, also when the farm refuses the object.
    void placeObject(int objectId);
    /// A new object, for the player to set down. One that comes in rows brings the next.
    static void putIntoHand(MapObject* object);
    /// Where the tutorial builds it.
    static Point getTilePos(int objectId);

    // --- The tutorial --------------------------------------------------------------------------------------
    /// Points at this index of the shop list; a tap on any other card then runs the guide.
    void activateIndicator(int index);
    void deactivateIndicator();
    bool isIndicatorActivated() const;
    void showIndicatorGuide();

    // --- Touches -------------------------------------------------------------------------------------------
    bool dimsForChildren() const override { return false; }
    bool isBoardTouched(Touch*) override { return true; }
    bool isSelected(Point world) override;
    bool keepsMoneyInUse() const override { return true; }
    void onLeaving() override;

private:
    /// What the last level has brought.
    struct Unlocked
    {
        int objectId;
        int count;
    };

    void onUILoaded() override;
    void choose(const ShopTableItem& item);

    void loadUnlockObjectInfo();
    void saveUnlockObjectInfo() const;
    static void removeUnlockObjectInfo();
    void refreshNewMark();
    void clearUnlocked();
    void clearNewMarks();

    Named<Panel> m_shopBg{this, "shop_bg"};
    Named<ShopTableLayer> m_tableLayer;
    std::vector<Unlocked> m_unlocked;
};

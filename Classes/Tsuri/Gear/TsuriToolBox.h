// The player's fishing gear: his rods, baits and accessories, each on a tab of its own. A tap opens a rod or
// an accessory, and puts a bait on the hook. Tab, filters and order are kept for the next time.
//
//     const auto box = TsuriToolBox::createFromUIFile(EnvMgr::instance()->tsuriSpotId); // 0: at no spot
//     StageTsuri::g_stageTsuri->present(box, tsuriZ::kScreen);
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "Tsuri/Core/TsuriItems.h"
#include "Tsuri/Gear/TsuriSortUI.h"
#include "Tsuri/Gear/TsuriToolBoxLists.h"

class TsuriToolBox : public UILayerModal, public TsuriSortInterface
{
public:
    /// Gear that does not suit the spot is marked.
    static Ref<TsuriToolBox> createFromUIFile(int spotId);

    bool open() override;
    bool close() override;
    /// Shows what the player has now; the lists stay where they are. Popups over it call this when they have
    /// changed something.
    void refresh() override;
    /// After a composition: the rods are listed from the start.
    void resetTable();

    void onRod() { setTableType(TSURI_ITEM_ROD); }
    void onBait() { setTableType(TSURI_ITEM_BAIT); }
    void onAcc() { setTableType(TSURI_ITEM_ACCESSORY); }
    void setTableType(TSURI_ITEM_TYPE type);

    // These show a tab and scroll to what they are named after.
    void setEquipedRodPosition();
    void setEquipedBaitPosition();
    void setNewItemPosition();

    /// A lesson points at a rod of that kind, or at a card.
    void indicateRod(int rodId);
    void activateIndicator(TSURI_ITEM_TYPE type, int index);
    void deactivateIndicator(TSURI_ITEM_TYPE type);

    void setSpotTypeFilter(int spotType) override;
    void setColorFilter(int colorId) override;
    void setSortType(int sortType, bool ascend) override;

    bool isBoardTouched(Touch*) override { return true; }
    void onExit() override;

    static inline RodOrder& g_rodOrder = classWide<RodOrder>();
    static inline TSURI_ITEM_TYPE& g_tableType = classWide(TSURI_ITEM_ROD);

private:
    void onUILoaded() override;
    void onClose();
    void showTab();
    void fill(TSURI_ITEM_TYPE type);
    void showRods(TsuriToolBoxRodTableLayer::Place place);
    void openRod(int instanceId);
    void openAccessory(std::int64_t clientActionId);
    void equipBait(int baitId);

    Named<TsuriToolBoxRodTableLayer> m_rodTableLayer{this, "rod_table_layer"};
    Named<TsuriToolBoxBaitTableLayer> m_baitTableLayer{this, "bait_table_layer"};
    Named<TsuriToolBoxAccTableLayer> m_accTableLayer{this, "acc_table_layer"};
    Named<Node> m_noAccessories{this, "no_accessories"};
    Named<JellButton> m_btnRod{this, "btn_rod"};
    Named<JellButton> m_btnBait{this, "btn_bait"};
    Named<JellButton> m_btnAcc{this, "btn_acc"};
    Named<TsuriSortUI> m_sortUI{this, "tsuri_sort_ui"};
    int m_spotId = 0;
    int m_indicatedRod = 0; ///< its kind, for as long as a lesson points at it
};

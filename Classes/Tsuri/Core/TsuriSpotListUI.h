// The spots of one area. The chosen one opens up, with the way in, its fish book and its quests. A spot that
// has just opened is shown first, and holds the list until the player has seen it; then comes the next.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct SpotInfo;

class TsuriSpotTableItem : public Layer
{
public:
    enum STATE : int
    {
        LOCKED,
        UNLOCK, ///< it opens before the player's eyes
        NORMAL,
        CLICK ///< chosen
    };

    void setSpotInfo(const SpotInfo& spot, STATE state);
    JellButton& enterButton() const { return *m_enter; }

private:
    void onUILoaded() override;
    void onSpotEnter();
    void onFishList();
    void onQuest();

    Named<Picture> m_view{this, "view"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_description{this, "description"};
    Named<Label> m_unlockLevel{this, "unlock_level"};
    Named<Label> m_found{this, "found"};
    Named<Label> m_collectionCount{this, "collection_count"};
    Named<JellButton> m_collection{this, "collectionMenuItem"};
    Named<JellButton> m_enter{this, "btn_spot_enter"};
    int m_spotId = 0;
};

class TsuriSpotTableView : public ItemList<TsuriSpotTableItem>
{
public:
    using ItemList::ItemList;
    bool onTouchBegan(Touch* touch, TouchEvent* event) override
    {
        return !isLocked && ItemList::onTouchBegan(touch, event);
    }

    bool isLocked = false; ///< buttons of the items work all the same
};

class TsuriSpotListUI : public UILayerModal
{
public:
    static Ref<TsuriSpotListUI> createFromUIFile();
    /// The open one, or null.
    static inline auto& g_tsuriSpotListUI = classWide<Weak<TsuriSpotListUI>>();

    void setAreaId(int areaId);
    bool open() override;
    bool close() override;
    void onExit() override;
    bool isBoardTouched(Touch* touch) override;

    /// A lesson points at a spot, and at the way in.
    void activateIndicator(int index);
    void deactivateIndicator();

private:
    void onUILoaded() override;
    void onClose();
    void fill(TsuriSpotTableItem& item, int index);
    /// Goes to the next spot that the player has not seen open, if there is one.
    void setNewPosition();
    void onNewSpotSeen(int spotId);
    void onSelectSpot(int spotId);
    TsuriSpotTableItem::STATE stateOf(const SpotInfo& spot) const;

    Named<Layer> m_holder{this, "TsuriSpotListTableLayer"};
    Named<Label> m_areaTitle{this, "spot_title"};
    Ref<TsuriSpotTableView> m_spots;
    int m_areaId = 0;
    int m_selectedSpot = 0;
    int m_newSpot = 0; ///< that opens now
};

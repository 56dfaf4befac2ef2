// One thing that the fish has carried. The music rests until the last of them is seen.
#pragma once

#include "Data/Reward.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <functional>

/// Whether it waits in fishing's mailbox. All else goes to the farm or the house.
bool comesByTsuriMail(const Reward& reward);

class TsuriSpotResultDrop : public UILayerModal
{
public:
    static Ref<TsuriSpotResultDrop> createFromUIFile(const Reward& reward);
    void setReward(const Reward& reward);
    void setSelector(std::function<void()> closed) { m_closed = std::move(closed); }

    bool open() override;
    bool close() override;
    /// A touch leaves it open.
    void onBg() override {}

private:
    void onUILoaded() override;
    void showDetail();
    void onClose();

    Named<Picture> m_itemImage{this, "item_image"};
    Named<Label> m_count{this, "count"};
    Named<Label> m_itemDesc{this, "item_desc2"};

    Reward m_reward;
    std::function<void()> m_closed;
};

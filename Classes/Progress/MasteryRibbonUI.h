// Shows the ribbons that an order has earned for a building. They are booked already; a tap sends them to
// their gauge.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

class MasteryRibbonUI : public UILayerModal
{
public:
    static Ref<MasteryRibbonUI> createFromUIFile() { return readUI<MasteryRibbonUI>("mastery_reward_show"); }
    void setMapObject(int objectId, int count);
    bool open() override;
    /// However it closes, the ribbons fly, unless they were taken back: only their arrival offers the next
    /// grade.
    bool close() override;
    void onBg() override;

private:
    void onUILoaded() override;

    Named<ImageButton> m_bg{this, "bg"};
    Named<Label> m_name{this, "name"};
    int m_objectId = 0;
    int m_count = 0;
    int m_total = 0; ///< with these
};

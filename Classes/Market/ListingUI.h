// What the two screens over the own stand share: a slot, and the switch for an advert. An advert is free
// once the wait after the last one is over; gems end that wait.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <cstdint>

class ListingUI : public UILayerModal
{
public:
    /// Before it is opened.
    void setSlot(int slot) { m_slot = slot; }
    bool close() override;

protected:
    void onUILoaded() override;
    /// The switch, turned on; or the wait, and the switch when that is over.
    void offerAdvert();
    virtual void switchAdvert(bool isOn) { m_adSwitch->setChecked(isOn); }
    bool wantsAdvert() const { return m_adSwitch->isChecked(); }
    static void beginAdvertWait(std::int64_t from);
    /// When he has too few, the screen makes way for the dialog that says so.
    bool expectGems(int price);

    int m_slot = 0;

private:
    void countDown();
    void onAdExpress();

    Named<CheckButton> m_adSwitch{this, "btn_ad_enable"};
    Named<Label> m_adWait{this, "ad_disabled_time"};
    Named<Label> m_adPrice{this, "ad_flash_gem_count"};
};

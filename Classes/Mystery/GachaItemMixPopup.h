// What the pot's screen tells on request: how mixing goes, and what can come out.
#pragma once

#include "Gacha/GachaDetailUI.h"

class GachaItemMixTip : public UILayerModal
{
public:
    static Ref<GachaItemMixTip> createFromUIFile();

private:
    void onUILoaded() override;
};

/// The prizes of the special draw before those of the normal one.
class GachaItemMixListUI : public FarmGachaContents
{
public:
    static Ref<GachaItemMixListUI> createFromUIFile();
    /// Of the running event, over the screens that are open.
    static void present();

    void setGachaInfo(const GachaInfo* normal, const GachaInfo* special);
};

// Presents what a mixture has given: the five things fall into the pot, and out comes the prize. Whoever has
// seen it stands before the pot again, while there is one.
#pragma once

#include "Gacha/ResidentReveal.h"

#include <vector>

class GachaItemMixDetailUI : public ResidentReveal
{
public:
    static Ref<GachaItemMixDetailUI> createFromUIFile(const Reward* reward);
    static Ref<GachaItemMixDetailUI> createFromUIFile(int mode, int residentId, int previousLevel,
                                                      int previousExp);

    /// Before open(): which draw it was, and what was in the pot, by place.
    void setGachaId(int gachaId, const std::vector<int>& mixItems);
    void setNeedOneBtn(bool isOneEnough) { m_hasOneButton = isOneEnough; }

private:
    void onUILoaded() override;
    const GachaInfo* gacha() const override;
    bool isRareDraw() const override;

    Named<Picture> m_pot{this, "machine"};
    Numbered<Picture, 5> m_mixed{this, "item_{n}"};
    int m_gachaId = 0;
};

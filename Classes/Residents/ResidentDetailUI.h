// Presents a resident or another prize that the player has just won.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

struct Reward;

class ResidentDetailUI : public UILayerModal
{
public:
    enum MODE
    {
        MODE_NEW = 1, ///< also one drawn again who has gained nothing
        MODE_LEVEL_UP,
        MODE_REWARD,
        MODE_FIELD_UPGRADE,
        MODE_EXP_UP
    };

    static Ref<ResidentDetailUI> createFromUIFile(int /*mode*/, int /*residentId*/, int /*previousLevel*/,
                                                  int /*previousExp*/)
    {
        return PENDING("gacha: ResidentDetailUI"), nullptr;
    }
    static Ref<ResidentDetailUI> createFromUIFile(const Reward*, int /*eventId*/)
    {
        return PENDING("gacha: ResidentDetailUI"), nullptr;
    }
    void setGachaId(int) { PENDING("gacha: ResidentDetailUI::setGachaId"); }
    /// For the next one that opens.
    static void setNeedOneBtn(bool) { PENDING("gacha: ResidentDetailUI::setNeedOneBtn"); }
    void onLeaving() override;

    bool m_wantsReveal = false;
};

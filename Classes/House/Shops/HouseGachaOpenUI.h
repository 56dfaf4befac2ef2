// Shows what a pull of a house's gacha has brought: a lodger, a thing for the room, or money. The reply
// credits it; this only shows it, and leads to the next pull.
#pragma once

#include "Base/Singleton.h"
#include "Gacha/ResidentReveal.h"

class HouseGachaOpenUI : public ResidentReveal
{
public:
    static Ref<HouseGachaOpenUI> createFromUIFile(MODE mode, int residentId, int previousLevel,
                                                  int previousExp);
    /// Before it is credited: a thing of which the player has none is new.
    static Ref<HouseGachaOpenUI> createFromUIFile(const Reward& reward);
    /// Of the next one that opens. Replies and requests do not know the screen.
    static void setGachaId(int gachaId) { g_gachaId = gachaId; }

    bool open() override;
    bool close() override;

private:
    void onUILoaded() override;
    Steps steps() const override;
    void showDetail() override;
    void resumeMusic() override;
    const GachaInfo* gacha() const override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const override;
    /// From 0 for the common ones to 2.
    int rarity() const;

    static inline int& g_gachaId = classWide(0);
    Named<Picture> m_machine{this, "machine"};
    Named<Picture> m_rank{this, "rank"};
    Named<Node> m_rareBanner{this, "rareBanner"};
    int m_gachaId = 0;
    bool m_isNewThing = false;
};

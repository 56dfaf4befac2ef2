// Presents a resident or another prize that the player has just won, and leads to the next pull. The gacha,
// and whether there is a next pull, are told before: replies and requests do not know the screen.
#pragma once

#include "Gacha/ResidentReveal.h"

class ResidentDetailUI : public ResidentReveal
{
public:
    static Ref<ResidentDetailUI> createFromUIFile(int mode, int residentId, int previousLevel,
                                                  int previousExp);
    static Ref<ResidentDetailUI> createFromUIFile(const Reward* reward, int eventId);

    /// These hold for the next one that opens. What is pulled comes from a gacha or from a ticket.
    static void setGachaId(int gachaId, int ticketId = 0) { g_gachaId = gachaId, g_ticketId = ticketId; }
    static void setNeedOneBtn(bool isOneEnough) { g_isOneButtonEnough = isOneEnough; }

    bool open() override;
    bool close() override;
    void onLeaving() override;

private:
    void onUILoaded() override;
    void showDetail() override;
    const GachaInfo* gacha() const override;
    /// What the pull has earned besides, and comes by mail.
    void announceExtras();

    static inline int g_gachaId = 0;
    static inline int g_ticketId = 0;
    static inline bool g_isOneButtonEnough = false;
    Named<Picture> m_machine{this, "machine"};
    int m_gachaId = 0;
    int m_ticketId = 0;
};

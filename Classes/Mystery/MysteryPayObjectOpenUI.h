// Asks for the gems that a locked object on the beach costs.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class MysteryPayObject;

class MysteryPayObjectOpenUI : public UILayerModal
{
public:
    static Ref<MysteryPayObjectOpenUI> createFromUIFile();
    void setObject(MysteryPayObject* object);

    /// One that stays shut can be touched again.
    bool close() override;

private:
    void onUILoaded() override;
    void onOpen();

    Named<Label> m_price{this, "count_gem"};
    Named<Label> m_timeLeft{this, "time_left"};
    Weak<MysteryPayObject> m_object;
};

// Tells the player that his gems do not suffice, and offers the gem shop. The stages open it.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/UILayerModal.h"

class InsufficientDiaUI : public UILayerModal
{
public:
    /// Closes the one that is there.
    static Ref<InsufficientDiaUI> createFromUIFile();

private:
    void onUILoaded() override;
    void onOk();

    static inline auto& s_live = classWide<Weak<InsufficientDiaUI>>();
};

// A button beside somebody who has helped, which leads to his farm. There is one at a time.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/readUI.h"
#include "engine/Label.h"
#include "engine/Layer.h"

#include <cstdint>

class VisitButton : public Layer
{
public:
    /// The one before it leaves its screen. The button stands above the position that it is given.
    static Ref<VisitButton> createFromUIFile();

    std::int64_t userId = 0;

private:
    void onUILoaded() override;
    void onBtn();

    static inline auto& s_current = classWide<Weak<VisitButton>>();

    Named<Label> m_visitLabel{this, "lbl_visit"};
};

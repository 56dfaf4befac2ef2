// The residents who could take a place in the raid's party.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class BattleCombatCollectionUI : public UILayerModal
{
public:
    static Ref<BattleCombatCollectionUI> createFromUIFile()
    {
        return PENDING("raid: BattleCombatCollectionUI"), nullptr;
    }
    void refreshAllTableData() { PENDING("raid: BattleCombatCollectionUI::refreshAllTableData"); }

    int m_openType = 0;
};

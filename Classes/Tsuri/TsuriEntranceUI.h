// The sailor asks whether to sail to the fishing grounds, and tells what is there.
#pragma once

#include "Orders/NPCOrderUI.h"
#include "Toolkit/PoppingDialog.h"

class TsuriEntranceUI : public PoppingDialog
{
public:
    static Ref<TsuriEntranceUI> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;
    void onOkBtn();
    void onHelpBtn();

    Named<NPCOrderCharacterUI> m_npc{this, "npc"};
};

class TsuriHelpUI : public PoppingDialog
{
public:
    static Ref<TsuriHelpUI> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;
};

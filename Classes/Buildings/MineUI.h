// What one can dig with, over the idle mine.
#pragma once

#include "Buildings/ToolUI.h"

class MineUI : public ToolUI
{
public:
    static Ref<MineUI> createFromUIFile();
    MineUI() : ToolUI("MineUI") {}

    void setMine(MapObject* mine) { setToolUser(mine, "mine_portrait_icon.png"); }
};

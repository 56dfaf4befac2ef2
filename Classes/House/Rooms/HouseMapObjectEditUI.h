// What stands beside a thing in a room while it is moved: the buttons that turn it, store it, set it down and
// put it back.
#pragma once

#include "Map/EditBar.h"

class HouseMapObject;

class HouseMapObjectEditUI : public EditBar
{
public:
    static Ref<HouseMapObjectEditUI> createFromUIFile();
    /// Null while it is closed.
    HouseMapObject* mapObject() const;
    bool open() override;

private:
    void onFlipBtn() override;
    void onBoxBtn() override;
    const char* layoutName() const override;
    void runKeepObject();
};

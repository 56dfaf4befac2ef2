// What stands beside a thing in a room while it is moved: the buttons that turn it, store it, set it down and
// put it back.
#pragma once

#include "Map/EditBar.h"

class HouseMapObject;

class HouseMapObjectEditUI : public EditBar
{
public:
    static Ref<HouseMapObjectEditUI> createFromUIFile();
    HouseMapObjectEditUI();
    ~HouseMapObjectEditUI() override;

    /// Held until the bar closes.
    void setMapObject(HouseMapObject* object);
    HouseMapObject* mapObject() const { return m_object; }
    bool open() override;
    bool close() override;

private:
    void onFlipBtn() override;
    void onBoxBtn() override;
    void onOkBtn() override;
    void onCancelBtn() override;
    const char* layoutName() const;
    void runKeepObject();

    Ref<HouseMapObject> m_object;
};

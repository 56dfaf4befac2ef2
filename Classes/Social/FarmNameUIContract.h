// The deed on which a new player writes the name of his farm. Only a name that the server accepts closes it.
#pragma once

#include "Social/FarmNameUI.h"
#include "Toolkit/JellButton.h"

class FarmNameUIContract : public FarmTextUI
{
public:
    static Ref<FarmNameUIContract> createFromUIFile()
    {
        return read<FarmNameUIContract>("farm_name_ui_contract");
    }
    bool open() override;
    void animatedClose();

private:
    void onUILoaded() override;
    void onOk();

    Named<JellButton> m_okBtn{this, "ok_btn"};
};

// A message with one button. The stages show it; for questions there is MsgBox.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Named.h"

#include <string>

class InfoMsg : public UILayerModal
{
public:
    static Ref<InfoMsg> createFromUIFile(const std::string& message);

    bool open() override;

private:
    void onUILoaded() override;
    Named<Label> m_message{this, "comment2"};
};

// Edits the message that visitors see.
#pragma once

#include "Social/FarmNameUI.h"

// Differs from FarmNameUI only in the title, the text, the request and the rule for empty input;
// layout and OK handling are inherited.
class FarmMsgUI : public FarmNameUI
{
public:
    static Ref<FarmMsgUI> createFromUIFile() { return read<FarmMsgUI>("farm_name_ui"); }

private:
    void fill() override;
    const std::string& currentText() const override;
    void send(const std::string& text) const override;
    bool mayBeEmpty() const override { return true; }
};

// Another provider's account has a farm already: whether to go on with that one.
#pragma once

#include "Shell/QuestionPopup.h"

class MigrationPopup : public QuestionPopup
{
public:
    static Ref<MigrationPopup> createFromUIFile();

private:
    void onOk() override { answer(true); }
    void onCancel() override { answer(false); }
    void answer(bool load);
};

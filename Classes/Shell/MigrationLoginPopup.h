// Links the player's farm to an account of another provider: he signs in there while the game goes on.
#pragma once

#include "Shell/QuestionPopup.h"

class MigrationLoginPopup : public QuestionPopup
{
public:
    static Ref<MigrationLoginPopup> createFromUIFile();

private:
    void onUILoaded() override;
    void onOk() override {}
    void onCancel() override;
    void signIn(void (*atProvider)());
};

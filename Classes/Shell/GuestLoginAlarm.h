// Tells a player who wants to be a guest what that means, and signs him in if he still wants it.
#pragma once

#include "Shell/QuestionPopup.h"

class GuestLoginAlarm : public QuestionPopup
{
public:
    static Ref<GuestLoginAlarm> createFromUIFile();

private:
    void onOk() override;
    void onCancel() override { leave(); }
};

// The board of rewards for a player who was away for long. It stays under the show of today's reward.
#pragma once

#include "Retention/LoginBonusUI.h"

class ComebackLoginBonusUI : public LoginBoard
{
public:
    static Ref<ComebackLoginBonusUI> createFromUIFile();
    bool close() override;

private:
    const LoginDays* event() const override;
    void onTapped() override;
};
